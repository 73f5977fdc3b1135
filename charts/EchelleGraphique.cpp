/*
 * Turns the values of one chart axis into pixels and chooses its labels. mesurer finds the range
 * m_bas to m_haut from the series and the axis limits, and poser sets the pixels of both ends;
 * graduer needs both done first. It takes labels from one source, trims them to the range and
 * makes them fit by slanting, cutting or dropping them. pixel is the scale behind all this and
 * relies on mesurer having left m_haut above m_bas.
 */
#include "charts/EchelleGraphique.h"

#include "charts/TexteGraphique.h"
#include "charts/UGraphGenerique.h"

#include <QTransform>
#include <QtMath>

#include <cmath>
#include <limits>
#include <map>
#include <set>

namespace {
constexpr int MaxEtiquettes = 500;

// The next of 1, 2, 5, 10, 20... that is not below.
double pasRond(double pas)
{
    // The negated test also catches NaN.
    if (!(pas > 0) || !std::isfinite(pas))
        return 1;
    const double puissance = std::pow(10.0, std::floor(std::log10(pas)));
    for (double facteur : {1.0, 2.0, 5.0}) {
        // The slack absorbs rounding, so 20.000001 still gives 20 rather than 50. A step of 37
        // gives 50, and 70 falls through to 100.
        if (facteur * puissance >= pas * 0.999999)
            return facteur * puissance;
    }
    return 10 * puissance;
}

QString ecrire(const TAxe &axe, double valeur)
{
    return formaterValeur(axe.format, valeur, axe.separateurDecimal);
}

int decimalesFormat(const QString &format)
{
    // Counts the digit places after the point: "0.0#" gives 2, a format without a point gives 0.
    const int point = int(format.indexOf('.'));
    const QString fin = point < 0 ? QString() : format.mid(point);
    return int(fin.count('0') + fin.count('#'));
}
} // namespace

double EchelleGraphique::pixel(double valeur) const
{
    // Raised to m_bas first, since zero and negative values have no logarithm; they land on the
    // low end.
    const auto mesure = [this](double v) { return m_logarithmique ? std::log10(std::max(v, m_bas)) : v; };
    // From 1 to 1000 over pixels 0 to 300, a logarithmic scale puts 10 at 100. m_debut may exceed
    // m_fin, and the scale then runs the other way.
    return m_debut + (mesure(valeur) - mesure(m_bas)) / (mesure(m_haut) - mesure(m_bas)) * (m_fin - m_debut);
}

double EchelleGraphique::longueur() const
{
    // At least 1, because the label steps are found by dividing by it.
    return std::max(1.0, std::abs(m_fin - m_debut));
}

void EchelleGraphique::poser(double debut, double fin)
{
    m_debut = debut;
    m_fin = fin;
}

void EchelleGraphique::mesurer(const TGraphique &graphique, TCote cote)
{
    // The bounds start the wrong way round, so the first value sets both, and bas <= haut later
    // tells whether there was any.
    double bas = std::numeric_limits<double>::infinity(), haut = -bas;
    const auto inclure = [&](double v) {
        bas = std::min(bas, v);
        haut = std::max(haut, v);
    };
    std::map<double, std::pair<double, double>> piles; // what stands at a position, below and above zero
    for (const TSerie &serie : graphique.series) {
        if (!serie.visible || (serie.axeX != cote && serie.axeY != cote))
            continue;
        for (const TPointGraphique &point : serie.points) {
            if (serie.axeX == cote) {
                // Bars with side margins reach half a unit past their position, so 1 to 5 becomes
                // 0.5 to 5.5.
                const double demi = serie.estBarre() && serie.margesCote ? 0.5 : 0;
                if (std::isfinite(point.x)) {
                    inclure(point.x - demi);
                    inclure(point.x + demi);
                }
            } else if (!point.utilisable()) {
                continue;
            } else if (serie.estBarre() && serie.empilement == e_empilees) {
                // piles outlives the series loop, so stacks add up across series: 3, 4 and -2 at
                // one position give a range from -2 to 7.
                auto &[dessous, dessus] = piles[point.x];
                (point.y < 0 ? dessous : dessus) += point.y;
                inclure(dessous);
                inclure(dessus);
            } else if (serie.estBarre() && serie.empilement == e_empilees100) {
                inclure(0);
                inclure(100);
            } else {
                inclure(point.y);
                if (serie.estBarre() || serie.genre == gs_aire)
                    inclure(serie.origine);
            }
        }
    }

    const TAxe &axe = graphique.axe(cote);
    const bool donnees = bas <= haut;
    // Without data the axis is usable only if both limits are given; the fallback bounds below
    // just keep the range from being empty.
    m_utile = donnees || (axe.minimum && axe.maximum);
    m_bas = axe.minimum.value_or(donnees ? bas : 0);
    m_haut = axe.maximum.value_or(donnees ? haut : m_bas + 1);
    // A logarithmic scale needs bounds above zero. An upper bound at or below zero makes the scale
    // linear; a lower one is replaced, by 1 when the upper is 500 and by 0.0005 when it is 0.5.
    m_logarithmique = axe.logarithmique && m_haut > 0;
    if (m_logarithmique) {
        if (m_bas <= 0)
            m_bas = m_haut > 1 ? 1 : m_haut / 1000;
        if (m_haut <= m_bas)
            m_haut = m_bas * 10;
    } else if (!(m_haut > m_bas)) {
        // Opens up a flat range: without set limits, a lone 50 gives 45 to 55 and a lone 3 gives 2
        // to 4. A set minimum stays, so only the top moves.
        const double autour = axe.dates ? 1 : std::max(1.0, std::abs(m_bas) * 0.1);
        m_haut = m_bas + autour;
        if (!axe.minimum)
            m_bas -= autour;
    }
}

