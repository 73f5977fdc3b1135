/*
 * Offers a button whose click throws an Erreur out of its slot, and a second one to click
 * afterwards, whose note shows that events are still handled.
 */
#include "dev/galerie/Galerie.h"

#include "controls/TZeltoButton.h"
#include "platform/Erreur.h"

#include <QVBoxLayout>

static const PageGalerie page("Exceptions", [] {
    auto *page = new QWidget;
    auto *colonne = new QVBoxLayout(page);
    auto *bouton = new TZeltoButton(QStringLiteral("exception"), ztb_rapide);
    QObject::connect(bouton, &TZeltoButton::clicked, page, [] {
        // Noted before the throw, since nothing after it in the slot would run.
        noter(QStringLiteral("exception"));
        throw Erreur(QStringLiteral("An error that nobody catches"));
    });
    colonne->addWidget(bouton, 0, Qt::AlignLeft);
    auto *suite = new TZeltoButton(QStringLiteral("go on"), ztb_rapide);
    QObject::connect(suite, &TZeltoButton::clicked, page, [] { noter(QStringLiteral("the program goes on")); });
    colonne->addWidget(suite, 0, Qt::AlignLeft);
    colonne->addStretch();
    return page;
});
