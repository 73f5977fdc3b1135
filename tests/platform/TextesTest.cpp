#include "platform/Textes.h"
#include "platform/Reglages.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QProcess>
#include <QtTest>

class TextesTest : public QObject
{
    Q_OBJECT
private slots:
    void litChaqueForme();
    void lAnglaisNEstPasDuFrancais();
    void remplitEnUnePasse();
    void unLienSansAdresseNeMeneNullePart();
    void refuse_data();
    void refuse();
};

void TextesTest::litChaqueForme()
{
    QCOMPARE(TexteBoutons[1], "Annuler");
    QCOMPARE(TexteBoutons::annuler(), "Annuler");
    QCOMPARE(TexteBoutons[9], "");
    QCOMPARE(TexteBoutons[10], "");
    QCOMPARE(NomModulePop(), "Popularité");
    QCOMPARE(TabPays.taille(), 78);
    QCOMPARE(TabPays[2], "Belgique");
    QCOMPARE(TabPays.code(2), 8);
    QCOMPARE(TabPays.libelle(8), "Belgique");
    choisirLangue("en-GB");
    QCOMPARE(TexteBoutons[1], "Cancel");
    choisirLangue("de-DE");
    QCOMPARE(TexteBoutons[1], "Annuler");
}

void TextesTest::lAnglaisNEstPasDuFrancais()
{
    static const QRegularExpression balises(R"(<[^>]*>|\[\*[^*]*\*\])");
    static const QRegularExpression francais(
        R"([àâçéèêëîïôùûœ«»]|\b(le|la|les|des|du|une|sont|vous|votre|vos|pour|avec|dans|sur|sans|aux|qui)\b)",
        QRegularExpression::CaseInsensitiveOption);
    const auto retour = qScopeGuard([] { choisirLangue("fr-FR"); });
    choisirLangue("en-GB");
    QStringList restes;
    for (const EntreeTextes &entree : tousLesTextes())
        for (int i = 0; i < entree.textes->taille(); ++i)
            if (const QString texte = (*entree.textes)[i]; QString(texte).remove(balises).contains(francais))
                restes << QString("%1, %2[%3]: %4").arg(entree.fichier, entree.nom).arg(i).arg(texte);
    QVERIFY2(restes.isEmpty(), qPrintable(restes.join('\n')));
}

void TextesTest::remplitEnUnePasse()
{
    const QString modele = "[*[*A*] [*B*] [*A*] [*C*] [*";
    QCOMPARE(remplir(modele, {{"A", "[*B*]"}, {"B", 3}}), "[*[*B*] 3 [*B*] [*C*] [*");
    QCOMPARE(remplirHTML("<b>[*A*]</b>", {{"A", "<i>&"}}), "<b>&lt;i&gt;&amp;</b>");
}

void TextesTest::unLienSansAdresseNeMeneNullePart()
{
    static constexpr TexteBilingue aide{u"<a href=\"http://[*ADRESSE_AIDE*]/x\">y</a> [*NB*]. "
                                        u"<a href=\"http://[*ADRESSE_AIDE*]\">En savoir plus</a>",
                                        u"", 0, true};
    const TableauTextes textes(&aide, 1);
    Reglages::machine().effacer("ADRESSE_AIDE");
    QCOMPARE(textes[0], "<a href=\"\">y</a> [*NB*].");
    Reglages::machine().ecrire("ADRESSE_AIDE", "aide.test");
    QCOMPARE(textes[0], "<a href=\"http://aide.test/x\">y</a> [*NB*]. <a href=\"http://aide.test\">En savoir plus</a>");
}

void TextesTest::refuse_data()
{
    QTest::addColumn<QByteArray>("contenu");
    QTest::addColumn<int>("ligne");
    QTest::newRow("slot twice") << QByteArray("T 2\n0 \"a\" \"a\"\n0 \"b\" \"b\"") << 3;
    QTest::newRow("slot beyond the array") << QByteArray("T 2\n2 \"a\" \"a\"") << 2;
    QTest::newRow("placeholder lost") << QByteArray("\nt \"[*NB*] a\" \"a\"") << 2;
    QTest::newRow("name twice") << QByteArray("t \"a\" \"a\"\nt \"b\" \"b\"") << 2;
    QTest::newRow("no English") << QByteArray("T 2\n0 \"a\" \"a\"\n1 nom \"b\"") << 3;
    QTest::newRow("quote left open") << QByteArray("t \"a") << 1;
}

void TextesTest::refuse()
{
    QFETCH(QByteArray, contenu);
    QFETCH(int, ligne);
    QTemporaryDir dossier;
    const QString fichier = dossier.filePath("essai.textes");
    QFile f(fichier);
    QVERIFY(f.open(QIODevice::WriteOnly) && f.write(contenu) > 0);
    f.close();
    QProcess preparer;
    preparer.start("python3", {PREPARER, dossier.path(), fichier});
    QVERIFY(preparer.waitForFinished());
    QVERIFY(preparer.exitCode() != 0);
    const QByteArray message = preparer.readAllStandardError();
    QVERIFY2(message.startsWith(QString("%1:%2: error:").arg(fichier).arg(ligne).toUtf8()), message);
}

QTEST_GUILESS_MAIN(TextesTest)
#include "TextesTest.moc"