void EchelleGraphique::graduer(const TGraphique &graphique, TCote cote, const QSizeF &tailleGraphique)
{
    const TAxe &axe = graphique.axe(cote);
    const bool couche = estCouche(cote);
    m_etiquettes.clear();
    m_inclinaison = m_manqueAGauche = 0;
    if (!m_utile || !axe.visible)
        return;
    bool libelles = false;
    // The first source that applies wins, and graduerLibelles both tests and fills. Names are
    // remembered because only they may be slanted or cut.
    if (!axe.valeursChoisies.isEmpty()) {
        for (double valeur : axe.valeursChoisies)
            m_etiquettes.append({valeur, ecrire(axe, valeur)});
    } else if (axe.dates) {
        graduerDates(axe);
    } else if (graduerLibelles(graphique, cote)) {
        libelles = true;
    } else if (m_logarithmique) {
        graduerLog(axe);
    } else {
        graduerNombres(axe, couche);
    }
    // graduerLog and the month steps can begin before m_bas or run past m_haut, and the surplus is
    // removed here. The tolerance spares labels on the very ends.
    const double tolerance = (m_haut - m_bas) * 1e-9;
    m_etiquettes.removeIf(
        [&](const Etiquette &e) { return e.valeur < m_bas - tolerance || e.valeur > m_haut + tolerance; });
    if (m_etiquettes.isEmpty() && axe.dates) { // no month begins in between
        const double milieu = (m_bas + m_haut) / 2;
        m_etiquettes.append({milieu, dateGraphique(milieu).toString(axe.formatDate)});
    }
    // Done before the fitting, which has to measure the final text.
    if (axe.surEtiquette) {
        for (Etiquette &etiquette : m_etiquettes)
            etiquette.texte = axe.surEtiquette(etiquette.valeur, etiquette.texte);
    }
    // incliner shortens and thins on its own, so after it has worked the other two steps are
    // skipped.
    if (libelles && axe.etiquettes && axe.inclinable && cote == c_bas && incliner(tailleGraphique.height()))
        return;
    if (!axe.etiquettes)
        return;
    // Cutting comes first because eclaircir measures the text as it then stands.
    if (libelles)
        couper(couche, tailleGraphique.width());
    eclaircir(couche);
}

void EchelleGraphique::graduerNombres(const TAxe &axe, bool couche)
{
    double ecart = 24;
    if (couche)
        ecart = 14 + std::max(largeurTexte(ecrire(axe, m_bas)), largeurTexte(ecrire(axe, m_haut)));
    ecart = std::max<double>(ecart, axe.ecart);
    // The largest of what the label room needs, the axis increment and the smallest step the
    // format can show. A range of 2 over 400 pixels at 24 apart needs 0.12, but a format without
    // decimals raises that to 1, so labels do not repeat.
    const double pas = pasRond(
        std::max({(m_haut - m_bas) * ecart / longueur(), axe.increment, std::pow(10.0, -decimalesFormat(axe.format))}));
    // Labels are whole multiples of pas, so rounding errors do not add up: from 12 with step 5,
    // premier is 3 and the first label 15.
    const double premier = std::ceil(m_bas / pas - 1e-9);
    for (int i = 0; i < MaxEtiquettes && (premier + i) * pas <= m_haut + pas * 1e-9; ++i)
        m_etiquettes.append({(premier + i) * pas, ecrire(axe, (premier + i) * pas)});
}

