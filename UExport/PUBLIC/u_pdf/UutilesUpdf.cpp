#include "UExport/PUBLIC/u_pdf/UutilesUpdf.h"

#include "UExport/PUBLIC/u_pdf/couleurCSS.h"
#include "runtime/text/TexteOutils.h"

#include <cmath>

// clang-format off
static constexpr std::pair<const char *, int> CouleursNommees[] = {
    {"Black", 0x000000}, {"Gray0", 0x150517}, {"Gray18", 0x250517}, {"Gray21", 0x2B1B17}, {"Gray23", 0x302217},
    {"Gray24", 0x302226}, {"Gray25", 0x342826}, {"Gray26", 0x34282C}, {"Gray27", 0x382D2C}, {"Gray28", 0x3B3131},
    {"Gray29", 0x3E3535}, {"Gray30", 0x413839}, {"Gray31", 0x41383C}, {"Gray32", 0x463E3F}, {"Gray34", 0x4A4344},
    {"Gray35", 0x4C4646}, {"Gray36", 0x4E4848}, {"Gray37", 0x504A4B}, {"Gray38", 0x544E4F}, {"Gray39", 0x565051},
    {"Gray40", 0x595454}, {"Gray41", 0x5C5858}, {"Gray42", 0x5F5A59}, {"Gray43", 0x625D5D}, {"Gray44", 0x646060},
    {"Gray45", 0x666362}, {"Gray46", 0x696565}, {"Gray47", 0x6D6968}, {"Gray48", 0x6E6A6B}, {"Gray49", 0x726E6D},
    {"Gray50", 0x747170}, {"Gray", 0x736F6E}, {"Slate Gray4", 0x616D7E}, {"Slate Gray", 0x657383},
    {"Light Steel Blue4", 0x646D7E}, {"Light Slate Gray", 0x6D7B8D}, {"Cadet Blue4", 0x4C787E},
    {"Dark Slate Gray4", 0x4C7D7E}, {"Thistle4", 0x806D7E}, {"Medium Slate Blue", 0x5E5A80},
    {"Medium Purple4", 0x4E387E}, {"Midnight Blue", 0x151B54}, {"Dark Slate Blue", 0x2B3856},
    {"Dark Slate Gray", 0x25383C}, {"Dim Gray", 0x463E41}, {"Cornflower Blue", 0x151B8D}, {"Royal Blue4", 0x15317E},
    {"Slate Blue4", 0x342D7E}, {"Royal Blue", 0x2B60DE}, {"Royal Blue1", 0x306EFF}, {"Royal Blue2", 0x2B65EC},
    {"Royal Blue3", 0x2554C7}, {"Deep Sky Blue", 0x3BB9FF}, {"Deep Sky Blue2", 0x38ACEC}, {"Slate Blue", 0x357EC7},
    {"Deep Sky Blue3", 0x3090C7}, {"Deep Sky Blue4", 0x25587E}, {"Dodger Blue", 0x1589FF}, {"Dodger Blue2", 0x157DEC},
    {"Dodger Blue3", 0x1569C7}, {"Dodger Blue4", 0x153E7E}, {"Steel Blue4", 0x2B547E}, {"Steel Blue", 0x4863A0},
    {"Slate Blue2", 0x6960EC}, {"Violet", 0x8D38C9}, {"Medium Purple3", 0x7A5DC7}, {"Medium Purple", 0x8467D7},
    {"Medium Purple2", 0x9172EC}, {"Medium Purple1", 0x9E7BFF}, {"Light Steel Blue", 0x728FCE},
    {"Steel Blue3", 0x488AC7}, {"Steel Blue2", 0x56A5EC}, {"Steel Blue1", 0x5CB3FF}, {"Sky Blue3", 0x659EC7},
    {"Sky Blue4", 0x41627E}, {"Slate Gray3", 0x98AFC7}, {"Violet Red", 0xF6358A}, {"Violet Red1", 0xF6358A},
    {"Violet Red2", 0xE4317F}, {"Deep Pink", 0xF52887}, {"Deep Pink2", 0xE4287C}, {"Deep Pink3", 0xC12267},
    {"Deep Pink4", 0x7D053F}, {"Medium Violet Red", 0xCA226B}, {"Violet Red3", 0xC12869}, {"Firebrick", 0x800517},
    {"Violet Red4", 0x7D0541}, {"Maroon4", 0x7D0552}, {"Maroon", 0x810541}, {"Maroon3", 0xC12283},
    {"Maroon2", 0xE3319D}, {"Maroon1", 0xF535AA}, {"Magenta", 0xFF00FF}, {"Magenta1", 0xF433FF}, {"Magenta2", 0xE238EC},
    {"Magenta3", 0xC031C7}, {"Medium Orchid", 0xB048B5}, {"Medium Orchid1", 0xD462FF}, {"Medium Orchid2", 0xC45AEC},
    {"Medium Orchid3", 0xA74AC7}, {"Medium Orchid4", 0x6A287E}, {"Purple", 0x8E35EF}, {"Purple1", 0x893BFF},
    {"Purple2", 0x7F38EC}, {"Purple3", 0x6C2DC7}, {"Purple4", 0x461B7E}, {"Dark Orchid4", 0x571B7E},
    {"Dark Orchid", 0x7D1B7E}, {"Dark Violet", 0x842DCE}, {"Dark Orchid3", 0x8B31C7}, {"Dark Orchid2", 0xA23BEC},
    {"Dark Orchid1", 0xB041FF}, {"Plum4", 0x7E587E}, {"Pale Violet Red", 0xD16587}, {"Pale Violet Red1", 0xF778A1},
    {"Pale Violet Red2", 0xE56E94}, {"Pale Violet Red3", 0xC25A7C}, {"Pale Violet Red4", 0x7E354D}, {"Plum", 0xB93B8F},
    {"Plum1", 0xF9B7FF}, {"Plum2", 0xE6A9EC}, {"Plum3", 0xC38EC7}, {"Thistle", 0xD2B9D3}, {"Thistle3", 0xC6AEC7},
    {"Lavender Blush2", 0xEBDDE2}, {"Lavender Blush3", 0xC8BBBE}, {"Thistle2", 0xE9CFEC}, {"Thistle1", 0xFCDFFF},
    {"Lavender", 0xE3E4FA}, {"Lavender Blush", 0xFDEEF4}, {"Light Steel Blue1", 0xC6DEFF}, {"Light Blue", 0xADDFFF},
    {"Light Blue1", 0xBDEDFF}, {"Light Cyan", 0xE0FFFF}, {"Slate Gray1", 0xC2DFFF}, {"Slate Gray2", 0xB4CFEC},
    {"Light Steel Blue2", 0xB7CEEC}, {"Turquoise1", 0x52F3FF}, {"Cyan", 0x00FFFF}, {"Cyan1", 0x57FEFF},
    {"Cyan2", 0x50EBEC}, {"Turquoise2", 0x4EE2EC}, {"Medium Turquoise", 0x48CCCD}, {"Turquoise", 0x43C6DB},
    {"Dark Slate Gray1", 0x9AFEFF}, {"Dark Slate Gray2", 0x8EEBEC}, {"Dark Slate Gray3", 0x78C7C7}, {"Cyan3", 0x46C7C7},
    {"Turquoise3", 0x43BFC7}, {"Cadet Blue3", 0x77BFC7}, {"Pale Turquoise3", 0x92C7C7}, {"Light Blue2", 0xAFDCEC},
    {"Dark Turquoise", 0x3B9C9C}, {"Cyan4", 0x307D7E}, {"Light Sea Green", 0x3EA99F}, {"Light Sky Blue", 0x82CAFA},
    {"Light Sky Blue2", 0xA0CFEC}, {"Light Sky Blue3", 0x87AFC7}, {"Sky Blue", 0x82CAFF}, {"Sky Blue2", 0x79BAEC},
    {"Light Sky Blue4", 0x566D7E}, {"Light Slate Blue", 0x736AFF}, {"Light Cyan2", 0xCFECEC}, {"Light Cyan3", 0xAFC7C7},
    {"Light Cyan4", 0x717D7D}, {"Light Blue3", 0x95B9C7}, {"Light Blue4", 0x5E767E}, {"Pale Turquoise4", 0x5E7D7E},
    {"Dark Sea Green4", 0x617C58}, {"Medium Aquamarine", 0x348781}, {"Medium Sea Green", 0x306754},
    {"Sea Green", 0x4E8975}, {"Dark Green", 0x254117}, {"Sea Green4", 0x387C44}, {"Forest Green", 0x4E9258},
    {"Medium Forest Green", 0x347235}, {"Spring Green4", 0x347C2C}, {"Dark Olive Green4", 0x667C26},
    {"Chartreuse4", 0x437C17}, {"Green4", 0x347C17}, {"Medium Spring Green", 0x348017}, {"Spring Green", 0x4AA02C},
    {"Lime Green", 0x41A317}, {"Dark Sea Green", 0x8BB381}, {"Dark Sea Green3", 0x99C68E}, {"Green3", 0x4CC417},
    {"Chartreuse3", 0x6CC417}, {"Yellow Green", 0x52D017}, {"Spring Green3", 0x4CC552}, {"Sea Green3", 0x54C571},
    {"Spring Green2", 0x57E964}, {"Spring Green1", 0x5EFB6E}, {"Sea Green2", 0x64E986}, {"Sea Green1", 0x6AFB92},
    {"Dark Sea Green2", 0xB5EAAA}, {"Dark Sea Green1", 0xC3FDB8}, {"Green", 0x00FF00}, {"Lawn Green", 0x87F717},
    {"Green1", 0x5FFB17}, {"Green2", 0x59E817}, {"Chartreuse2", 0x7FE817}, {"Chartreuse", 0x8AFB17},
    {"Green Yellow", 0xB1FB17}, {"Dark Olive Green1", 0xCCFB5D}, {"Dark Olive Green2", 0xBCE954},
    {"Dark Olive Green3", 0xA0C544}, {"Yellow", 0xFFFF00}, {"Yellow1", 0xFFFC17}, {"Khaki1", 0xFFF380},
    {"Khaki2", 0xEDE275}, {"Goldenrod", 0xEDDA74}, {"Gold2", 0xEAC117}, {"Gold1", 0xFDD017}, {"Goldenrod1", 0xFBB917},
    {"Goldenrod2", 0xE9AB17}, {"Gold", 0xD4A017}, {"Gold3", 0xC7A317}, {"Goldenrod3", 0xC68E17},
    {"Dark Goldenrod", 0xAF7817}, {"Khaki", 0xADA96E}, {"Khaki3", 0xC9BE62}, {"Khaki4", 0x827839},
    {"Dark Goldenrod1", 0xFBB117}, {"Dark Goldenrod2", 0xE8A317}, {"Dark Goldenrod3", 0xC58917}, {"Sienna1", 0xF87431},
    {"Sienna2", 0xE66C2C}, {"Dark Orange", 0xF88017}, {"Dark Orange1", 0xF87217}, {"Dark Orange2", 0xE56717},
    {"Dark Orange3", 0xC35617}, {"Sienna3", 0xC35817}, {"Sienna", 0x8A4117}, {"Sienna4", 0x7E3517},
    {"Indian Red4", 0x7E2217}, {"Salmon4", 0x7E3817}, {"Dark Goldenrod4", 0x7F5217}, {"Gold4", 0x806517},
    {"Goldenrod4", 0x805817}, {"Light Salmon4", 0x7F462C}, {"Chocolate", 0xC85A17}, {"Coral3", 0xC34A2C},
    {"Coral2", 0xE55B3C}, {"Coral", 0xF76541}, {"Dark Salmon", 0xE18B6B}, {"Salmon1", 0xF88158}, {"Salmon2", 0xE67451},
    {"Salmon3", 0xC36241}, {"Light Salmon3", 0xC47451}, {"Light Salmon2", 0xE78A61}, {"Light Salmon", 0xF9966B},
    {"Sandy Brown", 0xEE9A4D}, {"Hot Pink", 0xF660AB}, {"Hot Pink1", 0xF665AB}, {"Hot Pink2", 0xE45E9D},
    {"Hot Pink3", 0xC25283}, {"Hot Pink4", 0x7D2252}, {"Light Coral", 0xE77471}, {"Indian Red1", 0xF75D59},
    {"Indian Red2", 0xE55451}, {"Indian Red3", 0xC24641}, {"Red", 0xFF0000}, {"Red1", 0xF62217}, {"Red2", 0xE41B17},
    {"Firebrick1", 0xF62817}, {"Firebrick2", 0xE42217}, {"Firebrick3", 0xC11B17}, {"Pink", 0xFAAFBE},
    {"Rosy Brown1", 0xFBBBB9}, {"Rosy Brown2", 0xE8ADAA}, {"Pink2", 0xE7A1B0}, {"Light Pink", 0xFAAFBA},
    {"Light Pink1", 0xF9A7B0}, {"Light Pink2", 0xE799A3}, {"Pink3", 0xC48793}, {"Rosy Brown3", 0xC5908E},
    {"Rosy Brown", 0xB38481}, {"Light Pink3", 0xC48189}, {"Rosy Brown4", 0x7F5A58}, {"Light Pink4", 0x7F4E52},
    {"Pink4", 0x7F525D}, {"Lavender Blush4", 0x817679}, {"Light Goldenrod4", 0x817339}, {"Lemon Chiffon4", 0x827B60},
    {"Lemon Chiffon3", 0xC9C299}, {"Light Goldenrod3", 0xC8B560}, {"Light Golden2", 0xECD672},
    {"Light Goldenrod", 0xECD872}, {"Light Goldenrod1", 0xFFE87C}, {"Lemon Chiffon2", 0xECE5B6},
    {"Lemon Chiffon", 0xFFF8C6}, {"Light Goldenrod Yellow", 0xFAF8CC}, {"Dark Blue", 0x0000A0},
    {"Light Purple", 0xFF0080}, {"Dark Purple", 0x800080}, {"Pastel Green", 0x00FF00}, {"White", 0xFFFFFF},
    {"Light Grey", 0xC0C0C0}, {"Dark Grey", 0x808080}, {"Orange", 0xFF8040}, {"Brown", 0x804000},
    {"Burgundy", 0x800000}, {"Blue", 0x0000FF}, {"Grass Green", 0x408080},
};
// clang-format on

