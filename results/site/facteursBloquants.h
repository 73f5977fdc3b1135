#pragma once

#include "results/site/RapportSite.h"

#include <array>

// What keeps pages from being well indexed. Tags are judged on pages that answer 200 only.

// Stores each page's number of blocking factors, once for a crawl.
void PreparerFacteursBloquants(SourceRequetes &base, const RapportSite &rapport);

struct SyntheseBalise
{
    int manquantes = 0, dupliquees = 0;
    double partManquantes = 0, partDupliquees = 0; // in per cent of the pages; repeated H1 of all H1
};
struct SyntheseBalises
{
    const SyntheseBalise &operator[](Balise balise) const { return balises[size_t(balise)]; }

    int pages = 0;
    std::array<SyntheseBalise, 3> balises = {};
};
SyntheseBalises FBSynthese(SourceRequetes &base, const RapportSite &rapport);
// Broken internal links.
int FBLigneCompte(SourceRequetes &base, const RapportSite &rapport);

struct TFBUnePagesAbsentes
{
    bool porte(Balise balise) const { return presentes[size_t(balise)]; }

    int id = 0;
    QString url;
    std::array<bool, 3> presentes = {};
};
// The pages that lack that tag.
QList<TFBUnePagesAbsentes> FBPagesAbsentes(SourceRequetes &base, const RapportSite &rapport, Balise balise,
                                           int limite = 0);

struct TexteRepete
{
    QString texte;
    int pages = 0;
};
QList<TexteRepete> FBRegroupementsBalise(SourceRequetes &base, const RapportSite &rapport, Balise balise,
                                         int limite = 0);

struct AdresseEnErreur
{
    int id = 0; // for TAnalyseListePages::ChargerLiensVers
    QString url;
    int liens = 0;
};
QList<AdresseEnErreur> FBListeURL(SourceRequetes &base, const RapportSite &rapport, bool externes, int limite = 0);
