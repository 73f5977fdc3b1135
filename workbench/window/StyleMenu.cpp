#include "workbench/window/StyleMenu.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "controls/dessinerRectangle.h"
#include "pictures/TFormG.h"

#include <QPainter>
#include <QStyleOptionMenuItem>

static constexpr int HAUTEUR = 28;
static constexpr int IMAGE = 20;

void StyleMenu::drawControl(ControlElement element, const QStyleOption *option, QPainter *toile,
                            const QWidget *widget) const
{
    const auto *entree = qstyleoption_cast<const QStyleOptionMenuItem *>(option);
    if (element == CE_MenuEmptyArea)
        return toile->fillRect(option->rect, Qt::white);
    if (element != CE_MenuItem || !entree)
        return QProxyStyle::drawControl(element, option, toile, widget);

    const QRect &zone = entree->rect;
    const bool active = entree->state & State_Enabled, choisie = active && entree->state & State_Selected;
    toile->fillRect(zone, choisie ? CouleurDepuisNombre(11564876) : Qt::white);
    if (zone.bottom() < entree->menuRect.bottom() - pixelMetric(PM_MenuPanelWidth, option, widget))
        toile->fillRect(zone.left(), zone.bottom(), zone.width(), 1, CouleurDepuisNombre(14408667));

    int x = zone.left() + 6;
    if (!entree->icon.isNull()) {
        // The picture as it was given: an icon would stretch it on a dense screen.
        QImage image = entree->icon.pixmap(entree->icon.availableSizes().value(0), 1).toImage();
        image.setDevicePixelRatio(densiteImages());
        const QRect place(zone.left() + 5, zone.top() + (HAUTEUR - IMAGE) / 2, IMAGE, IMAGE);
        if (choisie) // most pictures are as blue as the row
            toile->fillRect(place, Qt::white);
        toile->setOpacity(active ? 1 : 0.4);
        FormG().dessinerGraphiqueCentre(image, *toile, place);
        toile->setOpacity(1);
        x += 25;
    }
    toile->setFont(PoliceArial(12));
    toile->setPen(choisie ? Qt::white : CouleurDepuisNombre(active ? 3552822 : 10066329));
    toile->drawText(x, zone.top() + 7 + LigneTexte(toile->font()).base, entree->text);
    if (entree->menuItemType == QStyleOptionMenuItem::SubMenu)
        FormG().dessinerImage(choisie ? ii_icone_MenuSuivantS : ii_icone_MenuSuivant, *toile, zone.right() - 18,
                              zone.top() + (HAUTEUR - 16) / 2);
}

void StyleMenu::drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *toile,
                              const QWidget *widget) const
{
    if (element == PE_PanelMenu)
        return toile->fillRect(option->rect, Qt::white);
    if (element == PE_FrameMenu) {
        toile->setPen(CouleurDepuisNombre(6513507));
        toile->setBrush(Qt::NoBrush);
        return dessinerRectangle(*toile, option->rect);
    }
    QProxyStyle::drawPrimitive(element, option, toile, widget);
}

QSize StyleMenu::sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &taille,
                                  const QWidget *widget) const
{
    const auto *entree = qstyleoption_cast<const QStyleOptionMenuItem *>(option);
    if (type != CT_MenuItem || !entree)
        return QProxyStyle::sizeFromContents(type, option, taille, widget);
    return {QFontMetrics(PoliceArial(12)).horizontalAdvance(entree->text) + 50 + 20, HAUTEUR};
}

int StyleMenu::pixelMetric(PixelMetric mesure, const QStyleOption *option, const QWidget *widget) const
{
    switch (mesure) {
    case PM_MenuPanelWidth:
        return 2; // the frame and a white line inside it
    case PM_MenuHMargin:
    case PM_MenuVMargin:
        return 0;
    case PM_SubMenuOverlap:
        return -1;
    default:
        return QProxyStyle::pixelMetric(mesure, option, widget);
    }
}

int StyleMenu::styleHint(StyleHint indication, const QStyleOption *option, const QWidget *widget,
                         QStyleHintReturn *retour) const
{
    if (indication == SH_Menu_AllowActiveAndDisabled)
        return false;
    return QProxyStyle::styleHint(indication, option, widget, retour);
}
