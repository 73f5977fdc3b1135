#include "workbench/options/google/BarreComptes.h"

#include "controls/BoutonImage.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/LibelleLien.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesPageAnalytics.h"
#include "workbench/setup/elements.h"

#include <QHBoxLayout>

static constexpr int ICONE_INVALIDE = ii_icone_attention - ii_icone_logoZeltoFlesh; // in PngIcones

BarreComptes::BarreComptes(int image, const QString &nom)
    : zcb_compte_google(new TZeltoComboBox),
      img_renouveler(creerBoutonImage(image, nom, this, [this] { emit renouveler(selection()); })),
      img_supprimer(creerBoutonImage(ii_icone_moins, TextesPageAnalytics::supprimer(), this,
                                     [this] { emit supprimer(selection()); })),
      img_ajouter(creerBoutonImage(ii_icone_plus, TexteComptesGoogle::ajouter(), this, [this] { emit ajouter(); })),
      lb_ajouter_compte(new LibelleLien(TexteComptesGoogle::ajouter()))
{
    zcb_compte_google->SetPngImageCollection(PngIcones);
    zcb_compte_google->SetTransparent(true);
    zcb_compte_google->setFixedWidth(220);
    StylerLabel(lb_ajouter_compte, 1, Couleur::Lien);
    lb_ajouter_compte->setAlignment(Qt::AlignVCenter);
    colorer(lb_ajouter_compte, Couleur::Lien);
    connect(lb_ajouter_compte, &LibelleLien::clic, img_ajouter, &BoutonImage::click);

    auto *ligne = new QHBoxLayout(this);
    ligne->setContentsMargins(0, 0, 0, 0);
    ligne->setSpacing(6);
    for (QWidget *controle : std::initializer_list<QWidget *>{zcb_compte_google, img_renouveler, img_supprimer,
                                                              creerTraitVertical(this), img_ajouter, lb_ajouter_compte})
        ligne->addWidget(controle);
    ligne->addStretch();
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
}

void BarreComptes::remplir(const TAPIGoogleV3_GestionComptes &comptes, int idgg)
{
    const bool analytics = comptes.mode == TAPIGoogleV3_GestionComptes::Analytics;
    zcb_compte_google->Vider();
    for (const TAPIGoogleV3_CompteGoogle &compte : comptes.comptes)
        zcb_compte_google->AjouterItem(analytics ? compte.nom : compte.login, compte.idgg)->IconeGauche =
            compte.valide ? -1 : ICONE_INVALIDE;
    if (comptes.getCompte(idgg))
        zcb_compte_google->SetValeur(idgg);
    else if (!comptes.comptes.isEmpty())
        zcb_compte_google->SetIndex(0);

    const bool appReglee = comptes.appReglee();
    img_renouveler->setEnabled(selection() > 0 && (analytics || appReglee));
    img_supprimer->setEnabled(selection() > 0);
    img_ajouter->setEnabled(appReglee);
    lb_ajouter_compte->setEnabled(appReglee);
}

int BarreComptes::selection() const
{
    return zcb_compte_google->GetValeur();
}
