/*
 * Turns a block's stored RTF into XHTML, and single characters into entities and back. lireRtf
 * parses the text, lignesDuParagraphe cuts each paragraph into lines, passageEnXhtml escapes and
 * tags each piece, and RtfVersXhtml joins the lines with breaks and lists. Link markers are
 * resolved last, on the escaped result.
 */
#include "UExport/models/UZeltoRtfToXhtml.h"

#include "UExport/models/TexteRiche.h"

// Decoded in this order: "&amp;" comes after the others, so that nothing is decoded twice.
static constexpr std::pair<char16_t, const char *> ENTITES[] = {
    {u'"', "&quot;"},   {u'<', "&lt;"},     {u'>', "&gt;"},     {u'£', "&pound;"},  {u'§', "&sect;"},
    {u'°', "&deg;"},    {u'²', "&sup2;"},   {u'³', "&sup3;"},   {u'µ', "&micro;"},  {u'·', "&middot;"},
    {u'¼', "&frac14;"}, {u'½', "&frac12;"}, {u'¿', "&iquest;"}, {u'À', "&Agrave;"}, {u'Á', "&Aacute;"},
    {u'Â', "&Acirc;"},  {u'Ã', "&Atilde;"}, {u'Ä', "&Auml;"},   {u'Å', "&Aring;"},  {u'Æ', "&AElig;"},
    {u'Ç', "&Ccedil;"}, {u'È', "&Egrave;"}, {u'É', "&Eacute;"}, {u'Ê', "&Ecirc;"},  {u'Ë', "&Euml;"},
    {u'Ì', "&Igrave;"}, {u'Í', "&Iacute;"}, {u'Î', "&Icirc;"},  {u'Ï', "&Iuml;"},   {u'Ñ', "&Ntilde;"},
    {u'Ò', "&Ograve;"}, {u'Ó', "&Oacute;"}, {u'Ô', "&Ocirc;"},  {u'Õ', "&Otilde;"}, {u'Ö', "&Ouml;"},
    {u'Ù', "&Ugrave;"}, {u'Ú', "&Uacute;"}, {u'Û', "&Ucirc;"},  {u'Ü', "&Uuml;"},   {u'Ý', "&Yacute;"},
    {u'ß', "&szlig;"},  {u'á', "&aacute;"}, {u'à', "&agrave;"}, {u'â', "&acirc;"},  {u'ã', "&atilde;"},
    {u'ä', "&auml;"},   {u'å', "&aring;"},  {u'æ', "&aelig;"},  {u'ç', "&ccedil;"}, {u'é', "&eacute;"},
    {u'è', "&egrave;"}, {u'ê', "&ecirc;"},  {u'ë', "&euml;"},   {u'ì', "&igrave;"}, {u'í', "&iacute;"},
    {u'î', "&icirc;"},  {u'ï', "&iuml;"},   {u'ñ', "&ntilde;"}, {u'ò', "&ograve;"}, {u'ó', "&oacute;"},
    {u'ô', "&ocirc;"},  {u'õ', "&otilde;"}, {u'ö', "&ouml;"},   {u'÷', "&divide;"}, {u'ù', "&ugrave;"},
    {u'ú', "&uacute;"}, {u'û', "&ucirc;"},  {u'ü', "&uuml;"},   {u'ý', "&yacute;"}, {u'ÿ', "&yuml;"},
    {u'´', "&acute;"},  {u'`', "&grave;"},  {u'&', "&amp;"}};

QString CaractereVersEntite(QChar caractere)
{
    for (const auto &[signe, entite] : ENTITES)
        if (caractere == signe)
            return entite;
    return caractere;
}

QString EntitesVersCaracteres(QString texte)
{
    // "&amp;lt;" becomes "&lt;" and stays so, since "&lt;" has had its turn by then.
    if (texte.contains(u'&'))
        for (const auto &[signe, entite] : ENTITES)
            texte.replace(QLatin1String(entite), QChar(signe));
    return texte;
}

static QString passageEnXhtml(const QString &texte, const TFontInfo &style)
{
    QString xhtml;
    for (const QChar caractere : texte)
        xhtml += CaractereVersEntite(caractere);
    const std::pair<bool, const char *> duDedans[] = {
        {style.souligne, "u"}, {style.barre, "strike"}, {style.italique, "i"}, {style.gras, "b"}};
    // Each tag wraps the result so far, so the first in the list ends up innermost: bold and
    // underlined text gets "b" around "u". arg() with two arguments fills both places in one pass,
    // so a "%1" in the user's text stays as it is.
    for (const auto &[present, balise] : duDedans)
        if (present && !xhtml.isEmpty())
            xhtml = QString("<%1>%2</%1>").arg(balise, xhtml);
    return xhtml;
}

static QStringList lignesDuParagraphe(const ParagrapheRiche &paragraphe)
{
    // Starts with one empty line: last() needs it, and a blank paragraph still gives a line. With
    // "|" as the separator, the passages "ab|c" and "d" give "ab" and "cd". Pieces are tagged one
    // by one, so no style tag spans two lines.
    QStringList lignes(1);
    for (const PassageRiche &passage : paragraphe.passages) {
        const QStringList morceaux = passage.texte.split(QChar::LineSeparator);
        lignes.last() += passageEnXhtml(morceaux.first(), passage.style);
        for (const QString &morceau : morceaux.mid(1))
            lignes.append(passageEnXhtml(morceau, passage.style));
    }
    return lignes;
}

QString RtfVersXhtml(const QString &rtf)
{
    QString xhtml = "\r\n\r\n";
    bool premiere = true, listeOuverte = false;
    for (const ParagrapheRiche &paragraphe : lireRtf(rtf)) {
        for (const QString &ligne : lignesDuParagraphe(paragraphe)) {
            // For a plain A, bullets B and C and a plain D, B opens the list, C only adds an item,
            // and D closes the list instead of adding a break. A line break within a bulleted
            // paragraph starts a new item.
            if (paragraphe.puce)
                xhtml += (listeOuverte ? "<li>" : "<ul><li>") + ligne + "</li>";
            else
                xhtml += (premiere ? "" : listeOuverte ? "</ul>" : "<br />") + ligne;
            xhtml += "\r\n";
            listeOuverte = paragraphe.puce;
            premiere = false;
        }
    }
    if (listeOuverte)
        xhtml += "</ul>\r\n";
    // passageEnXhtml has escaped the signs inside the link brackets, so they are matched in that
    // form. Restored any earlier, they would be escaped again.
    return xhtml.replace("[&lt;]", "<").replace("[&quot;]", "\"").replace("[&gt;]", ">").replace("[/]", "/");
}
