#include "UExport/PUBLIC/u_pdf/PeintrePDF.h"
#include "UExport/frame/EcrivainHTML.h"
#include "UExport/frame/echantillon.h"
#include "UExport/models/TGestionCSS.h"
#include "UExport/models/TUnModelExportation.h"
#include "querystores/schemas.h"
#include "tests/UExport/outils.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

#include <csignal>
#include <sys/resource.h>

class ExportGeneriqueTest : public QObject
{
    Q_OBJECT
    BaseDeTest base;
    ExportEssai exporteur;
    std::optional<QTemporaryDir> dossier;

    DemandeExport demande(const QList<TValeurUnBloc> &blocs, bool pdf)
    {
        TUnModelExportation modele{.idProjet = 1};
        modele.Enregistrer(base);
        TValeurModelExportation{1, modele.idModele, blocs}.Enregistrer(base);
        return {1, modele.idModele, 1, dossier->filePath("neuf"), "Client #1 100%", pdf};
    }
    QStringList fichiers() const
    {
        QStringList noms;
        for (QDirIterator i(dossier->filePath("neuf"), QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                            QDirIterator::Subdirectories);
             i.hasNext();)
            noms << i.nextFileInfo().fileName();
        noms.sort();
        return noms;
    }

private slots:
    void initTestCase();
    void init() { dossier.emplace(); }
    void page();
    void pdf();
    void nomsDeSitesEnPDF();
    void limitesDuPDF();
    void disquePlein();
    void interrompu();
    void interrompuPendantUnAutre();
    void rapportSupprime();
    void apercus();
};

void ExportGeneriqueTest::initTestCase()
{
    base.ExecSQL({"essai", 1, "INSERT INTO commun.projet (id, nom) VALUES (1, 'x')"});
    CreerSchemaProjet(base, 1);

    Tableau liste{.classe = "tListPos", .prefixeId = "POSstd_", .triable = true};
    liste.colonnes = {{.titre = "Précédente", .titreCourt = "Préc.*"}, {.titre = "Mot"}};
    for (int i = 1; i <= MaxLignesPDF + 1; ++i)
        liste.ajouter({{Fragment::rang(i), Fragment::evoRang(i, 2)}, "mot"});
    exporteur.blocs[0].titre("Liste").tableau(liste);

    TGraphique courbe;
    courbe.series.emplaceBack().ajouter(1, 1);
    for (int i = 1; i <= MaxGraphiquesPDF + 2; ++i)
        exporteur.blocs[1].titre(QString("Moteur %1").arg(i)).graphique(courbe, "pg_");
    exporteur.blocs[3].graphique(courbe, "se").graphique({}, "vide");

    Tableau langues{.avecEntete = false};
    langues.ajouter({"Ελλάδα", "Россия", "中国", "한국"});
    langues.ajouter({Fragment::lien("https://a.fr/(é)%C3%A8\\?b&c", "cible")});
    exporteur.blocs[2].etiquette("Langues").tableau(langues);
    exporteur.options = {.cheminsComplets = true, .sansHttp = true};
}

static const QList<TValeurUnBloc> BLOCS{
    {tb_h1, "A & <B>\r\n"},
    {tb_h3, "http://a.fr"},
    {tb_commentaire, R"([<]a href=["]http://b.fr/~c?d&e["][>]http://b.fr[<][/]a[>])"},
    {tb_img, "a=1\nn=../../lo go.jpeg", imageEssai("JPEG")},
    {tb_img, "a=x\nn=casse.png", "pas une image"},
    {tb_exportTab, "t=13"},
    {tb_exportTab, "x"},
    {tb_exportGraph, "t=3"},
    {TEdRTypeBloc(22), "t=3"},
    {tb_exportData, "t=2"},
    {tb_exportGraph, "t=3"},
    {tb_p, R"({\rtf1 {\*\pn\pnlvlblt}puce\par\pard suite\par})"}};

