#include "displaykit/charts/TDessinGraphique.h"

#include "displaykit/charts/UGraphGenerique.h"

#include <QFontMetricsF>
#include <QPainter>

#include <cmath>
#include <map>
#include <set>

namespace {
constexpr TCote Cotes[] = {c_gauche, c_droite, c_haut, c_bas};
constexpr double HauteurEntree = 18;
constexpr double Symbole = 12;
constexpr double Case = 12;
constexpr double EcartMarque = 5;
constexpr int MaxEtiquettes = 500;

QFont police(int hauteur = 11)
{
    QFont f("Arial");
    f.setPixelSize(hauteur);
    return f;
}

const QFontMetricsF &mesures()
{
    static thread_local const QFontMetricsF m{police()};
    return m;
}

double largeurTexte(const QString &texte)
{
    double largeur = 0;
    for (const QString &ligne : texte.split('\n'))
        largeur = std::max(largeur, mesures().horizontalAdvance(ligne));
    return std::ceil(largeur);
}

QSizeF tailleTexte(const QString &texte)
{
    return {largeurTexte(texte), std::ceil(mesures().height()) * (texte.count('\n') + 1)};
}

bool estBarre(const TSerie &serie)
{
    return serie.genre == gs_barres || serie.genre == gs_barresHorizontales || serie.genre == gs_barres3D;
}

bool estEmpilee(const TSerie &serie)
{
    return serie.empilement == e_empilees || serie.empilement == e_empilees100;
}

bool utilisable(const TPointGraphique &point)
{
    return !point.trou && std::isfinite(point.x) && std::isfinite(point.y);
}

// The next of 1, 2, 5, 10, 20... that is not below.
double pasRond(double pas)
{
    if (!(pas > 0) || !std::isfinite(pas))
        return 1;
    const double puissance = std::pow(10.0, std::floor(std::log10(pas)));
    for (double facteur : {1.0, 2.0, 5.0}) {
        if (facteur * puissance >= pas * 0.999999)
            return facteur * puissance;
    }
    return 10 * puissance;
}

int decimalesFormat(const QString &format)
{
    const int point = format.indexOf('.');
    return point < 0 ? 0 : format.mid(point).count(QChar('0')) + format.mid(point).count(QChar('#'));
}

QString lignes(QString texte)
{
    return texte.replace("\r\n", "\n").replace('\r', '\n');
}
} // namespace

double TDessinGraphique::Echelle::pixel(double valeur) const
{
    const auto mesure = [this](double v) { return logarithmique ? std::log10(std::max(v, bas)) : v; };
    return debut + (mesure(valeur) - mesure(bas)) / (mesure(haut) - mesure(bas)) * (fin - debut);
}

TDessinGraphique::TDessinGraphique(const TGraphique &graphique, const QSize &taille)
    : m_graphique(graphique), m_taille(taille), m_trace(QRectF(QPointF(), m_taille).marginsRemoved(graphique.marges))
{
    placerLegende();
    for (const TSerie &serie : m_graphique.series) {
        if (serie.genre == gs_camembert) {
            placerTranches();
            return;
        }
    }
    placerAxes();
    placerBarres();
}

QImage TDessinGraphique::image(const TGraphique &graphique, const QSize &taille, double echelle)
{
    QImage image((QSizeF(taille) * echelle).toSize(), QImage::Format_RGB32);
    image.fill(graphique.fond);
    QPainter peintre(&image);
    peindreDans(graphique, taille, peintre, image.rect());
    return image;
}

void TDessinGraphique::peindreDans(const TGraphique &graphique, const QSize &taille, QPainter &peintre,
                                   const QRectF &cible)
{
    if (taille.isEmpty())
        return;
    peintre.save();
    peintre.translate(cible.topLeft());
    peintre.scale(cible.width() / taille.width(), cible.height() / taille.height());
    TDessinGraphique(graphique, taille).peindre(peintre);
    peintre.restore();
}

// ---- Legend

void TDessinGraphique::placerLegende()
{
    const TLegende &legende = m_graphique.legende;
    if (!legende.visible)
        return;
    struct Entree
    {
        int indice;
        double largeur;
    };
    QList<Entree> entrees;
    const double avant = Symbole + 6 + (legende.cases ? Case + 4 : 0);
    const auto ajouter = [&](int indice, const QString &texte) {
        entrees.append({indice, std::min(avant + largeurTexte(texte), std::max(60.0, m_trace.width() * 0.45))});
    };
    if (legende.valeurs) {
        if (!m_graphique.series.isEmpty()) {
            const auto &points = m_graphique.series.first().points;
            for (int i = 0; i < points.size(); ++i)
                ajouter(i, lignes(points[i].libelle).simplified());
        }
    } else {
        for (int i = 0; i < m_graphique.series.size(); ++i) {
            if (m_graphique.series[i].dansLegende)
                ajouter(i, m_graphique.series[i].titre);
        }
    }
    if (entrees.isEmpty())
        return;

    const double marge = 6;
    if (horizontal(legende.cote)) {
        // Rows as wide as the chart, each centred.
        QList<QList<Entree>> rangees{{}};
        double x = 0;
        for (const Entree &entree : entrees) {
            if (x > 0 && x + entree.largeur > m_trace.width() - 2 * marge) {
                rangees.append(QList<Entree>());
                x = 0;
            }
            rangees.last().append(entree);
            x += entree.largeur + 16;
        }
        const int places = std::max(1, int(m_trace.height() * 0.4 / HauteurEntree));
        while (rangees.size() > places)
            rangees.removeLast();
        const double hauteur = rangees.size() * HauteurEntree + marge;
        const double haut = legende.cote == c_haut ? m_trace.top() : m_trace.bottom() - hauteur;
        double y = haut + marge / 2;
        double gauche = m_trace.right(), droite = m_trace.left();
        for (const auto &rangee : rangees) {
            double largeur = -16;
            for (const Entree &entree : rangee)
                largeur += entree.largeur + 16;
            double debut = std::round(m_trace.center().x() - largeur / 2);
            gauche = std::min(gauche, debut);
            for (const Entree &entree : rangee) {
                m_entrees.append({entree.indice, QRectF(debut, y, entree.largeur, HauteurEntree)});
                debut += entree.largeur + 16;
            }
            droite = std::max(droite, debut - 16);
            y += HauteurEntree;
        }
        m_legende = QRectF(gauche - marge, haut, droite - gauche + 2 * marge, hauteur);
        if (legende.cote == c_haut)
            m_trace.setTop(m_legende.bottom() + 4);
        else
            m_trace.setBottom(m_legende.top() - 4);
        return;
    }
    double largeur = 0;
    for (const Entree &entree : entrees)
        largeur = std::max(largeur, entree.largeur);
    const int places = std::max(1, int((m_trace.height() - marge) / HauteurEntree));
    const double x = legende.cote == c_gauche ? m_trace.left() + marge : m_trace.right() - marge - largeur;
    double y = m_trace.top() + marge / 2;
    for (const Entree &entree : entrees.first(std::min<int>(places, entrees.size()))) {
        m_entrees.append({entree.indice, QRectF(x, y, largeur, HauteurEntree)});
        y += HauteurEntree;
    }
    m_legende = QRectF(x - marge, m_trace.top(), largeur + 2 * marge, y + marge / 2 - m_trace.top());
    if (legende.cote == c_gauche)
        m_trace.setLeft(m_legende.right() + 8);
    else
        m_trace.setRight(m_legende.left() - 8);
}

