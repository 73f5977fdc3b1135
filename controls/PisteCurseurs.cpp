#include "controls/PisteCurseurs.h"

#include "charts/couleurs.h"
#include "controls/Peau.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"
#include "runtime/arrondis.h"

#include <QMouseEvent>
#include <QPainter>

#include <cmath>

namespace {
constexpr int HauteurPiste = 23;

QImage image(const char *nom)
{
    return FormG().getImageNommee(nom);
}
} // namespace

PisteCurseurs::PisteCurseurs(QList<int> valeurs, QWidget *parent) : QWidget(parent), m_valeurs(std::move(valeurs))
{
    setFont(PoliceArial(11));
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    resize(PisteCurseurs::sizeHint());
}

// --- Values

void PisteCurseurs::setBornes(int min, int max)
{
    m_min = min;
    m_max = max;
    for (int &valeur : m_valeurs)
        valeur = std::clamp(valeur, min, max);
    update();
}

void PisteCurseurs::Setmax(int max)
{
    setBornes(m_min, std::max(m_min, max));
}

void PisteCurseurs::SetnbInterval(int nombre)
{
    m_nbInterval = std::clamp(nombre, 0, m_max - m_min);
    update();
}

void PisteCurseurs::SetnbLegend(int nombre)
{
    m_nbLegend = std::clamp(nombre, 0, m_nbInterval + 1);
    update();
}

void PisteCurseurs::Setcolor(const QColor &fond)
{
    m_fond = fond;
    update();
}

void PisteCurseurs::setCurseur(int numero, int valeur)
{
    m_valeurs[numero] = std::clamp(valeur, m_valeurs.value(numero - 1, m_min), m_valeurs.value(numero + 1, m_max));
    update();
}

// --- Places

// The outer legends and cursors stay inside the control.
int PisteCurseurs::marge() const
{
    const auto moitie = [](int largeur) { return (largeur + 1) / 2; };
    const auto texte = [this](int valeur) { return fontMetrics().horizontalAdvance(QString::number(valeur)); };
    return 2 + std::max({tailleImage(image("DROIT")).width(), moitie(tailleImage(image("CURSEUR")).width()),
                         moitie(texte(m_max)), moitie(texte(m_min))});
}

double PisteCurseurs::echelle() const
{
    return double(std::max(1, width() - 2 * marge())) / std::max(1, m_max - m_min);
}

int PisteCurseurs::pas(double pixels) const
{
    return arrondirEntier(pixels / echelle());
}

QRect PisteCurseurs::rectCurseur(int numero) const
{
    const QSize taille = tailleImage(image("CURSEUR"));
    return {QPoint(arrondirEntier(abscisse(m_valeurs[numero]) - taille.width() / 2.0) + 1, 0), taille};
}

// --- Drawing

void PisteCurseurs::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), m_fond);
    Peau{image("GAUCHE"), image("FOND"), image("DROIT")}.dessiner(toile, QRect(0, 0, width(), HauteurPiste));
    const double longueur = (m_max - m_min) * echelle();
    for (int k = 0; m_nbInterval > 0 && k <= m_nbInterval; ++k)
        toile.drawImage(QRect(arrondirEntier(k * longueur / m_nbInterval + marge()) - 1, 0, 2, HauteurPiste),
                        image("SEPARATEUR"));
    const int debut = arrondirEntier(abscisse(m_valeurs.first())), fin = arrondirEntier(abscisse(m_valeurs.last()));
    if (fin > debut)
        toile.drawImage(QRect(debut, 0, fin - debut, HauteurPiste), image("INTERVAL"));
    for (int i = 0; i < m_valeurs.size(); ++i)
        toile.drawImage(rectCurseur(i), image("CURSEUR"));
    dessinerLegendes(toile);
}

void PisteCurseurs::dessinerLegendes(QPainter &toile) const
{
    toile.setPen(Couleur::Texte);
    const double ecart = double(width() - 2 * marge()) / std::max(1, m_nbLegend - 1);
    for (int k = 0; k < m_nbLegend; ++k) {
        const QString texte = QString::number(std::min(m_max, m_min + pas(k * ecart)));
        toile.drawText(arrondirEntier(k * ecart + marge() - fontMetrics().horizontalAdvance(texte) / 2.0) + 1,
                       HauteurPiste + 2 + fontMetrics().ascent(), texte);
    }
}

// --- Mouse. Where two cursors have the same claim, the upper one wins.

void PisteCurseurs::mousePressEvent(QMouseEvent *evenement)
{
    const int x = evenement->pos().x();
    int proche = m_valeurs.size() - 1;
    for (int i = proche; i >= 0; --i) {
        if (rectCurseur(i).adjusted(0, 0, 1, 1).contains(evenement->pos())) {
            m_tenu = i;
            m_xDepart = x;
            m_valeurDepart = m_valeurs[i];
            return;
        }
        if (std::abs(x - abscisse(m_valeurs[i])) < std::abs(x - abscisse(m_valeurs[proche])))
            proche = i;
    }
    m_tenu = -1;
    setCurseur(proche, m_valeurs[proche] + pas(x - abscisse(m_valeurs[proche])));
    emit onchange();
}

void PisteCurseurs::mouseMoveEvent(QMouseEvent *evenement)
{
    if (m_tenu < 0)
        return;
    const int ecart = pas(evenement->pos().x() - m_xDepart);
    // A cursor that is brought back to where it was taken follows too.
    if (ecart == 0 && m_valeurs[m_tenu] == m_valeurDepart)
        return;
    setCurseur(m_tenu, m_valeurDepart + ecart);
    emit onchange();
}

void PisteCurseurs::mouseReleaseEvent(QMouseEvent *)
{
    m_tenu = -1;
}