void ExportGeneriqueTest::page()
{
    const QByteArray page = lireFichier(exporteur.ExporterModele(base, demande(BLOCS, false)));
    QCOMPARE(fichiers(), QStringList({"3lo go.jpeg", "Client #1 100%", "Client #1 100%.html", "se1.png", "se2.png"}));
    QCOMPARE(QImage(dossier->filePath("neuf/Client #1 100%/se2.png")).size(), QSize(800, 400));
    QVERIFY(page.startsWith("\xEF\xBB\xBF<!DOCTYPE html") && page.endsWith("</html>\r\n"));
    QCOMPARE(page.count('\n'), page.count("\r\n"));
    QCOMPARE(page.count("</script>"), 4);
    QCOMPARE(page.count("class=\"indicator\""), 3);
    const char *attendus[] = {"<h1>A &amp; &lt;B&gt;</h1>",
                              "<h3>a.fr</h3>",
                              "<a href=\"http://b.fr/~c?d&amp;e\">b.fr</a>",
                              "text-align:right\" id=\"logo-3\"",
                              "src=\"Client%20%231%20100%25/3lo%20go.jpeg\"",
                              "id=\"logo-4\"><img class=\"logoimg\" style=\"display:inline\" src=\"\"",
                              "encore rien &agrave; montrer.</p>",
                              "id=\"indicator-9\"><p><b>Langues</b></p>",
                              "<ul><li>puce</li>\r\n</ul><p>suite",
                              "\"rechercher\":\"Rechercher :\"",
                              "jquery.org/license",
                              "datatables.net/license",
                              "#container { max-width"};
    for (const char *attendu : attendus)
        QVERIFY2(page.contains(attendu), attendu);
}

void ExportGeneriqueTest::pdf()
{
    const QString chemin = exporteur.ExporterModele(base, demande(BLOCS, true));
    QCOMPARE(fichiers(), QStringList("Client #1 100%.pdf"));
    const QString texte = pagesDuPDF(chemin).join(u' ');
    for (const char *attendu : {"A & <B> a.fr b.fr", "Langues", "Ελλάδα", "Россия", "中国", "한국"})
        QVERIFY2(texte.contains(attendu), qPrintable(texte));
    const QString liens = sortieDe("pdfinfo", {"-url", chemin});
    QVERIFY2(liens.contains("http://b.fr/~c?d&e\n") && liens.contains("https://a.fr/%28%C3%A9%29%C3%A8%5C?b&c\n"),
             qPrintable(liens));
    QCOMPARE(sortieDe("pdfimages", {"-list", chemin}).count(" rgb "), 1); // the logo; charts are vectors
}

void ExportGeneriqueTest::nomsDeSitesEnPDF()
{
    Tableau tableau;
    tableau.colonnes = QList<Colonne>(5, {.titre = Fragment::lien("http://www.boutique.chaussuresmontagne.fr")});
    tableau.ajouter({"1", "2", "3", "4", "5"});
    exporteur.blocs[4].tableau(tableau);
    const QString texte = pagesDuPDF(exporteur.ExporterModele(base, demande({{tb_exportTab, "t=4"}}, true))).join(u' ');
    QVERIFY2(texte.startsWith("www.boutique. www.boutique."), qPrintable(texte)); // no word is cut
}

void ExportGeneriqueTest::limitesDuPDF()
{
    const QStringList pages =
        pagesDuPDF(exporteur.ExporterModele(base, demande({{tb_exportTab, "t=0"}, {tb_exportGraph, "t=1"}}, true)));
    const QStringList liste = pages.filter("mot");
    QVERIFY(liste.first().startsWith("Liste Préc.* Mot 1er (+1) mot 2ème (=) mot"));
    for (const QString &page : liste.mid(1))
        QVERIFY2(page.startsWith("Préc.* Mot") && page.contains("mot (*) Préc. = Précédente"), qPrintable(page));
    QVERIFY(liste.last().contains("2000ème (-1998) mot (*)"));
    QVERIFY2(liste.last().contains("à 2000 lignes sur 2001."), qPrintable(liste.last()));
    QVERIFY(pages.last().contains("Moteur 10") && !pages.last().contains("Moteur 11"));
    QVERIFY2(pages.last().endsWith("à 10 graphiques sur 12. Le rapport HTML les contient tous."),
             qPrintable(pages.last()));
}

void ExportGeneriqueTest::disquePlein()
{
    DemandeExport page = demande(BLOCS, false), document = page;
    document.pdf = true;
    const QString csv = dossier->filePath("neuf/r.csv");
    const QStringList chemins{exporteur.ExporterModele(base, page), exporteur.ExporterModele(base, document), csv};
    exporteur.ExporterCSV(base, csv);
    QCOMPARE(lireFichier(csv), "\xEF\xBB\xBF\"rapport\";-1\r\n");
    const QStringList avant = fichiers();
    const auto contenus = [&] { return lireFichier(chemins[0]) + lireFichier(chemins[1]) + lireFichier(chemins[2]); };
    const QByteArray anciens = contenus();
    DemandeExport autre = page;
    autre.nom = "autre";

    rlimit limite{};
    getrlimit(RLIMIT_FSIZE, &limite);
    const rlimit pleine{10, limite.rlim_max};
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &pleine);
    int echecs = 0;
    for (const DemandeExport *voulue : {&page, &document, &autre, static_cast<DemandeExport *>(nullptr)}) {
        try {
            voulue ? void(exporteur.ExporterModele(base, *voulue)) : exporteur.ExporterCSV(base, csv);
        } catch (const Erreur &) {
            ++echecs;
        }
    }
    setrlimit(RLIMIT_FSIZE, &limite);
    QCOMPARE(echecs, 4);
    QCOMPARE(fichiers(), avant);
    QVERIFY(contenus() == anciens);
}

