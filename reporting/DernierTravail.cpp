#include "reporting/DernierTravail.h"

#include "displaykit/TthreadCalculDeporter.h"

void DernierTravail::lancer(std::function<void()> calcul, Suite suite)
{
    m_calcul = std::move(calcul);
    m_suite = std::move(suite);
    if (!m_occupe)
        demarrer();
}

void DernierTravail::demarrer()
{
    m_occupe = true;
    TthreadCalculDeporter::Etapes etapes;
    etapes.calcul = std::exchange(m_calcul, {});
    etapes.fin = [this](const QString &erreur) {
        m_occupe = false;
        if (m_calcul)
            demarrer();
        else
            std::exchange(m_suite, {})(erreur);
    };
    TthreadCalculDeporter::lancer(this, std::move(etapes));
}
