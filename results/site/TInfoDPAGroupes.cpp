#include "results/site/TInfoDPAGroupes.h"

#include "resources/texts/VariableTextAnas.h"
#include "results/site/requetes.h"

void TInfoDPAUnGroupe::compter(int profondeur)
{
    ++pages;
    if (profondeur > 0) {
        ++horsAccueil;
        ++parDistance[std::min(profondeur, NbDistances) - 1];
    }
}

TInfoDPAGroupes TInfoDPAGroupes::Charger(SourceRequetes &base, const RapportSite &rapport)
{
    TInfoDPAGroupes distances;
    for (const TGestionUnGroupeURL &groupe : rapport.groupes())
        distances.groupes.append({.idGroupe = groupe.id, .nom = groupe.nom});
    TZeltoQuery q = base.Open(SQL_analyseSite::profondeurs, valeursAudit(rapport.ids));
    while (q.suivante()) {
        const int profondeur = entier(q, "prof");
        distances.site.compter(profondeur);
        for (int groupe : rapport.placesDesGroupes(q.texte("urlD")))
            distances.groupes[groupe].compter(profondeur);
    }
    return distances;
}

QList<TInfoDPAUnGroupe> TInfoDPAGroupes::groupesHorsAccueil() const
{
    QList<TInfoDPAUnGroupe> liste = groupes;
    liste.removeIf([](const TInfoDPAUnGroupe &groupe) { return groupe.horsAccueil == 0; });
    return liste;
}

QString libelleDistance(int distance, bool surDeuxLignes)
{
    using namespace VariableTextAnas;
    const QStringList libelles =
        surDeuxLignes
            ? QStringList{Distance::unClicCoupe(),      Distance::deuxClicsCoupe(), Distance::troisClicsCoupe(),
                          Distance::quatreClicsCoupe(), Distance::cinqClicsCoupe(), Distance::plusDeClicsCoupe()}
            : QStringList{Distance::unClic(),      Distance::deuxClics(), Distance::troisClics(),
                          Distance::quatreClics(), Distance::cinqClics(), Distance::plusDeClics()};
    return libelles.value(distance);
}
