#pragma once

#include "displaykit/DernierTravail.h"
#include "projects/ProjetsProfils.h"
#include "projects/TGestionProjets.h"

#include <QStackedWidget>

struct Atelier;
class ConsultationAnalyse;
class PanelProjet;
class QSessionManager;
class TFramePageAcProjets;
class TGestionBarreTitre;
class TTabOnglet;

// The workbench's main window: its title bar, and under it either the home page or the open project.
//
// What can be done stands in actionsMenu.cpp, for the menu and the buttons of the tab strip, and in actionsProfil.cpp,
// for what concerns one analysis.
class TFormProjet : public QWidget
{
    Q_OBJECT
public:
    explicit TFormProjet(Atelier &atelier);

    // Reads the project's analyses, then shows it; `suite` follows once it is shown.
    void OuvrirProjet(const TUnProjet &projet, std::function<void()> suite = {});
    void OuvrirProjetEtAnalyse(int idProjet, int idProfil);
    // The project wizard; then the new project, if it is to be opened.
    void CreerProjet();
    void FermerProjet();
    void ExecuterAction(int idProjet, int idProfil, int action); // ActionProfil
    void ActionMenu(int action);
    // The options dialog on that page (pagesOptions.h); returns when it is closed.
    void OuvrirOptions(int page);

    // What is seen under the tab strip. A module's own window lies over the last one.
    enum Contenu { TABLEAU_DE_BORD, CHARGEMENT, MODULE };
    void MontrerContenu(Contenu contenu);

    // The open project; its id is -1 while the home page is shown.
    const TUnProjet &projet() const { return m_projet; }
    const QList<TProjetProfil> &profils() const { return m_profils; }
    void RechargerProfils();
    void ChangerProgression(int idProfil, int progression); // -1: it doesn't run
    // The analysis of the chosen tab, -1 for the dashboard.
    int profilCourant() const;

    Atelier &atelier;
    TGestionBarreTitre *barre;
    TFramePageAcProjets *FramePageAcProjets1;
    TTabOnglet *TabOnglet;
    QWidget *PanelContenu; // the open project: all below the title bar
    PanelProjet *tableauDeBord;
    ConsultationAnalyse *analyses;

protected:
    void changeEvent(QEvent *evenement) override;
    void closeEvent(QCloseEvent *) override;
    void resizeEvent(QResizeEvent *) override;

private:
    void donnerTouches(QWidget *page);
    bool aEnregistrer() const;
    bool permettreFin();
    void quitter();
    void finirSession(QSessionManager &session);
    void ouvrirDepuisListe(const TUnProjet &projet, bool doubleClic);
    void accueillir();
    void verifierComptesGoogle();
    void suivreServeur();
    void montrerTaches();
    void copierImage();

    QStackedWidget *m_pages, *m_contenu;
    QWidget *img_Contour_Bas_Droite;
    TUnProjet m_projet;
    QList<TProjetProfil> m_profils;
    DernierTravail m_ouverture, m_relecture; // of a project, and of its analyses
    bool m_question = false;                 // the one before the end is open
};
