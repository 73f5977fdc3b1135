#include "runtime/text/EntitesHTML.h"

#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/TexteOutils.h"

#include <QHash>

#include <array>

struct Entite
{
    std::u16string_view nom;
    char16_t caractere; // 0: decoding removes the entity
};

// The order counts: the decoders go through it, each in its own direction.
static constexpr Entite ENTITES[] = {
    {u"Agrave", 0x00C0},   {u"Aacute", 0x00C1}, {u"Acirc", 0x00C2},  {u"Atilde", 0x00C3}, {u"Auml", 0x00C4},
    {u"Aring", 0x00C5},    {u"AElig", 0x00C6},  {u"Ccedil", 0x00C7}, {u"Egrave", 0x00C8}, {u"Eacute", 0x00C9},
    {u"Ecirc", 0x00CA},    {u"Euml", 0x00CB},   {u"Igrave", 0x00CC}, {u"Iacute", 0x00CD}, {u"Icirc", 0x00CE},
    {u"Iuml", 0x00CF},     {u"Ntilde", 0x00D1}, {u"Ograve", 0x00D2}, {u"Oacute", 0x00D3}, {u"Ocirc", 0x00D4},
    {u"Otilde", 0x00D5},   {u"Ouml", 0x00D6},   {u"Oslash", 0x00D8}, {u"Ugrave", 0x00D9}, {u"Uacute", 0x00DA},
    {u"Ucirc", 0x00DB},    {u"Uuml", 0x00DC},   {u"Yacute", 0x00DD}, {u"agrave", 0x00E0}, {u"aacute", 0x00E1},
    {u"acirc", 0x00E2},    {u"atilde", 0x00E3}, {u"auml", 0x00E4},   {u"aring", 0x00E5},  {u"aelig", 0x00E6},
    {u"ccedil", 0x00E7},   {u"egrave", 0x00E8}, {u"eacute", 0x00E9}, {u"ecirc", 0x00EA},  {u"euml", 0x00EB},
    {u"igrave", 0x00EC},   {u"iacute", 0x00ED}, {u"icirc", 0x00EE},  {u"iuml", 0x00EF},   {u"ntilde", 0x00F1},
    {u"ograve", 0x00F2},   {u"oacute", 0x00F3}, {u"ocirc", 0x00F4},  {u"otilde", 0x00F5}, {u"ouml", 0x00F6},
    {u"oslash", 0x00F8},   {u"ugrave", 0x00F9}, {u"uacute", 0x00FA}, {u"ucirc", 0x00FB},  {u"uuml", 0x00FC},
    {u"yacute", 0x00FD},   {u"yuml", 0x00FF},   {u"nbsp", 0x0020},   {u"amp", 0x0026},    {u"gt", 0x003E},
    {u"quot", 0x0022},     {u"lt", 0x003C},     {u"raquo", 0x00BB},  {u"laquo", 0x00AB},  {u"euro", 0x20AC},
    {u"copy", 0x00A9},     {u"middot", 0x00B7}, {u"bull", 0x2022},   {u"deg", 0x00B0},    {u"lsquo", 0x2018},
    {u"rsquo", 0x2019},    {u"ldquo", 0x201C},  {u"rdquo", 0x201D},  {u"sect", 0x00A7},   {u"pound", 0x00A3},
    {u"cent", 0x00A2},     {u"yen", 0x00A5},    {u"reg", 0x00AE},    {u"trade", 0x2122},  {u"apos", 0x0027},
    {u"iexcl", 0x00A1},    {u"curren", 0x00A4}, {u"brvbar", 0x00A6}, {u"uml", 0x00A8},    {u"ordf", 0x00AA},
    {u"not", 0x00AC},      {u"shy", 0x0000},    {u"macr", 0x00AF},   {u"plusmn", 0x00B1}, {u"sup2", 0x00B2},
    {u"sup3", 0x00B3},     {u"micro", 0x00B5},  {u"para", 0x00B6},   {u"cedil", 0x00B8},  {u"sup1", 0x00B9},
    {u"ordm", 0x00BA},     {u"frac14", 0x00BC}, {u"frac12", 0x00BD}, {u"frac34", 0x00BE}, {u"iquest", 0x00BF},
    {u"times", 0x00D7},    {u"divide", 0x00F7}, {u"ETH", 0x00D0},    {u"THORN", 0x00DE},  {u"acute", 0x0027},
    {u"szlig", 0x00DF},    {u"eth", 0x00F0},    {u"thorn", 0x00FE},  {u"forall", 0x2200}, {u"part", 0x2202},
    {u"exist", 0x2203},    {u"empty", 0x2205},  {u"nabla", 0x2207},  {u"isin", 0x2208},   {u"notin", 0x2209},
    {u"ni", 0x220B},       {u"prod", 0x220F},   {u"sum", 0x2211},    {u"minus", 0x2212},  {u"lowast", 0x2217},
    {u"radic", 0x221A},    {u"prop", 0x221D},   {u"infin", 0x221E},  {u"ang", 0x2220},    {u"and", 0x2227},
    {u"or", 0x2228},       {u"cap", 0x2229},    {u"cup", 0x222A},    {u"int", 0x222B},    {u"there4", 0x2234},
    {u"sim", 0x223C},      {u"cong", 0x2245},   {u"asymp", 0x2248},  {u"ne", 0x2260},     {u"equiv", 0x2261},
    {u"le", 0x2264},       {u"ge", 0x2265},     {u"sub", 0x2282},    {u"sup", 0x2283},    {u"nsub", 0x2284},
    {u"sube", 0x2286},     {u"supe", 0x2287},   {u"oplus", 0x2295},  {u"otimes", 0x2297}, {u"perp", 0x22A5},
    {u"sdot", 0x22C5},     {u"Alpha", 0x0391},  {u"Beta", 0x0392},   {u"Gamma", 0x0393},  {u"Delta", 0x0394},
    {u"Epsilon", 0x0395},  {u"Zeta", 0x0396},   {u"Eta", 0x0397},    {u"Theta", 0x0398},  {u"Iota", 0x0399},
    {u"Kappa", 0x039A},    {u"Lambda", 0x039B}, {u"Mu", 0x039C},     {u"Nu", 0x039D},     {u"Xi", 0x039E},
    {u"Omicron", 0x039F},  {u"Pi", 0x03A0},     {u"Rho", 0x03A1},    {u"Sigma", 0x03A3},  {u"Tau", 0x03A4},
    {u"Upsilon", 0x03A5},  {u"Phi", 0x03A6},    {u"Chi", 0x03A7},    {u"Psi", 0x03A8},    {u"Omega", 0x03A9},
    {u"alpha", 0x03B1},    {u"beta", 0x03B2},   {u"gamma", 0x03B3},  {u"delta", 0x03B4},  {u"epsilon", 0x03B5},
    {u"zeta", 0x03B6},     {u"eta", 0x03B7},    {u"theta", 0x03B8},  {u"iota", 0x03B9},   {u"kappa", 0x03BA},
    {u"lambda", 0x03BB},   {u"mu", 0x03BC},     {u"nu", 0x03BD},     {u"xi", 0x03BE},     {u"omicron", 0x03BF},
    {u"pi", 0x03C0},       {u"rho", 0x03C1},    {u"sigmaf", 0x03C2}, {u"sigma", 0x03C3},  {u"tau", 0x03C4},
    {u"upsilon", 0x03C5},  {u"phi", 0x03C6},    {u"chi", 0x03C7},    {u"psi", 0x03C8},    {u"omega", 0x03C9},
    {u"thetasym", 0x03D1}, {u"upsih", 0x03D2},  {u"piv", 0x03D6},    {u"OElig", 0x0152},  {u"oelig", 0x0153},
    {u"Scaron", 0x0160},   {u"scaron", 0x0161}, {u"Yuml", 0x0178},   {u"fnof", 0x0192},   {u"circ", 0x02C6},
    {u"tilde", 0x02DC},    {u"ensp", 0x0000},   {u"emsp", 0x0000},   {u"thinsp", 0x0000}, {u"zwnj", 0x0000},
    {u"zwj", 0x0000},      {u"lrm", 0x0000},    {u"rlm", 0x0000},    {u"ndash", 0x2013},  {u"mdash", 0x2014},
    {u"sbquo", 0x201A},    {u"bdquo", 0x201E},  {u"dagger", 0x2020}, {u"Dagger", 0x2021}, {u"hellip", 0x2026},
    {u"permil", 0x2030},   {u"prime", 0x2032},  {u"Prime", 0x2033},  {u"lsaquo", 0x2039}, {u"rsaquo", 0x203A},
    {u"oline", 0x203E},    {u"larr", 0x2190},   {u"uarr", 0x2191},   {u"rarr", 0x2192},   {u"darr", 0x2193},
    {u"harr", 0x2194},     {u"crarr", 0x21B5},  {u"lceil", 0x2308},  {u"rceil", 0x2309},  {u"lfloor", 0x230A},
    {u"rfloor", 0x230B},   {u"loz", 0x25CA},    {u"spades", 0x2660}, {u"clubs", 0x2663},  {u"hearts", 0x2665},
    {u"diams", 0x2666},
};
static constexpr int NB_ENTITES = std::size(ENTITES);

