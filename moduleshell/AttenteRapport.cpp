/*
 * Shows a waiting text beside a ring of ten dashes, one of them highlighted and moved on by the
 * timer, so that a turn takes a second.
 */
#include "moduleshell/AttenteRapport.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"

#include <QPainter>

static constexpr QRect CERCLE(100, 105, 25, 25);
static constexpr int SEGMENTS = 10;

AttenteRapport::AttenteRapport(const QString &texte, QWidget *parent) : QWidget(parent)
{
    auto *Label1 = new QLabel(texte, this);
    Label1->setFont(PoliceArial(13, true));
    Label1->move(135, 100);
    connect(&m_animation, &QTimer::timeout, this, [this] {
        m_pas = (m_pas + 1) % SEGMENTS;
        update(CERCLE);
    });
}

void AttenteRapport::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.setRenderHint(QPainter::Antialiasing);
    for (int i = 0; i < SEGMENTS; ++i) {
        toile.setPen(QPen(i == m_pas ? Couleur::Lien : Couleur::Bordure, 4, Qt::SolidLine, Qt::FlatCap));
        // Qt counts in sixteenths of a degree, and negative spans run clockwise. Dash 1 goes from
        // 54 to 26 degrees, which leaves a gap of 8.
        toile.drawArc(CERCLE.adjusted(3, 3, -3, -3), (90 - i * 36) * 16, -28 * 16);
    }
}
