#include "workbench/analyses/TFrameProjetProfil.h"

#include "charts/TGraphique.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoTitreGraphique.h"
#include "displaykit/Tpopupmessage.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesTableauDeBord.h"
#include "workbench/Atelier.h"
#include "workbench/TGestionActionTab.h"
#include "workbench/analyses/MenuNouvelleAnalyse.h"
#include "workbench/analyses/sourcesDeLiens.h"
#include "workbench/project/actionsProfil.h"
#include "workbench/setup/TCommunicationWebtools.h"

#include <QResizeEvent>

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
      message_sources(new TZeltoBandeauMessage(page)), m_atelier(atelier), m_page(page),
      m_titre(new TZeltoTitreGraphique(TextesTableauDeBord::titre(), ttg_gris, this)),
      m_menu(new TGestionActionTab(m_tableau.grille, page)), PanelCreaAnalyse(new MenuNouvelleAnalyse(page))
{
    m_titre->lower();
    BouttonPanelProfilsNOUVEAU->SetTransparent(true);
    BouttonPanelProfilsNOUVEAU->SetAutoSize(true);
    BouttonPanelProfilsNOUVEAU->move(m_titre->GetLargeur() + 15, (TITRE - BouttonPanelProfilsNOUVEAU->height()) / 2);
    connect(BouttonPanelProfilsNOUVEAU, &TZeltoButton::clicked, this, [this] {
        const QRect place = BouttonPanelProfilsNOUVEAU->rect();
        PanelCreaAnalyse->Ouvrir({BouttonPanelProfilsNOUVEAU->mapTo(m_page, QPoint()), place.size()});
    });
    PanelCreaAnalyse->montrerWebtools(TCommunicationWebtools().avecPages());
    connect(PanelCreaAnalyse, &MenuNouvelleAnalyse::choisie, this, &TFrameProjetProfil::creer);

    message_sources->Setmasquer(true);
    connect(message_sources, &TZeltoBandeauMessage::onAnchorClick, this, &TFrameProjetProfil::sourcesExternes);

    Grille *grille = m_tableau.grille;
    grille->setParent(this);
    grille->setFrameShape(QFrame::NoFrame);
    grille->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grille->setHauteurDefaut(LIGNE);
    connect(grille, &Grille::doubleClic, this, [this](int colonne, int ligne) {
        // Where a click acts, the double click is that one.
        const int i = m_tableau.ligne(ligne);
        if (i >= 0 && !m_tableau.colonnes()[colonne].clicBouton && !m_tableau.gestionnaire->GetSurTexteLien())
            emit actionDemandee(m_profils[i].id, ACTION_OUVRIR);
    });

    m_menu->Ajouter(CONSULTER, TexteActionsAnalyse::consulter(), ii_icone_ouvrirProjet);
    m_menu->Ajouter(EXECUTER, TexteActionsAnalyse::executer(), ii_icone_logoZeltoFlesh);
    m_menu->Ajouter(PARAMETRER, TexteActionsAnalyse::parametrer(), ii_icone_outils);
    m_menu->Ajouter(PLANIFIER, TexteActionsAnalyse::planifier(), ii_icone_calendrier);
    m_menu->Ajouter(SUPPRIMER_RELEVE, TexteActionsAnalyse::supprimerReleve(), ii_icone_suppr_analyse);
    m_menu->Ajouter(SUPPRIMER, TexteActionsAnalyse::supprimer(), ii_icone_moins);
    connect(m_menu, &TGestionActionTab::choisie, this,
            [this](int code, int ligne) { action(code, m_tableau.ligne(ligne)); });
}

void TFrameProjetProfil::Initialiser(const TUnProjet &projet)
{
    m_projet = projet;
    PanelCreaAnalyse->hide();
    SetProfils({});
    m_tableau.grille->setCelluleCourante(-1, -1); // the keys begin at the top, too
}

void TFrameProjetProfil::SetProfils(const QList<TProjetProfil> &profils)
{
    // The list also comes by itself: a menu that the user has just opened stays, as long as it is the same analysis'.
    const auto sousLeMenu = [this] { return m_profils.value(m_tableau.ligne(m_menu->ligne())).id; };
    const int ouverte = sousLeMenu();
    m_profils = profils;
    RemplirGrille();
    if (sousLeMenu() != ouverte)
        m_menu->Fermer();
    chercherSources();
}

// A failure shows when the list itself is read.
void TFrameProjetProfil::chercherSources()
{
    // No project, one where nothing runs, or one that is being opened: the former one's message goes.
    if (m_projet.id <= 0 || m_projet.etat != PROJET_ACTIF || m_profils.isEmpty()) {
        m_sources.couper();
        montrerSansSource({});
        return;
    }
    m_sources.lancer<QStringList>([base = m_atelier.base, id = m_projet.id,
                                   profils = m_profils] { return analysesSansSource(*base, id, profils); },
                                  [this](const QStringList &analyses) { montrerSansSource(analyses); });
}