void EchelleGraphique::graduerDates(const TAxe &axe)
{
    const auto texte = [&](double jour) { return dateGraphique(jour).toString(axe.formatDate); };
    const double ecart = std::max<double>(largeurTexte(texte(m_haut)) + 14, axe.ecart);
    // The days one label takes up: 100 days over 600 pixels at 60 apart give 10, which the steps
    // below round up to 14.
    const double jours = std::max(1.0, (m_haut - m_bas) * ecart / longueur());
    if (jours <= 14) {
        const double pas = jours <= 1 ? 1 : jours <= 2 ? 2 : jours <= 7 ? 7 : 14;
        // From the first report on, at its hour: weekly reports then stand over their own dates. The last one may have
        // begun earlier in its day.
        for (double jour = m_bas; std::floor(jour) <= m_haut && m_etiquettes.size() < MaxEtiquettes; jour += pas)
            m_etiquettes.append({std::min(jour, m_haut), texte(jour)});
        return;
    }
    int mois = 1;
    // Takes the first step that covers jours at 30.4 days a month, so 50 days give 2 months; if
    // none does, 600 stays.
    for (int pas : {1, 2, 3, 6, 12, 24, 60, 120, 600}) {
        mois = pas;
        if (pas * 30.4 >= jours)
            break;
    }
    QDate date = dateGraphique(m_bas).date();
    // Goes back to a month on the step's own grid: August with step 3 starts in July, and steps of
    // a year or more start in January. A start before m_bas is trimmed by graduer.
    date = QDate(date.year(), mois < 12 ? (date.month() - 1) / mois * mois + 1 : 1, 1);
    for (; date.isValid() && m_etiquettes.size() < MaxEtiquettes; date = date.addMonths(mois)) {
        const double jour = jourGraphique(date.startOfDay());
        if (jour > m_haut)
            break;
        m_etiquettes.append({jour, texte(jour)});
    }
}

void EchelleGraphique::graduerLog(const TAxe &axe)
{
    double puissance = std::pow(10.0, std::floor(std::log10(m_bas)));
    for (int i = 0; i < MaxEtiquettes && puissance <= m_haut; ++i, puissance *= 10) {
        // A range from 3 to 40 yields 1, 2, 5, 10, 20 and 50, of which graduer keeps 5, 10 and 20.
        for (int facteur : {1, 2, 5})
            m_etiquettes.append({facteur * puissance, ecrire(axe, facteur * puissance)});
    }
}

// The names of the points, where the series of this axis have any.
bool EchelleGraphique::graduerLibelles(const TGraphique &graphique, TCote cote)
{
    std::map<double, QString> libelles;
    for (const TSerie &serie : graphique.series) {
        if (!serie.visible || serie.axeX != cote)
            continue;
        for (const TPointGraphique &point : serie.points) {
            // emplace keeps the first name found at a position, and the map sorts the positions.
            if (std::isfinite(point.x) && !point.libelle.isEmpty())
                libelles.emplace(point.x, enLignes(point.libelle));
        }
    }
    for (const auto &[valeur, texte] : libelles)
        m_etiquettes.append({valeur, texte});
    return !libelles.empty();
}

