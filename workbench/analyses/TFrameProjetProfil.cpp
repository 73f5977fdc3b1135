#include "workbench/analyses/TFrameProjetProfil.h"

#include "charts/TGraphique.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoTitreGraphique.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesTableauDeBord.h"
#include "workbench/Atelier.h"
#include "workbench/TGestionActionTab.h"
#include "workbench/analyses/MenuNouvelleAnalyse.h"
#include "workbench/project/actionsProfil.h"
#include "workbench/setup/TCommunicationWebtools.h"

enum Colonne { NOM, GENRE, NOMBRE, DERNIERE, PROCHAINE, COLONNES };

static constexpr int TITRE = 36, LIGNE = 24, MARGE = 10;

static const QString &nomGenre(Genre genre)
{
    static const QString noms[] = {NomModulePerf(), NomModuleConc(), NomModulePop(),      NomModuleInd(),
                                   NomModulePage(), NomModuleSite(), NomGoogleAnalytics()};
    return noms[int(genre) <= int(Genre::GA) ? int(genre) : 0];
}

static QString codeModule(Genre genre)
{
    switch (genre) {
    case Genre::POS:
        return CodeModulePerf();
    case Genre::LEAD:
        return CodeModuleConc();
    case Genre::NOT:
        return CodeModulePop();
    case Genre::PRES:
        return CodeModuleInd();
    case Genre::ANS:
        return CodeModuleSite();
    default:
        return CodeModulePage();
    }
}

