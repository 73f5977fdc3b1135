#include "modules/competitors/TableauDetail.h"

#include "controls/TZeltoButton.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextLead.h"
#include "resources/texts/screens/TextesConcurrence.h"
#include "runtime/text/ecritureAdresse.h"

#include <QHBoxLayout>

using namespace VariableTextLead;

TableauDetail::TableauDetail(EcranVues &ecran, TUnPanelContenu &contenu)
    : m_ecran(ecran), m_tableau(&ecran.zone(), TableauSimple, false)
{
    Grille *grille = m_tableau.grille;
    QWidget *bande = bandeCopie(TextesConcurrence::copierTableau(), [grille] { CopierTableau(*grille); });
    auto *boutons = new QHBoxLayout(bande);
    boutons->setContentsMargins(0, 4, 0, 0);
    boutons->addStretch();
    for (bool replier : {false, true}) {
        auto *bouton = new TZeltoButton(replier ? TextesConcurrence::toutFermer() : TextesConcurrence::toutOuvrir(),
                                        ztb_petitCommande);
        bouton->SetAutoSize(true);
        boutons->addWidget(bouton, 0, Qt::AlignTop);
        QObject::connect(bouton, &TZeltoButton::clicked, grille, [grille, replier, &ecran] {
            grille->replierTout(replier);
            ecran.zone().placer();
        });
    }
    contenu.ajouterVueTableau({.grille = grille, .bande = bande})->setMessage(Messages::aucuneValeur());
    QObject::connect(grille, &Grille::noeudBascule, grille, [&ecran] { ecran.zone().placer(); });
}

void TableauDetail::remplir(const QList<TAnacGroupe> &sites)
{
    // A site, or one of its pages.
    struct Ligne
    {
        QString rang, score, nom;
        qsizetype pages = 0;
        QString adresse = {};

        bool estPage() const { return !adresse.isEmpty(); }
    };
    const auto nombre = [](int valeur) { return valeur > 0 ? QString::number(valeur) : texteAbsent; };
    QList<Ligne> lignes;
    for (const TAnacGroupe &site : sites) {
        lignes.append({nombre(site.rang), nombre(site.indice), site.nom(), site.pages.size()});
        for (const TAnacPages &page : site.pages)
            lignes.append({{}, page.part, adresseLisible(page.chemin), 0, page.adresse});
    }

    const auto styles = [=](int i) { return lignes[i].estPage() ? "" : "G"; };
    const auto celluleScore = [=](int i) {
        return lignes[i].score == texteAbsent
                   ? CustomCellDraw(texteAbsent, CelluleTexte, styles(i))
                   : CustomCellDraw(lignes[i].score, CelluleScore, lignes[i].estPage() ? "N" : "");
    };
    m_tableau.remplir(
        {{.cellule = [=](int i) { return CustomCellDraw({}, lignes[i].pages > 0 ? CelluleNoeud : CelluleTexte); }},
         {.titre = AnalyseDetaillee::rang(),
          .cellule = [=](int i) { return CustomCellDraw(lignes[i].rang, CelluleTexte, styles(i)); },
          .alignement = AlignerCentre},
         {.titre = AnalyseDetaillee::score(), .cellule = celluleScore, .alignement = AlignerCentre},
         {.titre = AnalyseDetaillee::pages(),
          .cellule = [=](int i) { return CustomCellDraw(lignes[i].nom, CelluleTexteCourt, styles(i)); },
          .largeur = ColonneTableau::Reste},
         {.cellule =
              [=](int i) { return CustomCellDraw({}, lignes[i].estPage() ? CelluleAnalyserPage : CelluleTexte); },
          .clicBouton = [=, this](int i) { m_ecran.services.DemanderAnalysePage(lignes[i].adresse); }}},
        lignes.size(), {.enfants = [=](int i) { return lignes[i].pages; }});
}
