#include "controls/StyleKorvel.h"

#include "charts/couleurs.h"
#include "controls/dessinerRectangle.h"
#include "pictures/TFormG.h"

#include <QAbstractSpinBox>
#include <QKeyEvent>
#include <QPainter>
#include <QRadioButton>
#include <QStyleOption>

static const QColor FondBarre(0xF1, 0xF3, 0xF7);

StyleKorvel::StyleKorvel() : QProxyStyle(QStringLiteral("Fusion")) {}

void StyleKorvel::drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *toile,
                                const QWidget *widget) const
{
    if (element == PE_FrameFocusRect) { // the toolkit's own veils what it surrounds
        toile->save();
        const bool surFonce = option->palette.color(QPalette::WindowText).lightness() > 200;
        toile->setPen(surFonce ? QColor(Qt::white) : Couleur::Lien);
        toile->setBrush(Qt::NoBrush);
        toile->setRenderHint(QPainter::Antialiasing);
        const QRectF cadre = QRectF(option->rect).adjusted(0.5, 0.5, -0.5, -0.5);
        const auto *rond = qobject_cast<const QRadioButton *>(widget);
        if (rond && rond->text().isEmpty()) // it stands round the mark alone, and would make it a check box
            toile->drawEllipse(cadre.adjusted(-1, -1, 1, 1));
        else
            toile->drawRect(cadre);
        toile->restore();
        return;
    }
    if (element == PE_Frame) { // the toolkit's own loses sides on a dense screen
        toile->save();
        const bool saisie =
            option->state & State_HasFocus && widget && widget->testAttribute(Qt::WA_InputMethodEnabled);
        toile->setPen(saisie ? Couleur::Lien : option->palette.color(QPalette::Window).darker(130));
        toile->setBrush(Qt::NoBrush);
        dessinerRectangle(*toile, option->rect);
        toile->restore();
        return;
    }
    if (element == PE_PanelScrollAreaCorner) // the toolkit's own draws two lines between the scroll bars
        return toile->fillRect(option->rect, FondBarre);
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

void StyleKorvel::drawComplexControl(ComplexControl controle, const QStyleOptionComplex *option, QPainter *toile,
                                     const QWidget *widget) const
{
    const auto *barre = qstyleoption_cast<const QStyleOptionSlider *>(option);
    if (controle != CC_ScrollBar || !barre)
        return QProxyStyle::drawComplexControl(controle, option, toile, widget);
    const auto place = [&](SubControl piece) { return QRectF(subControlRect(controle, option, piece, widget)); };
    const auto teinte = [&](SubControl piece) {
        const bool visee = barre->activeSubControls & piece && barre->state & (State_MouseOver | State_Sunken);
        return visee ? Couleur::MarqueClaire : QColor(0x9F, 0xB0, 0xC8);
    };
    const bool couchee = barre->orientation == Qt::Horizontal;
    toile->save();
    toile->fillRect(barre->rect, FondBarre);
    toile->setRenderHint(QPainter::Antialiasing);
    toile->setPen(Qt::NoPen);
    if (barre->maximum > barre->minimum) {
        toile->setBrush(teinte(SC_ScrollBarSlider));
        toile->drawRoundedRect(place(SC_ScrollBarSlider) - (couchee ? QMarginsF(0, 3, 0, 3) : QMarginsF(3, 0, 3, 0)), 4,
                               4);
    }
    for (const SubControl fleche : {SC_ScrollBarSubLine, SC_ScrollBarAddLine}) {
        const double sens = fleche == SC_ScrollBarAddLine ? 2 : -2;
        const QPointF pointe = couchee ? QPointF(sens, 0) : QPointF(0, sens), cote = 2 * pointe.transposed();
        const QPointF centre = place(fleche).center();
        toile->setBrush(teinte(fleche));
        toile->drawPolygon(QPolygonF({centre + pointe, centre - pointe + cote, centre - pointe - cote}));
    }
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
    if (qobject_cast<QAbstractSpinBox *>(widget)) {
        widget->setFocusPolicy(Qt::StrongFocus);
        widget->installEventFilter(this);
    }
}

bool StyleKorvel::eventFilter(QObject *objet, QEvent *evenement)
{
    bool pourLaPage = false;
    if (evenement->type() == QEvent::Wheel) {
        pourLaPage = !static_cast<QWidget *>(objet)->hasFocus();
    } else if (evenement->type() == QEvent::KeyPress) { // the toolkit adds or takes ten
        const int touche = static_cast<QKeyEvent *>(evenement)->key();
        pourLaPage = touche == Qt::Key_PageUp || touche == Qt::Key_PageDown;
    }
    if (!pourLaPage)
        return QProxyStyle::eventFilter(objet, evenement);
    evenement->ignore();
    return true;
}
