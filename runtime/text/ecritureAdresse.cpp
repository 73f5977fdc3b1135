#include "runtime/text/ecritureAdresse.h"

#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/TexteOutils.h"

#include <QUrl>

static bool sansReserve(char16_t c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '.' ||
           c == '_' || c == '~';
}

static bool aEncoder(char16_t c)
{
    return c <= ' ' || c >= 0x7F || c == '"' || c == '<' || c == '>' || c == '\\' || c == '^' || c == '`' || c == '{' ||
           c == '|' || c == '}';
}

static void echapper(QString &resultat, uchar octet)
{
    static constexpr char CHIFFRES[] = "0123456789ABCDEF";
    resultat.append(u'%').append(QLatin1Char(CHIFFRES[octet >> 4])).append(QLatin1Char(CHIFFRES[octet & 15]));
}

// The byte of the escape that begins there, or -1.
static int octetEchappe(QStringView texte, qsizetype place)
{
    if (place + 2 >= texte.size() || texte[place] != u'%')
        return -1;
    const int haut = valeurHexa(texte[place + 1]), bas = valeurHexa(texte[place + 2]);
    return haut < 0 || bas < 0 ? -1 : haut * 16 + bas;
}

QString adresseDemandee(const QString &adresse)
{
    const bool prete = std::ranges::none_of(adresse, [](QChar c) { return aEncoder(c.unicode()); });
    return prete ? adresse : adresseDemandee(adresse.toUtf8());
}

QString cheminStrict(const QString &chemin)
{
    QString resultat;
    resultat.reserve(chemin.size());
    for (qsizetype i = 0; i < chemin.size(); ++i)
        if (const QChar c = chemin[i]; c == u'[' || c == u']' || (c == u'%' && octetEchappe(chemin, i) < 0))
            echapper(resultat, uchar(c.unicode()));
        else
            resultat += c;
    return resultat;
}

QString adresseDemandee(const QByteArray &octets)
{
    QString resultat;
    resultat.reserve(octets.size());
    for (const char octet : octets)
        if (aEncoder(uchar(octet)))
            echapper(resultat, uchar(octet));
        else
            resultat += QLatin1Char(octet);
    return resultat;
}

// Character by character, with what the charset lacks written as forms do: "&#8364;".
QString requeteDemandee(const QString &lien, int pageDeCode)
{
    if (pageDeCode == PAGE_UTF8)
        return lien;
    const qsizetype debut = lien.indexOf(u'?'), diese = lien.indexOf(u'#');
    if (debut < 0 || (diese >= 0 && diese < debut))
        return lien;
    const qsizetype fin = diese < 0 ? lien.size() : diese;
    QString requete;
    for (const char32_t c : QStringView(lien).mid(debut, fin - debut).toUcs4()) {
        if (c < 0x80) {
            requete += QChar(char16_t(c));
            continue;
        }
        const QByteArray octets = ChaineVersOctets(QString::fromUcs4(&c, 1), pageDeCode);
        if (octets == "?")
            requete += "%26%23" + QString::number(c) + "%3B";
        for (const char octet : octets != "?" ? octets : QByteArray())
            if (uchar(octet) < 0x80)
                requete += QLatin1Char(octet);
            else
                echapper(requete, uchar(octet));
    }
    return lien.left(debut) + requete + lien.mid(fin);
}

// Lists of a hundred thousand addresses are looked through, and nearly all are.
static bool estStockee(QStringView adresse)
{
    for (qsizetype i = 0; i < adresse.size(); ++i) {
        const char16_t c = adresse[i].unicode();
        if (sansReserve(c))
            continue;
        if (aEncoder(c))
            return false;
        const int octet = octetEchappe(adresse, i);
        if (octet < 0)
            continue;
        if (sansReserve(char16_t(octet)) || adresse[i + 1].isLower() || adresse[i + 2].isLower())
            return false;
        i += 2;
    }
    return true;
}

QString adresseStockee(const QString &adresse)
{
    if (estStockee(adresse))
        return adresse;
    QString resultat;
    const QString demandee = adresseDemandee(adresse);
    resultat.reserve(demandee.size());
    for (qsizetype i = 0; i < demandee.size(); ++i) {
        const int octet = octetEchappe(demandee, i);
        if (octet < 0) {
            resultat += demandee[i];
            continue;
        }
        if (sansReserve(char16_t(octet)))
            resultat += QLatin1Char(char(octet));
        else
            echapper(resultat, uchar(octet));
        i += 2;
    }
    return resultat;
}

// The host in an address, or in one without its scheme: "café.fr/x".
static std::pair<qsizetype, qsizetype> placeHote(QStringView adresse)
{
    const qsizetype barres = adresse.indexOf(u"//");
    const bool entiere = barres >= 0 && (barres == 0 || adresse[barres - 1] == u':');
    const qsizetype debut = entiere ? barres + 2 : 0;
    qsizetype fin = debut;
    while (fin < adresse.size() && !QStringView(u":/?#").contains(adresse[fin]))
        ++fin;
    return {debut, fin};
}

