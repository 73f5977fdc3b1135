/*
 * Stacks six multiple buttons, three cases for each of two sizes, and reports a changed choice
 * through noter. The case number also serves as the selected item, so each item is seen selected
 * once per size.
 */
#include "dev/galerie/Galerie.h"

#include "controls/TZeltoBTMultiple.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QMouseEvent>
#include <QVBoxLayout>

static const PageGalerie page("TZeltoBTMultiple", [] {
    auto *page = new QWidget;
    auto *colonne = new QVBoxLayout(page);
    for (const TZeltoTypeBTMultiple type : {tbm_normale, tbm_grand}) {
        for (int cas = 0; cas < 3; ++cas) {
            auto *boutons = new TZeltoBTMultiple({TexteBoutons::oui(), TexteBoutons::annuler(), NomModulePerf()}, type);
            boutons->SetItemIndex(cas);
            // Case 0 stays plain, case 1 adds pictures and automatic size, and case 2 has these
            // and the hover too. The third item never gets a picture, which shows both kinds side
            // by side.
            if (cas > 0) {
                boutons->SetAutoSize(true);
                boutons->SetImage(0, FormG().getImage(ii_icone_tableau));
                boutons->SetImage(1, FormG().getImage(ii_icone_graph));
            }
            if (cas == 2)
                survoler(boutons);
            QObject::connect(boutons, &TZeltoBTMultiple::onchange, boutons,
                             [boutons] { noter(QStringLiteral("onchange : %1").arg(boutons->ItemIndex())); });
            colonne->addWidget(boutons);
        }
    }
    colonne->addStretch();
    page->setMinimumWidth(500);
    return page;
});
