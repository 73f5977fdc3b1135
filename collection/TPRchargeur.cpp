#include "collection/TPRchargeur.h"

#include "projects/valeursIds.h"
#include "querystores/SQL_collecte.h"

void TPRchargeur::ProcCharGement(const IdsRapport &ids, Genre genre)
{
    m_passer(Etape::PEC);
    if (genre == Genre::ANS)
        m_base.ExecSQL(SQL_collecte::pageranks_de_l_audit, projetEtProfil(ids));
    else
        m_base.ExecSQL(SQL_collecte::pageranks_des_liens, projetEtRapport(ids));
}