static bool estASCII(QStringView texte)
{
    return std::ranges::all_of(texte, [](QChar c) { return c < QChar(0x80); });
}

QString hoteDemande(const QString &hote)
{
    QString lisible = hote.contains(u'%') ? QUrl::fromPercentEncoding(hote.toUtf8()) : hote;
    while (lisible.endsWith(u'.')) // copied behind it
        lisible.chop(1);
    if (estASCII(lisible))
        return lisible.toLower();
    const qsizetype port = lisible.indexOf(u':');
    QStringList parties = lisible.left(port).split(u'.');
    for (QString &partie : parties) {
        const QByteArray demandee = estASCII(partie) ? QByteArray() : QUrl::toAce(partie);
        partie = demandee.isEmpty() ? partie.toLower() : QString::fromLatin1(demandee);
    }
    return port < 0 ? parties.join(u'.') : parties.join(u'.') + lisible.mid(port);
}

QString adresseSaisie(const QString &saisie)
{
    QString adresse = rogner(saisie).toString();
    if (const auto [debut, fin] = placeHote(adresse); debut > 0)
        if (const QString hote = adresse.mid(debut, fin - debut);
            !estASCII(hote) || hote.contains(u'%') || hote.endsWith(u'.'))
            adresse.replace(debut, fin - debut, hoteDemande(hote));
    return adresse;
}

QString adresseComparee(const QString &saisie)
{
    if (estStockee(saisie))
        return saisie;
    return adresseStockee(estASCII(saisie) ? rogner(saisie).toString() : adresseSaisie(saisie));
}

static bool seVoit(char32_t c)
{
    switch (QChar::category(c)) {
    case QChar::Separator_Space:
    case QChar::Separator_Line:
    case QChar::Separator_Paragraph:
    case QChar::Other_Control:
    case QChar::Other_Format: // direction marks among them
    case QChar::Other_Surrogate:
    case QChar::Other_PrivateUse:
    case QChar::Other_NotAssigned:
        return false;
    default: // letters and signs that are painted as a blank
        return c != 0x115F && c != 0x1160 && c != 0x2800 && c != 0x3164 && c != 0xFFA0;
    }
}

// "café.fr" for "xn--caf-dma.fr". What could pass for another name stays: letters that aren't Latin, unless the top
// domain isn't Latin either, or is known to watch over its names.
static QString hoteLisible(const QString &hote)
{
    const QString sure = QUrl::fromAce(hote.toLatin1()); // empty where it can't be a host
    QStringList parties = (sure.isEmpty() ? hote : sure).split(u'.');
    const bool sansLatin = parties.last().startsWith("xn--");
    for (QString &partie : parties) {
        const QString lisible = QUrl::fromAce(partie.toLatin1(), QUrl::IgnoreIDNWhitelist);
        const bool latine = std::ranges::all_of(
            lisible, [](QChar c) { return c.script() == QChar::Script_Latin || c.script() == QChar::Script_Common; });
        if (partie.startsWith("xn--") && (latine || sansLatin) && !lisible.isEmpty())
            partie = lisible;
    }
    return parties.join(u'.');
}

QString adresseLisible(const QString &ecrite)
{
    QString adresse = ecrite;
    if (const auto [debut, fin] = placeHote(adresse); adresse.mid(debut, fin - debut).contains(u"xn--"))
        adresse.replace(debut, fin - debut, hoteLisible(adresse.mid(debut, fin - debut)));
    if (!adresse.contains(u'%'))
        return adresse;
    QString resultat;
    resultat.reserve(adresse.size());
    for (qsizetype i = 0; i < adresse.size();) {
        // The bytes of one letter. Its first one tells how many there are.
        const int premier = octetEchappe(adresse, i);
        const int nombre = premier < 0xC0 ? 1 : premier < 0xE0 ? 2 : premier < 0xF0 ? 3 : 4;
        QByteArray octets;
        for (int n = 0, octet; n < nombre && (octet = octetEchappe(adresse, i + 3 * n)) >= 0x80; ++n)
            octets += char(octet);
        const QString lettre = octets.size() == nombre && nombre > 1 ? QString::fromUtf8(octets) : QString();
        const QList<uint> codes = lettre.toUcs4();
        // After a letter, joiners spell words.
        const bool joint = lettre.size() == 1 && (lettre[0] == u'\x200C' || lettre[0] == u'\x200D') &&
                           !resultat.isEmpty() && resultat.back() >= QChar(0x80) &&
                           resultat.back().category() != QChar::Other_Format;
        if (codes.size() == 1 && codes[0] != QChar::ReplacementCharacter && (joint || seVoit(codes[0]))) {
            resultat += lettre;
            i += 3 * nombre;
        } else {
            resultat += adresse[i++];
        }
    }
    return resultat;
}
