#include "controls/TZeltoBTMultiple.h"

#include "charts/couleurs.h"
#include "controls/Peau.h"
#include "pictures/TFormG.h"
#include "runtime/arrondis.h"

#include <QMouseEvent>
#include <QPainter>

namespace {

enum Etat { Normal, Survole, Choisi };

struct Style
{
    char lettre;
    int hauteur, taille;
    QColor texte[3], ombre[3];
};
const Style styles[] = {
    {'N',
     22,
     11,
     {Couleur::TexteSecondaire, Couleur::Texte, Couleur::MarqueSombre},
     {Couleur::FondOnglet, Couleur::FondOnglet, 0xf0f6fc}},
    {'G', 36, 18, {Couleur::Texte, Couleur::Texte, 0xffffff}, {Couleur::FondOnglet, Couleur::FondOnglet, 0x4b6b93}},
};

struct Pieces
{
    QImage gauchePremier, gauche, milieu, droiteDernier, droite;
};

const Pieces &pieces(TZeltoTypeBTMultiple type, Etat etat)
{
    static const auto lues = [] {
        std::array<std::array<Pieces, 3>, 2> p;
        for (int t = 0; t < 2; ++t)
            for (int e = 0; e < 3; ++e) {
                const QString prefixe = u'M' + QString(QLatin1Char(styles[t].lettre)) + QLatin1Char("NSA"[e]);
                const auto image = [&](const char *piece) {
                    return FormG().getImageNommee(prefixe + QLatin1String(piece));
                };
                p[t][e] = {image("GP"), image("GA"), image("C"), image("DD"), image("DA")};
            }
        return p;
    }();
    return lues[type][etat];
}

const QImage &separateur()
{
    static const QImage image = FormG().getImageNommee(QStringLiteral("MNT"));
    return image;
}

} // namespace

TZeltoBTMultiple::TZeltoBTMultiple(QWidget *parent) : TZeltoBTMultiple(QStringList(), tbm_normale, parent) {}

TZeltoBTMultiple::TZeltoBTMultiple(const QStringList &items, TZeltoTypeBTMultiple type, QWidget *parent)
    : RangeeChoix(parent), m_items(items)
{
    resize(400, 22);
    setMouseTracking(true);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    SettypeBoutton(type);
}

void TZeltoBTMultiple::SetItems(const QStringList &items)
{
    m_items = items;
    ajuster();
}

void TZeltoBTMultiple::SetItemIndex(int index)
{
    m_index = index;
    update();
}

void TZeltoBTMultiple::SettypeBoutton(TZeltoTypeBTMultiple type)
{
    m_type = type;
    m_police = PoliceArial(styles[type].taille);
    setFixedHeight(styles[type].hauteur);
    ajuster();
}

void TZeltoBTMultiple::SetImage(int item, const QImage &image)
{
    if (item < 0 || item >= int(m_images.size()))
        return;
    m_images[item] = image;
    ajuster();
}

void TZeltoBTMultiple::SetAutoSize(bool automatique)
{
    m_tailleAuto = automatique;
    if (!automatique) {
        setMinimumWidth(0);
        setMaximumWidth(QWIDGETSIZE_MAX);
    }
    ajuster();
}

QSize TZeltoBTMultiple::sizeHint() const
{
    return {largeurNecessaire(), styles[m_type].hauteur};
}

int TZeltoBTMultiple::largeurContenu(int item) const
{
    const int icone = item < int(m_images.size()) ? tailleImage(m_images[item]).width() : 0;
    return QFontMetrics(m_police).horizontalAdvance(m_items[item]) + (icone > 0 ? icone + 5 : 0);
}

int TZeltoBTMultiple::largeurNecessaire() const
{
    int large = 20;
    for (int i = 0; i < m_items.size(); ++i)
        large = qMax(large, largeurContenu(i) + 20);
    return large * int(m_items.size());
}

