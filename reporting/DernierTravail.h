#pragma once

#include <QObject>

#include <functional>

// Jobs of which only the newest counts. One runs at a time; a request replaces the one that waits, and what it has
// overtaken reports nothing.
class DernierTravail : public QObject
{
public:
    using Suite = std::function<void(const QString &erreur)>; // empty after success

    void lancer(std::function<void()> calcul, Suite suite);

private:
    void demarrer();

    std::function<void()> m_calcul; // the one that waits
    Suite m_suite;
    bool m_occupe = false;
};
