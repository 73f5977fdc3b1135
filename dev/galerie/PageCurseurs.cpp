/*
 * Registers three small pages: a slider, a range selector and a message that pops up over a page.
 * The first two return the control itself as the page and note its values at each change.
 */
#include "dev/galerie/Galerie.h"

#include "controls/TFrameMessagePopUp.h"
#include "controls/TZeltoRangeSelect.h"
#include "controls/TZeltoTrackBar.h"

#include <QPushButton>

static const PageGalerie pageCurseur("TZeltoTrackBar", [] {
    auto *curseur = new TZeltoTrackBar;
    curseur->Setmin(1);
    QObject::connect(curseur, &TZeltoTrackBar::onchange, curseur, [=] { noter(QString::number(curseur->valeur())); });
    return curseur;
});

static const PageGalerie pageIntervalle("TZeltoRangeSelect", [] {
    auto *intervalle = new TZeltoRangeSelect;
    // The limits 1 and 41 come before the values, so that 5 and 15 already lie within them when
    // set.
    intervalle->Setmin(1);
    intervalle->Setmax(41);
    intervalle->Setvaleur1(5);
    intervalle->Setvaleur2(15);
    QObject::connect(intervalle, &TZeltoRangeSelect::onchange, intervalle,
                     [=] { noter(QString("%1 - %2").arg(intervalle->valeur1()).arg(intervalle->valeur2())); });
    return intervalle;
});

static const PageGalerie pageBulle("TFrameMessagePopUp", [] {
    auto *page = new QWidget;
    page->setMinimumSize(400, 160);
    auto *bouton = new QPushButton("Five seconds", page);
    bouton->setGeometry(140, 110, 120, 28);
    auto *bulle = new TFrameMessagePopUp(page);
    // Shared by the button and the first display. The point (200, 110) is the middle of the
    // button's top edge: 140 + 120 / 2 = 200.
    const auto montrer = [=] {
        bulle->Afficher("<p align=\"center\"><b>www.example.com</b><br />a bien été ajouté à l'analyse</p>",
                        page->mapToGlobal(QPoint(200, 110)), 5000);
    };
    QObject::connect(bouton, &QPushButton::clicked, page, montrer);
    montrer();
    return page;
});