int TDessinGraphique::legendeSous(const QPointF &place) const
{
    for (const EntreeLegende &entree : m_entrees) {
        if (entree.rect.contains(place))
            return entree.indice;
    }
    return -1;
}

// ---- Axes

bool TDessinGraphique::axeLibelles(TCote cote) const
{
    if (m_graphique.axe(cote).dates)
        return false;
    for (const TSerie &serie : m_graphique.series) {
        if (serie.visible && serie.axeX == cote) {
            for (const TPointGraphique &point : serie.points) {
                if (!point.libelle.isEmpty())
                    return true;
            }
        }
    }
    return false;
}

void TDessinGraphique::mesurer(TCote cote)
{
    const TAxe &axe = m_graphique.axe(cote);
    Echelle &echelle = m_echelles[cote];
    double bas = std::numeric_limits<double>::infinity(), haut = -bas;
    const auto inclure = [&](double v) {
        bas = std::min(bas, v);
        haut = std::max(haut, v);
    };
    std::map<double, std::pair<double, double>> piles; // what stands at a position, below and above zero
    for (const TSerie &serie : m_graphique.series) {
        if (!serie.visible)
            continue;
        if (serie.axeX == cote) {
            const double demi = estBarre(serie) && serie.margesCote ? 0.5 : 0;
            for (const TPointGraphique &point : serie.points) {
                if (!std::isfinite(point.x))
                    continue;
                inclure(point.x - demi);
                inclure(point.x + demi);
            }
        } else if (serie.axeY == cote) {
            for (const TPointGraphique &point : serie.points) {
                if (!utilisable(point))
                    continue;
                if (estBarre(serie) && serie.empilement == e_empilees) {
                    auto &[dessous, dessus] = piles[point.x];
                    (point.y < 0 ? dessous : dessus) += point.y;
                    inclure(dessous);
                    inclure(dessus);
                } else if (estBarre(serie) && serie.empilement == e_empilees100) {
                    inclure(0);
                    inclure(100);
                } else {
                    inclure(point.y);
                    if (estBarre(serie) || serie.genre == gs_aire)
                        inclure(serie.origine);
                }
            }
        }
    }
    const bool donnees = bas <= haut;
    echelle.utile = donnees || (axe.minimum && axe.maximum);
    echelle.bas = axe.minimum.value_or(donnees ? bas : 0);
    echelle.haut = axe.maximum.value_or(donnees ? haut : echelle.bas + 1);
    echelle.logarithmique = axe.logarithmique && echelle.haut > 0;
    if (echelle.logarithmique) {
        if (echelle.bas <= 0)
            echelle.bas = echelle.haut > 1 ? 1 : echelle.haut / 1000;
        if (echelle.haut <= echelle.bas)
            echelle.haut = echelle.bas * 10;
    } else if (!(echelle.haut > echelle.bas)) {
        const double autour = axe.dates ? 1 : std::max(1.0, std::abs(echelle.bas) * 0.1);
        echelle.haut = echelle.bas + autour;
        if (!axe.minimum)
            echelle.bas -= autour;
    }
}

// Gives both ends of an axis their pixels, with room for circles and marks that stand over them.
void TDessinGraphique::etendre(TCote cote)
{
    const TAxe &axe = m_graphique.axe(cote);
    double debut = axe.decalageMinimum, fin = axe.decalageMaximum;
    for (const TSerie &serie : m_graphique.series) {
        if (!serie.visible)
            continue;
        if (serie.cercles && (serie.axeX == cote || serie.axeY == cote)) {
            if (!axe.minimum)
                debut = std::max(debut, serie.cercles + 3.0);
            if (!axe.maximum)
                fin = std::max(fin, serie.cercles + 3.0);
        }
        if (serie.axeY == cote && serie.marques.visibles && !estEmpilee(serie)) {
            for (const TPointGraphique &point : serie.points) {
                if (!utilisable(point))
                    continue;
                const QSizeF taille = tailleMarque(serie, point);
                const double place = EcartMarque + (horizontal(cote) ? taille.width() : taille.height());
                double &bout = point.y < serie.origine ? debut : fin;
                bout = std::max(bout, place);
            }
        }
    }
    const double longueur = horizontal(cote) ? m_trace.width() : m_trace.height();
    if (debut + fin > longueur * 0.8) {
        debut = std::min(debut, longueur * 0.4);
        fin = std::min(fin, longueur * 0.4);
    }
    Echelle &echelle = m_echelles[cote];
    const double premier = horizontal(cote) ? m_trace.left() : m_trace.bottom();
    const double dernier = horizontal(cote) ? m_trace.right() : m_trace.top();
    const double sens = horizontal(cote) ? 1 : -1;
    echelle.debut = axe.inverse ? dernier - sens * debut : premier + sens * debut;
    echelle.fin = axe.inverse ? premier + sens * fin : dernier - sens * fin;
}

