#include "workbench/project/PanelProjet.h"

#include "charts/couleurs.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/UZeltoCommun.h"
#include "resources/texts/screens/TextesFenetre.h"
#include "workbench/Atelier.h"
#include "workbench/analyses/TFrameProjetProfil.h"
#include "workbench/setup/TframeVJXBas.h"
#include "workbench/setup/TframeVJXHaut.h"

#include <QLabel>
#include <QPainter>
#include <QScrollArea>
#include <QScrollBar>
#include <QVBoxLayout>

static constexpr int TITRE = 63;

PanelProjet::PanelProjet(Atelier &atelier, QWidget *parent)
    : QWidget(parent), FrameProjetProfil1(new TFrameProjetProfil(atelier, this)), lb_nomProjet(new QLabel(this)),
      ScrollBox1(new QScrollArea(this))
{
    auto *titre = new QLabel(TextesFenetre::tableauDeBord(), this);
    titre->setFont(PoliceArial(22, true));
    titre->setStyleSheet("color: " + Couleur::Marque.name());
    titre->adjustSize();
    titre->move(15, 8);
    lb_nomProjet->setTextFormat(Qt::PlainText);
    lb_nomProjet->setFont(PoliceArial(15));
    lb_nomProjet->setStyleSheet("color: " + Couleur::Texte.name());
    lb_nomProjet->move(15, 37);

    ScrollBox1->setFocusPolicy(Qt::ClickFocus); // Tab goes to what it holds
    ScrollBox1->setFrameShape(QFrame::NoFrame);
    ScrollBox1->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    ScrollBox1->setWidgetResizable(true);
    ScrollBox1->setWidget(FrameProjetProfil1);
    ScrollBox1->viewport()->setAutoFillBackground(false); // a style sheet would reach the scroll bar too
    FrameProjetProfil1->setAutoFillBackground(false);
    setFocusProxy(ScrollBox1); // the space bar does nothing there
    const auto ajuster = [this] {
        FrameProjetProfil1->setMinimumHeight(FrameProjetProfil1->HauteurNecessaire());
        // While the page is hidden, Qt doesn't tell the scroll area.
        QCoreApplication::postEvent(ScrollBox1, new QEvent(QEvent::LayoutRequest));
    };
    connect(FrameProjetProfil1, &TFrameProjetProfil::hauteurChangee, this, ajuster);
    ajuster();

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, TITRE, 0, 0);
    page->setSpacing(0);
    page->addWidget(new TframeVJXHaut(atelier.vjx, atelier.base, this));
    page->addWidget(ScrollBox1, 1);
    auto *message = new QHBoxLayout; // it comes by itself: over the analyses, it would move them under the mouse
    message->setContentsMargins(10, 10, 10, 10);
    message->addWidget(FrameProjetProfil1->message_sources);
    page->addLayout(message);
    page->addWidget(new TframeVJXBas(atelier.vjx, atelier.base, this));
}

void PanelProjet::SetNom(const QString &nom)
{
    lb_nomProjet->setText(nom);
    lb_nomProjet->adjustSize();
}

void PanelProjet::remonter()
{
    ScrollBox1->verticalScrollBar()->setValue(0);
}

void PanelProjet::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), Qt::white);
    toile.fillRect(0, 0, width(), TITRE, Couleur::FondEntete);
    toile.fillRect(0, TITRE - 1, width(), 1, Couleur::Bordure);
}
