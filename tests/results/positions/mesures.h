#pragma once

#include "tests/support/BaseDeTest.h"

#include <QElapsedTimer>
#include <QProcess>
#include <QtTest>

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
