#include "querystores/SQL_communs.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

#include <libpq-fe.h>

class ConnexionsMesure : public QObject
{
    Q_OBJECT
private slots:
    void lectureDuneLigne();
};

static double microsecondes(clockid_t horloge)
{
    timespec t;
    clock_gettime(horloge, &t);
    return t.tv_sec * 1e6 + t.tv_nsec * 1e-3;
}

// Reading one row by its key takes at most half as long again as with libpq alone. What the layer adds is
// this thread's own work, so it is measured in processor time: other programs don't change that.
void ConnexionsMesure::lectureDuneLigne()
{
    BaseDeTest base;
    const int lectures = 10000;
    const ParamsConnexion &p = base.params();
    PGconn *lien = PQconnectdb(QString("host=%1 port=%2 user=%3 password=%4 dbname=%5 sslmode=require")
                                   .arg(p.hote)
                                   .arg(p.port)
                                   .arg(p.utilisateur, p.motDePasse, p.base)
                                   .toUtf8());
    const double debut = microsecondes(CLOCK_MONOTONIC), travail = microsecondes(CLOCK_THREAD_CPUTIME_ID);
    for (int i = 0; i < lectures; ++i)
        PQclear(PQexec(lien, "SELECT valeur FROM commun.parametre WHERE nom = 'GROUPPOS'"));
    const double attente = (microsecondes(CLOCK_MONOTONIC) - debut) / lectures;
    const double travailNu = microsecondes(CLOCK_THREAD_CPUTIME_ID);
    for (int i = 0; i < lectures; ++i) {
        auto q = base.Open(SQL_communs::lire_parametre, Valeurs().texte("NOM", "GROUPPOS"));
        q.suivante();
    }
    const double ajoute = (microsecondes(CLOCK_THREAD_CPUTIME_ID) - travailNu - (travailNu - travail)) / lectures;
    PQfinish(lien);
    qInfo("one read with libpq alone: %.1f us; the layer adds %.1f us", attente, ajoute);
    QVERIFY(ajoute <= attente / 2);
}

QTEST_GUILESS_MAIN(ConnexionsMesure)
#include "ConnexionsMesure.moc"
