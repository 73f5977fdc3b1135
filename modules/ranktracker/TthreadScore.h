#pragma once

#include "displaykit/DernierTravail.h"
#include "moduleshell/ServicesModule.h"
#include "projects/constantes.h"
#include "querystores/enregistrements.h"

#include <QObject>
#include <QTimer>

// Keeps the visibility scores of a profile's reports up to date, for all views that show them. One computation runs at
// a time; of the requests made meanwhile only the newest follows. A failed one is tried three times, then once a
// minute.
class TthreadScore : public QObject
{
    Q_OBJECT
public:
    explicit TthreadScore(const ServicesModule &services, QObject *parent = nullptr);

    // Of another profile or report: what was known is forgotten.
    void changer(const IdsRapport &ids);
    // The scores no longer hold. They are worked out when somebody asks.
    void perimer();
    // Another report is finished. Those that are known stay until it has its scores, too.
    void completer();
    void demander();

    bool prets() const { return m_prets; }
    bool enCours() const { return m_calcul.enCours(); }
    // Why there are none, once three tries have failed.
    QString erreur() const { return m_erreur; }
    // The scored reports, oldest first, without their figures.
    const TTabPositionnement_Score &rapports() const { return m_rapports; }

    int intervalleEssais = 60000; // between two tries once three have failed; tests shorten it

signals:
    void change();

private:
    void lancerCalculScore();

    const ServicesModule &m_services;
    IdsRapport m_ids;
    TTabPositionnement_Score m_rapports;
    QString m_erreur;
    QTimer m_reprise;
    DernierTravail m_calcul{DernierTravail::UnParUn};
    int m_essais = 0;
    bool m_prets = false;
};
