#include "EcranExemple.h"
#include "Galerie.h"

#include <QComboBox>
#include <QLabel>
#include <QVBoxLayout>

// One screen to work with, and all views at two widths to compare.

static const PageGalerie page("Zones de résultats", [] {
    auto *page = new QWidget;
    auto *disposition = new QVBoxLayout(page);
    auto *choix = new QComboBox;
    choix->addItems(EcranExemple::vues());
    auto *ecran = new EcranExemple;
    ecran->setMinimumSize(900, 560);
    QObject::connect(choix, &QComboBox::currentIndexChanged, ecran, &EcranExemple::montrerVue);
    disposition->addWidget(choix, 0, Qt::AlignLeft);
    disposition->addWidget(ecran, 1);
    return page;
});

static QWidget *toutesLesVues(int largeur)
{
    auto *page = new QWidget;
    auto *disposition = new QVBoxLayout(page);
    for (int vue = 0; vue < EcranExemple::vues().size(); ++vue) {
        auto *ecran = new EcranExemple;
        ecran->setFixedSize(largeur, 620);
        ecran->montrerVue(vue);
        ecran->zone->placerMaintenant();
        disposition->addWidget(new QLabel("<b>" + EcranExemple::vues()[vue] + "</b>"));
        disposition->addWidget(ecran);
    }
    return page;
}

static const PageGalerie page1000("Zones à 1000 pixels", [] { return toutesLesVues(1000); });
static const PageGalerie page1600("Zones à 1600 pixels", [] { return toutesLesVues(1600); });
