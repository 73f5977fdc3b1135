#include "tools/galerie/Galerie.h"

#include "controls/BoutonImage.h"
#include "controls/TZeltoHint.h"
#include "controls/images/TFormG.h"

#include <QGridLayout>
#include <QLabel>

static const PageGalerie page("Bulles", [] {
    auto *page = new QWidget;
    auto *grille = new QGridLayout(page);
    auto *bulle = new TZeltoHint(page);
    QObject::connect(bulle, &TZeltoHint::OnBalloonClick, page, [] { noter(QStringLiteral("OnBalloonClick")); });
    const QString textes[] = {
        QStringLiteral("Un texte sur une ligne"),
        QStringLiteral("Un texte\r\nsur deux lignes <a href=\"http://www.example.com\">En savoir plus</a>"),
        QStringLiteral(
            "a > b : un signe devant le lien. <a href=\"mailto:x@example.com\">Adresse qui ne s'ouvre pas</a>"),
        QStringLiteral("Une ancre sans cible. <a>Rien</a>"),
    };
    // One sign in each corner: move the window to see where the balloon goes.
    for (int i = 0; i < 4; ++i) {
        auto *aide = new BoutonImage(FormG().getImage(ii_icone_aide));
        aide->setFixedSize(aide->sizeHint());
        bulle->Attacher(aide, textes[i]);
        grille->addWidget(aide, i / 2 * 2, i % 2 * 2);
    }
    grille->setRowStretch(1, 1);
    grille->setColumnStretch(1, 1);
    grille->addWidget(new QLabel(QStringLiteral("Une aide dans chaque coin")), 1, 1, Qt::AlignCenter);
    page->setMinimumSize(400, 200);
    return page;
});
