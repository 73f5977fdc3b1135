#pragma once

#include <QProxyStyle>

// The toolkit's own look, with the suite's check boxes, round marks, scroll bars and focus frame. Hints come after half
// a second and stay for five. A number is turned by the wheel once it was clicked on, as the suite's lists are: else
// the page scrolls on.
class StyleKorvel : public QProxyStyle
{
public:
    StyleKorvel();
    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *toile,
                       const QWidget *widget) const override;
    void drawComplexControl(ComplexControl controle, const QStyleOptionComplex *option, QPainter *toile,
                            const QWidget *widget) const override;
    int styleHint(StyleHint genre, const QStyleOption *option, const QWidget *widget,
                  QStyleHintReturn *retour) const override;
    using QProxyStyle::polish;
    void polish(QWidget *widget) override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;
};
