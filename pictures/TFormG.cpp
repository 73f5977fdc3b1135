#include "pictures/TFormG.h"

#include <QFont>
#include <QFontMetrics>
#include <QHash>
#include <QPainter>

#include <atomic>
#include <cmath>
#include <deque>
#include <mutex>

namespace {

struct OctetsPNG
{
    int debut, longueur;
};

struct ImageRangee
{
    const char *nom;
    int numero;
    OctetsPNG simple, double_;
};

#include "images.inc"

// Densities other than 1 and 2 are made from the double picture here, once: painters would do it at each use, coarsely.
QImage decoder(const ImageRangee &rangee)
{
    const double densite = densiteImages();
    const OctetsPNG png = densite > 1 ? rangee.double_ : rangee.simple;
    QImage image =
        QImage::fromData(DONNEES + png.debut, png.longueur, "PNG").convertToFormat(QImage::Format_ARGB32_Premultiplied);
    if (densite > 1) {
        image = image.scaled(image.size() / 2 * densite, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        image.setDevicePixelRatio(densite);
    }
    return image;
}

struct Case
{
    const ImageRangee *rangee;
    std::once_flag lue;
    QImage image;
};

class Rayon
{
public:
    Rayon()
    {
        for (const ImageRangee &rangee : INDEX) {
            Case &c = cases.emplace_back();
            c.rangee = &rangee;
            parNom[QString::fromLatin1(rangee.nom)] = &c;
            if (rangee.numero)
                parNumero[rangee.numero] = &c;
        }
    }

    QImage lire(Case *c)
    {
        if (!c)
            return {};
        std::call_once(c->lue, [&] {
            c->image = decoder(*c->rangee);
            ++decodages;
        });
        return c->image;
    }

    std::deque<Case> cases;
    QHash<QString, Case *> parNom;
    Case *parNumero[ii_interface_fondGrisTrans + 1] = {};
    std::atomic<int> decodages = 0;
};

Rayon &rayon()
{
    static Rayon r;
    return r;
}

// The names that HTML texts use.
const QHash<QString, int> &nomsDansTextes()
{
    static const QHash<QString, int> noms = {
        {"aide.bmp", ii_icone_aide},
        {"icone_htmlSel.bmp", ii_icone_htmlS},
        {"icone_pdfSel.bmp", ii_icone_pdfS},
        {"icone_attention.bmp", ii_icone_attention},
        {"301.bmp", ii_icone_301},
        {"302.bmp", ii_icone_302},
        {"icone_groupesAdd.bmp", ii_icone_plus},
        {"icone_aideVJX.bmp", ii_icone_filtreAide},
        {"icone_moins.png", ii_icone_moins},
        {"icone_etoileFavAct.png", ii_icone_favorisS},
        {"icone_verrou.png", ii_icone_verrou},
    };
    return noms;
}

int arrondiHaut(int ecart)
{
    return int(std::ceil(ecart / 2.0));
}

// Draws a row of three: the ends at their own width, the middle between them. All take the given height; 0 leaves them
// their own, downwards from y, and SUR_LE_FOND upwards from it.
constexpr int SUR_LE_FOND = -1;
void rangee(QPainter &p, const QImage &g, const QImage &m, const QImage &d, int x, int y, int droite, int hauteur)
{
    auto poser = [&](const QImage &image, int gauche, int largeur) {
        const int h = hauteur > 0 ? hauteur : tailleImage(image).height();
        if (!image.isNull() && largeur > 0)
            etirerImage(p, QRect(gauche, hauteur == SUR_LE_FOND ? y - h : y, largeur, h), image);
    };
    const int debut = x + tailleImage(g).width(), fin = droite - tailleImage(d).width();
    poser(g, x, debut - x);
    poser(m, debut, fin - debut);
    poser(d, fin, droite - fin);
}

} // namespace

const TFormG &FormG()
{
    static const TFormG f;
    return f;
}

QImage TFormG::getImage(int numero) const
{
    if (numero <= ii_NULL || numero > ii_interface_fondGrisTrans)
        return {};
    return rayon().lire(rayon().parNumero[numero]);
}

QImage TFormG::getImageCollection(TCollectionImages collection, int position) const
{
    if (position < 0 || position >= getNombreImages(collection))
        return {};
    switch (collection) {
    case PngIcones:
        return getImage(position == 106 ? ii_icone_303 : ii_icone_logoZeltoFlesh + position);
    case PngCombo: {
        constexpr int icones[] = {ii_icone_moins, ii_icone_horloge, ii_icone_verrou, ii_icone_favorisS};
        return getImage(icones[position]);
    }
    case PngListeLangue:
        return getDrapeauLangue(position);
    case PngListeNatio:
        return getDrapeauNatio(position);
    case PngCollection:
        return getImageNommee(QString("PngCollection%1").arg(position));
    case ImageList:
        return getImageNommee(QString("idx:%1").arg(position));
    }
    return {};
}

int TFormG::getNombreImages(TCollectionImages collection) const
{
    constexpr int nombres[] = {107, 4, 34, 79, 83, 8};
    return nombres[collection];
}

QImage TFormG::getDrapeauLangue(int code) const
{
    return getImageNommee(QString("langue%1").arg(code));
}

QImage TFormG::getDrapeauNatio(int code) const
{
    return getImageNommee(QString("pays%1").arg(code));
}

QImage TFormG::getImageNommee(const QString &nom) const
{
    if (const int numero = nomsDansTextes().value(nom))
        return getImage(numero);
    return rayon().lire(rayon().parNom.value(nom));
}

void TFormG::dessinerImage(int numero, QPainter &p, int x, int y) const
{
    p.drawImage(x, y, getImage(numero));
}

void TFormG::dessinerImageDansRect(int numero, QPainter &p, const QRect &rect) const
{
    etirerImage(p, rect, getImage(numero));
}

void TFormG::dessinerImageCentree(int numero, QPainter &p, const QRect &rect) const
{
    dessinerGraphiqueCentre(getImage(numero), p, rect);
}

void TFormG::dessinerGraphiqueCentre(const QImage &image, QPainter &p, const QRect &rect) const
{
    const QSize reste = rect.size() - tailleImage(image);
    p.drawImage(rect.left() + arrondiHaut(reste.width()), rect.top() + arrondiHaut(reste.height()), image);
}

void TFormG::dessinerImage3H(int gauche, int milieu, int droite, QPainter &p, const QRect &rect) const
{
    rangee(p, getImage(gauche), getImage(milieu), getImage(droite), rect.left(), rect.top(), rect.left() + rect.width(),
           0);
}

void TFormG::dessinerImage3V(int haut, int milieu, int bas, QPainter &p, const QRect &rect) const
{
    const auto poser = [&](int numero, int y, int hauteur) {
        if (hauteur > 0)
            dessinerImageDansRect(numero, p, QRect(rect.left(), y, getLargeurImage(numero), hauteur));
    };
    const int debut = rect.top() + getHauteurImage(haut);
    const int fin = getImage(milieu).isNull() ? debut : rect.top() + rect.height() - getHauteurImage(bas);
    poser(haut, rect.top(), getHauteurImage(haut));
    poser(milieu, debut, fin - debut);
    poser(bas, fin, getHauteurImage(bas));
}

void TFormG::dessinerCadre(int hautGauche, int haut, int hautDroite, int gauche, int centre, int droite, int basGauche,
                           int bas, int basDroite, QPainter &p, const QRect &rect) const
{
    const int fin = rect.left() + rect.width(), fond = rect.top() + rect.height();
    auto bande = [this](int a, int b, int c) {
        return std::max({getHauteurImage(a), getHauteurImage(b), getHauteurImage(c)});
    };
    const int enHaut = bande(hautGauche, haut, hautDroite), enBas = bande(basGauche, bas, basDroite);
    rangee(p, getImage(hautGauche), getImage(haut), getImage(hautDroite), rect.left(), rect.top(), fin, 0);
    rangee(p, getImage(basGauche), getImage(bas), getImage(basDroite), rect.left(), fond, fin, SUR_LE_FOND);
    if (const int hauteur = rect.height() - enHaut - enBas; hauteur > 0)
        rangee(p, getImage(gauche), getImage(centre), getImage(droite), rect.left(), rect.top() + enHaut, fin, hauteur);
}

QImage TFormG::remplirImage(int largeur, int pourcentage, int genre, const QColor &fond) const
{
    struct Genre
    {
        int premiere, taille;
        QRgb ombre, texte;
    };
    static constexpr Genre genres[] = {
        {ii_interface_prog_CONC_C, 18, 0xFFFFBB6A, 0xFFB26401}, {ii_interface_prog_IND_C, 18, 0xFFD372E2, 0xFF74017B},
        {ii_interface_prog_PERF_C, 18, 0xFFE06671, 0xFF830301}, {ii_interface_prog_POP_C, 18, 0xFF79D1E7, 0xFF1B798F},
        {ii_interface_prog_POPp_C, 15, 0xFF79D1E7, 0xFF1B798F}, {ii_interface_prog_SITE_C, 18, 0xFFA3D06B, 0xFF3C6A03},
    };
    if (genre < 1 || genre > 6 || largeur < 1)
        return {};
    const Genre &g = genres[genre - 1];
    const int c = g.premiere, cp = c + 1, d = c + 2, dp = c + 3, gauche = c + 4, gp = c + 5, pointe = c + 6;
    const int hauteur = getHauteurImage(c);
    QImage image = imageVierge({largeur, hauteur});
    image.fill(fond);
    QPainter p(&image);
    const QRect tout(0, 0, largeur, hauteur);
    const auto dessinerPointe = [&](int x) {
        dessinerImageDansRect(pointe, p, QRect({x, 0}, tailleImage(getImage(pointe))));
    };
    const int rempli = int(std::floor(qint64(largeur) * pourcentage / 100.0));
    if (rempli <= 3) {
        dessinerImage3H(gauche, c, d, p, tout);
    } else if (rempli >= largeur) {
        dessinerImage3H(gp, cp, dp, p, tout);
    } else if (largeur - rempli <= 3) {
        dessinerImage3H(gp, cp, d, p, tout);
        dessinerPointe(largeur - 4);
    } else {
        dessinerImage3H(gp, c, d, p, tout);
        if (rempli > 8)
            dessinerImageDansRect(cp, p, QRect(4, 0, rempli - 8, hauteur));
        dessinerPointe(rempli - 4);
    }
    QFont police(policeDefaut);
    police.setPixelSize(g.taille);
    police.setBold(true);
    p.setFont(police);
    const QString texte = QString("%1 %").arg(pourcentage);
    p.setPen(QColor(g.ombre));
    dessinerTexteCentre(p, QRect(0, 1, largeur, hauteur), texte);
    p.setPen(QColor(g.texte));
    dessinerTexteCentre(p, tout, texte);
    return image;
}

int TFormG::getImagePosition(int position) const
{
    if (position <= 0)
        return ii_NULL;
    if (position <= 3)
        return ii_perf_1 + position - 1;
    return position <= 10 ? ii_perf_4 : position <= 20 ? ii_perf_11 : position <= 30 ? ii_perf_21 : ii_perf_31;
}

int TFormG::getImageScore(int score) const
{
    if (score < 0 || score > 100)
        return ii_NULL;
    return score >= 90 ? int(ii_conc_100) : ii_conc_9 - score / 10;
}

int TFormG::getImageTendance(int tendance) const
{
    return tendance < -3 || tendance > 3 ? int(ii_NULL) : ii_var_e + tendance;
}

void TFormG::dessinerTexteCentre(QPainter &p, const QRect &rect, const QString &texte) const
{
    const QFontMetrics mesure(p.font(), p.device());
    p.drawText(rect.left() + arrondiHaut(rect.width() - mesure.horizontalAdvance(texte)),
               rect.top() + arrondiHaut(rect.height() - mesure.height()) + mesure.ascent(), texte);
}

// Angles run counter-clockwise; (x, y) is the top left corner of the text before it is turned.
void TFormG::dessinerTexteOriente(const QString &texte, QPainter &p, int x, int y, double angle) const
{
    p.save();
    p.translate(x, y);
    p.rotate(-angle);
    p.drawText(0, QFontMetrics(p.font(), p.device()).ascent(), texte);
    p.restore();
}

QStringList TFormG::getNoms() const
{
    QStringList noms;
    for (const ImageRangee &rangee : INDEX)
        noms << QString::fromLatin1(rangee.nom);
    return noms;
}

int TFormG::getNumero(const QString &nom) const
{
    const Case *c = rayon().parNom.value(nom);
    return c ? c->rangee->numero : 0;
}

int TFormG::getNombreDecodages() const
{
    return rayon().decodages;
}

QString couleurVersHTML(const QColor &couleur)
{
    return couleur.name();
}
