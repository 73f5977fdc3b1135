#include "UExport/PUBLIC/u_pdf/couleurCSS.h"

#include <QHash>
#include <QRegularExpression>

#include <array>
#include <cmath>
#include <numbers>
#include <optional>

namespace {

using Triplet = std::array<double, 3>;

QColor enCouleur(const Triplet &rvb, double opacite)
{
    const auto octet = [](double part) { return int(std::lround(255 * std::clamp(part, 0.0, 1.0))); };
    return QColor(octet(rvb[0]), octet(rvb[1]), octet(rvb[2]), octet(opacite));
}

QColor hexa(const QString &chiffres)
{
    static const QRegularExpression forme("\\A([0-9a-f]{3,4}|[0-9a-f]{6}|[0-9a-f]{8})\\z");
    if (!forme.match(chiffres).hasMatch())
        return {};
    const bool courte = chiffres.size() < 6;
    int composantes[4] = {0, 0, 0, 255};
    for (qsizetype i = 0; i * (courte ? 1 : 2) < chiffres.size(); ++i)
        composantes[i] =
            courte ? 17 * chiffres.mid(i, 1).toInt(nullptr, 16) : chiffres.mid(2 * i, 2).toInt(nullptr, 16);
    return QColor(composantes[0], composantes[1], composantes[2], composantes[3]);
}

double gamma(double part)
{
    return part <= 0.0031308 ? 12.92 * part : 1.055 * std::pow(part, 1 / 2.4) - 0.055;
}

Triplet multiplier(const double (&matrice)[3][3], const Triplet &v)
{
    Triplet produit;
    for (int i = 0; i < 3; ++i)
        produit[i] = matrice[i][0] * v[0] + matrice[i][1] * v[1] + matrice[i][2] * v[2];
    return produit;
}

Triplet avecGamma(const Triplet &rvb)
{
    return {gamma(rvb[0]), gamma(rvb[1]), gamma(rvb[2])};
}

Triplet depuisTeinte(double degres)
{
    const double teinte = degres / 60 - 6 * std::floor(degres / 360);
    const auto part = [teinte](double sommet) {
        const double distance = std::abs(teinte - sommet);
        return std::clamp(2 - std::min(distance, 6 - distance), 0.0, 1.0);
    };
    return {part(0), part(2), part(4)};
}

Triplet depuisHSL(const Triplet &hsl)
{
    const double chroma = (1 - std::abs(2 * hsl[2] - 1)) * std::clamp(hsl[1], 0.0, 1.0);
    Triplet rvb = depuisTeinte(hsl[0]);
    for (double &part : rvb)
        part = hsl[2] + (part - 0.5) * chroma;
    return rvb;
}

Triplet depuisHWB(const Triplet &hwb)
{
    const double somme = hwb[1] + hwb[2];
    Triplet rvb = depuisTeinte(hwb[0]);
    for (double &part : rvb)
        part = somme >= 1 ? hwb[1] / somme : hwb[1] + part * (1 - somme);
    return rvb;
}

Triplet depuisLab(const Triplet &lab)
{
    constexpr double BLANC_D50[] = {0.3457 / 0.3585, 1, (1 - 0.3457 - 0.3585) / 0.3585};
    constexpr double EPSILON = 216.0 / 24389, KAPPA = 24389.0 / 27;
    constexpr double VERS_RVB[3][3] = {{3.1341359569958707, -1.6173863321612538, -0.4906619460083532},
                                       {-0.978795502912089, 1.916254567259524, 0.03344273116131949},
                                       {0.07195537988411677, -0.2289768264158322, 1.405386058324125}};
    const double y = (lab[0] + 16) / 116;
    Triplet xyz{y + lab[1] / 500, y, y - lab[2] / 200};
    for (int i = 0; i < 3; ++i) {
        const double cube = std::pow(xyz[i], 3);
        xyz[i] = BLANC_D50[i] * (cube > EPSILON ? cube : (116 * xyz[i] - 16) / KAPPA);
    }
    return avecGamma(multiplier(VERS_RVB, xyz));
}

Triplet depuisOklab(const Triplet &lab)
{
    constexpr double VERS_LMS[3][3] = {{1, 0.3963377773761749, 0.2158037573099136},
                                       {1, -0.1055613458156586, -0.0638541728258133},
                                       {1, -0.0894841775298119, -1.2914855480194092}};
    constexpr double VERS_RVB[3][3] = {{4.0767416360759574, -3.3077115392580616, 0.2309699031821044},
                                       {-1.2684379732850317, 2.6097573492876887, -0.3413193760026573},
                                       {-0.0041960761386756, -0.7034186179359362, 1.7076146940746117}};
    Triplet lms = multiplier(VERS_LMS, lab);
    for (double &part : lms)
        part = std::pow(part, 3);
    return avecGamma(multiplier(VERS_RVB, lms));
}

template<Triplet (*depuisCartesien)(const Triplet &)>
Triplet depuisPolaire(const Triplet &lch)
{
    const double angle = lch[2] * std::numbers::pi / 180;
    return depuisCartesien({lch[0], lch[1] * std::cos(angle), lch[1] * std::sin(angle)});
}

// What 100% stands for in each argument; 0 where that is an angle.
struct Fonction
{
    Triplet entiers;
    Triplet (*enRVB)(const Triplet &valeurs);
};

const QHash<QString, Fonction> &fonctions()
{
    static const auto rgb = [](const Triplet &v) { return Triplet{v[0] / 255, v[1] / 255, v[2] / 255}; };
    static const auto hsl = [](const Triplet &v) { return depuisHSL({v[0], v[1] / 100, v[2] / 100}); };
    static const auto hwb = [](const Triplet &v) { return depuisHWB({v[0], v[1] / 100, v[2] / 100}); };
    static const QHash<QString, Fonction> connues{{"rgb", {{255, 255, 255}, rgb}},
                                                  {"rgba", {{255, 255, 255}, rgb}},
                                                  {"hsl", {{0, 100, 100}, hsl}},
                                                  {"hsla", {{0, 100, 100}, hsl}},
                                                  {"hwb", {{0, 100, 100}, hwb}},
                                                  {"lab", {{100, 125, 125}, depuisLab}},
                                                  {"lch", {{100, 150, 0}, depuisPolaire<depuisLab>}},
                                                  {"oklab", {{1, 0.4, 0.4}, depuisOklab}},
                                                  {"oklch", {{1, 0.4, 0}, depuisPolaire<depuisOklab>}}};
    return connues;
}

// A number, a share of `entier` or, without one, an angle in degrees.
std::optional<double> lireNombre(QString texte, double entier)
{
    static const std::pair<const char *, double> angles[] = {
        {"deg", 1}, {"grad", 0.9}, {"rad", 180 / std::numbers::pi}, {"turn", 360}};
    if (texte == "none")
        return 0;
    double facteur = 1;
    if (entier != 0 && texte.endsWith(u'%')) {
        texte.chop(1);
        facteur = entier / 100;
    }
    for (const auto &[unite, degres] : angles)
        if (entier == 0 && facteur == 1 && texte.endsWith(QLatin1String(unite))) {
            texte.chop(qstrlen(unite));
            facteur = degres;
        }
    bool lu = false;
    const double valeur = texte.toDouble(&lu) * facteur;
    return lu && std::isfinite(valeur) ? std::optional(valeur) : std::nullopt;
}

} // namespace

