#include "runtime/text/EncodagePourcentages.h"

#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/TexteOutils.h"

static void ajouterOctets(QString &resultat, const QByteArray &octets)
{
    static constexpr char CHIFFRES[] = "0123456789ABCDEF";
    for (const uchar octet : octets)
        resultat.append(u'%').append(QLatin1Char(CHIFFRES[octet >> 4])).append(QLatin1Char(CHIFFRES[octet & 15]));
}

static bool estLettreOuChiffre(char32_t c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}

QString EncoderURLPlus(const QString &texte)
{
    QString resultat;
    for (const char32_t c : texte.toUcs4()) {
        if (c == ' ')
            resultat += u'+';
        else if (estLettreOuChiffre(c) || c == '-' || c == '_')
            resultat += QChar(char16_t(c));
        else if (const int octet = octetWindows1252(c); octet >= 0)
            ajouterOctets(resultat, QByteArray(1, char(octet)));
        else
            ajouterOctets(resultat, QString::fromUcs4(&c, 1).toUtf8());
    }
    return resultat;
}

QString EncoderPourcentages(const QString &texte)
{
    QString resultat;
    for (const QChar c : texte) {
        const char16_t u = c.unicode();
        const bool signe = u > ' ' && u < 0x80 && !estLettreOuChiffre(u) && !QStringView(u"*-._@").contains(c);
        if (u == ' ')
            resultat += u'+';
        else if (signe || (u >= 0x80 && (u <= 0xFF || octetWindows1252(u) >= 0)))
            ajouterOctets(resultat, QString(c).toUtf8());
        else
            resultat += c;
    }
    return resultat;
}

// Replaces "%XX" by what the table says of its byte; 0 leaves it.
template<typename Table>
static QString decoderFormes(const QString &texte, Table caractere)
{
    QString resultat;
    resultat.reserve(texte.size());
    for (qsizetype i = 0; i < texte.size(); ++i) {
        QChar c = texte[i];
        if (c == u'%' && i + 2 < texte.size()) {
            const int haut = valeurHexa(texte[i + 1]), bas = valeurHexa(texte[i + 2]);
            const char16_t decode = haut < 0 || bas < 0 ? 0 : caractere(uchar(haut * 16 + bas));
            if (decode) {
                c = decode;
                i += 2;
            }
        }
        resultat += c;
    }
    return resultat;
}

QString DecoderCaracteresSpeciaux(const QString &source)
{
    // The signs are decoded in the order of their codes, so "%25" completes what follows it in the
    // table and nothing before: "%253A" ends as ":", "%2522" as "%22".
    QString texte = decoderFormes(source, [](uchar octet) -> char16_t {
        if (QByteArrayView("\xE9\xE0\xE8\xE7\xF9\xEA.-_!\"#$").contains(char(octet)))
            return octet;
        return 0;
    });
    QString sansPourcent;
    for (const QChar c : texte) {
        sansPourcent += c;
        if (sansPourcent.endsWith(QLatin1String("%25")))
            sansPourcent.chop(2);
    }
    texte = decoderFormes(sansPourcent, [](uchar octet) -> char16_t {
        return QByteArrayView("&'()+,/:;<=>?[\\]^`{|}~").contains(char(octet)) ? octet : 0;
    });
    return texte.replace(u'+', u' ');
}

int PosSansCasse(const QString &cherche, const QString &texte)
{
    const qsizetype position = cherche.isEmpty() ? -1 : texte.indexOf(cherche, 0, Qt::CaseInsensitive);
    return position < 0 ? -1 : int(position) + 1;
}