QString CouleurNommeeVersHex(const QString &nom)
{
    const QString cherche = nom.trimmed();
    for (const auto &[connu, rvb] : CouleursNommees)
        if (cherche.compare(QLatin1String(connu), Qt::CaseInsensitive) == 0)
            return QString::asprintf("#%06X", rvb);
    return {};
}

QString CouleurVersRVB(const QString &texte)
{
    const QString nommee = CouleurNommeeVersHex(texte);
    const QColor couleur = couleurCSS(nommee.isEmpty() ? texte : nommee);
    if (!couleur.isValid())
        return {};
    const QString rvb = QString("%1,%2,%3").arg(couleur.red()).arg(couleur.green()).arg(couleur.blue());
    return couleur.alpha() == 255 ? rvb : rvb + u',' + QString::number(couleur.alpha());
}

bool EstNombreReel(const QString &texte)
{
    static const QRegularExpression nombre(R"(\A *[-+]?(\d+(\.\d*)?|\.\d+)([eE][-+]?\d+)?\z)");
    return nombre.match(texte).hasMatch();
}

static QString enPoints(const QString &nombre, long double facteur)
{
    const long double points = std::nearbyint(nombre.toDouble() * facteur);
    return std::abs(points) < INT_MAX ? QString::number(int(points)) : QString();
}

