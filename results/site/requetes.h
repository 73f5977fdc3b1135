#pragma once

#include "querystores/SQL_analyseSite.h"
#include "results/site/RapportSite.h"

#include <functional>

// What the readers of this folder share.

Valeurs valeursAudit(const IdsRapport &ids);
// With COND: the pages of that group, or all. More conditions may be appended.
Valeurs valeursGroupe(const RapportSite &rapport, int idGroupe);
Valeurs valeursGroupe(const RapportSite &rapport, const TGestionUnGroupeURL &groupe);
Valeurs avecFenetre(Valeurs valeurs, int debut, int taille);
// With MOTIF: what the addresses must contain, in any case. The site's own address may stand before it.
Valeurs avecFenetre(const Valeurs &valeurs, const RapportSite &rapport, const Fenetre &fenetre, int taille);

enum ResultatGarde { FacteursGardes, AncresGardees, MotsGardes };
// Runs `calcul` unless its result is stored: whole or not at all, by one program at a time, and
// only while the tables still hold the finished report.
void calculerUneFois(SourceRequetes &base, const RapportSite &rapport, ResultatGarde resultat, const Valeurs &valeurs,
                     const std::function<void(Transaction &)> &calcul);

// The first column of the first row.
int lireNombre(SourceRequetes &base, const Enonce &enonce, const Valeurs &valeurs);

template<class Lire>
auto lireLignes(SourceRequetes &base, const Enonce &enonce, const Valeurs &valeurs, Lire lire)
{
    TZeltoQuery q = base.Open(enonce, valeurs);
    QList<decltype(lire(q))> lignes;
    lignes.reserve(q.nombre());
    while (q.suivante())
        lignes.append(lire(q));
    return lignes;
}

inline int entier(const TZeltoQuery &q, const char *colonne)
{
    return int(q.entier(colonne));
}