static int ligneDuNom(QStringView nom)
{
    static const QHash<QStringView, int> lignes = [] {
        QHash<QStringView, int> h;
        for (int i = 0; i < NB_ENTITES; ++i)
            h.insert(ENTITES[i].nom, i);
        return h;
    }();
    return lignes.value(nom, -1);
}

// Reads digits up to the first other character, which `fin` then names. 0 for what nothing replaces.
static char32_t lireNombre(QStringView texte, qsizetype &fin, bool hexa)
{
    char32_t code = 0;
    for (; fin < texte.size(); ++fin) {
        const int chiffre = valeurHexa(texte[fin]);
        if (chiffre < 0 || (!hexa && chiffre > 9))
            break;
        code = std::min<char32_t>(code * (hexa ? 16 : 10) + chiffre, QChar::LastValidCodePoint + 1);
    }
    if (code > QChar::LastValidCodePoint || QChar::isSurrogate(code))
        return 0;
    return code < 0x100 ? caractereWindows1252(uchar(code)) : code;
}

static QString decoderNumeriques(const QString &texte)
{
    QString resultat;
    qsizetype lu = 0;
    for (qsizetype debut; (debut = texte.indexOf(QLatin1String("&#"), lu)) >= 0;) {
        resultat += QStringView(texte).mid(lu, debut - lu);
        const bool hexa = QStringView(texte).mid(debut + 2).startsWith(u'x');
        qsizetype fin = debut + 2 + hexa;
        const char32_t code = lireNombre(texte, fin, hexa);
        if (fin == texte.size() || texte[fin] != u';' || (hexa && fin == debut + 3)) {
            resultat += QLatin1String("&#");
            lu = debut + 2;
            continue;
        }
        if (code != 0)
            resultat += QChar::fromUcs4(code);
        lu = fin + 1;
    }
    return lu == 0 ? texte : resultat.append(QStringView(texte).mid(lu));
}