TFrameProjetProfil::TFrameProjetProfil(const Atelier &atelier, QWidget *page, QWidget *parent)
    : QWidget(parent),
      BouttonPanelProfilsNOUVEAU(new TZeltoButton(TextesTableauDeBord::nouvelle(), ztb_ContourBleu, this)),
      m_page(page), m_titre(new TZeltoTitreGraphique(TextesTableauDeBord::titre(), ttg_gris, this)),
      STRResumListeProfils(new Grille(this)),
      m_tableau(new TGestionnaireTableau(nullptr, STRResumListeProfils, TableauSimple, false, this)),
      m_menu(new TGestionActionTab(STRResumListeProfils, page)), PanelCreaAnalyse(new MenuNouvelleAnalyse(page))
{
    m_titre->lower();
    BouttonPanelProfilsNOUVEAU->SetTransparent(true);
    BouttonPanelProfilsNOUVEAU->SetAutoSize(true);
    BouttonPanelProfilsNOUVEAU->move(m_titre->GetLargeur() + 15, (TITRE - BouttonPanelProfilsNOUVEAU->height()) / 2);
    connect(BouttonPanelProfilsNOUVEAU, &TZeltoButton::clicked, this, [this] {
        const QRect place = BouttonPanelProfilsNOUVEAU->rect();
        PanelCreaAnalyse->Ouvrir({BouttonPanelProfilsNOUVEAU->mapTo(m_page, QPoint()), place.size()});
    });
    const bool pages = TCommunicationWebtools().avecPages();
    PanelCreaAnalyse->SetPossible(MenuNouvelleAnalyse::MOTS_CLES, pages);
    PanelCreaAnalyse->SetPossible(MenuNouvelleAnalyse::BENCHMARK, pages);
    connect(PanelCreaAnalyse, &MenuNouvelleAnalyse::choisie, this, &TFrameProjetProfil::creer);

    Grille *grille = STRResumListeProfils;
    grille->setFrameShape(QFrame::NoFrame);
    grille->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grille->setTaille(COLONNES, 1);
    grille->setLignesFixes(1);
    grille->setHauteurDefaut(LIGNE);
    grille->setLigne(0, {TextesTableauDeBord::colonneNom(), TextesTableauDeBord::colonneGenre(),
                         TextesTableauDeBord::colonneNombre(), TextesTableauDeBord::colonneDerniere(),
                         TextesTableauDeBord::colonneProchaine()});
    grille->setCellule([this, grille, &vjx = atelier.vjx](int colonne, int ligne) {
        const QString texte = grille->texte(colonne, ligne);
        if (ligne == 0)
            return CustomCellDraw(texte, CelluleTexte);
        const TProjetProfil profil = m_profils.value(ligne - 1);
        switch (colonne) {
        case NOM:
            return CustomCellDraw(texte, vjx.actif && profil.vjxactif ? CelluleLigneActionsLogo : CelluleLigneActions);
        case GENRE:
            return CustomCellDraw(texte, CelluleModule);
        case NOMBRE:
            return CustomCellDraw(texte, CelluleNombre);
        case PROCHAINE:
            if (profil.progression >= 0)
                return CustomCellDraw(QString::number(profil.progression), CelluleProgression, texte);
            return CustomCellDraw(texte, texte.isEmpty() ? CellulePlanifier : CelluleDateRelative);
        default:
            return CustomCellDraw(texte, CelluleDateRelative);
        }
    });
    m_tableau->SetColonneExtensible(NOM);
    m_tableau->SetColonnesMarquees(NOM, NOM);
    m_tableau->SetColonneLienTexte(NOM);
    m_tableau->SetColonnePlanifier(PROCHAINE);
    m_tableau->AjouterMain(PROCHAINE, 0, true, true);
    m_tableau->AjouterColonneLargeurFixe(GENRE, 150);
    m_tableau->AjouterColonneLargeurFixe(NOMBRE, 50);
    m_tableau->AjouterColonneLargeurFixe(DERNIERE, 150);
    m_tableau->AjouterColonneLargeurFixe(PROCHAINE, 170);
    connect(grille, &Grille::clic, this, &TFrameProjetProfil::cliquer);
    connect(grille, &Grille::doubleClic, this, [this](int, int ligne) {
        if (const int id = idProfil(ligne); id != -1)
            emit actionDemandee(id, ACTION_OUVRIR);
    });

    m_menu->Ajouter(CONSULTER, TexteActionsAnalyse::consulter(), ii_icone_ouvrirProjet);
    m_menu->Ajouter(EXECUTER, TexteActionsAnalyse::executer(), ii_icone_logoZeltoFlesh);
    m_menu->Ajouter(PARAMETRER, TexteActionsAnalyse::parametrer(), ii_icone_outils);
    m_menu->Ajouter(PLANIFIER, TexteActionsAnalyse::planifier(), ii_icone_calendrier);
    m_menu->Ajouter(SUPPRIMER_RELEVE, TexteActionsAnalyse::supprimerReleve(), ii_icone_suppr_analyse);
    m_menu->Ajouter(SUPPRIMER, TexteActionsAnalyse::supprimer(), ii_icone_moins);
    connect(m_menu, &TGestionActionTab::choisie, this, &TFrameProjetProfil::action);
}

void TFrameProjetProfil::Initialiser(const TUnProjet &projet)
{
    m_projet = projet;
    PanelCreaAnalyse->hide();
    SetProfils({});
}

void TFrameProjetProfil::SetProfils(const QList<TProjetProfil> &profils)
{
    m_profils = profils;
    RemplirGrille();
}

int TFrameProjetProfil::HauteurNecessaire() const
{
    return STRResumListeProfils->hauteurTotale() + 2 * TITRE + 20;
}

void TFrameProjetProfil::RemplirGrille()
{
    m_menu->Fermer();
    const int avant = HauteurNecessaire();
    m_tableau->DebutRemplissage();
    STRResumListeProfils->setNombreLignes(int(m_profils.size()) + 1);
    for (int i = 0; i < m_profils.size(); ++i)
        remplirLigne(i + 1, m_profils[i]);
    m_tableau->FinRemplissage();
    STRResumListeProfils->setVisible(!m_profils.isEmpty());
    if (HauteurNecessaire() != avant)
        emit hauteurChangee();
}

static QString jour(const QDateTime &date)
{
    return date.isValid() ? QString::number(jourGraphique(date), 'f', 6) : QString();
}

