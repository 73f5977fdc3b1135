// Fills the suite's database with a project that has finished reports, for trying things out and for tests.

#include "collection/backlinks/services.h"
#include "dev/semer/modeleComplet.h"
#include "projects/TGestionProjets.h"
#include "projects/example/ProjetExemple.h"
#include "projects/taches.h"
#include "querystores/ouvrirBase.h"
#include "results/positions/scores.h"
#include "runtime/web/reglagesProxy.h"
#include "tests/world/SiteEssai.h"
#include "tests/world/projetEssai.h"

#include <QCommandLineParser>
#include <QCoreApplication>

#include <cstdio>

// A missing option and an empty one both give 0, which main passes on as a count or an id. Text
// that is no whole number and a negative number end the run through the exception: --sites=12
// gives 12, while --sites=-1 and --sites=x throw.
static int nombre(const QCommandLineParser &arguments, const char *option)
{
    const QString texte = arguments.value(option);
    // Starts as true because toInt, the one that reports a failure through it, is not called for
    // an empty text.
    bool bon = true;
    const int n = texte.isEmpty() ? 0 : texte.toInt(&bon);
    if (!bon || n < 0)
        throw Erreur(QString("--%1 : nombre attendu").arg(option));
    return n;
}

// The run waits in the queue, as if the user had pressed "Executer"; the task server finds it there.
static void lancer(SourceRequetes &base, const QStringList &ids)
{
    // value() gives an empty text beyond the end of the list, so a missing or unreadable argument
    // is passed on as id 0. The result of the insertion alone decides whether the run counts as
    // queued.
    if (!Rapport_InsererNouveau(base, {ids.value(0).toInt(), ids.value(1).toInt()}, false))
        throw Erreur("Cette analyse n'existe pas, ou elle est déjà en cours.");
}

// What "OK" does on the page of the options.
static void saisirJeton(SourceRequetes &base, int idor, const QString &cle)
{
    const auto service = creerServiceLiens(idor);
    if (!service)
        throw Erreur("--jeton : 581 ou 582 attendu");
    using Controle = ServiceLiens::ControleCle;
    // The key is tried with the stored proxy settings before anything is written, so a key that
    // was not accepted never reaches EnregistrerCle.
    const Controle controle = service->controler(cle, LireReglagesProxy());
    if (controle.verdict == Controle::Acceptee)
        return service->EnregistrerCle(base, cle);
    // Only an outright refusal calls Effacer. With any other verdict what is stored stays as it
    // was, and the user just gets the reason.
    if (controle.verdict == Controle::Refusee)
        service->Effacer(base);
    throw Erreur("Le service n'a pas accepté cette clé. " + controle.raison);
}

// Prints a line for the project and one for each analysis: the code padded to four characters, the
// id of the analysis, then its reports. An analysis 12 with code abc and reports 3 and 4 gives
// "abc  12  rapports 3 4".
static void afficher(const ProjetSeme &projet)
{
    std::printf("projet %d\n", projet.id);
    for (const AnalyseExemple &analyse : projet.analyses) {
        std::printf("%-4s %d  rapports", qPrintable(codeProfil(analyse.genre)), analyse.ids.profil);
        for (int rapport : analyse.rapports)
            std::printf(" %d", rapport);
        std::printf("\n");
    }
}

// Each option that stands for another job returns when it is done, so the first one in the order
// below wins: with both --supprimer and --modele the project is deleted and no model is made. Only
// when none of them is set does the run reach the creation of a new project.
int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    QCommandLineParser arguments;
    arguments.setApplicationDescription("Creates a project with an analysis of each kind and finished reports.");
    arguments.addHelpOption();
    arguments.addPositionalArgument("nom", "Name of the project.", "[nom]");
    arguments.addOptions({{"mots-cles", "Number of keywords.", "N"},
                          {"moteurs", "Number of engines.", "N"},
                          {"sites", "Number of sites.", "N"},
                          {"rapports", "Number of reports of each analysis.", "N"},
                          {"pages", "Number of pages of the site audit.", "N"},
                          {"liens", "Further links in each backlink report.", "N"},
                          {"annees", "Five years of a busy project; takes minutes, and some 10 GB."},
                          {"en-cours", "Adds a half-collected report to each analysis; its task is paused."},
                          {"monde", "Makes the project that the test world (monde) knows instead, without reports."},
                          {"monde-liens", "The same with one backlink analysis."},
                          {"jeton", "Checks and stores a backlink service's key instead: --jeton 581 KEY.", "ID"},
                          {"audit", "Makes a project with one audit of that site instead.", "ADDRESS"},
                          {"lancer", "Queues a run instead: --lancer PROJECT ANALYSIS."},
                          {"modele", "Gives each analysis of that project a full report model instead.", "ID"},
                          {"supprimer", "Deletes that project instead.", "ID"}});
    // For --help and for an unknown option process() ends the program itself, so the database is
    // not opened then.
    arguments.process(application);
    try {
        const auto base = ouvrirBase();
        if (arguments.isSet("supprimer")) {
            if (!SupprimerProjet(*base, nombre(arguments, "supprimer")))
                throw Erreur("Ce projet n'existe pas.");
            return 0;
        }
        if (arguments.isSet("modele")) {
            semerModeles(*base, nombre(arguments, "modele"));
            return 0;
        }
        // The option has no value of its own; both ids are positional arguments. "--lancer 3 7"
        // queues analysis 7 of project 3.
        if (arguments.isSet("lancer")) {
            lancer(*base, arguments.positionalArguments());
            return 0;
        }
        if (arguments.isSet("audit")) {
            std::printf("projet %d\n", semerAudit(*base, arguments.value("audit")).ids.projet);
            return 0;
        }
        // The id is the option's value, the key the first positional argument. Without a key an
        // empty text goes to the check.
        if (arguments.isSet("jeton")) {
            saisirJeton(*base, nombre(arguments, "jeton"), arguments.positionalArguments().value(0));
            return 0;
        }
        if (arguments.isSet("monde-liens")) {
            std::printf("projet %d\n", semerProjetLiens(*base).projet);
            return 0;
        }
        if (arguments.isSet("monde")) {
            const QList<IdsRapport> analyses = semerProjetEssai(*base);
            // first() needs a list with at least one analysis.
            std::printf("projet %d\n", analyses.first().projet);
            return 0;
        }
        // The values are matched by position alone, so their order must follow the fields of
        // TailleExemple; the flag of en-cours stands between the reports and the pages. Options
        // that were not given arrive as 0.
        TailleExemple taille{nombre(arguments, "mots-cles"), nombre(arguments, "moteurs"), nombre(arguments, "sites"),
                             nombre(arguments, "rapports"),  arguments.isSet("en-cours"),  nombre(arguments, "pages"),
                             nombre(arguments, "liens")};
        // Replaces the whole size. Counts given beside --annees have no effect, yet they have
        // already been read, so a malformed one still ends the run.
        if (arguments.isSet("annees"))
            taille = TailleExemple::annees();
        // A project with a fixed name comes first; only the one made after it, named by the user
        // or "Essai", is printed.
        creerProjetExemple(*base, "Projet d'exemple");
        const QString nom = arguments.positionalArguments().value(0, "Essai");
        const ProjetSeme projet = semerProjet(*base, nom, taille);
        if (arguments.isSet("annees")) // nobody opens the first report after years
            ActualiserCacheScores(*base, projet.analyses.first().ids);
        afficher(projet);
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
