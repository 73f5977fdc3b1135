#include "runtime/TPool_ZeltoConnection.h"

#include <QtTest>

class ValeursTest : public QObject
{
    Q_OBJECT
private slots:
    void remplit_data();
    void remplit();
    void refuseUneValeurAbsente();
};

static QByteArray remplir(const QString &sql, const Valeurs &valeurs)
{
    ParamsConnexion params;
    params.hote = "/nulle/part"; // filling needs no server
    return TPool_ZeltoConnection(params).remplir({"essai", 1, sql}, valeurs);
}

void ValeursTest::remplit_data()
{
    QTest::addColumn<QString>("sql");
    QTest::addColumn<QByteArray>("attendu");
    QTest::newRow("schema name") << R"(SELECT x-[*N*] FROM "prj[*N*]".t)"
                                 << QByteArray(R"(SELECT x-(-10) FROM "prj-10".t)");
    QTest::newRow("apostrophe") << "[*T*]" << QByteArray("'l''été [*N*]'");
    QTest::newRow("fragment") << "WHERE [*F*]" << QByteArray("WHERE a = (-10)");
}

void ValeursTest::remplit()
{
    QFETCH(QString, sql);
    QFETCH(QByteArray, attendu);
    QCOMPARE(remplir(sql, Valeurs().entier("N", -10).texte("T", "l'été [*N*]").brut("F", "a = [*N*]")), attendu);
}

void ValeursTest::refuseUneValeurAbsente()
{
    QVERIFY_EXCEPTION_THROWN(remplir("[*N*]", {}), Erreur);
}

QTEST_GUILESS_MAIN(ValeursTest)
#include "ValeursTest.moc"
