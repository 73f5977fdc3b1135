#include "runtime/text/ecritureAdresse.h"
#include "runtime/text/JeuxDeCaracteres.h"

#include <QtTest>

class ecritureAdresseTest : public QObject
{
    Q_OBJECT
private slots:
    void ecritures_data();
    void ecritures();
    void hotes_data();
    void hotes();
    void requeteDUnLien();
};

void ecritureAdresseTest::ecritures_data()
{
    QTest::addColumn<QString>("demandee");
    QTest::addColumn<QString>("stockee");
    QTest::addColumn<QString>("lisible");
    // A line is one address: as someone wrote it, as a server is asked, as it is stored, as it is shown.
    const auto cas = [](const char *ecrite, const char *demandee, const char *stockee, const char *lisible) {
        QTest::newRow(ecrite) << QString(demandee) << QString(stockee) << QString(lisible);
    };
    cas("/a-b_c.d~e?f=1&g=/:@!$'()*+,;[]#h", "/a-b_c.d~e?f=1&g=/:@!$'()*+,;[]#h", "/a-b_c.d~e?f=1&g=/:@!$'()*+,;[]#h",
        "/a-b_c.d~e?f=1&g=/:@!$'()*+,;[]#h");
    cas("/catégorie/", "/cat%C3%A9gorie/", "/cat%C3%A9gorie/", "/catégorie/");
    cas("/cat%C3%A9gorie/", "/cat%C3%A9gorie/", "/cat%C3%A9gorie/", "/catégorie/");
    cas("/cat%c3%a9gorie/%7Emoi%2fb", "/cat%c3%a9gorie/%7Emoi%2fb", "/cat%C3%A9gorie/~moi%2Fb", "/catégorie/~moi%2Fb");
    cas("*/été à/*", "*/%C3%A9t%C3%A9%20%C3%A0/*", "*/%C3%A9t%C3%A9%20%C3%A0/*", "*/été%20à/*");
    cas("/%25C3%25A9", "/%25C3%25A9", "/%25C3%25A9", "/%25C3%25A9");
    cas("/100%?a=50%2&b=%", "/100%?a=50%2&b=%", "/100%?a=50%2&b=%", "/100%?a=50%2&b=%");
    cas("/{a|b}\\\"<c>", "/%7Ba%7Cb%7D%5C%22%3Cc%3E", "/%7Ba%7Cb%7D%5C%22%3Cc%3E", "/%7Ba%7Cb%7D%5C%22%3Cc%3E");
    cas("/😀/中文/عربي", "/%F0%9F%98%80/%E4%B8%AD%E6%96%87/%D8%B9%D8%B1%D8%A8%D9%8A",
        "/%F0%9F%98%80/%E4%B8%AD%E6%96%87/%D8%B9%D8%B1%D8%A8%D9%8A", "/😀/中文/عربي");
    // Persian, with a joiner in the word and two that nobody would see.
    cas("/می%E2%80%8Cخ%E2%80%8C%E2%80%8C/a%E2%80%8C", "/%D9%85%DB%8C%E2%80%8C%D8%AE%E2%80%8C%E2%80%8C/a%E2%80%8C",
        "/%D9%85%DB%8C%E2%80%8C%D8%AE%E2%80%8C%E2%80%8C/a%E2%80%8C", "/می\u200Cخ\u200C%E2%80%8C/a%E2%80%8C");
    // No UTF-8: Latin-1, a letter cut short, one written too long, half a surrogate pair.
    for (const char *ecrite : {"/caf%E9", "/%C3", "/%C3%A9%C3/%A9", "/%C0%AF", "/%ED%A0%80"})
        cas(ecrite, ecrite, ecrite, ecrite == QLatin1String("/%C3%A9%C3/%A9") ? "/é%C3/%A9" : ecrite);
    // No-break space, right-to-left mark and override, zero width space, soft hyphen, a control, a Hangul filler.
    for (const char *ecrite :
         {"/a%C2%A0b", "/%E2%80%8Fa", "/%E2%80%AEa", "/%E2%80%8B", "/%C2%AD", "/%C2%85", "/%E3%85%A4"})
        cas(ecrite, ecrite, ecrite, ecrite);
}

void ecritureAdresseTest::ecritures()
{
    const QString ecrite = QTest::currentDataTag();
    QTEST(adresseDemandee(ecrite), "demandee");
    QTEST(adresseStockee(ecrite), "stockee");
    QTEST(adresseComparee("\t " + ecrite + "\r\n"), "stockee");
    QTEST(adresseLisible(adresseStockee(ecrite)), "lisible");
    QTEST(adresseComparee(adresseLisible(adresseStockee(ecrite))), "stockee");
}

void ecritureAdresseTest::hotes_data()
{
    QTest::addColumn<QString>("comparee");
    QTest::addColumn<QString>("lisible");
    const auto cas = [](const char *ecrite, const char *comparee, const char *lisible) {
        QTest::newRow(ecrite) << QString(comparee) << QString(lisible);
    };
    cas("http://www.Pâtisserie.fr/été", "http://www.xn--ptisserie-b2a.fr/%C3%A9t%C3%A9",
        "http://www.pâtisserie.fr/été");
    cas("https://xn--caf-dma.fr:81/?u=http://xn--caf-dma.fr/", "https://xn--caf-dma.fr:81/?u=http://xn--caf-dma.fr/",
        "https://café.fr:81/?u=http://xn--caf-dma.fr/");
    cas("http://*.pâtisserie.fr/*", "http://*.xn--ptisserie-b2a.fr/*", "http://*.pâtisserie.fr/*");
    cas("*/pâtisserie.fr/xn--caf-dma/*", "*/p%C3%A2tisserie.fr/xn--caf-dma/*", "*/pâtisserie.fr/xn--caf-dma/*");
    cas("xn--caf-dma.fr/xn--caf-dma", "xn--caf-dma.fr/xn--caf-dma", "café.fr/xn--caf-dma");
    cas("http://xn--80ak6aa92e.fr/", "http://xn--80ak6aa92e.fr/", "http://xn--80ak6aa92e.fr/"); // looks like "apple"
    cas("http://تجربة.تونس/", "http://xn--ngbcbiz.xn--pgbs0dh/", "http://تجربة.تونس/");
    cas("http://xn--.fr/", "http://xn--.fr/", "http://xn--.fr/");
}

void ecritureAdresseTest::hotes()
{
    const QString comparee = adresseComparee(QTest::currentDataTag());
    QTEST(comparee, "comparee");
    QTEST(adresseLisible(comparee), "lisible");
}

void ecritureAdresseTest::requeteDUnLien()
{
    QCOMPARE(requeteDemandee("/été?q=été&p=%C3%A9€中#été", PAGE_WINDOWS_1252),
             "/été?q=%E9t%E9&p=%C3%A9%80%26%2320013%3B#été");
    QCOMPARE(requeteDemandee("/été#été?é", PAGE_WINDOWS_1252), "/été#été?é");
    QCOMPARE(requeteDemandee("?q=表", 932), "?q=%95\\"); // its second byte is a sign of ASCII
    QCOMPARE(cheminStrict("/100%/a%C3%A9?b[]=%2"), "/100%25/a%C3%A9?b%5B%5D=%252");
}

QTEST_GUILESS_MAIN(ecritureAdresseTest)
#include "ecritureAdresseTest.moc"
