#include "dev/galerie/planche.h"

#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QFont>
#include <QFontMetrics>
#include <QPainter>

#include <functional>

namespace {

constexpr int LARGEUR = 1500, MARGE = 10, CASE = 212, TITRE = 30;
const QColor GRIS(0xDB, 0xDE, 0xE4), CHOISI(255, 252, 210), ENCRE(0x36, 0x36, 0x36);

// Lays out cells from left to right and from top to bottom. Without a painter it only measures.
class Mise
{
public:
    explicit Mise(QPainter *p) : p(p) {}

    void titre(const QString &texte)
    {
        finirLigne();
        if (p) {
            p->setFont(police(15, true));
            p->setPen(QColor(0x28, 0x50, 0x82));
            p->drawText(MARGE, y + 21, texte);
        }
        y += TITRE;
    }

    void poser(int largeur, int hauteur, const QString &legende,
               const std::function<void(QPainter &, QPoint)> &dessiner)
    {
        largeur = std::max(largeur, CASE - MARGE);
        if (x + largeur > LARGEUR - MARGE)
            finirLigne();
        if (p) {
            dessiner(*p, {x, y});
            p->setFont(police(9, false));
            p->setPen(ENCRE);
            p->drawText(x, y + hauteur + 12, p->fontMetrics().elidedText(legende, Qt::ElideMiddle, largeur));
        }
        x += (largeur + MARGE + CASE - 1) / CASE * CASE;
        haut = std::max(haut, hauteur + 22);
    }

    void finirLigne()
    {
        x = MARGE;
        y += haut;
        haut = 0;
    }

    int getHauteur() const { return y + haut + MARGE; }

private:
    static QFont police(int taille, bool gras)
    {
        QFont f(policeDefaut);
        f.setPixelSize(taille);
        f.setBold(gras);
        return f;
    }

