#include "displaykit/zones/BandeFiltre.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "controls/dessinerRectangle.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QMouseEvent>
#include <QPainter>

namespace {
constexpr int Marge = 7;
const QString Croix = " x";
} // namespace

BandeFiltre::BandeFiltre(QWidget *panel) : QWidget(panel)
{
    setMouseTracking(true);
    setFont(PoliceArial(9));
}

QRect BandeFiltre::rectLien() const
{
    const int largeur = fontMetrics().horizontalAdvance(TexteFiltres::enlever() + Croix);
    return QRect(width() - Marge - largeur, 2, largeur, fontMetrics().height());
}

void BandeFiltre::paintEvent(QPaintEvent *)
{
    QPainter peintre(this);
    peintre.setPen(QColor(0xFAF39B));
    peintre.setBrush(Couleur::FondSurligne);
    dessinerRectangle(peintre, rect());
    peintre.setPen(Couleur::TexteSecondaire);
    const QRect lien = rectLien();
    peintre.drawText(lien, Qt::AlignRight | Qt::AlignTop, Croix);
    QFont police = font();
    police.setUnderline(true);
    peintre.setFont(police);
    peintre.drawText(lien, Qt::AlignLeft | Qt::AlignTop, TexteFiltres::enlever());
}

void BandeFiltre::mouseMoveEvent(QMouseEvent *evenement)
{
    setCursor(rectLien().contains(evenement->pos()) ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void BandeFiltre::mouseReleaseEvent(QMouseEvent *evenement)
{
    if (evenement->button() == Qt::LeftButton && rectLien().contains(evenement->pos()))
        emit enlever();
}

BadgeFiltre::BadgeFiltre(QWidget *panel) : QWidget(panel)
{
    resize(30, 15);
    setFont(PoliceArial(9));
}

void BadgeFiltre::setNombre(int nombre)
{
    m_nombre = nombre;
    update();
}

void BadgeFiltre::paintEvent(QPaintEvent *)
{
    QPainter peintre(this);
    FormG().dessinerImage3H(ii_interface_filtre_detailNB_G, ii_interface_filtre_detailNB_C,
                            ii_interface_filtre_detailNB_D, peintre, rect());
    peintre.setPen(Couleur::Texte);
    FormG().dessinerTexteCentre(peintre, rect(), QString::number(m_nombre));
}