// As flat as their distance allows; where even upright ones would touch, some go. False when all fit level.
bool EchelleGraphique::incliner(double hauteurGraphique)
{
    if (m_etiquettes.size() < 2)
        return false;
    const double pas = std::abs(pixel(m_etiquettes[1].valeur) - pixel(m_etiquettes[0].valeur));
    if (std::ranges::all_of(m_etiquettes, [=](const Etiquette &e) { return largeurTexte(e.texte) <= pas - 6; }))
        return false;
    const double ligne = mesuresGraphique().ascent();
    m_inclinaison = 45;
    // Slanted lines lie pas times the sine apart. With an ascent of 12 and pas 15, 45 degrees give
    // 10.6 and 60 give 13, so it stops at 60.
    while (m_inclinaison < 90 && pas * std::sin(qDegreesToRadians(m_inclinaison)) < ligne)
        m_inclinaison += 15;
    // With an ascent of 12 and pas 5, every third label is kept.
    const int saut = std::max(1, int(std::ceil(ligne / std::max(pas, 1.0))));
    // The part of the text length that runs sideways; the floor keeps the division below usable at
    // 90 degrees.
    const double recul = std::max(std::cos(qDegreesToRadians(m_inclinaison)), 0.01);
    const double longueurMax = std::max(150.0, 0.5 * hauteurGraphique / std::sin(qDegreesToRadians(m_inclinaison)));
    QList<Etiquette> gardees;
    for (int i = 0; i < m_etiquettes.size(); i += saut) {
        const auto &[valeur, texte] = m_etiquettes[i];
        const double voulue = std::min(longueurMax, largeurTexte(texte.simplified()));
        // Text runs left from its position, so what would pass pixel 0 is recorded as missing
        // room: 100 long at 45 degrees and pixel 30 lacks about 43. The text itself is then cut to
        // the room there is.
        m_manqueAGauche = std::max(m_manqueAGauche, voulue * recul + 2 - pixel(valeur));
        const double place = std::min(longueurMax, pixel(valeur) / recul);
        gardees.append({valeur, mesuresGraphique().elidedText(texte.simplified(), Qt::ElideRight, place)});
    }
    m_etiquettes = gardees;
    return true;
}

QSizeF EchelleGraphique::encombrement(const Etiquette &etiquette) const
{
    // The box around the slanted text: 100 by 10 at 45 degrees takes about 78 each way.
    return QTransform().rotate(m_inclinaison).mapRect(QRectF(QPointF(), tailleTexte(etiquette.texte))).size();
}

// Names get the room of their position: in two lines, or cut.
void EchelleGraphique::couper(bool couche, double largeurGraphique)
{
    double place = largeurGraphique * 0.4;
    if (couche && m_etiquettes.size() > 1)
        place = std::max(24.0, std::abs(pixel(m_etiquettes[1].valeur) - pixel(m_etiquettes[0].valeur)) - 6);
    const QFontMetricsF &mesures = mesuresGraphique();
    for (Etiquette &etiquette : m_etiquettes) {
        if (largeurTexte(etiquette.texte) <= place)
            continue;
        const QString texte = QString(etiquette.texte).replace('\n', ' ');
        qsizetype coupe = couche ? texte.size() : 0;
        // Steps back one word at a time until the first line fits. When no space is left
        // lastIndexOf gives -1, and the whole text is cut on one line, as it is on a vertical
        // axis, where coupe starts at 0.
        while (coupe > 0 && mesures.horizontalAdvance(texte.left(coupe)) > place)
            coupe = texte.lastIndexOf(' ', coupe - 1);
        if (coupe > 0)
            etiquette.texte =
                texte.left(coupe) + '\n' + mesures.elidedText(texte.mid(coupe + 1), Qt::ElideRight, place);
        else
            etiquette.texte = mesures.elidedText(texte, Qt::ElideRight, place);
    }
}

// Labels that would cover another one go; on a logarithmic scale powers of ten come first.
void EchelleGraphique::eclaircir(bool couche)
{
    const auto premiere = [this](const Etiquette &etiquette) {
        // On a linear scale rang is 0 throughout, so all labels compete in the first round, in
        // their own order.
        const double rang = m_logarithmique && etiquette.valeur > 0 ? std::log10(etiquette.valeur) : 0;
        return std::abs(rang - std::round(rang)) < 1e-9;
    };
    QList<std::pair<double, double>> occupes;
    std::set<int> gardes;
    for (bool tour : {true, false}) {
        for (int i = 0; i < m_etiquettes.size(); ++i) {
            if (premiere(m_etiquettes[i]) != tour)
                continue;
            const QSizeF taille = tailleTexte(m_etiquettes[i].texte);
            // Side by side, labels keep 4 pixels between them; one above the other, they may
            // overlap by 2.
            const double demi = (couche ? taille.width() + 4 : taille.height() - 2) / 2;
            const double centre = pixel(m_etiquettes[i].valeur);
            const bool libre = std::none_of(occupes.cbegin(), occupes.cend(), [&](const auto &o) {
                return centre - demi < o.second && centre + demi > o.first;
            });
            if (libre) {
                gardes.insert(i);
                occupes.append(std::pair(centre - demi, centre + demi));
            }
        }
    }
    // The set yields its indices in ascending order, so labels accepted in the second round return
    // to their place along the axis.
    QList<Etiquette> restantes;
    for (int i : gardes)
        restantes.append(m_etiquettes[i]);
    m_etiquettes = restantes;
}
