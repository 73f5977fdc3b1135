#include "UExport/TInterf.h"
#include "platform/programme.h"
#include "projects/example/ProjetExemple.h"
#include "tests/UExport/outils.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

using namespace TInterf;

class TInterfTest : public QObject
{
    Q_OBJECT
private slots:
    void argument();
    void livraison();
    void echecDuProgramme();
};

void TInterfTest::argument()
{
    const Argument mail = lireArgument("AUTOPDF#1#2/45#3#POS#/a/Client #1#2.pdf");
    QCOMPARE(QList({int(mail.format), mail.projet, mail.profil, mail.rapport, mail.idCss}), QList({-1, 1, 2, 45, 3}));
    QCOMPARE(QStringList({mail.module, mail.hote, mail.chemin}), QStringList({"POS", "", "/a/Client #1#2.pdf"}));
    const Argument ftp = lireArgument("AUTOFTP#2#1#2#3#NOT# h ##u#/p#/a#b.csv");
    QCOMPARE(QList({int(ftp.format), ftp.profil, ftp.rapport}), QList({int(Argument::CSV), 2, -1}));
    QCOMPARE(QStringList({ftp.hote, ftp.port, ftp.utilisateur, ftp.motDePasse, ftp.chemin}),
             QStringList({"h", "", "u", "/p", "/a#b.csv"}));
    for (const char *faux :
         {"AUTOPDF", "AUTRE#1#2#3#POS#/a.pdf", "AUTOFTP#5#1#2#3#POS#/a.pdf", "AUTOPDF#x#2#3#POS#/a.pdf",
          "AUTOPDF#1#2/#3#POS#/a.pdf", "AUTOPDF#1#2#3#POS#", "AUTOPDF#1#2#3#POS#/a/...html"})
        QVERIFY_THROWS_EXCEPTION(Erreur, lireArgument(faux));
}

void TInterfTest::livraison()
{
    BaseDeTest base;
    const ProjetSeme projet = semerProjet(base, "un", {.motsCles = 2, .moteurs = 1, .rapports = 2, .enCours = true});
    const AnalyseExemple &analyse = *std::ranges::find(projet.analyses, Genre::POS, &AnalyseExemple::genre);
    const Exporteur essai{
        Genre::POS, []() -> std::unique_ptr<TExportGenerique> { return std::make_unique<ExportEssai>(); }, nullptr, {}};
    const auto executer = [&](const QString &sql) { base.ExecSQL({"essai", 1, sql.arg(projet.id)}); };
    // The file that was written, "" after an error.
    QByteArray contenu;
    const auto livrer = [&](const QString &code, int modele, const QString &module = "POS", int rapport = -1) {
        executer("UPDATE prj%1.profils SET idpexportation = -1, iduexportation = " + QString::number(modele));
        const QTemporaryDir dossier;
        try {
            GenererRapportAuto(base,
                               lireArgument(QString("%1#%2#%3/%4#999#%5#%6/neuf/r.pdf.x")
                                                .arg(code)
                                                .arg(projet.id)
                                                .arg(analyse.ids.profil)
                                                .arg(rapport)
                                                .arg(module, dossier.path())),
                               essai);
        } catch (const Erreur &) {
            return QDir(dossier.path()).isEmpty() ? QString() : "des restes";
        }
        const QString nom = QDir(dossier.filePath("neuf")).entryList(QDir::Files).value(0, "rien");
        contenu = lireFichier(dossier.filePath("neuf/" + nom));
        return nom;
    };
    const std::tuple<const char *, int, const char *> cas[] = {
        {"AUTOPDF", 1, "r.pdf.pdf"},   {"AUTOFTP#0", 1, "r.pdf.html"},
        {"AUTOFTP#1", 2, "r.pdf.pdf"}, {"AUTOFTP#2", 0, "r.pdf.x"},
        {"AUTOPDF", -1, "r.pdf.x"},    {"AUTOPDF", 0, ""},
        {"AUTOFTP#1", -1, ""},         {"AUTOPDF", 999, ""}};
    for (const auto &[code, modele, fichier] : cas)
        QCOMPARE(livrer(code, modele), fichier);
    QVERIFY(contenu.endsWith(";" + QByteArray::number(analyse.rapports[1]) + "\r\n")); // not the one that still runs
    QCOMPARE(livrer("AUTOPDF", -1, "POS", analyse.rapports[0]), "r.pdf.x");
    QVERIFY(contenu.endsWith(";" + QByteArray::number(analyse.rapports[0]) + "\r\n"));
    QCOMPARE(livrer("AUTOPDF", -1, "POS", 999), "");
    QCOMPARE(livrer("AUTOPDF", 1, "NOT"), "");
    livrer("AUTOFTP#0", 1); // the shipped model names site and date
    static const QRegularExpression titre(
        R"(<h1>Rapport de positionnement du \d\d/\d\d/\d{4} pour www\.[a-z.-]+</h1>)");
    QVERIFY(QString::fromUtf8(contenu).contains(titre));
    executer("UPDATE prj%1.rapports SET etat = 'E'");
    QCOMPARE(livrer("AUTOPDF", -1), "");
}

void TInterfTest::echecDuProgramme()
{
    const QString inconnu = ChiffrerTexte("AUTOPDF#1#1#1#pos#/a.pdf", phrase(Phrase::Argument));
    for (const QStringList &arguments : {QStringList(), QStringList("en clair"), QStringList(inconnu)}) {
        QProcess programme;
        preparerProgramme(programme, "KRV_Export", arguments);
        programme.setProcessChannelMode(QProcess::SeparateChannels);
        programme.start();
        QVERIFY(programme.waitForFinished(60'000));
        QCOMPARE(programme.exitCode(), SORTIE_ECHEC);
        const QByteArray cause = programme.readAllStandardError();
        QVERIFY2(cause.contains("argument") && cause.count('\n') == 1, cause);
    }
}

QTEST_MAIN(TInterfTest)
#include "TInterfTest.moc"
