#include "runtime/text/JeuxDeCaracteres.h"

#include <QStringDecoder>
#include <QStringEncoder>
#include <QtEndian>

#include <algorithm>

// Bytes 80 to 9F; all others stand for the character of the same number.
static constexpr char16_t WINDOWS_1252[33] =
    u"\u20AC\x81\u201A\u0192\u201E\u2026\u2020\u2021\u02C6\u2030\u0160\u2039\u0152\x8D\u017D\x8F"
    u"\x90\u2018\u2019\u201C\u201D\u2022\u2013\u2014\u02DC\u2122\u0161\u203A\u0153\x9D\u017E\u0178";

struct JeuDeCaracteres
{
    const char *nom;
    int pageDeCode;
    const char *convertisseur; // where Qt knows it by another name, or a wider set is in use under this one
};

// Names without a converter are left out: they fall back like unknown ones.
static constexpr JeuDeCaracteres JEUX[] = {
    {"UTF-8", 65001, nullptr},
    {"WINDOWS-1252", 1252, nullptr},
    {"IBM037", 37, nullptr},
    {"IBM437", 437, nullptr},
    {"IBM500", 500, nullptr},
    {"ASMO-708", 708, nullptr},
    {"DOS-720", 720, nullptr},
    {"IBM737", 737, nullptr},
    {"IBM775", 775, nullptr},
    {"IBM850", 850, nullptr},
    {"IBM852", 852, nullptr},
    {"IBM855", 855, nullptr},
    {"IBM857", 857, nullptr},
    {"IBM00858", 858, nullptr},
    {"IBM860", 860, nullptr},
    {"IBM861", 861, nullptr},
    {"DOS-862", 862, nullptr},
    {"IBM863", 863, nullptr},
    {"IBM864", 864, nullptr},
    {"IBM865", 865, nullptr},
    {"CP866", 866, nullptr},
    {"IBM869", 869, nullptr},
    {"IBM870", 870, nullptr},
    {"WINDOWS-874", 874, nullptr},
    {"CP875", 875, nullptr},
    {"SHIFT_JIS", 932, nullptr},
    {"GB2312", 936, "GBK"},
    {"KS_C_5601-1987", 949, "ms949"},
    {"BIG5", 950, nullptr},
    {"BIG5-HKSCS", 951, nullptr},
    {"IBM1026", 1026, nullptr},
    {"IBM01047", 1047, nullptr},
    {"IBM01140", 1140, nullptr},
    {"IBM01141", 1141, nullptr},
    {"IBM01142", 1142, nullptr},
    {"IBM01143", 1143, nullptr},
    {"IBM01144", 1144, nullptr},
    {"IBM01145", 1145, nullptr},
    {"IBM01146", 1146, nullptr},
    {"IBM01147", 1147, nullptr},
    {"IBM01148", 1148, nullptr},
    {"IBM01149", 1149, nullptr},
    {"GBK", 936, nullptr},
    {"UNICODEFFFE", 1201, "UTF-16BE"},
    {"WINDOWS-1250", 1250, nullptr},
    {"WINDOWS-1251", 1251, nullptr},
    {"WINDOWS-1253", 1253, nullptr},
    {"WINDOWS-1254", 1254, nullptr},
    {"WINDOWS-1255", 1255, nullptr},
    {"WINDOWS-1256", 1256, nullptr},
    {"WINDOWS-1257", 1257, nullptr},
    {"WINDOWS-1258", 1258, nullptr},
    {"MACINTOSH", 10000, nullptr},
    {"X-MAC-JAPANESE", 10001, "Shift_JIS"},
    {"X-MAC-CHINESETRAD", 10002, "Big5"},
    {"X-MAC-KOREAN", 10003, "ms949"},
    {"X-MAC-GREEK", 10006, nullptr},
    {"X-MAC-CYRILLIC", 10007, nullptr},
    {"X-MAC-CHINESESIMP", 10008, "GBK"},
    {"X-MAC-UKRAINIAN", 10017, "x-mac-cyrillic"},
    {"X-MAC-CE", 10029, nullptr},
    {"X-MAC-TURKISH", 10081, nullptr},
    {"UTF-32", 12000, nullptr},
    {"UTF-32BE", 12001, nullptr},
    {"X-IA5", 20105, "US-ASCII"},
    {"US-ASCII", 20127, nullptr},
    {"IBM273", 20273, nullptr},
    {"IBM277", 20277, nullptr},
    {"IBM278", 20278, nullptr},
    {"IBM280", 20280, nullptr},
    {"IBM284", 20284, nullptr},
    {"IBM285", 20285, nullptr},
    {"IBM290", 20290, nullptr},
    {"IBM297", 20297, nullptr},
    {"IBM420", 20420, nullptr},
    {"IBM424", 20424, nullptr},
    {"IBM-THAI", 20838, nullptr},
    {"KOI8-R", 20866, nullptr},
    {"IBM871", 20871, nullptr},
    {"X-CP20936", 20936, "GBK"},
    {"X-CP20949", 20949, "ms949"},
    {"CP1025", 21025, nullptr},
    {"KOI8-U", 21866, nullptr},
    {"ISO-8859-1", 28591, nullptr},
    {"ISO-8859-2", 28592, nullptr},
    {"ISO-8859-3", 28593, nullptr},
    {"ISO-8859-4", 28594, nullptr},
    {"ISO-8859-5", 28595, nullptr},
    {"ISO-8859-6", 28596, nullptr},
    {"ISO-8859-7", 28597, nullptr},
    {"ISO-8859-8", 28598, nullptr},
    {"ISO-8859-9", 28599, "windows-1254"},
    {"ISO-8859-10", 28600, nullptr},
    {"ISO-8859-13", 28603, nullptr},
    {"ISO-8859-14", 28604, nullptr},
    {"ISO-8859-15", 28605, nullptr},
    {"ISO-8859-16", 28606, "ISO-8859-2"}, // has no converter; Romanian differs in a comma below its letters
    {"ISO-8859-8-I", 38598, nullptr},
    {"ISO-2022-JP", 50220, nullptr},
    {"CSISO2022JP", 50221, nullptr},
    {"ISO-2022-KR", 50225, nullptr},
    {"ISO-2022-CN", 50227, nullptr},
    {"EUC-JP", 20932, nullptr},
    {"EUC-CN", 51936, "GBK"},
    {"EUC-KR", 51949, "ms949"},
    {"HZ-GB-2312", 52936, nullptr},
    {"GB18030", 54936, nullptr},
    {"X-ISCII-DE", 57002, nullptr},
    {"X-ISCII-BE", 57003, nullptr},
    {"X-ISCII-TA", 57004, nullptr},
    {"X-ISCII-TE", 57005, nullptr},
    {"X-ISCII-AS", 57006, nullptr},
    {"X-ISCII-OR", 57007, nullptr},
    {"X-ISCII-KA", 57008, nullptr},
    {"X-ISCII-MA", 57009, nullptr},
    {"X-ISCII-GU", 57010, nullptr},
    {"X-ISCII-PA", 57011, nullptr},
    {"UTF-7", 65000, nullptr},
    {"UTF-16", 1200, nullptr},
};