// Decodes the entities of the rows from premiere up to derniere, in one pass.
static void decoderNoms(QString &texte, int premiere, int derniere)
{
    if (premiere >= derniere)
        return;
    const QStringView source = texte;
    QString resultat;
    qsizetype lu = 0;
    for (qsizetype debut = source.indexOf(u'&'); debut >= 0; debut = source.indexOf(u'&', debut + 1)) {
        qsizetype fin = debut + 1;
        while (fin < source.size() && fin - debut < 12 && source[fin] != u';' && source[fin] != u'&')
            ++fin;
        if (fin == source.size() || source[fin] != u';')
            continue;
        const int ligne = ligneDuNom(source.mid(debut + 1, fin - debut - 1));
        if (ligne < premiere || ligne >= derniere)
            continue;
        resultat += source.mid(lu, debut - lu);
        if (ENTITES[ligne].caractere)
            resultat += QChar(ENTITES[ligne].caractere);
        lu = fin + 1;
    }
    if (lu > 0)
        texte = resultat.append(source.mid(lu));
}

// Decodes one entity until none is left, also where decoding has made a new one.
static void decoderJusquAuBout(QString &texte, int ligne)
{
    const QString entite = u'&' + QString::fromUtf16(ENTITES[ligne].nom.data()) + u';';
    if (!texte.contains(entite))
        return;
    QString resultat;
    resultat.reserve(texte.size());
    qsizetype lu = 0;
    for (qsizetype fin = texte.indexOf(u';'); fin >= 0; fin = texte.indexOf(u';', lu)) {
        resultat += QStringView(texte).mid(lu, fin + 1 - lu);
        lu = fin + 1;
        if (resultat.endsWith(entite)) {
            resultat.chop(entite.size());
            if (ENTITES[ligne].caractere)
                resultat += QChar(ENTITES[ligne].caractere);
        }
    }
    texte = resultat.append(QStringView(texte).mid(lu));
}

