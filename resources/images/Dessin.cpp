/*
 * Interprets a small text language for vector drawings and paints it with Qt. Colours and shapes
 * are registered first as text; dessiner then splits a drawing into layers at ';' and paints them
 * in order on an enlarged sheet, which reduire shrinks to the two sizes returned. couche looks at
 * the first word of a layer: a registered shape goes to placerForme, which calls couche again in
 * the shape's own coordinates, and a built-in verb gets its outline from chemin and its paint from
 * pinceau. The Contexte passed along carries the painter, the size behind W and H, and the colours
 * behind $1, $2. Text that can't be understood ends in an exception.
 */
#include "resources/images/Dessin.h"

#include <QLinearGradient>
#include <QPainter>
#include <QRegularExpression>

#include <cmath>
#include <stdexcept>

namespace {

// Pictures are drawn this many times larger and averaged: clean edges, also where paths are cut or clipped.
constexpr int FINESSE = 8;

[[noreturn]] void refuser(const QString &texte)
{
    throw std::runtime_error(texte.toStdString());
}

// Letters of our own, so that no picture depends on the fonts of a machine: paths through the middles of 3 x 5 pixels.
const QHash<QChar, QString> &lettres()
{
    static const QHash<QChar, QString> table = {
        {u'0', "rect 0 0 2 4 0.7"},
        {u'1', "ligne 0 0.8 1 0 1 4 ligne 0 4 2 4"},
        {u'2', "M 0 0 L 1.3 0 Q 2 0 2 1 Q 2 2 1 2 Q 0 2 0 3 L 0 4 2 4"},
        {u'3', "M 0 0 L 1.3 0 Q 2 0 2 1 Q 2 2 1 2 Q 2 2 2 3 Q 2 4 1.3 4 L 0 4"},
        {u'4', "ligne 0 0 0 2.5 2 2.5 ligne 2 0 2 4"},
        {u'5', "M 2 0 L 0 0 0 2 1.3 2 Q 2 2 2 3 Q 2 4 1.3 4 L 0 4"},
        {u'H', "ligne 0 0 0 4 ligne 2 0 2 4 ligne 0 2 2 2"},
        {u'P', "M 0 4 L 0 0 1.3 0 Q 2 0 2 1 Q 2 2 1.3 2 L 0 2"},
    };
    return table;
}

// Mixes each channel in a straight line, from a at part 0 to b at part 1, and keeps the opacity of
// a. A channel of 100 taken 0.28 towards 255 gives 143.4, so 143.
QColor melanger(const QColor &a, const QColor &b, double part)
{
    auto m = [part](int x, int y) { return int(std::lround(x + (y - x) * part)); };
    return QColor(m(a.red(), b.red()), m(a.green(), b.green()), m(a.blue(), b.blue()), a.alpha());
}

QImage reduire(const QImage &grande, QRect morceau, int densite)
{
    // Side of the square averaged into one pixel: 8 at density 1, 4 at density 2. The density must
    // divide FINESSE, or the squares would not cover the piece exactly.
    const int pas = FINESSE / densite;
    const QPoint origine = morceau.topLeft() * FINESSE;
    QImage image(morceau.size() * densite, QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < image.height(); ++y) {
        auto *ligne = reinterpret_cast<QRgb *>(image.scanLine(y));
        for (int x = 0; x < image.width(); ++x) {
            int somme[4] = {};
            for (int j = 0; j < pas; ++j) {
                // Rows and columns are not checked against the source, so morceau must lie inside
                // the sheet that was painted.
                auto *source = reinterpret_cast<const QRgb *>(grande.constScanLine(origine.y() + y * pas + j)) +
                               origine.x() + x * pas;
                for (int i = 0; i < pas; ++i) {
                    // The source is premultiplied, so transparent pixels add nothing to the colour
                    // sums and edges don't take on a dark or foreign tint.
                    somme[0] += qAlpha(source[i]);
                    somme[1] += qRed(source[i]);
                    somme[2] += qGreen(source[i]);
                    somme[3] += qBlue(source[i]);
                }
            }
            const int n = pas * pas;
            // Adding half the divisor rounds to the nearest value: 32 opaque pixels out of 64 sum
            // to 8160 in alpha, and (8160 + 32) / 64 is 128.
            for (int &s : somme)
                s = (s + n / 2) / n;
            ligne[x] = qRgba(somme[1], somme[2], somme[3], somme[0]);
        }
    }
    return image;
}

// Turns a colour darker at its rim and lighter at its top: the light of the whole family.
QString nuance(const QString &couleur, const char *modification)
{
    // Only joins text: "rouge" and "+28" become "rouge+28", which couleur works out when the paint
    // is made.
    return couleur + QLatin1String(modification);
}

} // namespace