void TDessinGraphique::placerAxes()
{
    for (TCote cote : Cotes)
        mesurer(cote);
    // The labels' width depends on the steps, and these on the room that the labels leave: twice is enough.
    const QRectF libre = m_trace;
    for (int passe = 0; passe < 2; ++passe) {
        double place[4];
        for (TCote cote : Cotes) {
            etendre(cote);
            graduer(cote);
            place[cote] = epaisseurAxe(cote);
        }
        m_trace = libre.adjusted(place[c_gauche], place[c_haut], -place[c_droite], -place[c_bas]);
        if (m_trace.width() < 10)
            m_trace.setWidth(10);
        if (m_trace.height() < 10)
            m_trace.setHeight(10);
    }
    for (TCote cote : Cotes) {
        etendre(cote);
        graduer(cote);
    }
}

double TDessinGraphique::epaisseurAxe(TCote cote) const
{
    const TAxe &axe = m_graphique.axe(cote);
    if (!axe.visible)
        return 0;
    double epaisseur = axe.titre.isEmpty() ? 0 : 18;
    if (axe.etiquettes && axe.position == 0) {
        double texte = 0;
        for (const Etiquette &etiquette : m_etiquettes[cote]) {
            const QSizeF taille = tailleTexte(etiquette.texte);
            texte = std::max(texte, horizontal(cote) ? taille.height() : taille.width());
        }
        epaisseur += std::min(texte, m_taille.width() * 0.4) + (texte > 0 ? 8 : 0);
    }
    return epaisseur;
}

void TDessinGraphique::graduer(TCote cote)
{
    const TAxe &axe = m_graphique.axe(cote);
    const Echelle &echelle = m_echelles[cote];
    QList<Etiquette> &liste = m_etiquettes[cote];
    liste.clear();
    if (!echelle.utile || !axe.visible)
        return;
    const double longueur = std::abs(echelle.fin - echelle.debut);
    if (!axe.valeursChoisies.isEmpty()) {
        for (double valeur : axe.valeursChoisies)
            liste.append({valeur, formaterValeur(axe.format, valeur)});
    } else if (axeLibelles(cote)) {
        std::map<double, QString> libelles;
        for (const TSerie &serie : m_graphique.series) {
            if (!serie.visible || serie.axeX != cote)
                continue;
            for (const TPointGraphique &point : serie.points) {
                if (std::isfinite(point.x) && !point.libelle.isEmpty())
                    libelles.emplace(point.x, lignes(point.libelle));
            }
        }
        for (const auto &[valeur, texte] : libelles)
            liste.append({valeur, texte});
    } else if (axe.dates) {
        liste = etiquettesDates(axe, echelle, longueur);
    } else if (echelle.logarithmique) {
        liste = etiquettesLog(echelle);
        for (Etiquette &etiquette : liste)
            etiquette.texte = formaterValeur(axe.format, etiquette.valeur);
    } else {
        liste = etiquettesNombres(axe, echelle, longueur, horizontal(cote));
    }
    const double tolerance = (echelle.haut - echelle.bas) * 1e-9;
    liste.removeIf(
        [&](const Etiquette &e) { return e.valeur < echelle.bas - tolerance || e.valeur > echelle.haut + tolerance; });
    if (axe.surEtiquette) {
        for (Etiquette &etiquette : liste)
            etiquette.texte = axe.surEtiquette(etiquette.valeur, etiquette.texte);
    }
    eclaircir(cote);
}

QList<TDessinGraphique::Etiquette> TDessinGraphique::etiquettesNombres(const TAxe &axe, const Echelle &echelle,
                                                                       double longueur, bool couche) const
{
    double ecart = 24;
    if (couche)
        ecart = 14 + std::max(largeurTexte(formaterValeur(axe.format, echelle.bas)),
                              largeurTexte(formaterValeur(axe.format, echelle.haut)));
    ecart = std::max<double>(ecart, axe.ecart);
    const double etendue = echelle.haut - echelle.bas;
    const double pas = pasRond(std::max(
        {etendue * ecart / std::max(longueur, 1.0), axe.increment, std::pow(10.0, -decimalesFormat(axe.format))}));
    QList<Etiquette> liste;
    const double premier = std::ceil(echelle.bas / pas - 1e-9);
    for (int i = 0; i < MaxEtiquettes && (premier + i) * pas <= echelle.haut + pas * 1e-9; ++i) {
        const double valeur = (premier + i) * pas;
        liste.append({valeur, formaterValeur(axe.format, valeur)});
    }
    return liste;
}

QList<TDessinGraphique::Etiquette> TDessinGraphique::etiquettesDates(const TAxe &axe, const Echelle &echelle,
                                                                     double longueur) const
{
    const QString modele = dateGraphique(echelle.haut).toString(axe.formatDate);
    const double ecart = std::max<double>(largeurTexte(modele) + 14, axe.ecart);
    const double jours = std::max(1.0, (echelle.haut - echelle.bas) * ecart / std::max(longueur, 1.0));
    QList<Etiquette> liste;
    const auto ajouter = [&](double jour) {
        liste.append({jour, dateGraphique(jour).toString(axe.formatDate)});
        return liste.size() < MaxEtiquettes;
    };
    if (jours <= 14) {
        const double pas = jours <= 1 ? 1 : jours <= 2 ? 2 : jours <= 7 ? 7 : 14;
        for (double jour = std::ceil(echelle.bas); jour <= echelle.haut && ajouter(jour); jour += pas) {
        }
        return liste;
    }
    int mois = 1;
    for (int pas : {1, 2, 3, 6, 12, 24, 60, 120, 600}) {
        mois = pas;
        if (pas * 30.4 >= jours)
            break;
    }
    QDate date = dateGraphique(echelle.bas).date();
    date = QDate(date.year(), mois < 12 ? (date.month() - 1) / mois * mois + 1 : 1, 1);
    while (date.isValid()) {
        const double jour = jourGraphique(date.startOfDay());
        if (jour > echelle.haut)
            break;
        if (jour >= echelle.bas && !ajouter(jour))
            break;
        date = date.addMonths(mois);
    }
    return liste;
}

QList<TDessinGraphique::Etiquette> TDessinGraphique::etiquettesLog(const Echelle &echelle) const
{
    QList<Etiquette> liste;
    double puissance = std::pow(10.0, std::floor(std::log10(echelle.bas)));
    for (int i = 0; i < MaxEtiquettes && puissance <= echelle.haut; ++i, puissance *= 10) {
        for (int facteur : {1, 2, 5})
            liste.append(Etiquette{facteur * puissance, QString()});
    }
    return liste;
}

