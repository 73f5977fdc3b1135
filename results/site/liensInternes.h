#pragma once

#include "results/site/RapportSite.h"

struct SyntheseLiens
{
    qint64 liens = 0, ancres = 0, nofollow = 0;
    double liensParPage = 0;
};
SyntheseLiens ChargerSyntheseLiensInternes(SourceRequetes &base, const RapportSite &rapport);

// What screen and report show of it. `modele` has the number in bold, and what it counts.
struct LigneSyntheseLiens
{
    QString titre;
    double nombre;
    QString modele;
};
QList<LigneSyntheseLiens> lignesSynthese(const SyntheseLiens &synthese);

struct AncreDuSite
{
    QString texte;
    int liens = 0, pagesLiantes = 0, pagesLiees = 0;
};
// Most links first.
QList<AncreDuSite> ChargerAncres(SourceRequetes &base, const RapportSite &rapport, int limite = 0);

struct PageDeLAncre
{
    int id = 0;
    QString url;
    int etat = 0;
    double linkJuice = 0;
};
inline constexpr int TaillePagesAncre = 200;
// The pages that receive links with that text, or those that send them; most juice first.
Extrait<PageDeLAncre> ChargerPagesAncre(SourceRequetes &base, const RapportSite &rapport, const QString &ancre,
                                        bool liees, const Fenetre &fenetre = {});

struct CibleNofollow
{
    int id = 0;
    QString url;
    int etat = 0;
    int avec = 0, sans = 0;
};
// The pages that receive nofollow links, most first.
QList<CibleNofollow> ChargerLiensNOF(SourceRequetes &base, const RapportSite &rapport, int limite = 0);

struct LienRecu
{
    int id = 0; // of the linking page, like its address and status
    QString url;
    int etat = 0;
    QString ancre;
    int nombre = 1; // of links to it on that page
};
inline constexpr int TailleLiensNofollow = 100;
Extrait<LienRecu> ChargerLiensNofollow(SourceRequetes &base, const RapportSite &rapport, int idPage, bool nofollow,
                                       const Fenetre &fenetre = {});
