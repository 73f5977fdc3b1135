#include "taskserver/queue/Equipe.h"

Equipe::~Equipe()
{
    while (!m_travailleurs.empty())
        m_travailleurs.pop_back();
}

void Equipe::demarrer()
{
    for (const auto &travailleur : m_travailleurs)
        travailleur->demarrer();
}

void Equipe::definirProxy(const ParametresProxy &proxy)
{
    for (const auto &travailleur : m_travailleurs) {
        travailleur->definirProxy(proxy);
        travailleur->reveiller(); // runs that waited for it go on
    }
}

QStringList Equipe::prendreJournal()
{
    QStringList lignes;
    for (const auto &travailleur : m_travailleurs)
        lignes += travailleur->prendreJournal();
    return lignes;
}

qint64 Equipe::TotalOctetsRecus() const
{
    qint64 octets = 0;
    for (const auto &travailleur : m_travailleurs)
        octets += travailleur->TotalOctetsRecus();
    return octets;
}
