#include "workbench/setup/BandeOnglets.h"

#include "controls/TZeltoHint.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"
#include "workbench/setup/elements.h"

#include <QLabel>
#include <QMouseEvent>
#include <QPainter>

BandeOnglets::BandeOnglets(const QList<Onglet> &onglets, QWidget *parent) : RangeeChoix(parent)
{
    setFixedHeight(32);
    setMouseTracking(true);
    setFont(PoliceArial(12));
    auto *bulle = new TZeltoHint(this);
    int gauche = 10;
    for (const Onglet &onglet : onglets) {
        const bool avecAide = !onglet.aide.isEmpty();
        const int largeur = fontMetrics().horizontalAdvance(onglet.titre) + (avecAide ? 50 : 20);
        if (avecAide) {
            QLabel *aide = creerImage(ii_icone_filtreAide, this);
            aide->adjustSize();
            aide->move(gauche + largeur - 6 - aide->width(), 12);
            bulle->Attacher(aide, onglet.aide);
        }
        m_places.append({onglet.titre, gauche, largeur, avecAide});
        gauche += largeur - 1;
    }
}

void BandeOnglets::SetCourant(int onglet)
{
    m_courant = onglet;
    update();
}

int BandeOnglets::sous(const QPoint &point) const
{
    if (point.y() <= height() - FormG().getHauteurImage(ii_interface_ongletProfile_C))
        return -1;
    for (int i = 0; i < m_places.size(); ++i)
        if (point.x() >= m_places[i].gauche && point.x() < m_places[i].gauche + m_places[i].largeur)
            return i;
    return -1;
}

void BandeOnglets::mousePressEvent(QMouseEvent *event)
{
    if (const int onglet = sous(event->pos()); onglet >= 0)
        choisirRang(onglet);
}

void BandeOnglets::choisirRang(int rang)
{
    if (rang == m_courant)
        return;
    SetCourant(rang);
    emit choisi(rang);
}

void BandeOnglets::mouseMoveEvent(QMouseEvent *event)
{
    const int onglet = sous(event->pos());
    setCursor(onglet >= 0 && onglet != m_courant ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

QList<RangeeChoix::Choix> BandeOnglets::choix() const
{
    const int hauteur = FormG().getHauteurImage(ii_interface_ongletProfile_C);
    QList<Choix> resultat;
    for (const Place &place : m_places)
        resultat.append({QRect(place.gauche, height() - hauteur, place.largeur, hauteur), place.titre});
    return resultat;
}

void BandeOnglets::dessiner(QPainter &toile)
{
    toile.fillRect(rect(), CouleurGris);
    toile.fillRect(0, height() - 1, width(), 1, CouleurDepuisNombre(11249830));
    const int hauteur = FormG().getHauteurImage(ii_interface_ongletProfile_C);
    // The chosen tab lies over its neighbours.
    for (int i = 0; i <= m_places.size(); ++i) {
        const int onglet = i < m_places.size() ? i : m_courant;
        const bool choisi = i == m_places.size();
        if ((!choisi && onglet == m_courant) || onglet < 0 || onglet >= m_places.size())
            continue;
        const Place &place = m_places[onglet];
        const QRect zone(place.gauche - choisi, height() - hauteur, place.largeur + 3 * choisi, hauteur);
        FormG().dessinerImage3H(choisi ? ii_interface_ongletProfileSel_G : ii_interface_ongletProfile_G,
                                choisi ? ii_interface_ongletProfileSel_C : ii_interface_ongletProfile_C,
                                choisi ? ii_interface_ongletProfileSel_D : ii_interface_ongletProfile_D, toile, zone);
        toile.setPen(choisi ? CouleurTitreCadre : Qt::black);
        toile.drawText(place.avecAide ? zone.adjusted(10, 0, -22, 0) : zone, Qt::AlignCenter, place.titre);
    }
}
