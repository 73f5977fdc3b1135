#include "modules/ranktracker/listes.h"

#include "resources/texts/VariableText.h"
#include "results/positions/RapportPositions.h"
#include "runtime/text/ecritureAdresse.h"

using VariableText::Libelles;

QList<Choix> avecTous(QList<Choix> choix)
{
    return Choix{Libelles::tous(), 0} + std::move(choix);
}

QList<Choix> avecToutes(QList<Choix> choix)
{
    return Choix{Libelles::toutes(), 0} + std::move(choix);
}

QList<Choix> choixSites(const RapportPositions &rapport)
{
    return lister(rapport.dataset.urls, [](const TindUrl &site) { return adresseLisible(site.url); });
}

QList<Choix> choixMoteurs(const RapportPositions &rapport)
{
    return lister(rapport.dataset.moteurs, &TindOr::nom);
}

QList<Choix> choixMotsCles(const RapportPositions &rapport)
{
    return lister(rapport.dataset.motsCles, &Tindmc::mc);
}

QList<Choix> choixGroupesMC(const RapportPositions &rapport)
{
    return lister(rapport.groupesMC.groupes(), &TListeMC::nom);
}

QList<Choix> choixGroupesURL(const RapportPositions &rapport)
{
    return lister(rapport.groupesURL.groupes(), &TGestionUnGroupeURL::nom);
}

QList<Choix> choixGroupesEtMotsCles(const RapportPositions &rapport)
{
    return groupesPuisElements(Libelles::groupesMotsCles(), choixGroupesMC(rapport), Libelles::motsCles(),
                               choixMotsCles(rapport));
}

QList<Choix> choixRapportsPrecedents(const RapportPositions &rapport)
{
    return lister(rapport.comparables.rapports,
                  [](const TUnRapportEvoPos &precedent) { return precedent.date.toString("dd/MM/yyyy"); });
}

QList<Choix> choixPeriodes()
{
    QList<Choix> choix{{Libelles::toutAfficher(), -1}};
    for (int mois : {24, 12, 6, 3})
        choix.append({remplir(Libelles::derniersMois(), {{"NB", mois}}), mois});
    choix.append({Libelles::dernierMois(), 1});
    return choix;
}

QList<Choix> choixCumuls()
{
    QList<Choix> choix;
    for (int semaines : SemainesDeCumul)
        choix.append({semaines == 1 ? VariableText::Graphiques::derniereSemaine()
                                    : remplir(VariableText::Graphiques::dernieresSemaines(), {{"NB", semaines}}),
                      semaines});
    return choix;
}
