/*
 * Follows names in many scripts from served web pages to the exported files. Each test serves its
 * own pages and runs one kind of collection on them: a crawl, a search for backlinks or a search
 * for competitors. It then passes the report's ids to manquent(), which exports the report and
 * returns the names that got lost, so an empty string is the wanted result. The tests share one
 * database and one output folder.
 */
#include "UExport/exporteurs.h"
#include "collection/engines/TSpoolerOR.h"
#include "projects/Analyse.h"
#include "projects/TGestionProjets.h"
#include "runtime/text/ecritureAdresse.h"
#include "tests/UExport/outils.h"
#include "tests/collection/backlinks/BancLiens.h"
#include "tests/collection/crawler/Banc.h"

#include <QtTest>

// Thirty languages in their own names and scripts.
static const QStringList LANGUES = {
    "Français", "Ελληνικά", "Русский", "Հայերեն", "עברית", "العربية", "ܣܘܪܝܝܐ", "ދިވެހި",    "हिन्दी",    "বাংলা",
    "ਪੰਜਾਬੀ",    "ગુજરાતી",   "ଓଡ଼ିଆ",     "தமிழ்",    "తెలుగు", "ಕನ್ನಡ",    "മലയാളം", "සිංහල",   "ไทย",      "ລາວ",
    "བོད་སྐད",    "မြန်မာ",    "ქართული", "한국어",  "አማርኛ",  "ᏣᎳᎩ",     "ខ្មែរ",   "ᠮᠣᠩᠭᠣᠯ", "ひらがな", "中文"};

// From pages of the web into the files of the reports.
class EcrituresDuWebTest : public QObject
{
    Q_OBJECT
private slots:
    void audit();
    void backlinks();
    void concurrents();

private:
    // What the CSV lacks; the other two formats are written too.
    QString manquent(const IdsRapport &ids, Genre genre, int modele)
    {
        const std::unique_ptr<TExportGenerique> rapport = exporteur(genre)->creer();
        rapport->Charger(base, ids);
        DemandeExport demande{.idModele = modele, .dossier = dossier.path(), .nom = codeProfil(genre)};
        // The same request serves twice, first for the page and then, with pdf set, for the PDF.
        const QByteArray page = lireFichier(rapport->ExporterModele(base, demande));
        demande.pdf = true;
        const QByteArray pdf = lireFichier(rapport->ExporterModele(base, demande));
        rapport->ExporterCSV(base, dossier.filePath("r.csv"));
        QStringList manquent;
        // The closing tag shows that the page was written to its end. Otherwise the start of both
        // files goes into the result, so that the failed comparison shows what came out.
        if (!page.contains("</html>") || !pdf.startsWith("%PDF"))
            manquent += page.left(50) + pdf.left(50);
        const QString csv = QString::fromUtf8(lireFichier(dossier.filePath("r.csv")));
        // A name is lost only when the CSV has neither the name itself, in capitals or not, nor
        // its encoded host.
        std::ranges::copy_if(LANGUES, std::back_inserter(manquent), [&](const QString &langue) {
            // A host that could pass for another one stays encoded.
            return !csv.contains(langue, Qt::CaseInsensitive) && !csv.contains(hoteDemande(langue + ".example"));
        });
        return manquent.join(' ');
    }

    BaseDeTest base;
    QTemporaryDir dossier;
};

// The name stands in the title, the description and the heading, beside signs outside the basic
// plane and one emoji made of several joined code points. Both values go in through a single arg()
// call, so a percent mark inside liens isn't taken for a place to fill.
static Reponse pageDe(const QString &langue, const QString &liens)
{
    return {.type = "text/html; charset=utf-8",
            .corps =
                QString("<title>%1 ★ 🚲</title><meta name=description content='%1 → 👩‍🚒'><h1>%1</h1>%2")
                    .arg(langue, liens)
                    .toUtf8()};
}

void EcrituresDuWebTest::audit()
{
    // Each page carries links to all the others, so the crawl can reach every name from the first
    // page.
    QString liens;
    for (const QString &langue : LANGUES)
        liens += QString("<a href='/%1'>%1 ✔</a> ").arg(langue);
    // The path without its slash is the name to show: /ไทย gives a page about ไทย, and the root
    // gives one with an empty name.
    ServeurHTTP site([&](const Demande &demande) {
        return demande.chemin == "/robots.txt" ? Reponse{.statut = 404}
                                               : pageDe(QString::fromUtf8(demande.chemin.mid(1)), liens);
    });
    // Port 0 lets the system pick a free one, so the address below can be built only after this.
    QVERIFY(site.ecouter(0));
    Banc banc(base, "http://127.0.0.1:" + QString::number(site.port()), {});
    QCOMPARE(banc.executer(), "F");
    QCOMPARE(manquent(banc.ids, Genre::ANS, 8), QString());
}

