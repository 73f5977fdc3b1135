#pragma once

class QPainter;
class QRect;

// The painter's brush, and a rim of one pixel in its pen's colour inside the rectangle. QPainter::drawRect centres the
// line on the edge, and on a dense screen loses the half that lies outside the widget.
void dessinerRectangle(QPainter &toile, const QRect &rect);
