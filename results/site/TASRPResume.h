#pragma once

#include "results/site/RapportSite.h"

struct TASRPLien
{
    int idPage = 0; // at the other end; 0 outside the site
    QString url;
    QString ancre;
    int nombre = 1; // of links between the two pages
    bool nofollow = false;
    int etat = 0;
};

struct TASRPAncre
{
    QString texte;
    int liens = 0;
    double linkJuice = 0;
    double part = 0;
};

struct TASRPMC
{
    QString mot;
    double poids = 0;
    int occurrences = 0;
    double partPoids = 0, partOccurrences = 0;
};

// All that the crawl knows of one page. For a page that it didn't store, everything is empty.
struct TASRPResume
{
    static TASRPResume Charger(SourceRequetes &base, const RapportSite &rapport, int idPage);

    void ChercherGroupes(const RapportSite &rapport);
    // Its broken links and, where it answers 200, its missing and repeated tags.
    int alertes() const;

    int id = 0;
    QString url;
    int etat = 0, profondeur = 0;
    double linkRank = 0;
    QString titre, description, h1;
    EtatBalise etatTitre = EtatBalise::Manquante, etatDescription = EtatBalise::Manquante,
               etatH1 = EtatBalise::Manquante;
    QStringList chemin; // anchors, from the last click back to the first
    QStringList groupes;
    QList<TASRPLien> liensCasses, liensRecus;
    QList<TASRPLien> liensEnvoyes; // internal ones first
    // Links, as the lists of pages count them. The last two are among those sent.
    int entrants = 0, sortants = 0, externes = 0, nofollow = 0;
    QList<TASRPAncre> ancres;
    QList<TASRPMC> mots; // heaviest first
};
