/*
 * Puts a help sign in each corner of a page, all four attached to one shared balloon with a
 * different text each. The texts cover a single line, a line break with a link, a bare > before a
 * link, and an anchor without href.
 */
#include "dev/galerie/Galerie.h"

#include "controls/BoutonImage.h"
#include "controls/TZeltoHint.h"
#include "pictures/TFormG.h"

#include <QGridLayout>
#include <QLabel>

static const PageGalerie page("TZeltoHint", [] {
    auto *page = new QWidget;
    auto *grille = new QGridLayout(page);
    auto *bulle = new TZeltoHint(page);
    QObject::connect(bulle, &TZeltoHint::OnBalloonClick, page, [] { noter(QStringLiteral("OnBalloonClick")); });
    const QString textes[] = {
        QStringLiteral("A text on one line"),
        QStringLiteral("A text\r\non two lines <a href=\"http://www.example.com\">Learn more</a>"),
        QStringLiteral(
            "a > b: a sign before the link. <a href=\"mailto:x@example.com\">An address that isn't opened</a>"),
        QStringLiteral("An anchor without target. <a>Nothing</a>"),
    };
    // One sign in each corner: move the window to see where the balloon goes.
    for (int i = 0; i < 4; ++i) {
        auto *aide = new BoutonImage(FormG().getImage(ii_icone_aide));
        aide->setFixedSize(aide->sizeHint());
        bulle->Attacher(aide, textes[i]);
        // Signs take the even cells: i = 0, 1, 2, 3 gives (0,0), (0,2), (2,0), (2,2). Row and
        // column 1 stretch, which pushes them into the corners.
        grille->addWidget(aide, i / 2 * 2, i % 2 * 2);
    }
    grille->setRowStretch(1, 1);
    grille->setColumnStretch(1, 1);
    grille->addWidget(new QLabel(QStringLiteral("A help sign in each corner")), 1, 1, Qt::AlignCenter);
    page->setMinimumSize(400, 200);
    return page;
});
