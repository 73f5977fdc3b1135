#include "workbench/setup/MoyensLivraison.h"

#include "projects/TGestionMail.h"
#include "querystores/SQL_communs.h"

ComptesLivraison::ComptesLivraison(SourceRequetes &base)
    : mail(CompterComptesMail(base) > 0), expediteur(ExpediteurParDefaut(base))
{
    TZeltoQuery serveur = base.Open(SQL_communs::lire_parametre, Valeurs().texte("NOM", "ftp_serveur"));
    ftp = serveur.suivante() && !serveur.texte(0).isEmpty();
}
