/*
 * Paints a clickable label as a tab: setChoisi() stores the state and asks for a repaint, and
 * paintEvent() picks the background, text colour and underline from it.
 */
#include "modules/backlinks/analysis/OngletDetail.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"

#include <QPainter>

OngletDetail::OngletDetail(const QString &titre, QWidget *parent) : LibelleLien(titre, parent)
{
    resize(75, 24);
}

void OngletDetail::setChoisi(bool choisi)
{
    m_choisi = choisi;
    // The cursor is just a hint; the chosen tab is not disabled here.
    setCursor(choisi ? Qt::ArrowCursor : Qt::PointingHandCursor);
    update();
}

void OngletDetail::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    if (m_choisi)
        FormG().dessinerImage3H(ii_interface_onglPOP_SelPG, ii_interface_onglPOP_SelC, ii_interface_onglPOP_SelDD,
                                toile, rect());
    else
        FormG().dessinerImage3H(ii_interface_onglPOP_PG, ii_interface_onglPOP_C, ii_interface_onglPOP_DD, toile,
                                rect());
    QFont police = PoliceArial(11);
    // The underline marks a tab that can still be chosen, in step with the hand cursor.
    police.setUnderline(!m_choisi);
    toile.setFont(police);
    toile.setPen(m_choisi ? QColor(Qt::white) : Couleur::Texte);
    toile.drawText(rect(), Qt::AlignCenter, text());
    dessinerCadreClavier(toile, this, rect());
}
