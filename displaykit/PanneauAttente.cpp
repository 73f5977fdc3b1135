#include "displaykit/PanneauAttente.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"

#include <QPainter>
#include <QTextDocument>

PanneauAttente::PanneauAttente(const QString &attente, QWidget *parent) : QWidget(parent), m_attente(attente)
{
    m_animation.setInterval(100);
    connect(&m_animation, &QTimer::timeout, this, [this] {
        m_pas = (m_pas + 1) % 12;
        update(0, 0, width(), 60);
    });
}

void PanneauAttente::setErreur(const QString &html)
{
    m_erreur = html;
    animer();
    update();
}

void PanneauAttente::animer()
{
    if (isVisible() && m_erreur.isEmpty())
        m_animation.start();
    else
        m_animation.stop();
}

void PanneauAttente::showEvent(QShowEvent *)
{
    animer();
}

void PanneauAttente::hideEvent(QHideEvent *)
{
    animer();
}

void PanneauAttente::paintEvent(QPaintEvent *)
{
    QPainter peintre(this);
    peintre.setRenderHint(QPainter::Antialiasing);
    if (m_erreur.isEmpty()) {
        const QRectF cercle(20, 20, 22, 22);
        peintre.setPen(QPen(Couleur::Bordure, 4));
        peintre.drawEllipse(cercle);
        peintre.setPen(QPen(Couleur::Lien, 4, Qt::SolidLine, Qt::FlatCap));
        peintre.drawArc(cercle, (90 - 30 * m_pas) * 16, -60 * 16);
        peintre.setPen(Couleur::Texte);
        peintre.setFont(PoliceArial(13, true));
        peintre.drawText(QRectF(54, 20, width() - 60, 22), Qt::AlignVCenter, m_attente);
        return;
    }
    QTextDocument document;
    document.setDefaultFont(PoliceArial(13));
    document.setHtml(m_erreur);
    document.setTextWidth(std::max(100, width() - 40));
    peintre.translate(20, 20);
    document.drawContents(&peintre);
}
