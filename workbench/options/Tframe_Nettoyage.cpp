#include "workbench/options/Tframe_Nettoyage.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoBandeauMessage.h"
#include "maintenance/TGestionNettoyage.h"
#include "resources/texts/screens/TextesEntretien.h"
#include "workbench/Atelier.h"
#include "workbench/maintenance/ChoixRegleNettoyage.h"
#include "workbench/maintenance/TFormNettoyagePonctuelBase.h"
#include "workbench/options/champs.h"
#include "workbench/setup/elements.h"

#include <QStackedWidget>

Tframe_Nettoyage::Tframe_Nettoyage(Atelier &atelier)
    : PageOptions(atelier), checkb_nettoyage(new QCheckBox), choixRegle(new ChoixRegleNettoyage(true))
{
    auto *panneaux = new QStackedWidget; // while the box is not ticked, and while it is
    const auto panneau = [&](const QString &aide) {
        auto *lignes = new QVBoxLayout(panneaux->widget(panneaux->addWidget(new QWidget)));
        lignes->setContentsMargins(0, 5, 0, 0);
        lignes->setSpacing(15);
        if (atelier.params.GetParam(PARAM_AIDE) != "M")
            lignes->addWidget(creerBandeau(aide));
        return lignes;
    };
    TZeltoButton *bt_nettoyer_maintenant = creerBouton(TextesEntretien::nettoyerMaintenant());
    QVBoxLayout *ponctuel = panneau(TextesEntretien::aideNettoyage());
    ponctuel->addStretch();
    ponctuel->addWidget(creerIndication(TextesEntretien::aToutMoment(), nullptr), 0, Qt::AlignCenter);
    ponctuel->addWidget(bt_nettoyer_maintenant, 0, Qt::AlignCenter);
    ponctuel->addStretch();
    QVBoxLayout *automatique = panneau(TextesEntretien::aideNettoyageAuto());
    automatique->addWidget(new TLabelHTML("<b>" + TextesEntretien::optionsNettoyage() + "</b>"));
    automatique->addWidget(choixRegle);
    automatique->addStretch();

    corps->addWidget(avecLibelle(checkb_nettoyage, "<b>" + TextesEntretien::activerNettoyage() + "</b>"));
    corps->addWidget(panneaux, 1);
    corps->addWidget(creerLabel(TextesEntretien::tousLesProjets(), nullptr, 12, true), 0, Qt::AlignCenter);

    connect(checkb_nettoyage, &QCheckBox::toggled, panneaux, &QStackedWidget::setCurrentIndex);
    connect(checkb_nettoyage, &QCheckBox::clicked, this, [this] { modifier(); });
    connect(&choixRegle->regles, &QButtonGroup::idClicked, this, [this] { modifier(); });
    connect(bt_nettoyer_maintenant, &TZeltoButton::clicked, this,
            [this, &atelier] { TFormNettoyagePonctuelBase(atelier).AfficherCentre(window()); });
}

void Tframe_Nettoyage::Charger()
{
    charger<QString>([base = atelier.base] { return TGestionnaireParams(*base).GetParam(PARAM_NETTOYAGE); },
                     [this](const QString &regle) {
                         checkb_nettoyage->setChecked(!regle.isEmpty());
                         if (QAbstractButton *bouton = choixRegle->regles.button(regle.toInt()))
                             bouton->setChecked(true);
                     });
}

PageOptions::Enregistrement Tframe_Nettoyage::Enregistrer()
{
    const QString regle = checkb_nettoyage->isChecked() ? QString::number(choixRegle->regles.checkedId()) : "";
    return {[regle, &params = atelier.params] {
                params.SetParams({{PARAM_NETTOYAGE, regle}});
            },
            [this] { atelier.lien.SENDMSG(MsgServeur::PLAN_NETTOYAGE); }};
}
