#pragma once

#include "projects/Analyse.h"
#include "projects/TGestionVJX.h"
#include "projects/TGestionnaireMotCleAnalyse.h"
#include "projects/moteurs.h"

#include <QWidget>

class BoutonImage;
class GrilleMoteurs;
class ListesMoteurs;
class PanneauGeoloc;
class PanneauMotsCles;
class PanneauVJX;
class QLabel;
class TZeltoComboBox;

// What the engines of an analysis are chosen from. Read in a job, before the frame shows.
struct OffreMoteurs
{
    OffreMoteurs(SourceRequetes &base, Genre genre)
        : bibliotheque(ChargerBibliothequeOR(base, genre)), listes(ListesOR_Charger(base))
    {
    }
    OffreMoteurs() = default;

    QList<TOutilDispo> bibliotheque;
    QList<ListeMoteurs> listes;
};

// The keywords and the search engines of an analysis, the place from which Google is asked, and the query credits
// that one run needs.
class TFrameORMCVJX : public QWidget
{
    Q_OBJECT
public:
    TFrameORMCVJX(std::shared_ptr<SourceRequetes> base, TGestionVJX &vjx, QWidget *parent = nullptr);

    void Charger(const OffreMoteurs &offre);
    // Keywords, engines and place of an analysis.
    void Afficher(const Analyse &analyse);
    // The same as the controls show them. Repeated keywords go, also from the box; capitals stay. Whether the
    // analysis uses credits is the host's to say.
    void Lire(Analyse &analyse);

    enum Verdict { Correct = 0, AucunMoteur = 3, LieuAbsent = 7 };
    Verdict VerifierSaisie() const;
    bool ContientMotCle() const;
    int NbMotsCles() const;
    QList<TMotCleAnalyse> LireMotsCles();
    // Suggested keywords take the place of what was typed.
    void proposerMotsCles(const QStringList &motsCles);
    void prendreFocus();

    // The library, and of it the selected engines.
    const QList<TOutilDispo> &bibliotheque() const { return m_bibliotheque; }
    QList<TOutilDispo> moteursSelectionnes() const;
    // Google answers for credits alone. Without a service yet, its analyses go on by themselves once there is one.
    bool attendVJX() const;
    void SelectionnerOR(int id);
    void SelectionnerPremiereListe();
    void ProposerEnregistrementListe();
    QString LieuGeoloc() const;
    void figerLieu(); // it is shown and stays, whatever else changes

    // Query credits. The wizard (modeCreation) makes two analyses at once, each with a box of its own.
    void InitialiserVJX(bool modeCreation);
    void ReinitialiserVJX(bool vjxActif);
    void AfficherInfoVJX(bool rangTracker, bool concurrence);
    int NbVJXNecessaires() const;
    bool vjxPERF() const;
    bool vjxCONC() const;
    void SetVJX(Genre genre, bool avecVJX); // of the wizard

    void montrerSuggestions(bool montrer);

signals:
    void SurChangement();     // keywords, engines or place
    void ouvrirSuggestions(); // the page with more keywords for the main site
    void ouvrirOffre();       // what the web tools offer

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    QWidget *creerSelection();
    QWidget *creerBibliotheque();
    QWidget *creerTransfert();
    void remplirFiltres();
    void selectionner(const QList<int> &ids, bool selectionnes);
    void oublierLieu();
    void RafraichirGrillesOR();
    void montrerBibliotheque(bool montrer);
    void Positionner();

    const TGestionVJX &m_vjx;
    QList<TOutilDispo> m_bibliotheque;

    PanneauMotsCles *pn_mc;
    QLabel *lb_nbOR;
    ListesMoteurs *m_listes;
    GrilleMoteurs *AdvlistORSELECT, *AdvlistOR;
    PanneauGeoloc *pn_choix_geoloc_vjx;
    TZeltoComboBox *BoxNATIO2, *Boxlangue2;
    BoutonImage *ButtonSelectALLOR, *ButtonSelectOR, *ButtonUnSelectOR, *ButtonUnSelectALLOR;
    QWidget *pn_outilSelec, *pn_outilDispo, *pn_btTransfert;
    QLabel *pn_vjx_infoX;
    PanneauVJX *pn_vjx;
};