void TFrameProjetProfil::montrerSansSource(const QStringList &analyses)
{
    const QString texte = analyses.isEmpty()
                              ? QString()
                              : remplirHTML(TextesTableauDeBord::sansSource(), {{"ANALYSE", analyses.join(", ")}});
    if (texte == message_sources->Text()) // the user may have closed it
        return;
    message_sources->SetText(texte);
    message_sources->Setmasquer(texte.isEmpty());
}

int TFrameProjetProfil::HauteurNecessaire() const
{
    return m_tableau.grille->hauteurTotale() + 2 * TITRE + 20;
}

static Cellule celluleDerniere(const TProjetProfil &profil)
{
    return CustomCellDraw(profil.dernier.isValid() ? QString::number(jourGraphique(profil.dernier), 'f', 6)
                                                   : TexteListeProjets::aucun(),
                          CelluleDateRelative);
}

static Cellule celluleProchaine(const TProjetProfil &profil)
{
    if (profil.progression >= 0)
        return CustomCellDraw(QString::number(profil.progression), CelluleProgression, codeModule(profil.genre));
    return profil.prochain.isValid() ? CustomCellDraw(profil.prochain.toString("dd/MM/yyyy"), CelluleDateRelative)
                                     : CustomCellDraw({}, CellulePlanifier);
}

void TFrameProjetProfil::RemplirGrille()
{
    const int avant = HauteurNecessaire();
    const auto profil = [this](int i) { return m_profils.value(i); }; // with its progress, which comes by itself
    const auto nom = [=, this](int i) {
        const bool avecLogo = m_atelier.vjx.actif && profil(i).vjxactif;
        return CustomCellDraw(profil(i).nom, avecLogo ? CelluleLigneActionsLogo : CelluleLigneActions);
    };
    const auto nombre = [=](int i) {
        return celluleNombre(profil(i).genre == Genre::ANS ? std::min(profil(i).nbr, 1) : profil(i).nbr);
    };
    const auto planifier = [this](int i) { action(PLANIFIER, i); };
    m_tableau.remplir({{.titre = TextesTableauDeBord::colonneNom(),
                        .cellule = nom,
                        .largeur = ColonneTableau::Reste,
                        .clic = [this](int i) { m_menu->Basculer(0, m_tableau.ligneDeGrille(i)); },
                        .signe = ColonneTableau::Fond,
                        .clicTexte =
                            [=, this](int i) {
                                m_menu->Fermer();
                                emit actionDemandee(profil(i).id, ACTION_OUVRIR);
                            }},
                       {.titre = TextesTableauDeBord::colonneGenre(),
                        .cellule = [=](int i) { return CustomCellDraw(nomGenre(profil(i).genre), CelluleModule); },
                        .largeur = 150},
                       {.titre = TextesTableauDeBord::colonneNombre(), .cellule = nombre, .largeur = 50},
                       {.titre = TextesTableauDeBord::colonneDerniere(),
                        .cellule = [=](int i) { return celluleDerniere(profil(i)); },
                        .largeur = 150},
                       {.titre = TextesTableauDeBord::colonneProchaine(),
                        .cellule = [=](int i) { return celluleProchaine(profil(i)); },
                        .largeur = 170,
                        .clic = planifier,
                        .clicBouton = planifier}},
                      m_profils.size());
    if (HauteurNecessaire() != avant)
        emit hauteurChangee();
}

void TFrameProjetProfil::MettreAJourProgression(int idProfil, int progression)
{
    for (TProjetProfil &profil : m_profils)
        if (profil.id == idProfil)
            profil.progression = progression;
    m_tableau.grille->repeindre();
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
    if (ligne < 0 || refuser(code == CONSULTER, code == CONSULTER || code == PARAMETRER || code == PLANIFIER))
        return;
    static const QHash<int, int> actions{{CONSULTER, ACTION_OUVRIR},
                                         {EXECUTER, ACTION_EXECUTER},
                                         {PARAMETRER, ACTION_PARAMETRER},
                                         {PLANIFIER, ACTION_PLANIFIER},
                                         {SUPPRIMER_RELEVE, ACTION_SUPPRIMER_RELEVES},
                                         {SUPPRIMER, ACTION_SUPPRIMER}};
    if (code == EXECUTER && m_profils[ligne].genre == Genre::NOT && !message_sources->Text().isEmpty())
        message_sources->Setmasquer(false); // it tells why no report comes; the user may have closed it
    emit actionDemandee(m_profils[ligne].id, actions[code]);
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

void TFrameProjetProfil::resizeEvent(QResizeEvent *evenement)
{
    if (evenement->oldSize().width() != width()) { // else rows or a message came by themselves
        m_menu->Fermer();
        PanelCreaAnalyse->hide();
    }
    m_titre->setGeometry(0, 0, width(), TITRE);
    m_tableau.grille->setGeometry(MARGE, TITRE + MARGE, width() - 2 * MARGE, height() - TITRE - MARGE);
}