void Dessin::definirCouleur(const QString &nom, const QString &valeur)
{
    if (palette.contains(nom))
        refuser("couleur définie deux fois : " + nom);
    palette[nom] = valeur;
    // The result is dropped; the call makes an unreadable value or an unknown name fail at its
    // definition instead of at its first use. A colour built on another name therefore has to come
    // after it.
    couleur(nom);
}

// An empty or invalid grid is allowed and has a meaning: placerForme then gives the shape the size
// of its place instead of scaling it.
void Dessin::definirForme(const QString &nom, QSizeF grille)
{
    if (formes.contains(nom))
        refuser("forme définie deux fois : " + nom);
    formes[nom] = {grille, {}};
}

void Dessin::ajouterCouche(const QString &forme, const QString &couche)
{
    // The shape must already be defined, because operator[] would otherwise quietly create one
    // without a grid. The layer is kept as text, so a mistake in it shows only when a picture uses
    // the shape.
    formes[forme].couches << couche;
}

ImageDessinee Dessin::dessiner(const QString &couches, QSize feuille, QRect morceau) const
{
    QImage grande(feuille * FINESSE, QImage::Format_ARGB32_Premultiplied);
    grande.fill(Qt::transparent);
    // Declared after the image it paints on, so that an exception from a layer destroys the
    // painter first.
    QPainter p(&grande);
    p.setRenderHint(QPainter::Antialiasing);
    // From here on layers count in pixels of the sheet, while the painter works on the eightfold
    // image. The colour list below is empty, so $1 is refused outside a shape.
    p.scale(FINESSE, FINESSE);
    Contexte c{&p, feuille, {}};
    for (const QString &texte : couches.split(';'))
        couche(c, texte);
    // Painting has to be finished before the pixels are read. Both sizes come from the same sheet,
    // so the layers are interpreted once.
    p.end();
    return {reduire(grande, morceau, 1), reduire(grande, morceau, 2)};
}

