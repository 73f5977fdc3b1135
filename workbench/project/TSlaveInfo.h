#pragma once

#include "projects/constantes.h"
#include "runtime/link/Lien.h"
#include "runtime/link/codesLien.h"

#include <QProcess>

// A module program and what the workbench knows of it. It lives as long as the process.
class TSlaveInfo : public QObject
{
    Q_OBJECT
public:
    enum Etat { Demarrage = 1, Pret = 2, Fermeture = 3 };

    TSlaveInfo(const IdsRapport &ids, Genre genre, const QString &nom, QObject *parent);

    void demarrer(const QString &programme, const QString &jeton, quint16 port);
    // Asks it to end, and ends it when it doesn't. Its own end is nobody's fault then.
    void fermer();
    // What isn't gone after two seconds is killed.
    void presser();
    void attendreFin(int delai); // milliseconds
    bool ecrire(int code, const QString &texte = {});

    const IdsRapport ids;
    const Genre genre;
    QString nom; // caption of the tab
    QString CD;  // the identity that it says hello with
    Etat etat = Demarrage;
    QPointer<Lien> lien;
    WId fenetre = 0;
    QStringList TexteEnAttente;
    bool enPlacement = false; // it was asked to show itself and hasn't answered
    bool aReplacer = false;   // the size changed since
    bool brouillon = false;   // changes in it aren't stored

signals:
    void lance();
    // `cause` is empty after an ordinary end.
    void fini(const QString &cause);

private:
    void finir(const QString &cause);

    QProcess m_processus;
    QByteArray m_erreurs;
    bool m_voulu = false;
};
