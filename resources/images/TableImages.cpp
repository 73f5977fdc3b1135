/*
 * Turns text tables into a list of pictures, each with its sheet, the piece cut from it and its
 * drawing text. lire passes each line to lireLigne, which hands colours and shapes to the Dessin
 * and picture lines to ajouter, directly or through ajouterFamille for shapes cut into pieces.
 * Several files may be read in turn, and they share colours, shapes and picture names. Nothing is
 * painted while reading: dessiner does that on demand, so a picture may use a shape defined
 * further down. The current position in ou marks each picture and each error.
 */
#include "resources/images/TableImages.h"

#include <QFile>
#include <QRegularExpression>

#include <stdexcept>

namespace {

// The attribute lets functions with a result, such as dessiner below, end in a refusal without a
// return.
[[noreturn]] void refuser(const QString &texte)
{
    throw std::runtime_error(texte.toStdString());
}

QSize lireTaille(const QString &texte)
{
    // "24x16" gives 24 by 16. Zero is refused, and so is a number too large for an int, which
    // toInt turns into 0.
    static const QRegularExpression forme("^(\\d+)x(\\d+)$");
    const auto m = forme.match(texte);
    if (!m.hasMatch() || m.captured(1).toInt() < 1 || m.captured(2).toInt() < 1)
        refuser("taille illisible : " + texte);
    return {m.captured(1).toInt(), m.captured(2).toInt()};
}

// Where a piece lies along one side of its shape: -1 start, 0 the stretched middle, 1 end.
struct Place
{
    int x, y;
};

Place placer(const QString &piece)
{
    // Several codes share a place; the code itself still matters, as it becomes part of the
    // picture's name.
    static const QHash<QString, Place> places = {
        {"HG", {-1, -1}}, {"H", {0, -1}},  {"HC", {0, -1}}, {"HD", {1, -1}}, {"G", {-1, 0}}, {"C", {0, 0}},
        {"D", {1, 0}},    {"BG", {-1, 1}}, {"B", {0, 1}},   {"BC", {0, 1}},  {"BD", {1, 1}}, {"GP", {-1, 0}},
        {"CP", {0, 0}},   {"DP", {1, 0}},  {"DD", {1, 0}},  {"GA", {-1, 0}}, {"DA", {1, 0}}, {"PG", {-1, 0}},
    };
    if (!places.contains(piece))
        refuser("morceau inconnu : " + piece);
    return places[piece];
}

} // namespace

void TableImages::lire(const QString &fichier)
{
    QFile f(fichier);
    if (!f.open(QIODevice::ReadOnly))
        refuser(fichier + " : " + f.errorString());
    const QStringList lignes = QString::fromUtf8(f.readAll()).split('\n');
    // A shape left open by the previous file must not take in indented lines at the top of this
    // one.
    formeOuverte.clear();
    for (int i = 0; i < lignes.size(); ++i) {
        // Set before the line is read, because ajouter stores it as the origin of the picture.
        ou = QString("%1:%2").arg(fichier).arg(i + 1);
        try {
            lireLigne(lignes[i]);
        } catch (const std::exception &e) {
            refuser(ou + ": " + e.what());
        }
    }
}