QColor couleurCSS(const QString &texte)
{
    static const QRegularExpression appel(R"(\A([a-z]+)\(([^()]*)\)\z)"), separateurs(R"(\s*[,/]\s*|\s+)");
    const QString cherchee = texte.trimmed().toLower();
    if (cherchee.startsWith(u'#'))
        return hexa(cherchee.mid(1));
    const QRegularExpressionMatch trouve = appel.match(cherchee);
    if (!trouve.hasMatch()) {
        static const QRegularExpression nom("\\A[a-z]+\\z");
        return cherchee == "rebeccapurple"      ? QColor(0x663399)
               : nom.match(cherchee).hasMatch() ? QColor(cherchee)
                                                : QColor();
    }

    const QStringList arguments = trouve.captured(2).trimmed().split(separateurs);
    const auto fonction = fonctions().constFind(trouve.captured(1));
    if (fonction == fonctions().cend() || arguments.size() < 3 || arguments.size() > 4)
        return {};
    Triplet valeurs;
    for (int i = 0; i < 3; ++i) {
        const std::optional<double> valeur = lireNombre(arguments[i], fonction->entiers[i]);
        if (!valeur)
            return {};
        valeurs[i] = *valeur;
    }
    const std::optional<double> opacite = lireNombre(arguments.value(3, "1"), 1);
    return opacite ? enCouleur(fonction->enRVB(valeurs), *opacite) : QColor();
}
