#pragma once

#include "tests/support/BaseDeTest.h"

#include <QElapsedTimer>
#include <QProcess>
#include <QtTest>

#include <ctime>
#include <functional>

// The best of five, in milliseconds.
inline double duree(const std::function<void()> &action)
{
    double meilleure = 1e9;
    for (int i = 0; i < 5; ++i) {
        QElapsedTimer chrono;
        chrono.start();
        action();
        meilleure = std::min(meilleure, chrono.nsecsElapsed() / 1e6);
    }
    return meilleure;
}

// What this thread has calculated since it began, in milliseconds, whatever else the machine runs.
inline double tempsDuFil()
{
    timespec temps{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &temps);
    return double(temps.tv_sec) * 1e3 + double(temps.tv_nsec) / 1e6;
}

// The same for an action, the best of five: other programs may hold it up.
inline double calcul(const std::function<void()> &action)
{
    double meilleur = 1e9;
    for (int i = 0; i < 5; ++i) {
        const double debut = tempsDuFil();
        action();
        meilleur = std::min(meilleur, tempsDuFil() - debut);
    }
    return meilleur;
}

// Fails when the action takes more than three times its yardstick.
inline void comparer(const std::function<void()> &action, const std::function<void()> &etalon)
{
    const double reference = duree(etalon), notre = duree(action);
    qInfo("%.0f ms against %.0f ms", notre, reference);
    QVERIFY(notre <= 3 * reference);
}

// A yardstick: psql prints the rows of a query.
inline std::function<void()> psql(const BaseDeTest &base, const QString &requete)
{
    const ParamsConnexion p = base.params();
    const QString url = QString("postgresql://%1:%2@%3:%4/%5?sslmode=require")
                            .arg(p.utilisateur, p.motDePasse, p.hote, QString::number(p.port), p.base);
    return [=] {
        QProcess programme;
        programme.setStandardOutputFile(QProcess::nullDevice());
        programme.start("psql", {url, "-c", requete});
        QVERIFY(programme.waitForFinished() && programme.exitCode() == 0);
    };
}