struct AutresNoms
{
    int pageDeCode;
    const char *noms;
};

// The other names that browsers know (encoding.spec.whatwg.org).
static constexpr AutresNoms AUTRES_NOMS[] = {
    {866, "866 CSIBM866 IBM866"},
    {874, "DOS-874 ISO-8859-11 ISO8859-11 ISO885911 TIS-620"},
    {932, "CSSHIFTJIS MS932 MS_KANJI SHIFT-JIS SJIS WINDOWS-31J X-SJIS"},
    {936, "CHINESE CSGB2312 CSISO58GB231280 GB_2312 GB_2312-80 ISO-IR-58 X-GBK"},
    {950, "CN-BIG5 CSBIG5 X-X-BIG5"},
    {1200, "CSUNICODE ISO-10646-UCS-2 UCS-2 UNICODE UNICODEFEFF UTF-16LE"},
    {1201, "UTF-16BE"},
    {1250, "CP1250 X-CP1250"},
    {1251, "CP1251 X-CP1251"},
    {1252, "CP1252 X-CP1252 X-USER-DEFINED"},
    {1253, "CP1253 X-CP1253"},
    {1254, "CP1254 X-CP1254"},
    {1255, "CP1255 X-CP1255"},
    {1256, "CP1256 X-CP1256"},
    {1257, "CP1257 X-CP1257"},
    {1258, "CP1258 X-CP1258"},
    {10000, "CSMACINTOSH MAC X-MAC-ROMAN"},
    {20127, "ANSI_X3.4-1968 ASCII"},
    {20866, "CSKOI8R KOI KOI8 KOI8_R"},
    {20932, "CSEUCPKDFMTJAPANESE X-EUC-JP"},
    {21866, "KOI8-RU"},
    {28591, "CP819 CSISOLATIN1 IBM819 ISO-IR-100 ISO8859-1 ISO88591 ISO_8859-1 ISO_8859-1:1987 L1 LATIN1"},
    {28592, "CSISOLATIN2 ISO-IR-101 ISO8859-2 ISO88592 ISO_8859-2 ISO_8859-2:1987 L2 LATIN2"},
    {28593, "CSISOLATIN3 ISO-IR-109 ISO8859-3 ISO88593 ISO_8859-3 ISO_8859-3:1988 L3 LATIN3"},
    {28594, "CSISOLATIN4 ISO-IR-110 ISO8859-4 ISO88594 ISO_8859-4 ISO_8859-4:1988 L4 LATIN4"},
    {28595, "CSISOLATINCYRILLIC CYRILLIC ISO-IR-144 ISO8859-5 ISO88595 ISO_8859-5 ISO_8859-5:1988"},
    {28596, "ARABIC CSISO88596E CSISO88596I CSISOLATINARABIC ECMA-114 ISO-8859-6-E ISO-8859-6-I ISO-IR-127 ISO8859-6 "
            "ISO88596 ISO_8859-6 ISO_8859-6:1987"},
    {28597, "CSISOLATINGREEK ECMA-118 ELOT_928 GREEK GREEK8 ISO-IR-126 ISO8859-7 ISO88597 ISO_8859-7 ISO_8859-7:1987 "
            "SUN_EU_GREEK"},
    {28598, "CSISO88598E CSISOLATINHEBREW HEBREW ISO-8859-8-E ISO-IR-138 ISO8859-8 ISO88598 ISO_8859-8 ISO_8859-8:1988 "
            "VISUAL"},
    {28599, "CSISOLATIN5 ISO-IR-148 ISO8859-9 ISO88599 ISO_8859-9 ISO_8859-9:1989 L5 LATIN5"},
    {28600, "CSISOLATIN6 ISO-IR-157 ISO8859-10 ISO885910 L6 LATIN6"},
    {28603, "ISO8859-13 ISO885913"},
    {28604, "ISO8859-14 ISO885914"},
    {28605, "CSISOLATIN9 ISO8859-15 ISO885915 ISO_8859-15 L9"},
    {38598, "CSISO88598I LOGICAL"},
    {50225, "CSISO2022KR"},
    {50227, "ISO-2022-CN-EXT"},
    {51949, "CSEUCKR CSKSC56011987 ISO-IR-149 KOREAN KS_C_5601-1989 KSC5601 KSC_5601 WINDOWS-949"},
    {65001, "UNICODE-1-1-UTF-8 UNICODE11UTF8 UNICODE20UTF8 UTF8 X-UNICODE20UTF8"},
};

