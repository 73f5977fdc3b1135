#pragma once

#include "displaykit/TravailReseau.h"
#include "workbench/start/MajEnAttente.h"

#include <QObject>
#include <QTimer>

#include <optional>

// Asks the maker's update service (machine setting URLMAJ) now and then.
class ControleMAJ : public QObject
{
    Q_OBJECT
public:
    enum Etat { AUCUNE = 0, PROPOSEE = 10, MAJEURE = 11 };

    explicit ControleMAJ(QObject *parent = nullptr);

    void programmer(); // the first check comes after two minutes
    void interroger(); // now; `repondu` follows
    // A list that the user has seen isn't announced again.
    void retenir(const QList<MajEnAttente> &maj) { m_resume = resumeMAJ(maj); }

    // Whether an update waits that the user should hear of.
    Etat etat() const { return m_etat; }
    void oublierEtat() { m_etat = AUCUNE; }
    const AnnoncesMAJ &annonces() const { return m_annonces; }
    // Why the service gave no list the last time; empty also when none is set.
    const QString &faute() const { return m_faute; }
    int prochain() const { return m_horloge.interval(); }

    // What an answer changes; none: the service did not answer.
    void prendre(const std::optional<AnnoncesMAJ> &annonces);

signals:
    void repondu(bool lisible); // false: the former list stands

private:
    QTimer m_horloge;
    TravailReseau m_requete;
    AnnoncesMAJ m_annonces;
    QString m_resume, m_faute;
    Etat m_etat = AUCUNE;
};
