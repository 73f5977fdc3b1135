#pragma once

#include "displaykit/DernierTravail.h"
#include "platform/ServeurBase.h"

#include <QDeadlineTimer>
#include <QTimer>

// Looks after the suite's own database server: starts it again when it has stopped. On the main thread.
class VeilleBase : public QObject
{
    Q_OBJECT
public:
    struct Delais // milliseconds
    {
        int regard = 1000;
        int relance = 10'000; // at least, between two starts
    };
    VeilleBase(const ServeurBase &serveur, const Delais &delais, QObject *parent = nullptr);

signals:
    // Also after each start that failed, with its cause.
    void absente(const QString &cause);
    // It runs, but can't store anything.
    void pleine(const QString &cause);
    // All is well again.
    void revenue();

private:
    void regarder();

    const ServeurBase m_serveur;
    const Delais m_delais;
    QTimer m_horloge;
    QDeadlineTimer m_prochaineRelance;
    DernierTravail m_relance;
    bool m_absente = false;
    QString m_place; // why it has none left
};

// Restarts the suite's own server when it is older than the installed PostgreSQL. No call for the main thread.
void relancerServeurPerime();