// Whoever stops a report that replaces another keeps that one, with its own charts.
void ExportGeneriqueTest::interrompu()
{
    const auto ecrire = [&](int valeur) {
        TGraphique courbe;
        courbe.series.emplaceBack().ajouter(1, valeur);
        EcrivainHTML page("r");
        page.donnees(1, Description("Courbe", {}).graphique(courbe, "c"));
        page.EcrireFichierHTML(dossier->filePath("neuf"), {});
    };
    ecrire(1);
    const QStringList avant = fichiers();
    const QByteArray image = lireFichier(dossier->filePath("neuf/r/c1.png"));
    bool arrete = false;
    const std::unique_ptr<QThread> fil(QThread::create([&] {
        QThread::currentThread()->requestInterruption();
        try {
            ecrire(1000);
        } catch (const Erreur &) {
            arrete = true;
        }
    }));
    fil->start();
    fil->wait();
    QVERIFY(arrete);
    QCOMPARE(fichiers(), avant);
    QVERIFY(lireFichier(dossier->filePath("neuf/r/c1.png")) == image);
    ecrire(1000);
    QCOMPARE(fichiers(), avant);
    QVERIFY(lireFichier(dossier->filePath("neuf/r/c1.png")) != image);
}

// Two programs may write the same new report: the one that is stopped leaves the other's charts.
void ExportGeneriqueTest::interrompuPendantUnAutre()
{
    const auto ecrire = [&](int graphiques) {
        TGraphique courbe;
        courbe.series.emplaceBack().ajouter(1, 1);
        Description description("Courbe", {});
        for (int i = 0; i < graphiques; ++i)
            description.graphique(courbe, "c");
        EcrivainHTML page("double");
        page.donnees(1, description);
        page.EcrireFichierHTML(dossier->path(), {});
    };
    const std::unique_ptr<QThread> lent(QThread::create([&] { QVERIFY_THROWS_EXCEPTION(Erreur, ecrire(3000)); }));
    lent->start();
    QTRY_VERIFY(QFile::exists(dossier->filePath("double")));
    ecrire(1);
    lent->requestInterruption();
    lent->wait();
    QCOMPARE(QDir(dossier->filePath("double")).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
             QStringList{"c1.png"});
}

// By a clean-up, while its export runs: the blocks that were still to come would hold zeros.
void ExportGeneriqueTest::rapportSupprime()
{
    base.ExecSQL({"essai", 2, "INSERT INTO prj1.rapports (id, idprofil) VALUES (5, 1)"});
    ExportEssai export5;
    export5.Charger(base, {1, 1, 5});
    const QString csv = dossier->filePath("neuf/r.csv");
    export5.ExporterCSV(base, csv);
    const QStringList avant = fichiers();
    base.ExecSQL({"essai", 3, "DELETE FROM prj1.rapports"});
    QVERIFY_THROWS_EXCEPTION(Erreur, export5.ExporterCSV(base, dossier->filePath("neuf/autre.csv")));
    for (bool pdf : {false, true})
        QVERIFY_THROWS_EXCEPTION(Erreur, export5.ExporterModele(base, demande(BLOCS, pdf)));
    QCOMPARE(fichiers(), avant);
}

void ExportGeneriqueTest::apercus()
{
    const QByteArray bloc = lireFichier(
        exporteur.ExporterBloc(base, {tb_exportGraph, "t=3"}, "h1{}</style><script>", dossier->path(), "bloc"));
    QVERIFY(bloc.contains("src=\"bloc/se1.png\"") && !bloc.contains("</style><script") && !bloc.contains("jQuery"));
    QVERIFY(lireFichier(echantillonHTML("", dossier->path(), "e")).contains("id=\"tListPos_1\""));

    // Pages that a job made are painted here after its thread has ended.
    QList<PagePDF> pages;
    const std::unique_ptr<QThread> fil(
        QThread::create([&] { pages = echantillonPDF(base, 1, TGestionCSS::getCSS(base, 1) + "h1{color:#00f}"); }));
    fil->start();
    fil->wait();
    QCOMPARE(pages.size(), 1);
    QCOMPARE(pages[0][0].cellules[0].lignes[0].paragraphe->troncons[0].couleur, Qt::blue);
    QVERIFY(fichierPDF(pages, {}).startsWith("%PDF"));
}

QTEST_MAIN(ExportGeneriqueTest)
#include "ExportGeneriqueTest.moc"