void TableImages::lireLigne(const QString &ligneBrute)
{
    // A # opens a comment only at the start or after a blank, and with a blank behind it, so
    // colours such as #ff0000 stay. A line of a lone # is a comment too.
    static const QRegularExpression commentaire("(^|\\s)# .*$|^#$");
    const QString ligne = QString(ligneBrute).remove(commentaire);
    const QString texte = ligne.trimmed();
    if (texte.isEmpty())
        return;
    if (ligne[0].isSpace()) { // the layers of the shape above
        if (formeOuverte.isEmpty())
            refuser("ligne en retrait sans forme");
        for (const QString &couche : texte.split(';'))
            dessin.ajouterCouche(formeOuverte, couche);
        return;
    }
    // A line that isn't indented closes the shape. Blank and comment lines have returned before
    // this and leave it open.
    formeOuverte.clear();
    const QString premier = texte.section(' ', 0, 0);
    const QString reste = texte.section(' ', 1).trimmed();
    if (premier == "couleur") {
        dessin.definirCouleur(reste.section(' ', 0, 0), reste.section(' ', 1).trimmed());
    } else if (premier == "forme") {
        formeOuverte = reste.section(' ', 0, 0);
        const QString grille = reste.section(' ', 1).trimmed();
        // Without a size the grid is 16 x 16. "libre" passes an invalid size, which Dessin treats
        // as having no grid.
        dessin.definirForme(formeOuverte, grille.isEmpty()    ? QSize(16, 16)
                                          : grille == "libre" ? QSize()
                                                              : lireTaille(grille));
    } else if (premier.contains('[')) { // prefix[pieces]suffix size drawing; the pieces may hold blanks
        const qsizetype fin = texte.indexOf(' ', texte.indexOf(']'));
        if (fin < 0)
            refuser("famille incomplète");
        const QString suite = texte.mid(fin).trimmed();
        ajouterFamille(texte.left(fin), lireTaille(suite.section(' ', 0, 0)), suite.section(' ', 1));
    } else if (reste.startsWith("= ")) { // the same picture under a second name
        const QString modele = reste.mid(2).trimmed();
        // Goes through a copy, since ajouter appends to images while the fields of this element
        // are still in use. Only pictures from earlier lines can be found.
        for (const Image &image : QList<Image>(images))
            if (image.nom == modele)
                return ajouter(premier, image.feuille, image.morceau, image.couches);
        refuser("image inconnue : " + modele);
    } else {
        const QSize taille = lireTaille(reste.section(' ', 0, 0));
        ajouter(premier, taille, QRect(QPoint(), taille), reste.section(' ', 1));
    }
}

// The size is that of the ends (or corners); a middle is 1 pixel wide or high. "D8" gives one piece a width of its own.
void TableImages::ajouterFamille(const QString &noms, QSize taille, const QString &couches)
{
    const QString avant = noms.section('[', 0, 0), apres = noms.section(']', 1);
    static const QRegularExpression forme("^([A-Z]+)(\\d*)$");
    const QStringList morceaux = noms.section('[', 1).section(']', 0, 0).split(' ', Qt::SkipEmptyParts);
    bool enLargeur = false, enHauteur = false;
    // Needs a pass of its own: how one piece is cut depends on the directions in which the family
    // as a whole is divided.
    for (const QString &morceau : morceaux) {
        const Place p = placer(QString(morceau).remove(QRegularExpression("\\d")));
        enLargeur |= p.x != 0;
        enHauteur |= p.y != 0;
    }
    constexpr int milieu = 64;
    for (const QString &morceau : morceaux) {
        const auto m = forme.match(morceau);
        const Place p = placer(m.captured(1));
        // With ends 6 wide the sheet is 6 + 64 + 6 = 76: the start is cut at 0, the end at 70,
        // both 6 wide, and the middle is the single column at 38. A family made only of centre
        // pieces is divided neither way, yet it gets this treatment in both directions.
        auto couper = [&](bool etire, int place, int bout, int &debut, int &longueur, int &total) {
            if (!etire && enLargeur + enHauteur > 0) { // the shape isn't divided this way
                debut = 0;
                longueur = total = bout;
                return;
            }
            total = 2 * bout + milieu;
            longueur = place ? bout : 1;
            debut = place < 0 ? 0 : place > 0 ? total - bout : total / 2;
        };
        // "D8" is cut from a sheet of its own, 80 wide, at 72. The digit stays out of the
        // picture's name.
        const int largeur = m.captured(2).isEmpty() ? taille.width() : m.captured(2).toInt();
        int x, y, w, h, W, H;
        couper(enLargeur, p.x, largeur, x, w, W);
        couper(enHauteur, p.y, taille.height(), y, h, H);
        ajouter(avant + m.captured(1) + apres, {W, H}, {x, y, w, h}, couches);
    }
}

void TableImages::ajouter(const QString &nom, QSize feuille, QRect morceau, const QString &couches)
{
    // Names are unique over all the tables read; the message gives the place of the first one.
    if (origines.contains(nom))
        refuser(nom + " se trouve déjà ici : " + origines[nom]);
    if (couches.trimmed().isEmpty())
        refuser(nom + " n'a pas de dessin");
    origines[nom] = ou;
    images << Image{nom, feuille, morceau, couches, ou};
}

ImageDessinee TableImages::dessiner(const Image &image) const
{
    try {
        return dessin.dessiner(image.couches, image.feuille, image.morceau);
    } catch (const std::exception &e) {
        // Names the line of the picture, even if the mistake is in a layer of a shape it uses.
        refuser(image.origine + ": " + e.what());
    }
}
