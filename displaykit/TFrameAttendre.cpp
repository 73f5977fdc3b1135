#include "displaykit/TFrameAttendre.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/TPilePopups.h"

#include <QApplication>
#include <QPainter>

#include <cmath>

namespace {
constexpr int Haut = 77;
constexpr int TailleIcone = 16;
constexpr int Images = 6;
} // namespace

TFrameAttendre::TFrameAttendre(QWidget *proprietaire) : TCouverture(proprietaire)
{
    m_patience.setSingleShot(true);
    m_patience.setInterval(250);
    connect(&m_patience, &QTimer::timeout, this, [this] {
        if (m_hoteAttendu)
            Afficher(m_hoteAttendu, m_titre, true);
    });
    TimerAff.setSingleShot(true);
    connect(&TimerAff, &QTimer::timeout, this, [this] {
        m_detail = true;
        m_animation.start(100);
        update();
    });
    connect(&m_animation, &QTimer::timeout, this, [this] {
        m_image = (m_image + 1) % Images;
        update(0, Haut, width(), TailleIcone + 8);
    });
}

void TFrameAttendre::Afficher(QWidget *hote, const QString &titre, bool immediatement)
{
    m_titre = titre;
    update();
    if (m_affiche)
        return;
    m_affiche = true;
    m_detail = immediatement;
    couvrir(hote);
    if (immediatement)
        m_animation.start(100);
    else
        TimerAff.start(500);
}

void TFrameAttendre::AfficherSiLong(QWidget *hote, const QString &titre)
{
    m_hoteAttendu = hote;
    m_titre = titre;
    if (!m_patience.isActive())
        m_patience.start();
}

// A question that is open stays on top, and whoever types elsewhere goes on.
void TFrameAttendre::montree()
{
    const bool dessous = TPilePopups::instance().remonter(this);
    const QWidget *focus = QApplication::focusWidget();
    if (!dessous && focus && (focus == hote() || hote()->isAncestorOf(focus)))
        prendreFocus();
}

void TFrameAttendre::Masquer()
{
    m_patience.stop();
    if (!m_affiche)
        return;
    m_affiche = false;
    TimerAff.stop();
    m_animation.stop();
    decouvrir();
}

void TFrameAttendre::paintEvent(QPaintEvent *)
{
    QPainter peintre(this);
    peintre.fillRect(rect(), Qt::white);
    if (!m_detail)
        return;
    peintre.setFont(PoliceArial(16, true));
    const int gauche = (width() - peintre.fontMetrics().horizontalAdvance(m_titre)) / 3;
    peintre.setPen(Couleur::Texte);
    peintre.drawText(gauche, Haut + peintre.fontMetrics().ascent(), m_titre);

    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(Qt::NoPen);
    const QPointF centre(gauche - 5 - TailleIcone / 2.0, Haut + TailleIcone / 2.0 + 1);
    for (int i = 0; i < Images; ++i) {
        const double angle = 2 * M_PI * i / Images;
        QColor bleu(Couleur::Marque);
        bleu.setAlphaF(1 - 0.15 * ((m_image - i + Images) % Images));
        peintre.setBrush(bleu);
        peintre.drawEllipse(centre + 5.5 * QPointF(std::sin(angle), -std::cos(angle)), 2.1, 2.1);
    }
}