    QPainter *p;
    int x = MARGE, y = MARGE, haut = 0;
};

void poserImage(Mise &m, const QImage &image, const QString &legende)
{
    // A middle of one pixel is shown as wide as screens stretch it.
    const QSize taille(tailleImage(image).width() < 3 ? 24 : tailleImage(image).width(),
                       tailleImage(image).height() < 3 ? 24 : tailleImage(image).height());
    const bool petite = taille.width() <= 52 && taille.height() <= 52;
    m.poser(taille.width(), taille.height() + 6, legende, [&](QPainter &p, QPoint ou) {
        for (const QColor &fond : petite ? QList<QColor>{Qt::white, GRIS, CHOISI} : QList<QColor>{Qt::white}) {
            const QRect zone(ou, taille + QSize(12, 6));
            p.fillRect(zone, fond);
            p.drawImage(QRect(ou + QPoint(6, 3), taille), image);
            ou.rx() += zone.width();
        }
    });
}

void poserTrois(Mise &m, int g, int c, int d, const QString &legende)
{
    const int hauteur = FormG().getHauteurImage(c);
    m.poser(180, hauteur, legende,
            [&](QPainter &p, QPoint ou) { FormG().dessinerImage3H(g, c, d, p, QRect(ou, QSize(180, hauteur))); });
}

// `n` is the first number of a family of nine in the order B, BD, BG, C, D, G, H, HD, HG.
void poserCadre(Mise &m, int n, const QString &legende)
{
    m.poser(180, 80, legende, [&](QPainter &p, QPoint ou) {
        FormG().dessinerCadre(n + 8, n + 6, n + 7, n + 5, n + 3, n + 4, n + 2, n, n + 1, p, QRect(ou, QSize(180, 80)));
    });
}

void poserHabillage(Mise &m, const QString &prefixe, const char *g = "G", const char *c = "C", const char *d = "D")
{
    const QImage gauche = FormG().getImageNommee(prefixe + g), milieu = FormG().getImageNommee(prefixe + c),
                 droite = FormG().getImageNommee(prefixe + d);
    m.poser(120, tailleImage(milieu).height(), prefixe + g + ", " + c + ", " + d, [&](QPainter &p, QPoint ou) {
        p.drawImage(ou, gauche);
        p.drawImage(QRect(ou.x() + tailleImage(gauche).width(), ou.y(),
                          120 - tailleImage(gauche).width() - tailleImage(droite).width(),
                          tailleImage(milieu).height()),
                    milieu);
        p.drawImage(ou.x() + 120 - tailleImage(droite).width(), ou.y(), droite);
    });
}

void composer(Mise &m)
{
    const TFormG &f = FormG();
    const QStringList noms = f.getNoms();
    QMap<int, QString> parNumero;
    for (const QString &nom : noms)
        if (const int numero = f.getNumero(nom))
            parNumero[numero] = nom;

    m.titre("Images par numéro");
    for (auto it = parNumero.begin(); it != parNumero.end(); ++it)
        poserImage(m, f.getImage(it.key()), QString("%1 %2").arg(it.key()).arg(QString(it.value()).remove("ii_")));
    m.titre("Drapeaux des pays");
    for (int i = 0; i < f.getNombreImages(PngListeNatio); ++i)
        poserImage(m, f.getDrapeauNatio(i), QString("%1 %2").arg(i).arg(TabPays.libelle(i)));
    m.titre("Drapeaux des langues");
    for (int i = 0; i < f.getNombreImages(PngListeLangue); ++i)
        poserImage(m, f.getDrapeauLangue(i), QString("%1 %2").arg(i).arg(TabLangue.libelle(i)));
    m.titre("Autres images et morceaux d'habillage");
    for (const QString &nom : noms)
        if (!f.getNumero(nom) && !nom.startsWith("pays") && !nom.startsWith("langue"))
            poserImage(m, f.getImageNommee(nom), nom);

    m.titre("Habillages");
    for (const char *prefixe : {"NA",   "NS",   "NGA", "NGS", "RA",   "RS",   "RP", "RI",  "FA",  "FS",  "FP", "FI",
                                "FGA",  "FGS",  "FGP", "FGI", "CA",   "CS",   "PA", "PS",  "BA",  "BS",  "AA", "AS",
                                "GBCA", "GBCS", "BTA", "BTS", "CRBA", "CRBS", "IA", "CBA", "CBS", "CBI", "T"})
        poserHabillage(m, prefixe);
    for (const char *prefixe : {"MNN", "MNS", "MNA", "MGN", "MGS", "MGA"}) {
        poserHabillage(m, prefixe, "GP", "C", "DA");
        poserHabillage(m, prefixe, "GA", "C", "DD");
    }

    m.titre("Formes composées");
    for (int n : {21, 25, 28, 31, 35, 38, 47, 55, 58, 61, 70, 98, 102, 105, 111, 114, 178, 282, 285, 288})
        poserTrois(m, n + 2, n, n + 1, QString("%1 à %2").arg(n).arg(n + 2));
    for (int n : {82, 85, 88})
        poserTrois(m, n, n + 1, n + 2, QString("%1 à %2").arg(n).arg(n + 2));
    poserTrois(m, 96, 94, 95, "94 à 96");
    poserTrois(m, 119, 118, 117, "117 à 119");
    poserTrois(m, 125, 128, 126, "125, 128, 126");
    poserTrois(m, 131, 130, 127, "131, 130, 127");
    poserTrois(m, 125, 128, 133, "125, 128, 133");
    poserTrois(m, 0, 135, 136, "135, 136");
    poserTrois(m, 140, 137, 139, "137 à 140");
    poserTrois(m, 144, 141, 143, "141 à 144");
    poserTrois(m, 172, 174, 173, "172, 174, 173");
    poserTrois(m, 0, 174, 170, "174, 170");
    poserTrois(m, 0, 175, 177, "175, 177");
    poserTrois(m, 0, 175, 176, "175, 176");
    poserTrois(m, 200, 197, 198, "197, 198, 200");
    poserTrois(m, 208, 204, 205, "204, 205, 208");
    poserTrois(m, 292, 293, 294, "292 à 294");
    for (int n : {145, 154, 219, 228, 237, 246, 255, 264, 273})
        poserCadre(m, n, QString("%1 à %2").arg(n).arg(n + 8));
    m.poser(180, 80, "163 à 165, 154 à 159", [&](QPainter &p, QPoint ou) {
        f.dessinerCadre(165, 163, 164, 159, 157, 158, 156, 154, 155, p, QRect(ou, QSize(180, 80)));
    });
    m.poser(180, 80, "188 à 196", [&](QPainter &p, QPoint ou) {
        f.dessinerCadre(195, 193, 194, 192, 0, 191, 190, 188, 189, p, QRect(ou, QSize(180, 80)));
        f.dessinerImage(196, p, ou.x() + 176 - f.getLargeurImage(196), ou.y() + 4);
    });
    m.poser(180, 80, "339 à 346", [&](QPainter &p, QPoint ou) {
        f.dessinerCadre(346, 344, 345, 343, 0, 342, 341, 339, 340, p, QRect(ou, QSize(180, 80)));
    });
    for (int genre = 1; genre <= 6; ++genre)
        for (int pourcentage : {3, 50, 97, 100}) {
            const QImage barre = f.remplirImage(180, pourcentage, genre, Qt::white);
            m.poser(180, barre.height(), QString("genre %1").arg(genre),
                    [&](QPainter &p, QPoint ou) { p.drawImage(ou, barre); });
        }
}

} // namespace

QImage dessinerPlanche()
{
    Mise mesure(nullptr);
    composer(mesure);
    QImage planche(LARGEUR, mesure.getHauteur(), QImage::Format_RGB32);
    planche.fill(Qt::white);
    QPainter p(&planche);
    Mise mise(&p);
    composer(mise);
    return planche;
}
