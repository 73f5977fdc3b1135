#pragma once

#include <QProxyStyle>

// The toolkit's own look, with the suite's check boxes and round marks.
class StyleKorvel : public QProxyStyle
{
public:
    StyleKorvel();
    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *toile,
                       const QWidget *widget) const override;
};
