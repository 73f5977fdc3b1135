#pragma once

#include "projects/ProjetsProfils.h"
#include "projects/TGestionProjets.h"

#include <QWidget>

struct Atelier;
class Grille;
class MenuNouvelleAnalyse;
class TGestionActionTab;
class TGestionnaireTableau;
class TZeltoButton;
class TZeltoTitreGraphique;

// The analyses of the open project. It shows what the main window has read, and asks it for all that is done with them.
class TFrameProjetProfil : public QWidget
{
    Q_OBJECT
public:
    // `page` is large enough to hold the menus.
    TFrameProjetProfil(const Atelier &atelier, QWidget *page, QWidget *parent = nullptr);

    void Initialiser(const TUnProjet &projet);
    void SetProfils(const QList<TProjetProfil> &profils);
    // -1: it doesn't run any more.
    void MettreAJourProgression(int idProfil, int progression);
    int HauteurNecessaire() const;

    TZeltoButton *BouttonPanelProfilsNOUVEAU;

signals:
    void actionDemandee(int idProfil, int action); // ActionProfil
    void nouvelleAnalyse(Genre genre);
    void hauteurChangee();

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    enum Menu { CONSULTER, EXECUTER, PARAMETRER, PLANIFIER, SUPPRIMER_RELEVE = 5, SUPPRIMER };
    void RemplirGrille();
    void remplirLigne(int ligne, const TProjetProfil &profil);
    void cliquer(int colonne, int ligne);
    void action(int code, int ligne);
    void creer(int entree);
    int idProfil(int ligne) const;
    bool refuser(bool permisArchive, bool permisExemple);

    QWidget *m_page;
    TZeltoTitreGraphique *m_titre;
    Grille *STRResumListeProfils;
    TGestionnaireTableau *m_tableau;
    TGestionActionTab *m_menu;
    MenuNouvelleAnalyse *PanelCreaAnalyse;
    TUnProjet m_projet;
    QList<TProjetProfil> m_profils;
};
