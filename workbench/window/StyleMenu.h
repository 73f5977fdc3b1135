#pragma once

#include <QProxyStyle>

// The look of the main menu: pictures, lines between the entries and a blue highlight.
class StyleMenu : public QProxyStyle
{
public:
    void drawControl(ControlElement element, const QStyleOption *option, QPainter *toile,
                     const QWidget *widget) const override;
    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *toile,
                       const QWidget *widget) const override;
    QSize sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &taille,
                           const QWidget *widget) const override;
    int pixelMetric(PixelMetric mesure, const QStyleOption *option, const QWidget *widget) const override;
    int styleHint(StyleHint indication, const QStyleOption *option, const QWidget *widget,
                  QStyleHintReturn *retour) const override;
};
