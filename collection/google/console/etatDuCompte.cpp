#include "collection/google/console/etatDuCompte.h"

#include "querystores/SQL_backoffice.h"

static Valeurs inchange(const TAPIGoogleV3_CompteGoogle &lu)
{
    return Valeurs().entier("IDC", lu.idgg).texte("COOKIELU", lu.cookie);
}

bool invaliderCompte(SourceRequetes &base, const TAPIGoogleV3_CompteGoogle &lu)
{
    return base.ExecSQL(SQL_backoffice::invalider_compte_search_console, inchange(lu).texte("RT", lu.refreshToken)) > 0;
}

bool EnregistrerCookie(SourceRequetes &base, const TAPIGoogleV3_CompteGoogle &lu, const QString &cookie)
{
    return base.ExecSQL(SQL_backoffice::ecrire_cookies,
                        inchange(lu).texte("LOG", lu.login).texte("MDP", lu.mdp).texte("COOKIE", cookie)) > 0;
}
