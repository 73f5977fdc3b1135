#include "workbench/project/PanelChargement.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "resources/texts/screens/TextesFenetre.h"

#include <QPainter>

PanelChargement::PanelChargement(QWidget *parent) : QWidget(parent)
{
    m_horloge.setInterval(150);
    connect(&m_horloge, &QTimer::timeout, this, [this] {
        m_points = (m_points + 1) % 6;
        update();
    });
}

void PanelChargement::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), Qt::white);
    toile.setFont(PoliceArial(16, true));
    toile.setPen(Couleur::Marque);
    const QString texte = TextesFenetre::chargement();
    const int largeur = toile.fontMetrics().horizontalAdvance(texte + ".....");
    toile.drawText((width() - largeur) / 2, height() / 3, texte + QString(m_points, '.'));
}