// Labels that would cover another one go; on scales with chosen values powers of ten come first.
void TDessinGraphique::eclaircir(TCote cote)
{
    QList<Etiquette> &liste = m_etiquettes[cote];
    const Echelle &echelle = m_echelles[cote];
    const TAxe &axe = m_graphique.axe(cote);
    const bool couche = horizontal(cote);
    if (liste.isEmpty() || !axe.etiquettes)
        return;
    double place = 1e9;
    if (couche && axeLibelles(cote) && liste.size() > 1) {
        // Names get the room of their position: in two lines or cut.
        place = std::abs(echelle.pixel(liste[1].valeur) - echelle.pixel(liste[0].valeur)) - 6;
    } else if (!couche && axeLibelles(cote)) {
        place = m_taille.width() * 0.4;
    }
    if (place < 1e9) {
        place = std::max(place, 24.0);
        for (Etiquette &etiquette : liste) {
            if (largeurTexte(etiquette.texte) <= place)
                continue;
            const QString texte = QString(etiquette.texte).replace('\n', ' ');
            int coupe = couche ? texte.size() : 0;
            while (coupe > 0 && mesures().horizontalAdvance(texte.left(coupe)) > place)
                coupe = texte.lastIndexOf(' ', coupe - 1);
            etiquette.texte =
                coupe > 0 ? texte.left(coupe) + '\n' + mesures().elidedText(texte.mid(coupe + 1), Qt::ElideRight, place)
                          : mesures().elidedText(texte, Qt::ElideRight, place);
        }
    }

    QList<int> ordre;
    for (int tour = 0; tour < 2; ++tour) {
        for (int i = 0; i < liste.size(); ++i) {
            const double rang = echelle.logarithmique && liste[i].valeur > 0 ? std::log10(liste[i].valeur) : 0;
            if ((std::abs(rang - std::round(rang)) < 1e-9) == (tour == 0))
                ordre.append(i);
        }
    }
    std::set<int> gardes;
    QList<std::pair<double, double>> occupes;
    for (int i : std::as_const(ordre)) {
        const QSizeF taille = tailleTexte(liste[i].texte);
        const double demi = (couche ? taille.width() + 4 : taille.height() - 2) / 2;
        const double centre = echelle.pixel(liste[i].valeur);
        const bool libre = std::none_of(occupes.cbegin(), occupes.cend(), [&](const auto &o) {
            return centre - demi < o.second && centre + demi > o.first;
        });
        if (!libre)
            continue;
        gardes.insert(i);
        occupes.append(std::pair(centre - demi, centre + demi));
    }
    QList<Etiquette> restantes;
    for (int i : gardes)
        restantes.append(liste[i]);
    liste = restantes;
}

// ---- Series

QPointF TDessinGraphique::place(const TSerie &serie, const TPointGraphique &point) const
{
    const double x = m_echelles[serie.axeX].pixel(point.x);
    const double y = m_echelles[serie.axeY].pixel(point.y);
    return horizontal(serie.axeX) ? QPointF(x, y) : QPointF(y, x);
}

void TDessinGraphique::placerBarres()
{
    for (TCote cote : Cotes) {
        // Room of one position: the smallest step between two.
        std::set<double> positions;
        QList<int> cotees;
        bool empilees = false;
        for (int s = 0; s < m_graphique.series.size(); ++s) {
            const TSerie &serie = m_graphique.series[s];
            if (!serie.visible || !estBarre(serie) || serie.axeX != cote)
                continue;
            for (const TPointGraphique &point : serie.points) {
                if (std::isfinite(point.x))
                    positions.insert(point.x);
            }
            if (serie.empilement == e_coteACote)
                cotees.append(s);
            empilees = empilees || estEmpilee(serie);
        }
        if (positions.empty())
            continue;
        const Echelle &echelle = m_echelles[cote];
        double pas = m_graphique.axe(cote).dates ? echelle.haut - echelle.bas : 1;
        for (auto p = std::next(positions.begin()); p != positions.end(); ++p)
            pas = std::min(pas, *p - *std::prev(p));
        const double place = std::abs(echelle.pixel(echelle.bas + pas) - echelle.pixel(echelle.bas));
        const int colonnes = std::max<int>(1, cotees.size() + empilees);

        std::map<double, double> totaux;
        std::map<double, std::pair<double, double>> piles;
        for (const TSerie &serie : m_graphique.series) {
            if (serie.visible && estBarre(serie) && serie.axeX == cote && serie.empilement == e_empilees100) {
                for (const TPointGraphique &point : serie.points) {
                    if (utilisable(point))
                        totaux[point.x] += std::abs(point.y);
                }
            }
        }

        for (int s = 0; s < m_graphique.series.size(); ++s) {
            const TSerie &serie = m_graphique.series[s];
            if (!serie.visible || !estBarre(serie) || serie.axeX != cote)
                continue;
            const bool seule = serie.empilement == e_superposees;
            const double epaisseur = std::max(1.0, place / (seule ? 1 : colonnes) * serie.largeurBarre / 100.0);
            const int colonne = estEmpilee(serie) ? cotees.size() : cotees.indexOf(s);
            const double decalage = seule ? 0 : (colonne - (colonnes - 1) / 2.0) * epaisseur;
            const Echelle &valeurs = m_echelles[serie.axeY];
            const double premier = std::min(valeurs.debut, valeurs.fin), dernier = std::max(valeurs.debut, valeurs.fin);
            for (int i = 0; i < serie.points.size(); ++i) {
                const TPointGraphique &point = serie.points[i];
                if (!utilisable(point))
                    continue;
                double debut = serie.origine, fin = point.y;
                if (estEmpilee(serie)) {
                    double valeur = point.y;
                    if (serie.empilement == e_empilees100)
                        valeur = totaux[point.x] > 0 ? valeur * 100 / totaux[point.x] : 0;
                    auto &[dessous, dessus] = piles[point.x];
                    double &pile = valeur < 0 ? dessous : dessus;
                    debut = pile;
                    fin = pile += valeur;
                }
                const double centre = echelle.pixel(point.x) + (horizontal(cote) ? decalage : -decalage);
                const double a = std::clamp(valeurs.pixel(debut), premier, dernier);
                const double b = std::clamp(valeurs.pixel(fin), premier, dernier);
                const QRectF rect = horizontal(cote)
                                        ? QRectF(centre - epaisseur / 2, std::min(a, b), epaisseur, std::abs(a - b))
                                        : QRectF(std::min(a, b), centre - epaisseur / 2, std::abs(a - b), epaisseur);
                m_barres.append(Barre{s, i, rect, fin >= debut});
            }
        }
    }
}

