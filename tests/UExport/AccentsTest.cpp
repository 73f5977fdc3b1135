/*
 * Checks that a site with an accent in its host gets the same reports as one without.
 * initTestCase() seeds two like projects and rewrites the second in the database. lignes() exports
 * one report and evens out the host names, and memesChiffres() compares both projects line by
 * line, as a page and as CSV.
 */
#include "UExport/exporteurs.h"
#include "projects/example/ProjetExemple.h"
#include "runtime/text/ecritureAdresse.h"
#include "tests/UExport/outils.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

// Two projects that differ only in the host of their site: one has an accent there. Users write "vélo", engines and
// linking pages "xn--…", and the dictionary of competitors has both. The reports of all kinds must say the same.
class AccentsTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void memesChiffres_data();
    void memesChiffres();

private:
    QStringList lignes(const ProjetSeme &projet, Genre genre, bool csv);

    // Members are initialised in the order they are declared, so avec has to stand before demande,
    // which is worked out from it.
    const QString sans = "www.atelier-velo.example", avec = "www.atelier-vélo.example", demande = hoteDemande(avec);
    BaseDeTest base;
    QTemporaryDir dossier;
    ProjetSeme simple, accentue;
};

void AccentsTest::initTestCase()
{
    const QDateTime maintenant = QDateTime::currentDateTime();
    simple = semerProjet(base, "Simple", {}, maintenant);
    accentue = semerProjet(base, "Accents", {}, maintenant);
    // The loop swaps the plain host for the encoded one in the text columns of prj2 and of schemas
    // that start with cr2-, but leaves the column ancre alone. The site's own address goes through
    // commun.clair and commun.chiffre to be changed. Then the dictionary gets both spellings, and
    // the last report points to the encoded one where earlier ones keep the accent. The accented
    // project must be the second seeded, as prj2 is written out.
    const QString sql = R"(DO $$
        DECLARE c record;
        BEGIN
          FOR c IN SELECT table_schema AS s, table_name AS t, column_name AS n FROM information_schema.columns
                   WHERE table_schema ~ '^(prj2$|cr2-)' AND data_type = 'text'
                     AND column_name <> 'ancre' LOOP
            EXECUTE format('UPDATE %I.%I SET %I = replace(%3$I, ''SANS'', ''DEMANDE'')', c.s, c.t, c.n);
          END LOOP;
        END $$;
        UPDATE prj2.url SET nomdomaine = commun.chiffre(replace(commun.clair(nomdomaine, [*CLE*]), 'SANS', 'AVEC'), [*CLE*]);
        UPDATE prj2.src_urldom SET nomdomaine = 'http://AVEC' WHERE nomdomaine = 'http://DEMANDE';
        INSERT INTO prj2.src_urldom (nomdomaine) VALUES ('http://DEMANDE');
        UPDATE prj2.res_lead SET url = (SELECT max(id) FROM prj2.src_urldom)
        WHERE url = (SELECT id FROM prj2.src_urldom WHERE nomdomaine = 'http://AVEC')
          AND idrapport = (SELECT max(idrapport) FROM prj2.res_lead))";
    // The markers are in capitals and the hosts in small letters, so a host just put in isn't
    // touched by the next replacement.
    base.ExecSQL({"essai", 1, QString(sql).replace("SANS", sans).replace("DEMANDE", demande).replace("AVEC", avec)});
}

// One row for each kind in the seeded project that has an exporter; the others are passed over.
void AccentsTest::memesChiffres_data()
{
    QTest::addColumn<Genre>("genre");
    for (const AnalyseExemple &analyse : std::as_const(simple.analyses))
        if (exporteur(analyse.genre))
            QTest::newRow(qPrintable(codeProfil(analyse.genre))) << analyse.genre;
}

// Without the names, which differ.
QStringList AccentsTest::lignes(const ProjetSeme &projet, Genre genre, bool csv)
{
    // The result is used unchecked: genre has to be a kind that the project holds, as the data
    // rows ensure.
    const AnalyseExemple &analyse = *std::ranges::find(projet.analyses, genre, &AnalyseExemple::genre);
    const std::unique_ptr<TExportGenerique> exportation = exporteur(genre)->creer();
    exportation->Charger(base, {projet.id, analyse.ids.profil, analyse.rapports.last()});
    QString chemin = dossier.filePath("rapport.csv");
    if (csv) {
        exportation->ExporterCSV(base, chemin);
    } else {
        const QString modele = QString("SELECT max(idu) FROM commun.exp_model WHERE typemod = '%1'");
        chemin = exportation->ExporterModele(
            base, {.idModele = int(base.nombre(modele.arg(typeModele(genre)))), .dossier = dossier.path(), .nom = "r"});
    }
    QString texte = lireFichier(chemin);
    // Drops the head of a page. A CSV has no body tag, so indexOf() gives -1 and mid(-1) returns
    // the whole text.
    texte = texte.mid(texte.indexOf("<body"));
    // Either of these inside a host would hide it from the replacements that follow.
    texte.replace("&eacute;", "é").remove("<wbr />");
    // Only addresses that are opened are written as engines are asked, and the raw data.
    texte.replace(csv ? demande : "href=\"http://" + demande, csv ? sans : "href=\"http://" + sans);
    // Starts a new line at each tag, so that a difference is reported close to where it lies.
    return texte.replace(avec, sans).replace("<", "\n<").split(u'\n');
}

void AccentsTest::memesChiffres()
{
    QFETCH(Genre, genre);
    for (const bool csv : {false, true}) {
        const QStringList attendues = lignes(simple, genre, csv);
        // Two empty exports would be equal too, and prove nothing.
        QVERIFY(attendues.size() > 5);
        QCOMPARE(lignes(accentue, genre, csv), attendues);
    }
}

QTEST_MAIN(AccentsTest)
#include "AccentsTest.moc"