char16_t caractereWindows1252(uchar octet)
{
    return octet >= 0x80 && octet < 0xA0 ? WINDOWS_1252[octet - 0x80] : octet;
}

int octetWindows1252(char32_t caractere)
{
    if (caractere < 0x80 || (caractere >= 0xA0 && caractere <= 0xFF))
        return int(caractere);
    const char16_t *fin = WINDOWS_1252 + 32;
    const char16_t *trouve = std::find(WINDOWS_1252, fin, caractere);
    return trouve == fin ? -1 : int(0x80 + (trouve - WINDOWS_1252));
}

static QString sansRestes(const QString &nom)
{
    QStringView propre = nom;
    for (const QChar fin : {u'/', u'"', u';'})
        if (propre.endsWith(fin))
            propre.chop(1);
    for (int i = 0; i < 10 && propre.endsWith(u'\''); ++i)
        propre.chop(1);
    return propre.toString();
}

std::optional<Charset> charsetConnu(const QString &nom)
{
    const QString propre = sansRestes(nom);
    for (const JeuDeCaracteres &jeu : JEUX)
        if (propre == QLatin1String(jeu.nom))
            return Charset{propre, jeu.pageDeCode};
    for (const AutresNoms &jeu : AUTRES_NOMS)
        if (QString::fromLatin1(jeu.noms).split(u' ').contains(propre))
            return Charset{propre, jeu.pageDeCode};
    return {};
}

