/*
 * Holds what the parts of the rank tracker share: waiting for the scores, the list of earlier
 * reports, and the number of weeks to sum traffic over. That number is kept equal between parts
 * through the screen: a choice is emitted as `cumulChoisi`, and every part that has called
 * `ajouterCumul` follows it.
 */
#include "modules/ranktracker/PartiePositions.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/zones/TUnFiltre.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/TthreadScore.h"
#include "modules/ranktracker/listes.h"
#include "resources/texts/screens/TextesPositions.h"

PartiePositions::PartiePositions(TFrameTABPosit &ecran, const char *nom) : PartieDe(ecran, nom) {}

TFrameTABPosit &PartiePositions::ecran() const
{
    return static_cast<TFrameTABPosit &>(PartieDe::ecran());
}

// No value means that nothing stands in the way. A text means waiting, even when the scores report
// no error and it is empty.
std::optional<QString> PartiePositions::obstacle()
{
    TthreadScore &scores = ecran().scores();
    if (!utiliseScores() || scores.prets())
        return std::nullopt;
    scores.demander();
    return scores.erreur();
}

// --- Lists

void PartiePositions::remplirPrecedents(TZeltoComboBox *liste, bool garder)
{
    filtres().remplirEtCompter(liste, choixRapportsPrecedents(rapport()), garder,
                               rapport().comparables.rapports.size());
    filtres().montrer(liste, !rapport().comparables.sansPrecedent());
}

int PartiePositions::rapportCompare(const TZeltoComboBox *liste) const
{
    // The list is not asked when there is no earlier report, as it is then hidden.
    return rapport().comparables.sansPrecedent() ? -1 : liste->GetValeur();
}

// --- Weeks of traffic

TZeltoComboBox *PartiePositions::ajouterCumul(FiltresPartie::Premier premier)
{
    connect(&ecran(), &TFrameTABPosit::cumulChoisi, this, &PartiePositions::suivreCumul);
    return m_cumul = filtres().ajouterListe(TextesPositions::traficCumule(), premier, [this] {
        changerFiltre();
        emit ecran().cumulChoisi(m_cumul->GetValeur());
    });
}

void PartiePositions::remplirCumul(bool garder)
{
    filtres().remplir(m_cumul, choixCumuls(), garder);
    // A fresh start takes the weeks since the preceding report instead of what `remplir` selected.
    if (!garder)
        filtres().choisirValeur(m_cumul, rapport().comparables.semainesDepuisPrecedent());
}

void PartiePositions::suivreCumul(int semaines)
{
    // The signal also returns to the part that sent it, and ends here because the value is already
    // the same.
    if (m_cumul->GetValeur() == semaines)
        return;
    filtres().choisirValeur(m_cumul, semaines);
    // A hidden part only forgets; `montrer` is called just for the one on screen.
    oublier();
    if (montree())
        montrer();
}

void PartiePositions::filtresRestaures()
{
    // The other parts must go back to the restored number too. Parts without this list have a null
    // `m_cumul`.
    if (m_cumul)
        emit ecran().cumulChoisi(m_cumul->GetValeur());
}