void TFrameProjetProfil::remplirLigne(int ligne, const TProjetProfil &profil)
{
    const int nombre = profil.genre == Genre::ANS ? std::min(profil.nbr, 1) : profil.nbr;
    const QString prochaine = profil.progression >= 0     ? codeModule(profil.genre)
                              : profil.prochain.isValid() ? profil.prochain.toString("dd/MM/yyyy")
                                                          : QString();
    STRResumListeProfils->setLigne(ligne, {profil.nom, nomGenre(profil.genre), QString::number(nombre),
                                           profil.dernier.isValid() ? jour(profil.dernier) : TexteListeProjets::aucun(),
                                           prochaine});
    STRResumListeProfils->repeindreLigne(ligne); // a progress is no text
}

void TFrameProjetProfil::MettreAJourProgression(int idProfil, int progression)
{
    for (int i = 0; i < m_profils.size(); ++i)
        if (m_profils[i].id == idProfil) {
            m_profils[i].progression = progression;
            remplirLigne(i + 1, m_profils[i]);
        }
}

int TFrameProjetProfil::idProfil(int ligne) const
{
    return ligne > 0 && ligne <= m_profils.size() ? m_profils[ligne - 1].id : -1;
}

void TFrameProjetProfil::cliquer(int colonne, int ligne)
{
    const int id = idProfil(ligne);
    if (id == -1 || (colonne == NOM && m_tableau->GetSurTexteLien()) || colonne != NOM)
        m_menu->Fermer();
    if (id == -1)
        return;
    if (colonne == PROCHAINE)
        action(PLANIFIER, ligne);
    else if (colonne == NOM && m_tableau->GetSurTexteLien())
        emit actionDemandee(id, ACTION_OUVRIR);
    else if (colonne == NOM)
        m_menu->Basculer(colonne, ligne);
}

// The example project can be looked at, with its settings; an archived one without them.
bool TFrameProjetProfil::refuser(bool permisArchive, bool permisExemple)
{
    const bool exemple = m_projet.id == PROJET_EXEMPLE;
    if (exemple ? permisExemple : permisArchive || m_projet.etat == PROJET_ACTIF)
        return false;
    Tpopupmessage::AfficherMessage(m_page, {},
                                   exemple ? TexteListeProjets::refusExemple() : TexteListeProjets::refusArchive());
    return true;
}

void TFrameProjetProfil::action(int code, int ligne)
{
    const int id = idProfil(ligne);
    if (id == -1 || refuser(code == CONSULTER, code == CONSULTER || code == PARAMETRER || code == PLANIFIER))
        return;
    static const QHash<int, int> actions{{CONSULTER, ACTION_OUVRIR},
                                         {EXECUTER, ACTION_EXECUTER},
                                         {PARAMETRER, ACTION_PARAMETRER},
                                         {PLANIFIER, ACTION_PLANIFIER},
                                         {SUPPRIMER_RELEVE, ACTION_SUPPRIMER_RELEVES},
                                         {SUPPRIMER, ACTION_SUPPRIMER}};
    emit actionDemandee(id, actions[code]);
}

void TFrameProjetProfil::creer(int entree)
{
    if (refuser(false, false))
        return;
    static constexpr Genre genres[] = {Genre::POS, Genre::NOT, Genre::LEAD, Genre::PRES, Genre::ANS};
    if (entree == MenuNouvelleAnalyse::MOTS_CLES)
        TCommunicationWebtools().OuvrirKeywordSuggest({});
    else if (entree == MenuNouvelleAnalyse::BENCHMARK)
        TCommunicationWebtools().OuvrirBenchmark({});
    else
        emit nouvelleAnalyse(genres[entree]);
}

void TFrameProjetProfil::resizeEvent(QResizeEvent *)
{
    m_menu->Fermer();
    PanelCreaAnalyse->hide();
    m_titre->setGeometry(0, 0, width(), TITRE);
    STRResumListeProfils->setGeometry(MARGE, TITRE + MARGE, width() - 2 * MARGE, height() - TITRE - MARGE);
}
