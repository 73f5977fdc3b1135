#include "collection/google/TAPIGoogleV3_rapprochement.h"

#include "querystores/SQL_backoffice.h"

QList<SiteDeProjet> sitesDesProjets(SourceRequetes &base)
{
    Valeurs projets;
    projets.brut("PROJETS", {});
    for (TZeltoQuery projet = base.Open(SQL_backoffice::projets_hors_exemple); projet.suivante();)
        projets.fragment("PROJETS", SQL_backoffice::avec_sites_du_projet, Valeurs().entier("IDP", projet.entier("id")));
    QList<SiteDeProjet> sites;
    for (TZeltoQuery site = base.Open(SQL_backoffice::sites_des_projets, projets); site.suivante();)
        sites.append(
            {int(site.entier("projet")), int(site.entier("id")), site.texte("nomdomaineD"), site.booleen("actif")});
    return sites;
}

TAPIGoogleV3_rapprochement::TAPIGoogleV3_rapprochement(SourceRequetes &base)
{
    for (const SiteDeProjet &site : sitesDesProjets(base))
        domaines.append(site.domaine);
    domaines.removeDuplicates();
    for (TZeltoQuery ligne = base.Open(SQL_backoffice::rapprochements); ligne.suivante();)
        rapprochements.append({ligne.texte("urlD"), ligne.texte("chaineidD")});
}

const TAPIGoogleV3_unRapprochement *TAPIGoogleV3_rapprochement::getRapprochement(const QString &url) const
{
    const auto trouve = std::ranges::find(rapprochements, url, &TAPIGoogleV3_unRapprochement::url);
    return trouve == rapprochements.end() ? nullptr : &*trouve;
}

void TAPIGoogleV3_rapprochement::associer(SourceRequetes &base, const QString &url, const QString &chaineId)
{
    const auto present = std::ranges::find(rapprochements, url, &TAPIGoogleV3_unRapprochement::url);
    if (present != rapprochements.end() && present->chaineId == chaineId)
        return;
    base.ExecSQL(SQL_backoffice::ecrire_rapprochement, Valeurs().texte("URL", url).texte("CHAINEID", chaineId));
    if (present != rapprochements.end())
        present->chaineId = chaineId;
    else
        rapprochements.append({url, chaineId});
}

void TAPIGoogleV3_rapprochement::dissocier(SourceRequetes &base, const QString &url)
{
    base.ExecSQL(SQL_backoffice::supprimer_rapprochement, Valeurs().texte("URL", url));
    rapprochements.removeIf([&url](const TAPIGoogleV3_unRapprochement &r) { return r.url == url; });
}
