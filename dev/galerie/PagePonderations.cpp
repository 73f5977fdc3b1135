/*
 * Shows the weighting editors on four gallery pages, each with sample data built in memory. A page
 * fills the data, gives it to a new editor and passes that through exposer, which fixes its size
 * and notes its signals. The two keyword pages share one builder and differ by a single flag.
 */
#include "dev/galerie/Galerie.h"

#include "moduleshell/weightings/TframePonderationMC2.h"
#include "moduleshell/weightings/TframePonderationOR.h"
#include "moduleshell/weightings/TframePonderationPositions.h"
#include "results/positions/ponderations.h"

// Hands back the pointer it was given, so the creation, the set-up and the return of an editor fit
// in one expression.
static QWidget *exposer(EditeurPonderation *editeur)
{
    editeur->setFixedSize(620, 540);
    QObject::connect(editeur, &EditeurPonderation::enregistrer, editeur, [] { noter("enregistrer"); });
    QObject::connect(editeur, &EditeurPonderation::onClose, editeur, [] { noter("onClose"); });
    return editeur;
}

static QWidget *motsCles(bool automatique)
{
    PoidsMotsCles donnees;
    donnees.automatique = automatique;
    donnees.avecVolumes = true;
    donnees.motsCles = {{1, "vélo électrique", false, 100, 1000},
                        {2, "casque <b>enfant</b>", false, 40, 0},
                        {3, "antivol; chaîne", false, 0, -1}};
    // Both indexes come from the list, so it has to be filled first: "vélo électrique" leads to id
    // 1 in idParTexte, and poids[1] takes the score of that keyword.
    for (const Tindmc &motCle : donnees.motsCles) {
        donnees.poids[motCle.id] = motCle.score;
        donnees.idParTexte[motCle.mc] = motCle.id;
    }
    donnees.groupes = {{"Accessoires", {2, 3}}};
    return exposer(new TframePonderationMC2(donnees));
}

static const PageGalerie pageMoteurs("ponderation des moteurs", [] {
    TdatasetOR dataset;
    dataset.moteurs = {{1, "Google France", true, 100}, {2, "Yahoo France", true, 30}, {3, "Google Belgique", true, 0}};
    return exposer(new TframePonderationOR(dataset));
});
static const PageGalerie pageMotsCles("ponderation des mots-clés", [] { return motsCles(false); });
static const PageGalerie pageAutomatique("ponderation automatique", [] { return motsCles(true); });
static const PageGalerie pagePositions("ponderation des positions", [] {
    Tponderation_Positions poids;
    // Falls by 10 a rank: 100 for rank 1, 10 for rank 10. From rank 11 on the formula gives 0 or
    // less, and max holds the weight at 1.
    for (int rang = 1; rang <= Tponderation_Positions::Nombre; ++rang)
        poids.setPonderation(rang, std::max(1, 110 - 10 * rang));
    return exposer(new TframePonderationPositions(poids));
});
