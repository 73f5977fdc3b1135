/*
 * Builds the view of the link analysis from top to bottom: banner, notice, the two help banners,
 * and one AnalyseLiens part that receives them all and drives them from then on.
 */
#include "modules/backlinks/analysis/VueAnalyseLiens.h"

#include "controls/TZeltoBandeauMessage.h"
#include "displaykit/libelles.h"
#include "displaykit/zones/TPanelHaut.h"
#include "modules/backlinks/TFrameNOTO.h"
#include "modules/backlinks/analysis/AnalyseLiens.h"
#include "modules/backlinks/analysis/BandeauAnalyse.h"
#include "resources/texts/screens/TextesBacklinks.h"

#include <QLabel>
#include <QVBoxLayout>

VueAnalyseLiens::VueAnalyseLiens(TFrameNOTO &ecran) : VueModule(ecran, TextesBacklinks::ongletAnalyse())
{
    auto *bandeau = new BandeauAnalyse;
    // The order counts: gained links first, lost links second, as AnalyseLiens expects them.
    const std::array aides{ecran.creerBandeau(TextesBacklinks::bandeauGagnes()),
                           ecran.creerBandeau(TextesBacklinks::bandeauPerdus())};
    auto *lignes = new QVBoxLayout(panelHaut()->panel());
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(0);
    lignes->addWidget(bandeau);
    QLabel *avis = creerLabel({}, nullptr);
    avis->setWordWrap(true);
    avis->setContentsMargins(3, 6, 3, 0);
    lignes->addWidget(avis);
    for (TZeltoBandeauMessage *aide : aides) {
        aide->SetPaddingTop(6);
        aide->setMinimumHeight(30);
        lignes->addWidget(aide);
        // Both start hidden, since the analysis begins with all links.
        aide->hide();
    }
    lignes->addStretch();
    ajouterPartie(new AnalyseLiens(ecran, bandeau, avis, aides));
}

// Whoever opens the view finds all links, whatever was shown when it was left.
void VueAnalyseLiens::partieChoisie(int)
{
    // The cast holds because the constructor adds no part of another type.
    static_cast<AnalyseLiens *>(partie())->montrerTous();
}
