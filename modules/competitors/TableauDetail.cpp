#include "modules/competitors/TableauDetail.h"

#include "controls/TZeltoButton.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextLead.h"
#include "resources/texts/screens/TextesConcurrence.h"

#include <QHBoxLayout>

using namespace VariableTextLead;

TableauDetail::TableauDetail(EcranVues &ecran, TUnPanelContenu &contenu)
    : advAnacP(new Grille), m_tableau(ecran.zone().ajouterTableau(advAnacP, TableauSimple, false))
{
    QWidget *bande = bandeCopie(TextesConcurrence::copierTableau(), [this] { CopierTableau(*advAnacP); });
    auto *boutons = new QHBoxLayout(bande);
    boutons->setContentsMargins(0, 4, 0, 0);
    boutons->addStretch();
    for (bool replier : {false, true}) {
        auto *bouton = new TZeltoButton(replier ? TextesConcurrence::toutFermer() : TextesConcurrence::toutOuvrir(),
                                        ztb_petitCommande);
        bouton->SetAutoSize(true);
        boutons->addWidget(bouton, 0, Qt::AlignTop);
        connect(bouton, &TZeltoButton::clicked, this, [this, replier, &ecran] {
            advAnacP->replierTout(replier);
            ecran.zone().placer();
        });
    }
    contenu.ajouterVueTableau(new QWidget, advAnacP, bande, nullptr)->setMessage(Messages::aucuneValeur());

    m_tableau->SetColonneExtensible(Page);
    m_tableau->AjouterAlignement(Rang, AlignerCentre);
    m_tableau->AjouterAlignement(Score, AlignerCentre);
    m_tableau->SetLienIcone(Bouton);
    advAnacP->setCellule([this](int colonne, int ligne) { return decrire(colonne, ligne); });
    connect(advAnacP, &Grille::noeudBascule, this, [&ecran] { ecran.zone().placer(); });
    connect(advAnacP, &Grille::clic, this, [this, &ecran](int colonne, int ligne) {
        if (colonne == Bouton && m_adresses.contains(ligne))
            ecran.services.DemanderAnalysePage(m_adresses.value(ligne));
    });
}

void TableauDetail::remplir(const QList<TAnacGroupe> &sites)
{
    const auto nombre = [](int valeur) { return valeur > 0 ? QString::number(valeur) : texteAbsent; };
    int lignes = 1;
    for (const TAnacGroupe &site : sites)
        lignes += 1 + site.pages.size();

    m_tableau->DebutRemplissage();
    m_adresses.clear();
    advAnacP->vider();
    advAnacP->setTaille(NombreColonnes, lignes);
    advAnacP->setLigne(0, {{}, AnalyseDetaillee::rang(), AnalyseDetaillee::score(), AnalyseDetaillee::pages()});
    int ligne = 1;
    for (const TAnacGroupe &site : sites) {
        if (!site.pages.isEmpty())
            advAnacP->ajouterNoeud(ligne, site.pages.size());
        advAnacP->setLigne(ligne++, {{}, nombre(site.rang), nombre(site.indice), site.site});
        for (const TAnacPages &page : site.pages) {
            m_adresses.insert(ligne, page.adresse);
            advAnacP->setLigne(ligne++, {{}, {}, page.part, page.chemin});
        }
    }
    advAnacP->replierTout();
    advAnacP->setVisible(!sites.isEmpty());
    m_tableau->FinRemplissage();
}

Cellule TableauDetail::decrire(int colonne, int ligne) const
{
    const QString texte = advAnacP->texte(colonne, ligne);
    const bool page = m_adresses.contains(ligne);
    if (colonne == Noeud && advAnacP->estNoeud(ligne))
        return CustomCellDraw({}, CelluleNoeud);
    if (colonne == Bouton && page)
        return CustomCellDraw({}, CelluleAnalyserPage);
    if (colonne == Score && texte != texteAbsent)
        return CustomCellDraw(texte, CelluleScore, page ? "N" : "");
    return CustomCellDraw(texte, colonne == Page ? CelluleTexteCourt : CelluleTexte, page ? "" : "G");
}
