#include "reporting/dialog/TFrameChoixModelExport.h"

#include "charts/couleurs.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/choisirFichier.h"
#include "displaykit/libelles.h"
#include "displaykit/travailler.h"
#include "pictures/TIndexImages.h"
#include "platform/dossiers.h"
#include "projects/TInfoEnvoisAutomatiqueMail.h"
#include "reporting/TpopupEnvoiMail.h"
#include "reporting/dialog/TableauModeles.h"
#include "reporting/outilsEcran.h"
#include "resources/texts/VariableTextModelExport.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesExport.h"

#include <QBoxLayout>
#include <QDesktopServices>
#include <QLabel>
#include <QUrl>

#include <algorithm>

static std::pair<int, int> cle(const TUnModelExportation &modele)
{
    return {modele.idProjet, modele.idModele};
}

TFrameChoixModelExport::TFrameChoixModelExport(const ContexteExport &contexte)
    : adv_ListModel(new TableauModeles(contexte, this)), html_text(new TLabelHTML), bt_enregistrer(creerBouton({})),
      bt_csv(creerBouton(TextesExport::bt_csv())), bt_envoyer_mail(creerBouton(TextesExport::bt_envoyer_mail())),
      m_contexte(contexte), pn_bas(new QWidget)
{
    colorerFond(pn_bas, Couleur::FondSurligne);
    auto *resume = new QHBoxLayout(pn_bas);
    resume->setContentsMargins(20, 6, 10, 6);
    resume->setSpacing(14);
    resume->addWidget(creerImage(ii_icone_ok));
    resume->addWidget(html_text, 1);
    auto *boutons = new QHBoxLayout;
    boutons->addWidget(bt_enregistrer);
    boutons->addStretch();
    boutons->addWidget(bt_csv);
    boutons->addStretch();
    boutons->addWidget(bt_envoyer_mail);
    auto *colonne = new QVBoxLayout(this);
    colonne->setContentsMargins(12, 0, 12, 12);
    colonne->setSpacing(10);
    colonne->addWidget(adv_ListModel->grille, 1);
    colonne->addWidget(pn_bas);
    colonne->addLayout(boutons);
    setFocusProxy(bt_enregistrer);

    connect(adv_ListModel->grille, &Grille::celluleCouranteChangee, this,
            [this](int, int ligne) { choisir(adv_ListModel->ligne(ligne)); });
    connect(adv_ListModel, &TableauModeles::charges, this, &TFrameChoixModelExport::montrerModeles);
    connect(bt_enregistrer, &TZeltoButton::clicked, this, [this] { enregistrer(format()); });
    connect(bt_csv, &TZeltoButton::clicked, this, [this] { enregistrer(FichierRapport::CSV); });
    connect(bt_envoyer_mail, &TZeltoButton::clicked, this, &TFrameChoixModelExport::envoyer);
    montrerChoix();
}

TFrameChoixModelExport::~TFrameChoixModelExport()
{
    delete m_mail;
}

// --- The choice

void TFrameChoixModelExport::ChargerModeles()
{
    m_enPDF.clear();
    choisir(0);
    m_modele = {}; // another may be the first
    rechargerModeles();
}

void TFrameChoixModelExport::rechargerModeles()
{
    adv_ListModel->charger();
}

void TFrameChoixModelExport::montrerModeles()
{
    const QList<TUnModelExportation> modeles = adv_ListModel->modeles;
    const auto choisi = std::ranges::find(modeles, m_modele, cle);
    const int ligne = choisi == modeles.end() ? 0 : int(choisi - modeles.begin());
    m_choisi = ligne;
    // Only the chosen row and the one under the mouse offer their formats.
    const auto sortie = [=, this](bool pdf) {
        const auto icone = [=, this](int i) {
            const bool offerte =
                i == m_choisi || i == adv_ListModel->ligne(adv_ListModel->gestionnaire->LigneSurvolee());
            return offerte ? CustomCellDraw(m_enPDF.contains(cle(modeles[i])) == pdf ? "Y" : "N",
                                            pdf ? CellulePdf : CelluleHtml)
                           : Cellule();
        };
        const auto choix = [=, this](int i) {
            if (pdf)
                m_enPDF.insert(cle(modeles[i]));
            else
                m_enPDF.remove(cle(modeles[i]));
            choisir(i);
        };
        return ColonneTableau{.cellule = icone, .largeur = TableauModeles::Icone, .clic = choix};
    };
    adv_ListModel->montrer(
        {{.cellule = [this](int i) { return CustomCellDraw(i == m_choisi ? "Y" : "N", CelluleRadio); },
          .largeur = TableauModeles::Icone},
         {.cellule = [=, this](int i) { return celluleNom(modeles[i], i == m_choisi ? "G" : ""); },
          .largeur = ColonneTableau::Reste},
         sortie(true),
         sortie(false)},
        {.clic = [this](int i) { choisir(i); }});
    adv_ListModel->grille->setCelluleCourante(1, adv_ListModel->ligneDeGrille(ligne));
    choisir(ligne);
}

