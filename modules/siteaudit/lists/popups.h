#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/site/TAnalyseListePages.h"
#include "results/site/facteursBloquants.h"
#include "results/site/motsCles.h"

// What a click in a view opens, over the screen and for the report that it holds. Each returns at once; the popup shows
// when its first rows are read, or a message does.

void ouvrirListePages(EcranDe<RapportSite> &ecran, const FiltrePages &filtre);
// The pages that link to it.
void ouvrirLienCasse(EcranDe<RapportSite> &ecran, bool interne, const AdresseEnErreur &cible);
// The pages whose tag holds that text.
void ouvrirBaliseIdentique(EcranDe<RapportSite> &ecran, Balise balise, const QString &texte);
void ouvrirPagesDuMot(EcranDe<RapportSite> &ecran, const MotDuSite &mot, int idGroupe);
// The pages that receive links with that text, or those that send them.
void ouvrirPagesAncre(EcranDe<RapportSite> &ecran, const QString &ancre, bool liees);
// The links to a page that carry nofollow, or those that don't.
void ouvrirLiensNofollow(EcranDe<RapportSite> &ecran, int idPage, const QString &url, bool nofollow);
void ouvrirResumePage(EcranDe<RapportSite> &ecran, int idPage);

// For the screen, once its report knows changed groups: an open summary names its page's groups anew.
void signalerGroupesAuxPopups(EcranDe<RapportSite> &ecran);