void Dessin::couche(const Contexte &c, const QString &texte) const
{
    // Runs of blanks count as one, and an empty layer, as after a final ';', is skipped.
    QStringList mots = texte.simplified().split(' ', Qt::SkipEmptyParts);
    if (mots.isEmpty())
        return;
    static const QRegularExpression argument("\\$(\\d)");
    // Searches again after each replacement, since one word can hold several: with the colours
    // rouge and bleu, "$1>$2-10" becomes "rouge>bleu-10". The colours were themselves replaced in
    // the calling layer, so they bring in no new $ and the loop ends. One digit is read, which
    // limits a shape to nine colours.
    for (QString &mot : mots)
        for (auto m = argument.match(mot); m.hasMatch(); m = argument.match(mot)) {
            const int n = m.captured(1).toInt();
            if (n < 1 || n > c.couleurs.size())
                refuser("il manque la couleur " + m.captured(0));
            mot.replace(m.capturedStart(), 2, c.couleurs[n - 1]);
        }
    const QString verbe = mots[0];
    // Shapes are looked up before the verbs, so a shape named like a verb takes its place.
    if (auto forme = formes.find(verbe); forme != formes.end())
        return placerForme(c, *forme, mots);

    QPainter &p = *c.p;
    // Checks only the minimum number of words, and must run before mots is indexed; chemin checks
    // the numbers that follow.
    auto exiger = [&](int n) {
        if (mots.size() < n)
            refuser("couche incomplète : " + texte);
    };
    auto remplir = [&](const QPainterPath &forme, const QString &encre) {
        p.fillPath(forme, pinceau(encre, forme.boundingRect()));
    };
    // A stroke lies half on each side of its outline. It is drawn at twice the width and clipped
    // to the shape, which leaves the inner half: width 1 uses a pen of 2 and never grows the
    // shape. restore removes the clip for later layers.
    auto border = [&](const QPainterPath &forme, const QString &encre, double largeur) {
        p.save();
        p.setClipPath(forme, Qt::IntersectClip);
        p.strokePath(
            forme, QPen(pinceau(encre, forme.boundingRect()), 2 * largeur, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
        p.restore();
    };

    if (verbe == "plein") {
        exiger(3);
        remplir(chemin(c, mots, 2), mots[1]);
    } else if (verbe == "trait") {
        exiger(4);
        const QPainterPath ligne = chemin(c, mots, 3);
        p.strokePath(ligne, QPen(pinceau(mots[1], ligne.boundingRect()), nombre(c, mots[2]), Qt::SolidLine,
                                 Qt::RoundCap, Qt::RoundJoin));
    } else if (verbe == "bord") {
        exiger(3);
        border(chemin(c, mots, 2), mots[1], 1);
    } else if (verbe == "corps") {
        exiger(3);
        const QPainterPath forme = chemin(c, mots, 2);
        // For #808080, channel 128 runs from 164 at the top to 123 at the bottom, and the rim
        // below gets 97.
        remplir(forme, nuance(mots[1], "+28") + '>' + nuance(mots[1], "-4"));
        border(forme, nuance(mots[1], "-24"), 1);
    } else if (verbe == "carte") { // for light bodies, whose own shade is too weak as a rim
        exiger(4);
        const QPainterPath forme = chemin(c, mots, 3);
        remplir(forme, nuance(mots[1], "+28") + '>' + nuance(mots[1], "-4"));
        border(forme, mots[2], 1);
    } else if (verbe == "gomme") {
        exiger(2);
        // Clear makes the covered pixels transparent whatever the brush, so the black has no
        // effect. It also takes away what earlier layers of other shapes left there. The normal
        // mode must come back, as later layers share this painter.
        p.setCompositionMode(QPainter::CompositionMode_Clear);
        p.fillPath(chemin(c, mots, 1), Qt::black);
        p.setCompositionMode(QPainter::CompositionMode_SourceOver);
    } else if (verbe == "masque") { // keeps what is drawn as far as the colour is opaque
        exiger(3);
        // Multiplies what is already there by the opacity of the paint: a colour ending in "/40"
        // leaves 40 percent of it.
        p.setCompositionMode(QPainter::CompositionMode_DestinationIn);
        remplir(chemin(c, mots, 2), mots[1]);
        p.setCompositionMode(QPainter::CompositionMode_SourceOver);
    } else if (verbe == "texte") {
        exiger(5);
        // The half pixel puts the one-pixel pen on pixel middles: from x = 3 the stroke runs along
        // 3.5 and fills 3 to 4 instead of blurring over two columns. The square caps add the
        // missing half pixel at the ends of open lines.
        QPointF coin(nombre(c, mots[2]) + 0.5, nombre(c, mots[3]) + 0.5);
        const QPen plume(couleur(mots[1]), 1, Qt::SolidLine, Qt::SquareCap, Qt::RoundJoin);
        for (QChar lettre : mots[4]) {
            if (!lettres().contains(lettre))
                refuser(QString("lettre inconnue : ") + lettre);
            p.strokePath(chemin(c, lettres()[lettre].split(' '), 0).translated(coin), plume);
            // Three pixels of letter and one of gap. The text is a single word of the layer, so it
            // can't contain blanks.
            coin.rx() += 4;
        }
    } else {
        refuser("forme inconnue : " + verbe);
    }
}

// mots: the shape's name, its colours, and "@x,y,width,height" where it doesn't fill the picture.
void Dessin::placerForme(const Contexte &c, const Forme &forme, const QStringList &mots) const
{
    QRectF place(QPointF(), c.taille);
    Contexte dedans{c.p, forme.grille, mots.mid(1)};
    // The place is taken off the list so that $1, $2 count colours only.
    if (!dedans.couleurs.isEmpty() && dedans.couleurs.last().startsWith('@')) {
        const QStringList nombres = dedans.couleurs.takeLast().mid(1).split(',');
        if (nombres.size() != 4)
            refuser("place incomplète : " + mots.last());
        // Read with the outer context: W and H here mean the surrounding picture, while inside the
        // shape they mean its grid or its place.
        place = QRectF(nombre(c, nombres[0]), nombre(c, nombres[1]), nombre(c, nombres[2]), nombre(c, nombres[3]));
    }
    if (forme.grille.isEmpty()) { // has no grid of its own: takes the size of its place, unscaled
        // In a place of 40 x 20, "rect 0 0 W H 3" then fills 40 x 20 and its corners keep radius
        // 3.
        dedans.taille = place.size();
        c.p->save();
        c.p->translate(place.topLeft());
        for (const QString &texte : forme.couches)
            couche(dedans, texte);
        c.p->restore();
        return;
    }
    // The smaller ratio keeps the proportions and fits the whole grid: 16 x 16 in a place of 32 x
    // 20 is scaled by 1.25 to 20 x 20, with 6 left free on either side. Line widths scale too.
    const double echelle = std::min(place.width() / forme.grille.width(), place.height() / forme.grille.height());
    c.p->save();
    // Qt applies the last of these steps to a point first: the middle of the grid moves to the
    // origin, is scaled there, and then moves to the middle of the place.
    c.p->translate(place.center());
    c.p->scale(echelle, echelle);
    c.p->translate(-forme.grille.width() / 2, -forme.grille.height() / 2);
    for (const QString &texte : forme.couches)
        couche(dedans, texte);
    c.p->restore();
}

// Reads words from debut to the end and gathers the parts into one outline. Each part name is
// followed by its numbers; deposer adds the finished part to the total or cuts it out.
QPainterPath Dessin::chemin(const Contexte &c, const QStringList &mots, qsizetype debut) const
{
    QPainterPath total;
    // Under Qt's default odd-even rule, two overlapping parts would leave a hole where they meet.
    total.setFillRule(Qt::WindingFill);
    bool retirer = false;
    auto deposer = [&](const QPainterPath &partie) {
        if (retirer)
            total = total.subtracted(partie);
        else
            total.addPath(partie);
        retirer = false;
    };
    qsizetype i = debut;
    while (i < mots.size()) {
        const QString mot = mots[i++];
        QList<double> n;
        auto lireNombres = [&] {
            n.clear();
            // Numbers go on until a word starts with a letter other than W or H. A part name can
            // therefore not start with either of these.
            while (i < mots.size() && (!mots[i][0].isLetter() || mots[i][0] == 'W' || mots[i][0] == 'H'))
                n << nombre(c, mots[i++]);
        };
        lireNombres();
        auto exiger = [&](bool bon) {
            if (!bon)
                refuser("nombres manquants ou en trop après " + mot);
        };
        QPainterPath partie;
        partie.setFillRule(Qt::WindingFill);
        if (mot == "rect") { // x y width height, then one radius or four (from the top left, clockwise)
            exiger(n.size() == 4 || n.size() == 5 || n.size() == 8);
            const double g = n[0], h = n[1], d = n[0] + n[2], b = n[1] + n[3];
            double r[4] = {};
            // Four numbers give square corners, a fifth one radius for all corners, and eight a
            // radius for each.
            for (int k = 0; k < 4; ++k)
                r[k] = n.size() == 8 ? n[4 + k] : n.size() == 5 ? n[4] : 0;
            // Each side stops where its corner begins, and the arc leads on from there. "rect 0 0
            // 10 6 2" starts at 2,0, goes to 8,0 and turns within the box from 6,0 to 10,4 to
            // reach 10,2. At radius 0 the arc is left out and the sides meet.
            partie.moveTo(g + r[0], h);
            partie.lineTo(d - r[1], h);
            if (r[1] > 0)
                partie.arcTo(d - 2 * r[1], h, 2 * r[1], 2 * r[1], 90, -90);
            partie.lineTo(d, b - r[2]);
            if (r[2] > 0)
                partie.arcTo(d - 2 * r[2], b - 2 * r[2], 2 * r[2], 2 * r[2], 0, -90);
            partie.lineTo(g + r[3], b);
            if (r[3] > 0)
                partie.arcTo(g, b - 2 * r[3], 2 * r[3], 2 * r[3], 270, -90);
            partie.lineTo(g, h + r[0]);
            if (r[0] > 0)
                partie.arcTo(g, h, 2 * r[0], 2 * r[0], 180, -90);
            partie.closeSubpath();
        } else if (mot == "rond") {
            exiger(n.size() == 3);
            partie.addEllipse(QPointF(n[0], n[1]), n[2], n[2]);
        } else if (mot == "ovale") {
            exiger(n.size() == 4);
            partie.addEllipse(QPointF(n[0], n[1]), n[2], n[3]);
        } else if (mot == "arc") { // centre, radius, start and extent in degrees, counter-clockwise from the right
            exiger(n.size() == 5);
            const QRectF boite(n[0] - n[2], n[1] - n[2], 2 * n[2], 2 * n[2]);
            // Without this move, arcTo would first draw a line from the current point, here the
            // origin, to the start of the arc.
            partie.arcMoveTo(boite, n[3]);
            partie.arcTo(boite, n[3], n[4]);
        } else if (mot == "poly" || mot == "ligne") {
            exiger(n.size() >= 4 && n.size() % 2 == 0);
            partie.moveTo(n[0], n[1]);
            for (int k = 2; k < n.size(); k += 2)
                partie.lineTo(n[k], n[k + 1]);
            if (mot == "poly")
                partie.closeSubpath();
        } else if (mot == "etoile") { // centre, points, outer and inner radius, then degrees turned
            exiger(n.size() == 5 || n.size() == 6);
            const int branches = int(n[2]);
            for (int k = 0; k < 2 * branches; ++k) {
                const double r = k % 2 ? n[4] : n[3];
                // Even steps lie on the outer radius, odd ones on the inner. Subtracting 90 starts
                // at the top, as y grows downwards: with 5 points the steps are 36 degrees apart,
                // at -90, -54, -18. A missing turn counts as 0.
                const double a = (k * 180.0 / branches - 90 + n.value(5)) * M_PI / 180;
                const QPointF point(n[0] + r * std::cos(a), n[1] + r * std::sin(a));
                k ? partie.lineTo(point) : partie.moveTo(point);
            }
            partie.closeSubpath();
        } else if (mot == "sauf") { // takes the next part out of what stands before
            exiger(n.isEmpty());
            // "rond 8 8 6 sauf rond 8 8 3" makes a ring. The continue skips deposer, which would
            // clear the flag before the next part is read.
            retirer = true;
            continue;
        } else if (mot == "tourne") { // turns what stands before around a point
            exiger(n.size() == 3);
            // The numbers are the angle, then the point, which is moved to the origin, turned and
            // moved back. Positive angles turn clockwise on screen. Parts that come later stay
            // unturned.
            QTransform t;
            t.translate(n[1], n[2]);
            t.rotate(n[0]);
            t.translate(-n[1], -n[2]);
            total = t.map(total);
            continue;
        } else if (mot == "M") { // a free path: M x y, then L, Q, C with their points, Z closes
            exiger(n.size() == 2);
            partie.moveTo(n[0], n[1]);
            // Later M words stay in the same part, so "sauf M ..." cuts out the whole run with its
            // subpaths. Another part name ends it.
            while (i < mots.size() && QStringList{"L", "Q", "C", "Z", "M"}.contains(mots[i])) {
                const QString suite = mots[i++];
                lireNombres();
                // Numbers used by one segment; a letter may be followed by several segments, so "L
                // 0 4 2 4" draws two lines. Z takes none, and its 1 only keeps the step of the
                // loop below from being zero.
                const int pas = suite == "L" || suite == "M" ? 2 : suite == "Q" ? 4 : suite == "C" ? 6 : 1;
                exiger(suite == "Z" ? n.isEmpty() : !n.isEmpty() && n.size() % pas == 0);
                if (suite == "Z")
                    partie.closeSubpath();
                else if (suite == "M")
                    partie.moveTo(n[0], n[1]);
                for (int k = 0; suite != "M" && k < n.size(); k += pas) {
                    if (suite == "L")
                        partie.lineTo(n[k], n[k + 1]);
                    else if (suite == "Q")
                        partie.quadTo(n[k], n[k + 1], n[k + 2], n[k + 3]);
                    else
                        partie.cubicTo(n[k], n[k + 1], n[k + 2], n[k + 3], n[k + 4], n[k + 5]);
                }
            }
        } else {
            refuser("chemin inconnu : " + mot);
        }
        deposer(partie);
    }
    return total;
}

// A number, or a calculation from left to right that may start with the width W or the height H: W-3, H/2+1.
double Dessin::nombre(const Contexte &c, const QString &mot) const
{
    static const QRegularExpression forme("^(W|H|-?\\d*\\.?\\d+)((?:[-+*/]\\d*\\.?\\d+)*)$");
    static const QRegularExpression pas("([-+*/])(\\d*\\.?\\d+)");
    const auto m = forme.match(mot);
    if (!m.hasMatch())
        refuser("nombre illisible : " + mot);
    const QString tete = m.captured(1);
    // There is no precedence: with a width of 16, "W-3*2" is 26, not 10.
    double valeur = tete == "W" ? c.taille.width() : tete == "H" ? c.taille.height() : tete.toDouble();
    // The first pattern has already accepted the whole word, so the pieces found here cover all
    // that follows the head.
    for (auto it = pas.globalMatch(m.captured(2)); it.hasNext();) {
        const auto op = it.next();
        const double n = op.captured(2).toDouble();
        switch (op.captured(1)[0].toLatin1()) {
        case '+':
            valeur += n;
            break;
        case '-':
            valeur -= n;
            break;
        case '*':
            valeur *= n;
            break;
        default:
            valeur /= n;
        }
    }
    return valeur;
}

// A name of the palette or #rrggbb, then any of +n (towards white), -n (towards black) and /n (opacity), in percent.
QColor Dessin::couleur(QString mot) const
{
    static const QRegularExpression forme("^(#[0-9a-fA-F]{6}|[A-Za-z]\\w*)((?:[-+/]\\d+)*)$");
    static const QRegularExpression pas("([-+/])(\\d+)");
    const auto m = forme.match(mot);
    if (!m.hasMatch())
        refuser("couleur illisible : " + mot);
    const QString nom = m.captured(1);
    if (nom[0] != '#' && !palette.contains(nom))
        refuser("couleur inconnue : " + nom);
    // A palette value is text of the same kind, so names resolve through one another until a
    // #rrggbb is reached; the changes written at each level are applied on the way back.
    QColor c = nom[0] == '#' ? QColor(nom) : couleur(palette[nom]);
    for (auto it = pas.globalMatch(m.captured(2)); it.hasNext();) {
        const auto op = it.next();
        const double part = op.captured(2).toInt() / 100.0;
        switch (op.captured(1)[0].toLatin1()) {
        case '+':
            c = melanger(c, Qt::white, part);
            break;
        case '-':
            c = melanger(c, Qt::black, part);
            break;
        default:
            // Multiplies the opacity so far instead of setting it: "/50/50" leaves 25 percent. The
            // steps towards white or black don't touch it.
            c.setAlphaF(float(c.alphaF() * part));
        }
    }
    return c;
}

// A colour, or a gradient over the box of what is painted: a>b>c downwards, a>>b>>c to the right.
QBrush Dessin::pinceau(const QString &mot, const QRectF &boite) const
{
    if (!mot.contains('>'))
        return couleur(mot);
    // Has to be tested before the single sign, because splitting "a>>b" at ">" would leave an
    // empty colour in the middle.
    const bool couche = mot.contains(">>");
    const QStringList teintes = mot.split(couche ? ">>" : ">");
    QLinearGradient degrade(boite.topLeft(), couche ? boite.topRight() : boite.bottomLeft());
    // Spreads the colours evenly: three of them lie at 0, 0.5 and 1. The separator was found, so
    // there are at least two and the divisor isn't zero.
    for (int i = 0; i < teintes.size(); ++i)
        degrade.setColorAt(double(i) / (teintes.size() - 1), couleur(teintes[i]));
    return degrade;
}