int TZeltoBTMultiple::largeurSeparateur() const
{
    return m_type == tbm_normale ? tailleImage(separateur()).width() : 0;
}

// The right edge of each item with its separator; what doesn't divide goes to the last ones.
std::vector<int> TZeltoBTMultiple::bords() const
{
    const int n = int(m_items.size());
    int reste = width() - (n - 1) * largeurSeparateur();
    int x = 0;
    std::vector<int> resultat;
    for (int i = 0; i < n; ++i) {
        const int largeur = reste / (n - i);
        reste -= largeur;
        x += largeur + largeurSeparateur();
        resultat.push_back(x);
    }
    return resultat;
}

void TZeltoBTMultiple::ajuster()
{
    if (m_tailleAuto && !m_items.isEmpty())
        setFixedWidth(largeurNecessaire());
    updateGeometry();
    update();
}

QList<RangeeChoix::Choix> TZeltoBTMultiple::choix() const
{
    const std::vector<int> droites = bords();
    QList<Choix> resultat;
    for (int i = 0, x = 0; i < m_items.size(); x = droites[i++])
        resultat.append({QRect(x, 0, droites[i] - largeurSeparateur() - x, height()), m_items[i],
                         m_type == tbm_grand && i == m_index});
    return resultat;
}

void TZeltoBTMultiple::choisirRang(int rang)
{
    m_index = rang;
    update();
    emit onchange();
}

void TZeltoBTMultiple::dessiner(QPainter &toile)
{
    toile.setFont(m_police);
    const LigneTexte ligne(m_police);
    const Style &style = styles[m_type];
    const std::vector<int> droites = bords();
    const int n = int(m_items.size());
    for (int i = 0, x0 = 0; i < n; ++i) {
        const int x1 = droites[i] - largeurSeparateur();
        const Etat etat = i == m_index ? Choisi : i == m_survole ? Survole : Normal;
        const Pieces &p = pieces(m_type, etat);
        Peau{i == 0 ? p.gauchePremier : p.gauche, p.milieu, i == n - 1 ? p.droiteDernier : p.droite}.dessiner(
            toile, QRect(x0, 0, x1 - x0, height()));

        int x = m_type == tbm_grand ? x0 + 10 : x0 + arrondirEntier((x1 - x0 - largeurContenu(i)) / 2.0);
        if (i < int(m_images.size()) && tailleImage(m_images[i]).width() > 0) {
            toile.drawImage(x, arrondirEntier((height() - tailleImage(m_images[i]).height()) / 2.0) - 1, m_images[i]);
            x += tailleImage(m_images[i]).width() + 5;
        }
        const int y = arrondirEntier((height() - ligne.hauteur) / 2.0) - 1 + ligne.base;
        toile.setPen(QColor(style.ombre[etat]));
        toile.drawText(QPointF(x, y - 1 / devicePixelRatio()), m_items[i]);
        toile.setPen(QColor(style.texte[etat]));
        toile.drawText(x, y, m_items[i]);
        if (largeurSeparateur())
            etirerImage(toile, QRect(x1, 0, largeurSeparateur(), height()), separateur());
        x0 = droites[i];
    }
}

int TZeltoBTMultiple::itemSous(int x) const
{
    const std::vector<int> droites = bords();
    for (size_t i = 0; i < droites.size(); ++i)
        if (droites[i] > x)
            return int(i);
    return -1;
}

void TZeltoBTMultiple::mouseMoveEvent(QMouseEvent *event)
{
    const int item = itemSous(event->pos().x());
    if (item != m_survole) {
        m_survole = item;
        update();
    }
    setCursor(item == m_index ? Qt::ArrowCursor : Qt::PointingHandCursor);
}

void TZeltoBTMultiple::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton || !rect().contains(event->pos()))
        return;
    m_survole = itemSous(event->pos().x());
    choisirRang(m_survole);
}

void TZeltoBTMultiple::leaveEvent(QEvent *event)
{
    m_survole = -1;
    update();
    QWidget::leaveEvent(event);
}
