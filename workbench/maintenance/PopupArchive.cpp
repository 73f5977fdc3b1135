#include "workbench/maintenance/PopupArchive.h"

#include "controls/TLabelHTML.h"
#include "resources/texts/screens/TextesEntretien.h"
#include "resources/texts/variableTexteParametrage.h"
#include "workbench/Atelier.h"
#include "workbench/options/champs.h"

PopupArchive::PopupArchive(Atelier &atelier, bool modeProjet, const QString &titre, int icone, const QString &aide,
                           const QString &valider)
    : PopupOperation(titre, icone, {560, 360}, atelier.params.GetParam(PARAM_AIDE) == "M" ? QString() : aide, valider),
      lb_erreur(new TLabelHTML), atelier(atelier), modeProjet(modeProjet), pn_projet(new QWidget)
{
    lb_erreur->SetCouleurTexte(Couleur::Erreur);
    corps->addWidget(pn_projet);
    corps->addWidget(lb_erreur);
    corps->addStretch();
}

QString PopupArchive::filtre() const
{
    return (modeProjet ? TexteParamOptions::filtreProjet() : TexteParamOptions::filtreBase()) + " (*" + extension() +
           ')';
}

void PopupArchive::preparerDemande(bool possible)
{
    montrerEtat(AUCUN);
    lb_erreur->SetHTMLText({});
    bt_valider->setVisible(possible);
}

void PopupArchive::demander(MsgServeur::Code message, const QString &texte, const QString &enCours)
{
    pn_projet->setEnabled(false);
    montrerEtat(EN_COURS, enCours);
    if (!atelier.lien.SENDMSG(message, texte))
        AfficherFin(TextesEntretien::sansServeur());
}

void PopupArchive::montrerFin(const QString &erreur, const QString &reussite, const QString &echec)
{
    pn_projet->setEnabled(true);
    lb_erreur->SetHTMLText(erreur);
    montrerEtat(erreur.isEmpty() ? REUSSI : ECHEC, erreur.isEmpty() ? reussite : echec);
}
