#include "collection/google/masquerSecrets.h"

#include <QRegularExpression>
#include <QUrl>

static constexpr qsizetype SECRET_MIN = 6; // a shorter value would be found in any text

QString masquerSecrets(QString texte, const QStringList &connus)
{
    static const QString NOM =
        "(?:(?:access|refresh|id|security)(?:_|%5F)token|client(?:_|%5F)secret|approvalCode|code)";
    // What is left of \K stays.
    static const QRegularExpression MOTIFS[] = {
        QRegularExpression(NOM + R"((?:=|%3[dD]|\\75|\\x3[dD]|\\u003[dD])\K(?:[^\s&"'<>\\]|\\/)+)"),
        QRegularExpression('"' + NOM + R"("\s*:\s*"\K(?:[^"\\]|\\.)+)"),
        QRegularExpression(R"((?i)\bcookie:[ \t]*\K[^\r\n]+)"),
        QRegularExpression(R"(;Value=\K[^;\r\n]+)"),
    };
    for (const QString &secret : connus)
        if (secret.size() >= SECRET_MIN)
            texte.replace(secret, "***").replace(QString::fromLatin1(QUrl::toPercentEncoding(secret)), "***");
    for (const QRegularExpression &motif : MOTIFS)
        texte.replace(motif, "***");
    return texte;
}
