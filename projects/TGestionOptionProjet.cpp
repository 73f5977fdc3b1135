#include "projects/TGestionOptionProjet.h"

#include "projects/TGestionProjets.h"
#include "querystores/SQL_gestionProjets.h"

void TGestionOptionProjet::Charger(SourceRequetes &base, int idProjet)
{
    *this = {};
    m_idProjet = idProjet;
    TZeltoQuery site = base.Open(SQL_gestionProjets::sites_du_projet, Valeurs().entier("IDPRJ", idProjet));
    while (site.suivante()) {
        m_urls.append({int(site.entier("id")), site.texte("nomdomaineD")});
        if (site.booleen("propr"))
            m_proprietaire = m_urls.last().id;
    }
}

void TGestionOptionProjet::SetProprietaire(SourceRequetes &base, int idUrl)
{
    OptionProjet_SetURLPrincipale(base, m_idProjet, idUrl);
    m_proprietaire = idUrl;
}