Charset GetEncodingCharset(const QString &nom)
{
    return charsetConnu(nom).value_or(Charset{sansRestes(nom), PAGE_WINDOWS_1252});
}

static const char *convertisseur(int pageDeCode)
{
    for (const JeuDeCaracteres &jeu : JEUX)
        if (jeu.pageDeCode == pageDeCode)
            return jeu.convertisseur ? jeu.convertisseur : jeu.nom;
    return nullptr;
}

// As browsers do, pages in Latin-1 or ASCII are read as Windows-1252, which holds both.
static bool estWindows1252(int pageDeCode)
{
    return pageDeCode == PAGE_WINDOWS_1252 || pageDeCode == 28591 || pageDeCode == 20127;
}

// Whether a byte (80 to 9F) stands for another character than in Latin-1, which is much quicker to read.
static bool differeDeLatin1(const QByteArray &octets)
{
    const char *p = octets.data(), *const fin = p + octets.size();
    for (; fin - p >= 8; p += 8) { // eight at once: the high bit is set and the next two are not
        const auto mot = qFromUnaligned<quint64>(p);
        if (mot & ~(mot << 1) & ~(mot << 2) & 0x8080808080808080)
            return true;
    }
    return std::any_of(p, fin, [](char c) { return (uchar(c) & 0xE0) == 0x80; });
}

QString DecoderCharset(const QByteArray &page, const Charset &charset)
{
    QString texte;
    const char *nom = convertisseur(charset.pageDeCode);
    if (!nom || estWindows1252(charset.pageDeCode)) {
        texte = differeDeLatin1(page) ? QStringDecoder("windows-1252")(page) : QString::fromLatin1(page);
    } else {
        texte = QStringDecoder(nom)(page);
        if (charset.pageDeCode != PAGE_UTF8) // some converters mark an invalid byte this way
            texte.replace(QChar(0x1A), QChar::ReplacementCharacter);
    }
    if (page.contains('\0'))
        texte.remove(QChar::Null);
    return texte;
}

QByteArray ChaineVersOctets(const QString &texte, int pageDeCode)
{
    const char *nom = convertisseur(pageDeCode);
    if (!nom || estWindows1252(pageDeCode)) {
        QByteArray octets;
        for (const char32_t c : texte.toUcs4()) {
            const int octet = octetWindows1252(c);
            octets += octet < 0 ? '?' : char(octet);
        }
        return octets;
    }
    const auto encoder = [nom](const QString &t) { return QByteArray(QStringEncoder(nom)(t)); };
    const auto decoder = [nom](const QByteArray &o) { return QString(QStringDecoder(nom)(o)); };
    const QByteArray octets = encoder(texte);
    if (decoder(octets) == texte)
        return octets;
    // Converters put marks of their own for what they can't write: find out character by character.
    QByteArray resultat;
    for (const char32_t c : texte.toUcs4()) {
        const QString caractere = QString::fromUcs4(&c, 1);
        const QByteArray essai = encoder(caractere);
        resultat += decoder(essai) == caractere ? essai : QByteArray("?");
    }
    return resultat;
}

QString CharsetParType(int type)
{
    switch (type) {
    case 1:
        return "UTF-8";
    case 2:
        return "GB2312";
    case 3:
        return "EUC-KR";
    default:
        return {};
    }
}
