/*
 * Lays out a grid of buttons, one row per style and one column per state. The builder makes each
 * button through bouton, then brings it into the state of its column by faked mouse events,
 * disabling or a progress value. A click on a button reports its caption and style name through
 * noter.
 */
#include "dev/galerie/Galerie.h"

#include "controls/TZeltoButton.h"
#include "resources/texts/variableTexteParametrage.h"

#include <QGridLayout>
#include <QLabel>

// Indexed by the numeric value of TZeltoTypeButton, so the order must follow that enum, and the
// loop below needs an entry for each value up to ztb_btVJX. A style put in the middle of the enum
// needs its name at the same place here.
static const char *const styles[] = {"ztb_normale",
                                     "ztb_normaleGrand",
                                     "ztb_rapide",
                                     "ztb_fondu",
                                     "ztb_fonduGrand",
                                     "ztb_copier",
                                     "ztb_petitCommande",
                                     "ztb_image",
                                     "ztb_grandContourBleu",
                                     "ztb_ContourBleu",
                                     "ztb_grandBleuClaire",
                                     "ztb_rapideEcrieNoir",
                                     "ztb_barreTitre",
                                     "ztb_effetEnfoncerBleu",
                                     "ztb_btVJX"};

static TZeltoButton *bouton(int type, const QString &caption)
{
    auto *b = new TZeltoButton(caption, TZeltoTypeButton(type));
    b->SetTransparent(true);
    b->SetCaptionAlign(zva_center);
    b->setFixedWidth(130);
    // Caption and type are copied because the click comes long after this function has returned.
    QObject::connect(b, &TZeltoButton::clicked, [caption, type] {
        noter(QStringLiteral("clicked: %1 (%2)").arg(caption, QLatin1String(styles[type])));
    });
    return b;
}

static const PageGalerie page("TZeltoButton", [] {
    auto *page = new QWidget;
    auto *grille = new QGridLayout(page);
    const QStringList colonnes{QStringLiteral("normal"),   QStringLiteral("hovered"), QStringLiteral("pressed"),
                               QStringLiteral("disabled"), QStringLiteral("0 %"),     QStringLiteral("40 %"),
                               QStringLiteral("100 %")};
    // Column 0 holds the style names and row 0 the headings, hence the + 1 on both indices.
    for (int c = 0; c < colonnes.size(); ++c)
        grille->addWidget(new QLabel(colonnes[c]), 0, c + 1);
    for (int type = 0; type <= ztb_btVJX; ++type) {
        grille->addWidget(new QLabel(QLatin1String(styles[type])), type + 1, 0);
        for (int c = 0; c < colonnes.size(); ++c) {
            TZeltoButton *b = bouton(type, TexteParamOptions::enregistrer());
            grille->addWidget(b, type + 1, c + 1, Qt::AlignVCenter);
            if (c == 1)
                survoler(b);
            else if (c == 2)
                presser(b);
            else if (c == 3)
                b->setEnabled(false);
            else if (c > 3) {
                b->SetProgressionShow(true);
                // Columns 4, 5 and 6 give 0, 40 and 100, matching their headings.
                b->SetProgression(c == 4 ? 0 : c == 5 ? 40 : 100);
            }
        }
    }
    return page;
});