void TFrameChoixModelExport::choisir(int ligne)
{
    if (ligne < 0)
        return;
    m_choisi = ligne;
    m_modele = cle(adv_ListModel->modeles.value(ligne));
    montrerChoix();
}

FichierRapport::Format TFrameChoixModelExport::format() const
{
    return m_enPDF.contains(m_modele) ? FichierRapport::PDF : FichierRapport::HTML;
}

void TFrameChoixModelExport::montrerChoix()
{
    const bool pdf = format() == FichierRapport::PDF;
    bt_enregistrer->SetCaption(remplir(TexteChoixExport::fichier(), {{"TYPE", pdf ? "PDF" : "HTML"}}));
    bt_envoyer_mail->setEnabled(pdf);
    html_text->SetHTMLText(remplir(TexteChoixExport::resume(),
                                   {{"IMG", pdf ? "<img src=\"icone_pdfSel.bmp\">" : "<img src=\"icone_htmlSel.bmp\">"},
                                    {"NOMMOD", adv_ListModel->modeles.value(m_choisi).nomModele.toHtmlEscaped()}}));
    pn_bas->setVisible(!adv_ListModel->modeles.isEmpty());
    adv_ListModel->grille->repeindre();
}

// --- The outputs

void TFrameChoixModelExport::enregistrer(FichierRapport::Format format)
{
    const TUnModelExportation modele = adv_ListModel->modeles.value(m_choisi);
    if (format != FichierRapport::CSV && modele.idModele < 0) {
        Tpopupmessage::AfficherMessage(this, {}, TexteNouveauModele::aucunChoisi());
        return;
    }
    patienter<FichierRapport>(
        this, TexteAttente::exportation(),
        [format, dossier = m_dossier, c = m_contexte] {
            return FichierRapport{format, dossier.isEmpty() ? dossierRapports() : dossier,
                                  NomFichierSur(GetNomFichierExport(*c.base, c.ids, "1"))};
        },
        [=, this](const FichierRapport *propose) {
            if (propose)
                surEcranNet(this, [=, this, propose = *propose] { demanderFichier(propose, modele); });
        });
}

void TFrameChoixModelExport::demanderFichier(const FichierRapport &propose, const TUnModelExportation &modele)
{
    if (!isVisible())
        return;
    const QString chemin = choisirFichierAEcrire(
        this, propose.chemin(), QString("%1 (*.%2)").arg(propose.extension().toUpper(), propose.extension()));
    if (chemin.isEmpty())
        return;
    const FichierRapport fichier = FichierRapport::choisi(propose.format, chemin, propose.nom);
    if (const QString question = fichier.question();
        !question.isEmpty() && !Tpopupmessage::Confirmer(this, TexteExportation::titre(), question))
        return;
    m_dossier = fichier.dossier;
    patienter(
        this, TexteAttente::exportation(), [=, contexte = m_contexte] { fichier.ecrire(contexte, modele); },
        [=, this](bool reussi) {
            if (reussi)
                ouvrir(fichier.chemin());
            else
                rechargerModeles(); // the model may be gone
        });
}

void TFrameChoixModelExport::ouvrir(const QString &chemin)
{
    if (!QDesktopServices::openUrl(QUrl::fromLocalFile(chemin)))
        surEcranNet(this, [=, this] {
            Tpopupmessage::AfficherMessage(this, TexteExportation::titre(),
                                           remplirHTML(TextesExport::nonOuvert(), {{"CHEMIN", chemin}}));
        });
}

void TFrameChoixModelExport::envoyer()
{
    if (!m_mail)
        m_mail = new TpopupEnvoiMail(m_contexte.base, this);
    m_mail->Afficher(this, m_contexte.ids,
                     [contexte = m_contexte, modele = adv_ListModel->modeles.value(m_choisi)](const QString &dossier,
                                                                                              const QString &nom) {
                         FichierRapport{FichierRapport::PDF, dossier, nom}.ecrire(contexte, modele);
                     });
}
