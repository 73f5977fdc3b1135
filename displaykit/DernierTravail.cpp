/*
 * Numbers the requests with m_tour and hands their work to TthreadCalculDeporter; a job whose
 * number is no longer m_tour ends without calling its fin. m_actif holds the number of the job
 * started last. With UnParUn a newer request waits in m_enAttente until that job ends.
 */
#include "displaykit/DernierTravail.h"

#include "displaykit/TthreadCalculDeporter.h"

void DernierTravail::lancer(std::function<void()> calcul, std::function<void()> affichage, Fin fin)
{
    m_enAttente = {std::move(calcul), std::move(affichage), std::move(fin)};
    ++m_tour;
    m_enCours = true;
    if (m_ordre == ToutDeSuite || !m_actif)
        demarrer();
}

void DernierTravail::demarrer()
{
    const int tour = m_actif = m_tour;
    Demande demande = std::exchange(m_enAttente, {});
    const auto fin = [=, this, fin = std::move(demande.fin)](const QString &erreur) {
        if (m_actif == tour)
            m_actif = 0;
        // With UnParUn, if 2 and then 3 are requested while 1 runs, 3 replaces 2, and the end of 1
        // starts 3 here.
        if (!m_actif && m_enAttente.calcul)
            return demarrer();
        if (tour != m_tour)
            return;
        m_enCours = false;
        if (fin)
            fin(erreur);
    };
    TthreadCalculDeporter::lancer(
        &m_ecran,
        {{}, std::move(demande.calcul), std::move(demande.affichage), fin, [=, this] { return tour != m_tour; }});
}

void DernierTravail::couper()
{
    ++m_tour;
    m_enAttente = {};
    m_enCours = false;
}
