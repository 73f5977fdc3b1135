#include "runtime/database/Copie.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

static const Enonce ENTRER{"essai", 1, "COPY t FROM STDIN"}, SORTIR{"essai", 2, "COPY t TO STDOUT"};

class CopieTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { m_base.ExecSQL({"essai", 0, "CREATE TABLE t (id bigint PRIMARY KEY, nom text, b boolean)"}); }
    void init() { m_base.ExecSQL({"essai", 0, "TRUNCATE t"}); }
    void allerEtRetour();
    void entreeRefuseeOuAbandonnee();
    void sortieEnEchecOuAbandonnee();

private:
    BaseDeTest m_base;
};

void CopieTest::allerEtRetour()
{
    const QString nom = "é\t\\N\r\n\\.\n'";
    LignesCopie lignes;
    lignes.entier(std::numeric_limits<qint64>::min()).texte(QString(nom + QChar(0))).booleen(true).finLigne();
    for (int i = 1; i < 20'000; ++i)
        lignes.entier(i).texte(u"").nul().finLigne();

    Transaction t(m_base);
    CopieEntrante entree(t, ENTRER);
    entree.ecrire(lignes.octets().left(21)); // in the middle of a row
    entree.ecrire(lignes.octets().mid(21));
    QCOMPARE(entree.finir(), 20'000);

    CopieSortante sortie(t, SORTIR);
    QByteArrayList portions;
    for (QByteArray portion; !(portion = sortie.lire()).isEmpty();)
        portions.append(portion);
    QVERIFY(portions.size() > 1);
    QCOMPARE(portions.join(), lignes.octets());
    QCOMPARE(sortie.lignes(), 20'000);
    t.valider();
    QCOMPARE(m_base.nombre("SELECT count(*) FROM t WHERE b AND nom = [*NOM*]", Valeurs().texte("NOM", nom)), 1);
}

void CopieTest::entreeRefuseeOuAbandonnee()
{
    {
        Transaction t(m_base);
        CopieEntrante entree(t, ENTRER);
        entree.ecrire("1\ta\tt\n1\tb\tt\n");
        QVERIFY_THROWS_EXCEPTION(ErreurSQL, entree.finir());
    }
    {
        Transaction t(m_base);
        CopieEntrante(t, ENTRER).ecrire("1\ta\tt\n");
        QVERIFY_THROWS_EXCEPTION(ErreurSQL, t.valider());
    }
    QCOMPARE(m_base.nombre("SELECT count(*) FROM t"), 0);
}

void CopieTest::sortieEnEchecOuAbandonnee()
{
    {
        Transaction t(m_base);
        CopieSortante sortie(t, {"essai", 3, "COPY (SELECT 1 / (100 - generate_series(1, 200))) TO STDOUT"});
        QVERIFY_THROWS_EXCEPTION(ErreurSQL, sortie.lire());
    }
    {
        Transaction t(m_base);
        CopieSortante sansFin(t, {"essai", 4, "COPY (SELECT generate_series(1, 1000000000000)) TO STDOUT"});
        QVERIFY(sansFin.lire().startsWith("1\n2\n"));
    }
    QCOMPARE(m_base.nombre("SELECT 1"), 1);
}

QTEST_GUILESS_MAIN(CopieTest)
#include "CopieTest.moc"
