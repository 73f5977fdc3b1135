#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// How large a project gets. 0: as the tables in resources/example/essai/ have it.
struct TailleExemple
{
    int motsCles = 0, moteurs = 0, sites = 0, rapports = 0;
    bool enCours = false;   // each analysis gets a run that is half done; its task is paused
    int pages = 0;          // of the site audit; never fewer than the tables have
    int liens = 0;          // further links in each backlink report
    int rapportsLiens = 0;  // of the backlink analysis, and
    int autresRapports = 0; // of competitors and index; 0: as many
    int groupes = 0;        // further groups of keywords and of pages
    int domaines = 0;       // of competitors, over all reports

    // Five years of a busy project.
    static TailleExemple annees()
    {
        return {.motsCles = 500,
                .moteurs = 10,
                .sites = 5,
                .rapports = 500,
                .pages = 100'000,
                .liens = 200'000,
                .rapportsLiens = 5,
                .autresRapports = 300,
                .groupes = 200,
                .domaines = 300'000};
    }
};

struct AnalyseExemple
{
    Genre genre;
    IdsRapport ids;
    QList<int> rapports; // oldest first
};

struct ProjetSeme
{
    int id = -1;
    QList<AnalyseExemple> analyses;
};

// A project with an analysis of each kind and finished reports. Throws when the name is taken.
ProjetSeme semerProjet(SourceRequetes &base, const QString &nom, const TailleExemple &taille = {},
                       const QDateTime &maintenant = QDateTime::currentDateTime());

// Makes the example project, id -10, where it is missing or of an earlier version, and names it and its
// analyses in the interface's language. Nothing ever runs in it.
void creerProjetExemple(SourceRequetes &base, const QString &nom,
                        const QDateTime &maintenant = QDateTime::currentDateTime());