QString TDessinGraphique::texteMarque(const TSerie &serie, const TPointGraphique &point) const
{
    if (point.marque && !point.marque->texte.isEmpty())
        return lignes(point.marque->texte);
    return serie.marques.libelles ? lignes(point.libelle) : formaterValeur(serie.marques.format, point.y);
}

QSizeF TDessinGraphique::tailleMarque(const TSerie &serie, const TPointGraphique &point) const
{
    if (point.marque && !point.marque->visible)
        return {};
    const QString texte = texteMarque(serie, point);
    return texte.isEmpty() ? QSizeF() : tailleTexte(texte).grownBy(serie.marques.marges);
}

// A slice's label stands beside it; labels of one side never cover each other.
void TDessinGraphique::placerTranches()
{
    int s = 0;
    while (m_graphique.series[s].genre != gs_camembert)
        ++s;
    const TSerie &serie = m_graphique.series[s];
    double total = 0;
    QSizeF marque;
    for (const TPointGraphique &point : serie.points) {
        if (!utilisable(point) || point.y <= 0)
            continue;
        total += point.y;
        if (serie.marques.visibles || point.marque)
            marque = marque.expandedTo(tailleMarque(serie, point));
    }
    m_centre = m_trace.center();
    const auto rayon = [&] {
        const double ecart = marque.isEmpty() ? 0 : 20;
        return std::min(m_trace.width() / 2 - marque.width() - ecart,
                        m_trace.height() / 2 - marque.height() / 2 - ecart / 2);
    };
    m_rayon = rayon();
    // A small chart needs its room for the pie; the legend tells the same.
    m_marquesTranches = !m_graphique.legende.visible || m_rayon > 0.3 * std::min(m_trace.width(), m_trace.height());
    if (!m_marquesTranches) {
        marque = {};
        m_rayon = rayon();
    }
    m_rayon = std::max(10.0, m_rayon);
    if (total <= 0 || !serie.visible)
        return;
    double debut = 90;
    for (int i = 0; i < serie.points.size(); ++i) {
        const TPointGraphique &point = serie.points[i];
        if (!utilisable(point) || point.y <= 0)
            continue;
        const double etendue = 360 * point.y / total;
        m_tranches.append(Tranche{s, i, debut - etendue, etendue});
        debut -= etendue;
    }
}

// ---- What lies under a point

TDessinGraphique::Touche TDessinGraphique::RechercherPointLigne(const QPointF &lieu) const
{
    for (int s = 0; s < m_graphique.series.size(); ++s) {
        const TSerie &serie = m_graphique.series[s];
        if (serie.genre != gs_ligne || !serie.visible)
            continue;
        for (int i = 0; i < serie.points.size(); ++i) {
            if (!utilisable(serie.points[i]))
                continue;
            const QPointF ecart = place(serie, serie.points[i]) - lieu;
            if (QPointF::dotProduct(ecart, ecart) < 25)
                return {s, i};
        }
    }
    return {};
}

TDessinGraphique::Touche TDessinGraphique::RechercherPointBarre(const QPointF &lieu) const
{
    for (const Barre &barre : m_barres) {
        if (barre.rect.adjusted(0, 0, 0.5, 0.5).contains(lieu))
            return {barre.serie, barre.point};
    }
    return {};
}

TDessinGraphique::Touche TDessinGraphique::RechercherTranche(const QPointF &lieu) const
{
    const QPointF ecart = lieu - m_centre;
    if (std::hypot(ecart.x(), ecart.y()) > m_rayon)
        return {};
    const double angle = std::atan2(-ecart.y(), ecart.x()) * 180 / M_PI;
    for (const Tranche &tranche : m_tranches) {
        if (std::fmod(angle - tranche.debut + 720, 360) <= tranche.etendue)
            return {tranche.serie, tranche.point};
    }
    return {};
}

TDessinGraphique::Touche TDessinGraphique::pointSous(const QPointF &lieu) const
{
    if (const Touche touche = RechercherPointLigne(lieu))
        return touche;
    if (const Touche touche = RechercherPointBarre(lieu))
        return touche;
    return RechercherTranche(lieu);
}

QPointF TDessinGraphique::position(int serie, int point) const
{
    for (const Barre &barre : m_barres) {
        if (barre.serie == serie && barre.point == point)
            return barre.rect.center();
    }
    for (const Tranche &tranche : m_tranches) {
        if (tranche.serie == serie && tranche.point == point) {
            const double angle = (tranche.debut + tranche.etendue / 2) * M_PI / 180;
            return m_centre + m_rayon * 0.6 * QPointF(std::cos(angle), -std::sin(angle));
        }
    }
    return place(m_graphique.series[serie], m_graphique.series[serie].points[point]);
}

// ---- Painting

void TDessinGraphique::peindre(QPainter &peintre) const
{
    peintre.save();
    peintre.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing | QPainter::SmoothPixmapTransform);
    peintre.setFont(police());
    peintre.fillRect(QRectF(QPointF(), m_taille), m_graphique.fond);
    if (std::any_of(m_graphique.series.cbegin(), m_graphique.series.cend(),
                    [](const TSerie &serie) { return serie.genre == gs_camembert; })) {
        peindreCamembert(peintre);
        peindreLegende(peintre);
        peintre.restore();
        return;
    }

    peintre.save();
    peintre.setClipRect(m_trace);
    const Echelle &gauche = m_echelles[c_gauche];
    for (const TBande &bande : m_graphique.bandes) {
        if (bande.fin == bande.debut)
            continue;
        const double a = gauche.pixel(bande.debut), b = gauche.pixel(bande.fin);
        peintre.fillRect(QRectF(m_trace.left(), std::min(a, b), m_trace.width(), std::abs(a - b)), bande.couleur);
    }
    peintre.restore();
    for (TCote cote : Cotes)
        peindreGrille(peintre, cote);
    for (TCote cote : Cotes) {
        if (m_graphique.axe(cote).position == 0)
            peindreAxe(peintre, cote);
    }

    for (int s = 0; s < m_graphique.series.size(); ++s) {
        const TSerie &serie = m_graphique.series[s];
        if (!serie.visible)
            continue;
        peintre.save();
        peintre.setClipRect(m_trace.adjusted(-1, -1, 1, 1));
        if (estBarre(serie)) {
            for (const Barre &barre : m_barres) {
                if (barre.serie != s)
                    continue;
                const QColor propre = serie.points[barre.point].couleur;
                peintre.setBrush(propre.isValid() ? propre : serie.couleur);
                peintre.setPen(serie.contour.isValid() ? QPen(serie.contour) : QPen(Qt::NoPen));
                peintre.drawRect(barre.rect);
            }
        } else if (serie.genre == gs_aire) {
            peindreAire(peintre, serie);
        } else {
            peindreLigne(peintre, serie);
        }
        peintre.restore();
        if (serie.cercles)
            peindreCercles(peintre, serie);
    }
    for (TCote cote : Cotes) {
        if (m_graphique.axe(cote).position != 0)
            peindreAxe(peintre, cote);
    }
    peindreMarques(peintre);
    peindreLegende(peintre);
    peintre.restore();
}

