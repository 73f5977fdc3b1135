#include "workbench/maintenance/TFormSauvegardeDataKRV.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/Tpopupmessage.h"
#include "projects/TInfoEnvoisAutomatiqueMail.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesEntretien.h"
#include "resources/texts/variableTexteParametrage.h"
#include "workbench/Atelier.h"
#include "workbench/options/champs.h"

#include <QFileDialog>

QString TFormSauvegardeDataKRV::titre(bool modeProjet)
{
    return modeProjet ? TexteParamSauvegarde::exporterProjet() : TexteParamSauvegarde::sauvegarderBase();
}

TFormSauvegardeDataKRV::TFormSauvegardeDataKRV(Atelier &atelier, bool modeProjet, const QList<TUnProjet> &projets,
                                               int idProjet)
    : PopupArchive(atelier, modeProjet, titre(modeProjet),
                   modeProjet ? ii_icone_BDD_exporterPrj : ii_icone_BDD_sauvegarder,
                   modeProjet ? TextesEntretien::aideExportation() : TextesEntretien::aideSauvegarde(),
                   modeProjet ? TexteParamSauvegarde::exporterCeProjet() : TexteParamSauvegarde::sauvegarderBase()),
      cb_listeprojets(new TZeltoComboBox)
{
    cb_listeprojets->AjouterItem(TexteParamSauvegarde::choisirProjet(), -1);
    for (const TUnProjet &projet : projets)
        if (projet.id != PROJET_EXEMPLE)
            cb_listeprojets->AjouterItem(projet.nom, projet.id);
    cb_listeprojets->SetValeur(idProjet);
    cb_listeprojets->setFixedWidth(260);
    auto *choix = new QVBoxLayout(pn_projet);
    choix->setContentsMargins({});
    choix->addWidget(creerTitre(TextesEntretien::projetAExporter()));
    choix->addWidget(cb_listeprojets, 0, Qt::AlignLeft);
    pn_projet->setVisible(modeProjet);

    const auto choisi = [this, modeProjet] { preparerDemande(!modeProjet || cb_listeprojets->GetValeur() != -1); };
    choisi();
    choisirFichier = [this, modeProjet] {
        const QString nom = NomFichierSur((modeProjet ? cb_listeprojets->GetTexte() : "Korvel") + " - " +
                                          QDate::currentDate().toString("yyyyMMdd"));
        return QFileDialog::getSaveFileName(this, titre(modeProjet), QDir::home().filePath(nom + extension()), filtre(),
                                            nullptr, QFileDialog::DontConfirmOverwrite);
    };
    OnDemandeFermeture = [this](bool &autoriser) {
        autoriser = etat() != EN_COURS;
        if (!autoriser && !fermerALaFin)
            bt_annulerClick();
    };
    connect(cb_listeprojets, &TZeltoComboBox::OnSelectionChange, this, choisi);
    connect(bt_valider, &TZeltoButton::clicked, this, &TFormSauvegardeDataKRV::bt_validerClick);
    connect(bt_annuler, &TZeltoButton::clicked, this, &TFormSauvegardeDataKRV::bt_annulerClick);
    connect(&atelier.lien, &TFormSlave::finSauvegarde, this, &TFormSauvegardeDataKRV::AfficherFin);
}

// The extension comes first: the question is about the very file that would be replaced.
QString TFormSauvegardeDataKRV::demanderFichier()
{
    for (QString fichier; !(fichier = choisirFichier()).isEmpty();) {
        if (!fichier.endsWith(extension()))
            fichier += extension();
        if (!QFileInfo::exists(fichier) ||
            Tpopupmessage::Confirmer(this, TexteParamOptions::fichierExistant(),
                                     remplirHTML(TexteParamOptions::ecraserFichier(), {{"FILENAME", fichier}})))
            return QFileInfo(fichier).absoluteFilePath();
    }
    return {};
}

void TFormSauvegardeDataKRV::bt_validerClick()
{
    const QString fichier = demanderFichier();
    if (fichier.isEmpty())
        return;
    bt_annuler->show();
    demander(MsgServeur::SAUVEGARDER,
             QString::number(modeProjet ? cb_listeprojets->GetValeur() : PROJET_SERVEUR) + '/' + fichier,
             modeProjet ? TexteParamSauvegarde::exportationEnCours() : TexteParamSauvegarde::sauvegardeEnCours());
}

void TFormSauvegardeDataKRV::bt_annulerClick()
{
    // The end may have come while the question was open.
    if (!Tpopupmessage::Confirmer(this, {}, TexteParamOptions::annulerOperation()) || etat() != EN_COURS)
        return;
    fermerALaFin = true;
    FrameAttendre1.Afficher(panelContenu(), TexteAttente::annulation(), true);
    atelier.lien.SENDMSG(MsgServeur::ARRETER_SAUVEGARDE);
}

void TFormSauvegardeDataKRV::AfficherFin(const QString &erreur)
{
    if (etat() != EN_COURS)
        return;
    bt_annuler->hide();
    montrerFin(erreur, TexteParamSauvegarde::sauvegardeFinie(), TexteParamSauvegarde::echecSauvegarde());
    if (std::exchange(fermerALaFin, false)) {
        FrameAttendre1.Masquer();
        Fermer();
    }
}
