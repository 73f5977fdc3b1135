#include "UExport/models/TexteRiche.h"
#include "UExport/models/UZeltoRtfToXhtml.h"

#include <QtTest>

class TexteRicheTest : public QObject
{
    Q_OBJECT
private slots:
    void enXhtml();
    void allerEtRetour();
};

void TexteRicheTest::enXhtml()
{
    const QString puce = R"({\pntext\f1\'B7\tab}{\*\pn\pnlvlblt\pnf1{\pntxtb\'B7}})";
    const auto rtf = [](const QString &corps) { return R"({\rtf1\ansi{\fonttbl{\f0 Arial;}})" + corps + "}"; };
    const std::pair<QString, QString> cas[] = {
        {"", ""},
        {rtf(R"(\'c9t\u233?\'80 ~^ <&>\par)"), "&Eacute;t&eacute;€ ~^ &lt;&amp;&gt;|"},
        {rtf("A\\par\r\nB\\line C\\par"), "A|<br />B|<br />C|"},
        {rtf(puce + R"(X\par Y\par\pard Z\par)"), "<ul><li>X</li>|<li>Y</li>|</ul>Z|"},
        {rtf(R"(A\par\pard)" + puce + "X"), "A|<ul><li>X</li>|</ul>|"},
        {rtf(R"(a \b b\ul c\ulnone\b0  d{\i\strike e}f)"), "a <b>b</b><b><u>c</u></b> d<i><strike>e</strike></i>f|"},
        {rtf(R"(\b un\par deux\par)"), "<b>un</b>|<br /><b>deux</b>|"},
        {rtf(R"([<]a href=["]http://a.fr/~b?c&d["][>]e[<][/]a[>])"), R"(<a href="http://a.fr/~b?c&amp;d">e</a>|)"},
        {rtf(R"({\*\generator x;}{\pict 00ff}\{a\}\\)"), "{a}\\|"},
        {"simple \\b\r\n<b>\r\n", "simple \\b|<br />&lt;b&gt;|"},
        {R"({\rtf1{{\b coup\'e)", "<b>coupe</b>|"},
        {R"({\rtf1 a\)", "a|"},
    };
    for (const auto &[source, lignes] : cas)
        QCOMPARE(RtfVersXhtml(source).replace("\r\n", "|"), "||" + lignes);
    QCOMPARE(EntitesVersCaracteres("&amp;lt; &eacute;&amp;grave;"), "&lt; é&grave;");
}

void TexteRicheTest::allerEtRetour()
{
    const TexteRiche texte{
        {{{" 1 {l'été}\\\t"}, {"2 漢字😀", {.gras = true, .barre = true}}}, false, Qt::AlignRight},
        {},
        {{{QString("a") + QChar(QChar::LineSeparator) + " b", {.italique = true, .souligne = true}}}, true},
        {{{"fin"}}}};
    QVERIFY(lireRtf(ecrireRtf(texte)) == texte);
}

QTEST_GUILESS_MAIN(TexteRicheTest)
#include "TexteRicheTest.moc"
