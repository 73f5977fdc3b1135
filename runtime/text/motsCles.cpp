#include "runtime/text/motsCles.h"

#include "runtime/text/TexteOutils.h"

#include <QRegularExpression>

QString motCleNet(const QString &saisi)
{
    return sansMarques(saisi).simplified();
}

QString cleMotCle(const QString &saisi)
{
    // QString writes "ΟΔΟΣ" with a sigma that ends no word.
    QString cle = texteCherche(motCleNet(saisi)).toLower();
    static const QRegularExpression sigmaFinal(R"((?<=\pL)σ(?![\pL\pM]))");
    return cle.contains(u'σ') ? cle.replace(sigmaFinal, QStringLiteral("ς")) : cle;
}
