#include "runtime/text/motsCles.h"

#include "runtime/text/TexteOutils.h"

#include <QRegularExpression>

QString motCleNet(const QString &saisi)
{
    return sansMarques(saisi).simplified();
}

QString motCleMinuscule(const QString &saisi)
{
    // QString writes "ΟΔΟΣ" with a sigma that ends no word.
    QString motCle = texteCherche(motCleNet(saisi)).toLower();
    static const QRegularExpression sigmaFinal(R"((?<=\pL)σ(?![\pL\pM]))");
    return motCle.contains(u'σ') ? motCle.replace(sigmaFinal, QStringLiteral("ς")) : motCle;
}

QString cleMotCle(const QString &saisi)
{
    QString cle = motCleMinuscule(saisi);
    // Word writes other signs than keyboards, and PDF files join letters.
    static const std::pair<QChar, QLatin1String> SIGNES[] = {
        {u'’', QLatin1String("'")},  {u'\u2011', QLatin1String("-")}, {u'ﬀ', QLatin1String("ff")},
        {u'ﬁ', QLatin1String("fi")}, {u'ﬂ', QLatin1String("fl")},     {u'ﬃ', QLatin1String("ffi")},
        {u'ﬄ', QLatin1String("ffl")}};
    for (const auto &[signe, lettres] : SIGNES)
        cle.replace(signe, lettres);
    return cle;
}
