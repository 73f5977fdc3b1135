#pragma once

#include <QList>

class QWidget;

// Makes Tab go through the fields of a page in reading order, and then through these buttons. Fields come and go, so a
// form calls it whenever the focus is about to move.
void ordonnerTabulation(QWidget *page, const QList<QWidget *> &boutons);
