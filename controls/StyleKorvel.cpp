#include "controls/StyleKorvel.h"

#include "charts/couleurs.h"
#include "pictures/TFormG.h"

#include <QPainter>
#include <QStyleOption>

StyleKorvel::StyleKorvel() : QProxyStyle(QStringLiteral("Fusion")) {}

void StyleKorvel::drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *toile,
                                const QWidget *widget) const
{
    if (element == PE_FrameFocusRect) { // the toolkit's own veils what it surrounds
        toile->save();
        toile->setPen(QPen(Couleur::TraitInactif, 1, Qt::DotLine));
        toile->setBrush(Qt::NoBrush);
        toile->drawRect(option->rect.adjusted(0, 0, -1, -1));
        toile->restore();
        return;
    }
    const bool coche = option->state & State_On;
    int image = ii_NULL;
    if (element == PE_IndicatorCheckBox)
        image = coche ? ii_interface_checkBox_cocher : ii_interface_checkBox_nonCocher;
    else if (element == PE_IndicatorRadioButton)
        image = coche ? ii_interface_radio_cocher : ii_interface_radio_nonCocher;
    if (!image)
        return QProxyStyle::drawPrimitive(element, option, toile, widget);
    toile->save();
    if (!(option->state & State_Enabled))
        toile->setOpacity(0.5);
    FormG().dessinerImageCentree(image, *toile, option->rect);
    toile->restore();
}

int StyleKorvel::styleHint(StyleHint genre, const QStyleOption *option, const QWidget *widget,
                           QStyleHintReturn *retour) const
{
    return genre == SH_ToolTip_WakeUpDelay ? 500 : QProxyStyle::styleHint(genre, option, widget, retour);
}

void StyleKorvel::polish(QWidget *widget)
{
    widget->setToolTipDuration(5000);
    QProxyStyle::polish(widget);
}