void TDessinGraphique::peindreGrille(QPainter &peintre, TCote cote) const
{
    const TAxe &axe = m_graphique.axe(cote);
    if (!axe.visible || !axe.grille)
        return;
    peintre.setPen(QPen(axe.couleurGrille, 1));
    peintre.setRenderHint(QPainter::Antialiasing, false);
    const auto &etiquettes = m_etiquettes[cote];
    for (int i = 0; i < etiquettes.size(); i += std::max(1, axe.grilleTousLes)) {
        const double p = m_echelles[cote].pixel(etiquettes[i].valeur);
        if (horizontal(cote))
            peintre.drawLine(QPointF(p, m_trace.top()), QPointF(p, m_trace.bottom()));
        else
            peintre.drawLine(QPointF(m_trace.left(), p), QPointF(m_trace.right(), p));
    }
    peintre.setRenderHint(QPainter::Antialiasing, true);
}

double TDessinGraphique::bas(TCote cote) const
{
    const double part = m_graphique.axe(cote).position / 100;
    switch (cote) {
    case c_gauche:
        return m_trace.left() + part * m_trace.width();
    case c_droite:
        return m_trace.right() - part * m_trace.width();
    case c_haut:
        return m_trace.top() + part * m_trace.height();
    default:
        return m_trace.bottom() - part * m_trace.height();
    }
}

void TDessinGraphique::peindreAxe(QPainter &peintre, TCote cote) const
{
    const TAxe &axe = m_graphique.axe(cote);
    if (!axe.visible)
        return;
    const double ligne = bas(cote);
    const double dehors = cote == c_gauche || cote == c_haut ? -1 : 1;
    if (axe.epaisseurLigne > 0) {
        peintre.setPen(QPen(axe.couleurLigne, axe.epaisseurLigne, Qt::SolidLine, Qt::FlatCap));
        if (horizontal(cote))
            peintre.drawLine(QPointF(m_trace.left(), ligne), QPointF(m_trace.right(), ligne));
        else
            peintre.drawLine(QPointF(ligne, m_trace.top()), QPointF(ligne, m_trace.bottom()));
    }
    double epaisseur = 0;
    for (const Etiquette &etiquette : m_etiquettes[cote]) {
        const double p = m_echelles[cote].pixel(etiquette.valeur);
        if (axe.graduations) {
            peintre.setPen(QPen(axe.couleurLigne, 1));
            if (horizontal(cote))
                peintre.drawLine(QPointF(p, ligne), QPointF(p, ligne + 4 * dehors));
            else
                peintre.drawLine(QPointF(ligne, p), QPointF(ligne + 4 * dehors, p));
        }
        if (!axe.etiquettes || etiquette.texte.isEmpty())
            continue;
        const QSizeF taille = tailleTexte(etiquette.texte);
        epaisseur = std::max(epaisseur, horizontal(cote) ? taille.height() : taille.width());
        QRectF rect(QPointF(), taille);
        if (horizontal(cote)) {
            const double x = std::clamp(p - taille.width() / 2, 0.0, std::max(0.0, m_taille.width() - taille.width()));
            rect.moveTo(x, dehors > 0 ? ligne + 5 : ligne - 5 - taille.height());
        } else {
            rect.moveTo(dehors > 0 ? ligne + 6 : ligne - 6 - taille.width(), p - taille.height() / 2);
        }
        peintre.setPen(axe.couleurEtiquettes);
        peintre.drawText(rect.adjusted(-1, 0, 1, 0),
                         (horizontal(cote) ? Qt::AlignHCenter
                          : dehors > 0     ? Qt::AlignLeft
                                           : Qt::AlignRight) |
                             Qt::AlignVCenter | Qt::TextDontClip,
                         etiquette.texte);
    }
    if (axe.titre.isEmpty())
        return;
    peintre.setPen(axe.couleurTitre);
    // The title stands outside the labels, even when the axis has moved into the plot.
    const double bord = cote == c_gauche   ? m_trace.left()
                        : cote == c_droite ? m_trace.right()
                        : cote == c_haut   ? m_trace.top()
                                           : m_trace.bottom();
    const double distance = (axe.position == 0 && epaisseur > 0 ? epaisseur + 8 : 0) + 9;
    peintre.save();
    peintre.translate(horizontal(cote) ? QPointF(m_trace.center().x(), bord + dehors * distance)
                                       : QPointF(bord + dehors * distance, m_trace.center().y()));
    if (!horizontal(cote))
        peintre.rotate(cote == c_gauche ? -90 : 90);
    const double largeur = horizontal(cote) ? m_taille.width() : m_taille.height();
    peintre.drawText(QRectF(-largeur / 2, -9, largeur, 18), Qt::AlignCenter, axe.titre);
    peintre.restore();
}

