#include "workbench/wizard/TuileAnalyse.h"

#include "charts/couleurs.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"
#include "workbench/wizard/analysesAssistant.h"

#include <QPainter>

TuileAnalyse::TuileAnalyse(const AnalyseAssistant &analyse, QWidget *parent)
    : QAbstractButton(parent), m_analyse(analyse)
{
    setCheckable(true);
    setText(analyse.nom());
    setAccessibleDescription(analyse.description());
    setCursor(Qt::PointingHandCursor);
    resize(sizeHint());
}

void dessinerTuile(QPainter &toile, const QRect &place, bool cochee)
{
    FormG().dessinerCadre(cochee ? ii_interface_cadre_CreaS_HG : ii_interface_cadre_Crea_HG,
                          cochee ? ii_interface_cadre_CreaS_H : ii_interface_cadre_Crea_H,
                          cochee ? ii_interface_cadre_CreaS_HD : ii_interface_cadre_Crea_HD, ii_interface_cadre_Crea_G,
                          ii_interface_cadre_Crea_C, ii_interface_cadre_Crea_D, ii_interface_cadre_Crea_BG,
                          ii_interface_cadre_Crea_B, ii_interface_cadre_Crea_BD, toile, place);
}

void TuileAnalyse::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    const TFormG &images = FormG();
    const bool cochee = isChecked();
    dessinerTuile(toile, rect(), cochee);
    images.dessinerImage(cochee ? ii_interface_checkBox_cocher : ii_interface_checkBox_nonCocher, toile, 15, 26);
    images.dessinerImage(m_analyse.logo, toile, 40, 12);

    toile.setFont(PoliceArial(18, true));
    toile.setPen(CouleurDepuisNombre(cochee ? 9463108 : 11248799));
    toile.drawText(QRect(93, 24, width() - 100, 24), text());
    toile.setPen(Qt::white);
    toile.drawText(QRect(92, 23, width() - 100, 24), text());

    toile.setFont(PoliceArial(11));
    toile.setPen(Couleur::Texte);
    toile.drawText(QRect(35, 72, width() - 55, height() - 74), Qt::TextWordWrap, m_analyse.description());
    dessinerCadreClavier(toile, this, rect().adjusted(4, 4, -4, -4));
}
