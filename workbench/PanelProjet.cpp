#include "workbench/PanelProjet.h"

#include "controls/UZeltoCommun.h"
#include "resources/texts/ecrans/TextesFenetre.h"

#include <QLabel>
#include <QPainter>

static constexpr int TITRE = 63;

PanelProjet::PanelProjet(QWidget *parent) : QWidget(parent), lb_nomProjet(new QLabel(this))
{
    auto *titre = new QLabel(TextesFenetre::tableauDeBord(), this);
    titre->setFont(PoliceArial(22, true));
    titre->setStyleSheet("color: #2E5B9C");
    titre->move(15, 8);
    lb_nomProjet->setTextFormat(Qt::PlainText);
    lb_nomProjet->setFont(PoliceArial(15));
    lb_nomProjet->setStyleSheet("color: #363636");
    lb_nomProjet->move(15, 37);
}

void PanelProjet::SetNom(const QString &nom)
{
    lb_nomProjet->setText(nom);
    lb_nomProjet->adjustSize();
}

void PanelProjet::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), Qt::white);
    toile.fillRect(0, 0, width(), TITRE, QColor("#EDEFF2"));
    toile.fillRect(0, TITRE - 1, width(), 1, QColor("#CCCCCC"));
}
