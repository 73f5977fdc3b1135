#pragma once

#include "displaykit/DernierTravail.h"
#include "displaykit/tables/TableauResultats.h"
#include "projects/ProjetsProfils.h"
#include "projects/TGestionProjets.h"

#include <QWidget>

struct Atelier;
class MenuNouvelleAnalyse;
class TGestionActionTab;
class TZeltoBandeauMessage;
class TZeltoButton;
class TZeltoTitreGraphique;

// The analyses of the open project. It shows what the main window has read, and asks it for all that is done with them.
class TFrameProjetProfil : public QWidget
{
    Q_OBJECT
public:
    // `page` is large enough to hold the menus, and lays out the message.
    TFrameProjetProfil(const Atelier &atelier, QWidget *page, QWidget *parent = nullptr);

    void Initialiser(const TUnProjet &projet);
    void SetProfils(const QList<TProjetProfil> &profils);
    // -1: it doesn't run any more.
    void MettreAJourProgression(int idProfil, int progression);
    int HauteurNecessaire() const;

    TZeltoButton *BouttonPanelProfilsNOUVEAU;
    TZeltoBandeauMessage *message_sources; // backlinks without any source

signals:
    void actionDemandee(int idProfil, int action); // ActionProfil
    void nouvelleAnalyse(Genre genre);
    void sourcesExternes(); // their page of the options is asked for
    void hauteurChangee();

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    enum Menu { CONSULTER, EXECUTER, PARAMETRER, PLANIFIER, SUPPRIMER_RELEVE = 5, SUPPRIMER };
    void RemplirGrille();
    void chercherSources();
    void montrerSansSource(const QStringList &analyses);
    void action(int code, int ligne);
    void creer(int entree);
    bool refuser(bool permisArchive, bool permisExemple);

    const Atelier &m_atelier;
    QWidget *m_page;
    TZeltoTitreGraphique *m_titre;
    TableauResultats m_tableau{nullptr, TableauSimple, false};
    TGestionActionTab *m_menu;
    MenuNouvelleAnalyse *PanelCreaAnalyse;
    TUnProjet m_projet;
    QList<TProjetProfil> m_profils; // by row
    DernierTravail m_sources;
};