// Only these can make a new entity out of their neighbours, so all others can be decoded together.
static bool joint(int ligne)
{
    return ENTITES[ligne].caractere == u'&' || ENTITES[ligne].caractere == 0;
}

// The order matters only where decoding makes a new entity. Nearly always it makes none, and one pass does.
static bool decoderEnUneFois(QString &texte)
{
    QString uneFois = texte;
    decoderNoms(uneFois, 0, NB_ENTITES);
    QString deuxFois = uneFois;
    decoderNoms(deuxFois, 0, NB_ENTITES);
    if (deuxFois.size() != uneFois.size())
        return false;
    texte = uneFois;
    return true;
}

QString DecoderEntitesHTML(const QString &source)
{
    QString texte = decoderNumeriques(source);
    if (decoderEnUneFois(texte))
        return texte;
    int fin = NB_ENTITES;
    for (int ligne = NB_ENTITES - 1; ligne >= 0; --ligne) {
        if (!joint(ligne) && ligne > 0)
            continue;
        decoderNoms(texte, ligne + joint(ligne), fin);
        if (joint(ligne))
            decoderNoms(texte, ligne, ligne + 1);
        fin = ligne;
    }
    return texte;
}

QString DecoderEntitesNumeriques(const QString &source)
{
    QString texte = decoderNumeriques(source);
    if (decoderEnUneFois(texte))
        return texte;
    int debut = 0;
    for (int ligne = 0; ligne < NB_ENTITES; ++ligne) {
        if (!joint(ligne))
            continue;
        decoderNoms(texte, debut, ligne);
        decoderJusquAuBout(texte, ligne);
        debut = ligne + 1;
    }
    decoderNoms(texte, debut, NB_ENTITES);
    return texte;
}

namespace {

struct Reference
{
    qsizetype longueur = 0; // 0: it is none
    char32_t signe = 0;     // 0: it only goes
};

Reference lireNumerique(QStringView texte)
{
    const bool hexa = texte.mid(2).startsWith(u'x', Qt::CaseInsensitive);
    const qsizetype debut = 2 + hexa;
    qsizetype fin = debut;
    const char32_t signe = lireNombre(texte, fin, hexa);
    if (fin == debut)
        return {};
    return {fin + (fin < texte.size() && texte[fin] == u';'), signe};
}

char32_t signeNomme(int ligne)
{
    static constexpr Entite INVISIBLES[] = {
        {u"ensp", u' '}, {u"emsp", u' '}, {u"thinsp", u' '}, {u"zwnj", 0x200C}, {u"zwj", 0x200D}};
    const Entite &entite = ENTITES[ligne];
    const auto trouvee = std::ranges::find(INVISIBLES, entite.nom, &Entite::nom);
    return trouvee == std::end(INVISIBLES) ? entite.caractere : trouvee->caractere;
}

// The names of the first days of HTML.
bool vautSansPointVirgule(int ligne)
{
    const Entite &entite = ENTITES[ligne];
    return entite.caractere < 0x100 && entite.nom != u"apos" && (entite.caractere != 0 || entite.nom == u"shy");
}

Reference lireNommee(QStringView texte, bool attribut)
{
    constexpr qsizetype LE_PLUS_LONG = 8;
    const auto dansUnNom = [](QChar c) { return c < u'\x80' && c.isLetterOrNumber(); };
    const qsizetype fin = std::find_if_not(texte.begin() + 1, texte.end(), dansUnNom) - texte.begin();
    const QChar suite = fin < texte.size() ? texte[fin] : QChar();
    if (suite == u';')
        if (const int ligne = ligneDuNom(texte.sliced(1, fin - 1)); ligne >= 0)
            return {fin + 1, signeNomme(ligne)};
    if (attribut && suite == u'=') // "?a=1&copy=2"
        return {};
    for (qsizetype i = std::min(fin, LE_PLUS_LONG); i > 2 && (!attribut || i == fin); --i)
        if (const int ligne = ligneDuNom(texte.sliced(1, i - 1)); ligne >= 0 && vautSansPointVirgule(ligne))
            return {i, signeNomme(ligne)};
    return {};
}

} // namespace

