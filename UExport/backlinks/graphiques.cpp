#include "UExport/backlinks/blocs.h"
#include "resources/texts/VariableTextNoto.h"
#include "results/backlinks/UgestionGraphNoto.h"

namespace BlocsLiens {

// In a report no table stands beside the bars to name them, and there is the height for it.
static TGraphique avecNomsEntiers(TGraphique barres)
{
    barres.axe(c_bas).inclinable = true;
    return barres;
}

Description evolution(const Contexte &c, CourbeLiens courbe)
{
    using T = struct TitresRapportNoto;
    using A = struct AidesRapportNoto;
    static const struct
    {
        TexteNoto titre, aide, aidePlusieurs;
        const char *prefixe;
    } blocs[] = {{T::evolutionLiens, A::evolutionLiens, A::evolutionsLiens, "tl"},
                 {T::evolutionSites, A::evolutionSites, A::evolutionsSites, "ts"},
                 {T::evolutionLinkJuice, A::evolutionLinkJuice, A::evolutionLinkJuice, "tj"},
                 {T::evolutionNouveaux, A::evolutionNouveaux, A::evolutionNouveaux, "nl"}};
    const auto &bloc = blocs[int(courbe)];
    const int sites = c.rapport().sites().size();
    if (sites == 0)
        return {};

    Description description = c.entete(bloc.titre(), sites > 1 ? bloc.aidePlusieurs() : bloc.aide(), {}, true);
    const TBacklink_syntheseEvo &historique = c.source.historique(c.base);
    for (int premier = 0; premier < sites; premier += SitesParGraphique)
        description.graphique(RemplirGraphEvolution(c.rapport(), historique, premier, courbe).graphique, bloc.prefixe);
    return description;
}

Description moyenne(const Contexte &c)
{
    return c.entete(TitresRapportNoto::moyenne(), AidesRapportNoto::moyenne())
        .graphique(avecNomsEntiers(RemplirGraphMoyenne(c.rapport(), c.source.sources(c.base).moyenne)), "mm");
}

Description comparatif(const Contexte &c, const MesureLiens &mesure)
{
    const TBacklink_Qualite &qualite = c.source.qualite(c.base);
    if (mesure.id == MesureLiens::LinkJuice && !qualite.avecLinkJuice(c.mode))
        return {};
    return c.entete(mesure.titreRapport(c.mode), mesure.aideRapport(c.mode))
        .graphique(avecNomsEntiers(RemplirGraphIndicateur(c.rapport(), qualite, c.mode, mesure)), "sa");
}

} // namespace BlocsLiens
