/*
 * Stacks the graphic titles and three message banners in one column, to show their styles and to
 * try hiding the banners and bringing them back. The banners send their signals to noter, and a
 * button below makes them visible again.
 */
#include "dev/galerie/Galerie.h"

#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoTitreGraphique.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QPushButton>
#include <QVBoxLayout>

static const PageGalerie page("TZeltoTitreGraphique, TZeltoBandeauMessage", [] {
    auto *page = new QWidget;
    auto *colonne = new QVBoxLayout(page);
    // Counts through the enumeration from ttg_rouge to ttg_manuel, so the values between them must
    // be consecutive; a type added between the two appears without a change here.
    for (int type = ttg_rouge; type <= ttg_manuel; ++type) {
        auto *titre = new TZeltoTitreGraphique(NomModulePerf(), TZeltoTypeTitreGraphique(type));
        // Only the manual type is given its picture here.
        if (type == ttg_manuel)
            titre->SetImage(FormG().getImage(ii_icone_outils));
        colonne->addWidget(titre);
    }
    for (const int aide : {0, 1, 2}) {
        auto *bandeau = new TZeltoBandeauMessage;
        // Set before the signals are connected, so a height change caused by this first text is
        // not noted.
        bandeau->SetText(aide == 0   ? TexteGroupes::nomVide()
                         : aide == 1 ? TexteGroupes::aideMotsCles()
                                     : TexteGroupes::tous());
        QObject::connect(bandeau, &TZeltoBandeauMessage::onMasquer, bandeau,
                         [] { noter(QStringLiteral("onMasquer")); });
        QObject::connect(bandeau, &TZeltoBandeauMessage::onChangeHauteur, bandeau,
                         [bandeau] { noter(QStringLiteral("onChangeHauteur : %1").arg(bandeau->HauteurCalculee())); });
        QObject::connect(bandeau, &TZeltoBandeauMessage::onAnchorClick, bandeau,
                         [](const QString &cible) { noter(QStringLiteral("onAnchorClick : %1").arg(cible)); });
        colonne->addWidget(bandeau);
    }
    auto *montrer = new QPushButton(QStringLiteral("masquer = false"));
    QObject::connect(montrer, &QPushButton::clicked, page, [page] {
        // Searched at each click, so no list of banners has to be kept. A hidden banner is still a
        // child of the page and is found as well.
        for (auto *bandeau : page->findChildren<TZeltoBandeauMessage *>())
            bandeau->Setmasquer(false);
    });
    colonne->addWidget(montrer, 0, Qt::AlignLeft);
    colonne->addStretch();
    page->setMinimumWidth(700);
    return page;
});
