#include "results/backlinks/mesures.h"

#include "resources/texts/VariableTextNoto.h"
#include "runtime/arrondis.h"

QString TexteParMode::operator()(ModeLiens mode) const
{
    return mode == ModeLiens::Tous ? tous() : mode == ModeLiens::Gagnes ? gagnes() : perdus();
}

double MesureLiens::valeur(const MesuresLiens &mesures) const
{
    return arrondir(mesures.*champ, decimales());
}

bool MesureLiens::utilePour(AxeLiens axe) const
{
    return estQuantite() || detail != axe;
}

const std::array<MesureLiens, 8> &mesuresLiens()
{
    using M = MesureLiens;
    using E = struct TextesEcranNoto;
    using T = struct TitresRapportNoto;
    using A = struct AidesRapportNoto;
    // clang-format off
    static const std::array<MesureLiens, 8> mesures{{
        {M::Liens, &MesuresLiens::nbliens, M::Nombre, AxeLiens::Sites,
         E::liens, E::nomLiens, TextesAideNoto::liens, {E::unLien, E::nLiens},
         {E::titreLiens, E::titreLiensG, E::titreLiensP},
         {E::axeLiens, E::axeLiensG, E::axeLiensP},
         {T::liens, T::liensG, T::liensP},
         {A::liens, A::liensG, A::liensP}},
        {M::SitesLiants, &MesuresLiens::nbsitesliants, M::Nombre, AxeLiens::Sites,
         E::sitesLiants, E::nomSitesLiants, TextesAideNoto::sitesLiants, {E::unSiteLiant, E::nSitesLiants},
         {E::titreSitesLiants, E::titreSitesLiantsG, E::titreSitesLiantsP},
         {E::axeSitesLiants, E::axeSitesLiantsG, E::axeSitesLiantsP},
         {T::sitesLiants, T::sitesLiantsG, T::sitesLiantsP},
         {A::sitesLiants, A::sitesLiantsG, A::sitesLiantsP}},
        {M::Dispersion, &MesuresLiens::dispersion, M::Pourcent, AxeLiens::Sites,
         E::dispersion, E::nomDispersion, TextesAideNoto::dispersion, {E::nPourcent, E::nPourcent},
         {E::titreDispersion, E::titreDispersionG, E::titreDispersionP},
         {E::axeDispersion, E::axeDispersion, E::axeDispersion},
         {T::dispersion, T::dispersionG, T::dispersionP},
         {A::dispersion, A::dispersionG, A::dispersionP}},
        {M::PagesLiees, &MesuresLiens::nbpagesliees, M::Nombre, AxeLiens::Pages,
         E::pagesLiees, E::nomPagesLiees, TextesAideNoto::pagesLiees, {E::unePageLiee, E::nPagesLiees},
         {E::titrePagesLiees, E::titrePagesLieesG, E::titrePagesLieesP},
         {E::axePagesLiees, E::axePagesLieesG, E::axePagesLieesP},
         {T::pagesLiees, T::pagesLieesG, T::pagesLieesP},
         {A::pagesLiees, A::pagesLieesG, A::pagesLieesP}},
        {M::LiensProfonds, &MesuresLiens::tauxliensprofonds, M::Pourcent, AxeLiens::Pages,
         E::liensProfonds, E::nomLiensProfonds, TextesAideNoto::liensProfonds, {E::nPourcent, E::nPourcent},
         {E::titreLiensProfonds, E::titreLiensProfondsG, E::titreLiensProfondsP},
         {E::axeLiensProfonds, E::axeLiensProfonds, E::axeLiensProfonds},
         {T::liensProfonds, T::liensProfondsG, T::liensProfondsP},
         {A::liensProfonds, A::liensProfondsG, A::liensProfondsP}},
        {M::Ancres, &MesuresLiens::nbancres, M::Nombre, AxeLiens::Ancres,
         E::ancres, E::nomAncres, TextesAideNoto::ancres, {E::uneAncre, E::nAncres},
         {E::titreAncres, E::titreAncresG, E::titreAncresP},
         {E::axeAncres, E::axeAncres, E::axeAncres},
         {T::ancres, T::ancresG, T::ancresP},
         {A::ancres, A::ancresG, A::ancresP}},
        {M::DiversiteAncres, &MesuresLiens::diversiteancres, M::Pourcent, AxeLiens::Ancres,
         E::diversiteAncres, E::nomDiversiteAncres, TextesAideNoto::diversiteAncres, {E::nPourcent, E::nPourcent},
         {E::titreDiversiteAncres, E::titreDiversiteAncresG, E::titreDiversiteAncresP},
         {E::axeDiversiteAncres, E::axeDiversiteAncres, E::axeDiversiteAncres},
         {T::diversiteAncres, T::diversiteAncresG, T::diversiteAncresP},
         {A::diversiteAncres, A::diversiteAncresG, A::diversiteAncresP}},
        {M::LinkJuice, &MesuresLiens::linkjuice, M::Reel, AxeLiens::PageRank,
         E::linkJuice, E::nomLinkJuice, TextesAideNoto::linkJuice, {},
         {E::titreLinkJuice, E::titreLinkJuiceG, E::titreLinkJuiceP},
         {E::axeLinkJuice, E::axeLinkJuiceG, E::axeLinkJuiceP},
         {T::linkJuice, T::linkJuiceG, T::linkJuiceP},
         {A::linkJuice, A::linkJuiceG, A::linkJuiceP}},
    }};
    // clang-format on
    return mesures;
}