void TDessinGraphique::peindreLigne(QPainter &peintre, const TSerie &serie) const
{
    QPen plume(serie.couleur, serie.epaisseur, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
    if (serie.tirets) {
        plume.setCapStyle(Qt::FlatCap);
        plume.setDashPattern({4, 3});
    }
    QPolygonF morceau;
    const auto finir = [&] {
        if (morceau.size() == 1 && !serie.cercles && !serie.tirets) {
            // Alone between two gaps it would not be seen.
            peintre.setPen(Qt::NoPen);
            peintre.setBrush(serie.couleur);
            const double rayon = std::max(2.0, serie.epaisseur);
            peintre.drawEllipse(morceau.first(), rayon, rayon);
        } else if (morceau.size() > 1) {
            peintre.setPen(plume);
            peintre.setBrush(Qt::NoBrush);
            peintre.drawPolyline(morceau);
        }
        morceau.clear();
    };
    for (const TPointGraphique &point : serie.points) {
        if (utilisable(point))
            morceau.append(place(serie, point));
        else
            finir();
    }
    finir();
}

void TDessinGraphique::peindreAire(QPainter &peintre, const TSerie &serie) const
{
    const Echelle &valeurs = m_echelles[serie.axeY];
    const double fond = valeurs.pixel(std::clamp(serie.origine, valeurs.bas, valeurs.haut));
    peintre.setPen(Qt::NoPen);
    peintre.setBrush(serie.couleur);
    QPolygonF morceau;
    const auto finir = [&] {
        if (morceau.size() > 1) {
            const QPointF premier = morceau.first(), dernier = morceau.last();
            if (horizontal(serie.axeX))
                morceau << QPointF(dernier.x(), fond) << QPointF(premier.x(), fond);
            else
                morceau << QPointF(fond, dernier.y()) << QPointF(fond, premier.y());
            peintre.drawPolygon(morceau);
        }
        morceau.clear();
    };
    for (const TPointGraphique &point : serie.points) {
        if (!utilisable(point)) {
            finir();
            continue;
        }
        const QPointF p = place(serie, point);
        if (serie.escalier && !morceau.isEmpty())
            morceau.append(horizontal(serie.axeX) ? QPointF(p.x(), morceau.last().y())
                                                  : QPointF(morceau.last().x(), p.y()));
        morceau.append(p);
    }
    finir();
}

void TDessinGraphique::peindreCercles(QPainter &peintre, const TSerie &serie) const
{
    const double bord = serie.cercles + 1;
    const QRectF visible = m_trace.adjusted(-bord, -bord, bord, bord);
    peintre.setPen(serie.cerclesPleins ? QPen(Qt::NoPen) : QPen(serie.couleur, 1.5));
    peintre.setBrush(serie.cerclesPleins ? serie.couleur : QColor(Qt::white));
    for (const TPointGraphique &point : serie.points) {
        if (!utilisable(point))
            continue;
        const QPointF p = place(serie, point);
        if (visible.contains(p))
            peintre.drawEllipse(p, serie.cercles, serie.cercles);
    }
}

void TDessinGraphique::peindreMarque(QPainter &peintre, const TSerie &serie, const TPointGraphique &point,
                                     const QRectF &rect) const
{
    const TStyleMarques &style = serie.marques;
    const QColor couleur = point.marque && point.marque->couleur.isValid() ? point.marque->couleur : style.couleur;
    const QImage &image = point.marque && !point.marque->image.isNull() ? point.marque->image : style.image;
    if (!image.isNull())
        peintre.drawImage(rect, image);
    if (style.cadre) {
        peintre.setPen(QPen(couleur, 1));
        peintre.setBrush(Qt::white);
        peintre.drawRoundedRect(rect.adjusted(0.5, 0.5, -0.5, -0.5), 5, 5);
    }
    peintre.setPen(couleur);
    peintre.drawText(rect.marginsRemoved(style.marges), Qt::AlignCenter | Qt::TextDontClip, texteMarque(serie, point));
}

void TDessinGraphique::peindreMarques(QPainter &peintre) const
{
    const QRectF toile(QPointF(), m_taille);
    const auto dedans = [&](QRectF rect) {
        rect.moveLeft(std::clamp(rect.left(), 0.0, std::max(0.0, toile.right() - rect.width())));
        rect.moveTop(std::clamp(rect.top(), 0.0, std::max(0.0, toile.bottom() - rect.height())));
        return rect;
    };
    for (const Barre &barre : m_barres) {
        const TSerie &serie = m_graphique.series[barre.serie];
        const TPointGraphique &point = serie.points[barre.point];
        const QSizeF taille = tailleMarque(serie, point);
        const bool claire = point.couleur.isValid() && point.couleur.alpha() == 0;
        if (!serie.marques.visibles || taille.isEmpty() || claire)
            continue;
        QRectF rect(QPointF(), taille);
        rect.moveCenter(barre.rect.center());
        const bool debout = horizontal(serie.axeX);
        const bool tient = debout ? barre.rect.height() >= taille.height() : barre.rect.width() >= taille.width();
        if (!estEmpilee(serie) || !tient) {
            // Beyond the end of the bar.
            const bool plusLoin = barre.versHaut != m_graphique.axe(serie.axeY).inverse;
            if (debout && plusLoin)
                rect.moveBottom(barre.rect.top() - EcartMarque + 1);
            else if (debout)
                rect.moveTop(barre.rect.bottom() + EcartMarque - 1);
            else if (plusLoin)
                rect.moveLeft(barre.rect.right() + EcartMarque);
            else
                rect.moveRight(barre.rect.left() - EcartMarque);
        }
        peindreMarque(peintre, serie, point, dedans(rect));
    }
    for (const TSerie &serie : m_graphique.series) {
        if (!serie.visible || !serie.marques.visibles || estBarre(serie))
            continue;
        for (const TPointGraphique &point : serie.points) {
            if (!utilisable(point))
                continue;
            const QPointF p = place(serie, point);
            const QSizeF taille = tailleMarque(serie, point);
            if (taille.isEmpty() || !m_trace.adjusted(-2, -2, 2, 2).contains(p))
                continue;
            const QRectF rect(p.x() - taille.width() / 2, p.y() - serie.cercles - EcartMarque - taille.height(),
                              taille.width(), taille.height());
            peindreMarque(peintre, serie, point, dedans(rect));
        }
    }
}

void TDessinGraphique::peindreCamembert(QPainter &peintre) const
{
    if (m_tranches.isEmpty())
        return;
    const TSerie &serie = m_graphique.series[m_tranches.first().serie];
    const QRectF disque(m_centre.x() - m_rayon, m_centre.y() - m_rayon, 2 * m_rayon, 2 * m_rayon);
    const auto couleur = [&](const Tranche &tranche) {
        const QColor propre = serie.points[tranche.point].couleur;
        return propre.isValid() ? propre : CouleurSerie(tranche.point);
    };
    struct Etiquetee
    {
        const Tranche *tranche;
        QPointF ancre;
        QRectF rect;
    };
    QList<Etiquetee> marques;
    for (bool droite : {true, false}) {
        QList<Etiquetee> cote;
        for (const Tranche &tranche : m_marquesTranches ? m_tranches : QList<Tranche>()) {
            const TPointGraphique &point = serie.points[tranche.point];
            const double angle = (tranche.debut + tranche.etendue / 2) * M_PI / 180;
            const QSizeF taille = tailleMarque(serie, point);
            if ((std::cos(angle) >= 0) != droite || taille.isEmpty() || !(serie.marques.visibles || point.marque))
                continue;
            const QPointF sens(std::cos(angle), -std::sin(angle));
            const QPointF bout = m_centre + (m_rayon + 16) * sens;
            const QRectF rect(droite ? bout.x() : bout.x() - taille.width(), bout.y() - taille.height() / 2,
                              taille.width(), taille.height());
            cote.append(Etiquetee{&tranche, m_centre + m_rayon * sens, rect});
        }
        std::sort(cote.begin(), cote.end(),
                  [](const Etiquetee &a, const Etiquetee &b) { return a.ancre.y() < b.ancre.y(); });
        // Down from the top, then back up where the foot is passed.
        double y = 2;
        for (Etiquetee &e : cote) {
            e.rect.moveTop(std::max(e.rect.top(), y));
            y = e.rect.bottom() + 3;
        }
        y = m_taille.height() - 2;
        for (auto e = cote.rbegin(); e != cote.rend(); ++e) {
            e->rect.moveBottom(std::min(e->rect.bottom(), y));
            y = e->rect.top() - 3;
        }
        for (Etiquetee &e : cote) {
            // Pushed up or down, it has to stay beside the disc.
            const double dy = std::max({0.0, e.rect.top() - m_centre.y(), m_centre.y() - e.rect.bottom()});
            const double libre = m_rayon + 12;
            const double dx = dy < libre ? std::sqrt(libre * libre - dy * dy) : 0;
            if (droite)
                e.rect.moveLeft(std::max(e.rect.left(), m_centre.x() + dx));
            else
                e.rect.moveRight(std::min(e.rect.right(), m_centre.x() - dx));
            const double x = droite ? e.rect.left() : e.rect.right();
            peintre.setPen(QPen(QColor(70, 70, 70), 1));
            peintre.drawLine(e.ancre, QPointF(x, e.rect.center().y()));
        }
        marques += cote;
    }
    // The lines lie under the slices, so that none crosses another one's.
    peintre.setPen(m_tranches.size() > 1 ? QPen(Qt::white, 3, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin)
                                         : QPen(Qt::NoPen));
    for (const Tranche &tranche : m_tranches) {
        peintre.setBrush(couleur(tranche));
        if (m_tranches.size() == 1)
            peintre.drawEllipse(disque);
        else
            peintre.drawPie(disque, qRound(tranche.debut * 16), qRound(tranche.etendue * 16));
    }
    for (const Etiquetee &e : std::as_const(marques)) {
        TPointGraphique point = serie.points[e.tranche->point];
        if (!point.marque)
            point.marque = TMarque();
        if (!point.marque->couleur.isValid())
            point.marque->couleur = couleur(*e.tranche);
        peindreMarque(peintre, serie, point, e.rect);
    }
}

void TDessinGraphique::peindreLegende(QPainter &peintre) const
{
    const TLegende &legende = m_graphique.legende;
    if (m_entrees.isEmpty())
        return;
    if (legende.cadre) {
        peintre.setPen(QPen(legende.couleur, 1));
        peintre.setBrush(Qt::white);
        peintre.drawRoundedRect(m_legende.adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
    }
    for (const EntreeLegende &entree : m_entrees) {
        const TSerie &serie = m_graphique.series[legende.valeurs ? 0 : entree.indice];
        QColor couleur = serie.couleur;
        QString texte = serie.titre;
        if (legende.valeurs) {
            const TPointGraphique &point = serie.points[entree.indice];
            couleur = point.couleur.isValid() ? point.couleur : CouleurSerie(entree.indice);
            texte = lignes(point.libelle).simplified();
        }
        double x = entree.rect.left();
        const double milieu = entree.rect.center().y();
        if (legende.cases && !legende.valeurs) {
            const QRectF boite(x + 0.5, milieu - Case / 2 + 0.5, Case - 1, Case - 1);
            peintre.setPen(QPen(legende.couleur, 1));
            peintre.setBrush(Qt::white);
            if (legende.cases == TLegende::Radios) {
                peintre.drawEllipse(boite);
                peintre.setBrush(legende.couleur);
                if (serie.visible)
                    peintre.drawEllipse(boite.center(), 2.5, 2.5);
            } else {
                peintre.drawRect(boite);
                if (serie.visible) {
                    peintre.setPen(QPen(legende.couleur, 1.8));
                    peintre.drawPolyline(QPolygonF{boite.topLeft() + QPointF(2.5, 5.5),
                                                   boite.topLeft() + QPointF(4.8, 8),
                                                   boite.topLeft() + QPointF(8.7, 2.8)});
                }
            }
            x += Case + 4;
        }
        if (serie.genre == gs_ligne) {
            peintre.setPen(QPen(couleur, std::max(2.0, serie.epaisseur)));
            peintre.drawLine(QPointF(x, milieu), QPointF(x + Symbole, milieu));
            if (serie.cercles) {
                peintre.setPen(QPen(couleur, 1.5));
                peintre.setBrush(Qt::white);
                peintre.drawEllipse(QPointF(x + Symbole / 2, milieu), 3, 3);
            }
        } else {
            peintre.fillRect(QRectF(x, milieu - 5, Symbole, 10), couleur);
        }
        x += Symbole + 6;
        peintre.setPen(legende.couleur);
        const QRectF place(x, entree.rect.top(), entree.rect.right() - x + 1, entree.rect.height());
        peintre.drawText(place, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine | Qt::TextDontClip,
                         mesures().elidedText(texte, Qt::ElideRight, place.width()));
    }
}