QString DecoderReferences(QStringView texte, bool attribut)
{
    QString resultat;
    qsizetype lu = 0;
    for (qsizetype debut = texte.indexOf(u'&'); debut >= 0; debut = texte.indexOf(u'&', std::max(lu, debut + 1))) {
        const QStringView suite = texte.mid(debut);
        const auto [longueur, signe] = suite.startsWith(u"&#") ? lireNumerique(suite) : lireNommee(suite, attribut);
        if (longueur == 0)
            continue;
        resultat += texte.mid(lu, debut - lu);
        if (signe != 0)
            resultat += QChar::fromUcs4(signe);
        lu = debut + longueur;
    }
    return resultat.append(texte.mid(lu));
}

QString EncoderEntitesHTML(const QString &texte)
{
    // Row + 1 by character; the earlier of two rows holds.
    static constexpr auto lignes = [] {
        std::array<uchar, 0x2700> t{};
        for (int i = NB_ENTITES - 1; i >= 0; --i)
            if (const char16_t c = ENTITES[i].caractere; c && c != u'&' && c != u' ')
                t[c] = uchar(i + 1);
        return t;
    }();
    QString resultat;
    qsizetype lu = 0;
    for (qsizetype i = 0; i < texte.size(); ++i) {
        const char16_t c = texte[i].unicode();
        if (c >= lignes.size() || !lignes[c])
            continue;
        const std::u16string_view nom = ENTITES[lignes[c] - 1].nom;
        resultat += QStringView(texte).mid(lu, i - lu);
        resultat.append(u'&').append(QStringView(nom)).append(u';');
        lu = i + 1;
    }
    return lu == 0 ? texte : resultat.append(QStringView(texte).mid(lu));
}

QString ValeurAttribut(const QString &attribut, const QString &balise)
{
    const qsizetype position = balise.indexOf(attribut + u'=', 0, Qt::CaseInsensitive);
    if (position < 0)
        return {};
    const QStringView reste = rogner(QStringView(balise).mid(position + attribut.size() + 1));
    if (reste.startsWith(u'"') || reste.startsWith(u'\'')) {
        const qsizetype fin = reste.indexOf(reste[0], 1);
        return fin < 0 ? QString() : reste.mid(1, fin - 1).toString();
    }
    const qsizetype blanc = reste.indexOf(u' ');
    return reste.left(std::max<qsizetype>(blanc < 0 ? reste.indexOf(u'>') : blanc, 0)).toString();
}

QString SansAccentsParEntites(const QString &texte)
{
    QString resultat;
    resultat.reserve(texte.size());
    for (const QChar c : texte) {
        const bool lettre = c >= u'À' && c <= u'ÿ'; // outside, SansAccents knows letters that have no entity
        if (c != u'Æ' && c != u'Ø' && c != u'æ' && c != u'ø')
            resultat += lettre ? lettreSansAccent(c) : c;
    }
    return resultat;
}
