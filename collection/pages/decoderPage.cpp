#include "collection/pages/decoderPage.h"

#include "collection/pages/LecteurHTML.h"
#include "runtime/text/JeuxDeCaracteres.h"

#include <QRegularExpression>
#include <QStringDecoder>

using namespace Qt::StringLiterals;

static std::optional<Charset> charsetNomme(QStringView nom)
{
    return charsetConnu(nom.trimmed().toString().toUpper());
}

static std::optional<Charset> charsetDuType(QStringView type)
{
    static const QRegularExpression motif(R"(charset\s*+=\s*+["']?([^\s;,"']++))",
                                          QRegularExpression::CaseInsensitiveOption);
    return charsetNomme(motif.match(type.toString()).captured(1));
}

static std::optional<Charset> charsetDeLaMarque(const QByteArray &octets)
{
    if (octets.startsWith("\xEF\xBB\xBF"))
        return GetEncodingCharset("UTF-8");
    if (octets.startsWith("\xFF\xFE") || octets.startsWith("\xFE\xFF"))
        return GetEncodingCharset("UTF-16");
    return {};
}

static std::optional<Charset> charsetDeLaBalise(const LecteurHTML &meta)
{
    if (const auto nom = meta.attribut("charset"_L1))
        return charsetNomme(*nom);
    const QStringView contenu = meta.attribut("content"_L1).value_or(QStringView());
    if (meta.attributVaut("http-equiv"_L1, "content-type"_L1))
        return charsetDuType(contenu);
    if (meta.attributVaut("name"_L1, "charset"_L1))
        return charsetNomme(contenu);
    return {};
}

static bool estUnicode(const Charset &charset)
{
    static constexpr int PAGES[] = {1200, 1201, 12000, 12001, 65000, PAGE_UTF8};
    return std::ranges::find(PAGES, charset.pageDeCode) != std::end(PAGES);
}

static std::optional<Charset> charsetDeclare(QStringView page)
{
    using Jeton = LecteurHTML::Jeton;
    LecteurHTML lecteur(page);
    for (Jeton jeton; (jeton = lecteur.suivant()) != Jeton::Fin;) {
        if (jeton != Jeton::Ouvrante || lecteur.nom() != LecteurHTML::code(u"meta"))
            continue;
        // A tag that could be read byte by byte is wrong about a wide charset.
        if (const auto charset = charsetDeLaBalise(lecteur))
            return estUnicode(*charset) ? GetEncodingCharset("UTF-8") : charset;
    }
    return {};
}

PageDecodee decoderPage(const QByteArray &octets, const QString &typeContenu)
{
    const auto decoder = [&](const Charset &charset) {
        return PageDecodee{DecoderCharset(octets, charset), estUnicode(charset) ? PAGE_UTF8 : charset.pageDeCode};
    };
    if (const auto charset = charsetDeLaMarque(octets))
        return decoder(*charset);
    if (const auto charset = charsetDuType(typeContenu))
        return decoder(*charset);

    // Nearly always right, and good enough to find a <meta>. A cut last letter is no error to it.
    QStringDecoder utf8(QStringDecoder::Utf8);
    QString texte = utf8(octets);
    texte.remove(QChar::Null);
    const Charset charset =
        charsetDeclare(texte).value_or(GetEncodingCharset(utf8.hasError() ? "WINDOWS-1252" : "UTF-8"));
    return charset.pageDeCode == PAGE_UTF8 ? PageDecodee{texte, PAGE_UTF8} : decoder(charset);
}