QString TailleVersPoints(const QString &taille)
{
    static const QHash<QString, QString> mots{{"large", "14"},    {"larger", "14"}, {"x-large", "16"},
                                              {"xx-large", "18"}, {"medium", "12"}, {"small", "10"},
                                              {"smaller", "10"},  {"x-small", "8"}, {"xx-small", "6"}};
    constexpr long double PAR_PIXEL = 0.63L, TEL_QUEL = 0;
    constexpr std::pair<const char *, long double> unites[] = {{"em", 12},         {"ex", 12},        {"%", 0.12L},
                                                               {"in", 12 / 0.15L}, {"cm", 12 / 0.4L}, {"mm", 3},
                                                               {"pt", TEL_QUEL},   {"pc", 12}};
    if (mots.contains(taille))
        return mots[taille];
    if (taille.contains("px")) // what follows the unit, such as "!important", doesn't count
        return enPoints(taille.section("px", 0, 0), PAR_PIXEL);
    for (const auto &[unite, facteur] : unites) {
        if (!taille.contains(unite))
            continue;
        const QString reste = QString(taille).remove(unite);
        if (facteur == TEL_QUEL)
            return reste.isEmpty() ? "12" : reste;
        return EstNombreReel(reste) ? enPoints(reste, facteur) : "12";
    }
    return EstEntier(taille) && taille.toLongLong() != 0 ? enPoints(taille, PAR_PIXEL) : "12";
}