void EcrituresDuWebTest::backlinks()
{
    // Announces a fixed list of pages, and only for a site whose address contains "chaussures";
    // for another it has nothing to say.
    struct Source : SourceLiens
    {
        std::optional<LiensAnnonces> demander(SourceRequetes &, const QString &site, const ParametresProxy &) override
        {
            return site.contains("chaussures") ? std::optional(LiensAnnonces{pages.size(), pages}) : std::nullopt;
        }
        QString adresse() const override { return "http://127.0.0.1"; }
        QStringList pages;
    };
    // Kept here as well as in banc.sources, so that the test can still fill in its pages.
    const auto source = std::make_shared<Source>();
    BancLiens banc(base);
    banc.monde.ajouter("/l/", [&](const Demande &demande) {
        // Cuts off "/l/", so /l/中文 gives 中文. The page then links to the audited site under a path
        // of that name.
        const QString langue = QString::fromUtf8(demande.chemin.mid(3));
        return pageDe(langue, "<a href='http://www.chaussures-essai.fr/" + langue + "'>" + langue + " ★ 🚲</a>");
    });
    // Has to be done before executer(), which asks the source for this list.
    for (const QString &langue : LANGUES)
        source->pages += banc.monde.adresse() + "/l/" + langue;
    banc.sources = {{MOTEUR_SEARCH_CONSOLE, source}};
    QCOMPARE(banc.executer(), "F");
    QCOMPARE(manquent(banc.ids, Genre::NOT, 6), QString());
}

void EcrituresDuWebTest::concurrents()
{
    Monde monde;
    // Plays the search engine: one result for each query, whose host and path are both the word
    // that was asked.
    monde.ajouter("/s", [](const Demande &demande) {
        const QString mot = QString::fromUtf8(demande.champ("q"));
        return pageDe(mot, QString("<li><a href='https://%1.example/%1'>%1 ★ 🚲</a></li>").arg(mot));
    });
    QVERIFY(monde.ecouter(0));
    // The description has to fit the page served above, with results in li and the address in the
    // link's href. It is built after ecouter(), when the port is known.
    const auto moteurs = std::make_shared<DescriptionsMoteurs>(
        R"({"version": 1, "familles": {"f": {"adresse": ")" + monde.adresse().toUtf8() +
        R"(/s?q=[*MC*]", "charset": 1, "cout": 0, "bloc": "//li", "lien": "a/@href"}},
        "moteurs": [{"id": 53, "nom": "Essai", "famille": "f", "positions": true}]})");

    Analyse analyse;
    analyse.genre = Genre::LEAD;
    analyse.nom = "★ हिन्दी 🚲";
    // The id must be the one in the description, or the analysis would name an engine that isn't
    // there.
    analyse.contenu.moteurs = {{.id = 53, .nom = {}, .choisi = true}};
    analyse.contenu.urls = {{.id = -1, .url = "http://www.chaussures-essai.fr", .propr = true}};
    // Each name is a keyword, thus a query, and comes back as a competitor's host.
    for (const QString &langue : LANGUES)
        analyse.contenu.motsCles.append({.id = -1, .mc = langue, .choisi = true});
    IdsRapport ids = Analyse_Enregistrer(base, {Projet_Creer(base, "עברית 2026")}, analyse);

    ReglagesSpooler reglages;
    reglages.passe = 200;
    reglages.cadence = 0;
    TSpoolerOR spooler(base, reglages);
    bool fini = false;
    // Connected before the start, so that no end is missed. The report is finalised before fini
    // lets the test go on to export it.
    connect(&spooler, &Travailleur::collecte, this, [&](IdsRapport collecte) {
        Rapport_Finaliser(base, collecte);
        fini = true;
    });
    spooler.demarrer(moteurs);
    Rapport_InsererNouveau(base, ids, false);
    // Takes the ids that the launch gives back, as the export below needs the report that was run.
    ids = LancerTachesEnAttente(base, {{codeTache(Genre::LEAD), &spooler}}).value(0).ids;
    // Keeps the event loop turning while it waits, for at most two minutes; the server and the
    // spooler need it to get on.
    QTRY_VERIFY_WITH_TIMEOUT(fini, 120'000);
    QCOMPARE(manquent(ids, Genre::LEAD, 4), QString());
}

QTEST_MAIN(EcrituresDuWebTest)
#include "EcrituresDuWebTest.moc"
