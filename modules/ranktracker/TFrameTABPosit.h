#pragma once

#include "modules/ranktracker/PartieVue.h"
#include "moduleshell/EcranModule.h"
#include "results/positions/RapportPositions.h"

class PanneauAttente;
class TFrameAttendre;
class TGestionnairePositionnementZone;
class TZeltoBandeauMessage;
class TZeltoHint;
class TthreadScore;
class VuePositions;

// The result screen of rank tracking: one report in several views. It is built once; a report only fills it.
class TFrameTABPosit : public EcranModule
{
    Q_OBJECT
public:
    explicit TFrameTABPosit(ServicesModule &services, QWidget *parent = nullptr);
    ~TFrameTABPosit() override;

    QStringList onglets(bool complet) const override;
    // The same report again keeps filters, sorting and scroll position. Of loads that overlap only the newest counts,
    // and only that one ends with charge().
    void charger(const IdsRapport &rapport, bool complet) override;
    bool afficherVue(int vue) override;
    void progression(int pourcent) override;
    void parametreModifie(int genre, int id) override;
    bool occupe() const override;

    // --- For the views
    // Jobs keep it: the window may open another one meanwhile.
    std::shared_ptr<SourceRequetes> base() const { return services.base; }
    void ouvrirGroupes(ServicesModule::Groupes groupes) { services.OuvrirGroupes(groupes); }
    RapportPositions::Ptr rapport() const { return m_rapport; } // none before the first load
    TGestionnairePositionnementZone &zone() const { return *m_zone; }
    // A panel of the content zone, and its place there.
    TUnPanelContenu *ajouterContenu(int &place);
    // A help banner; a setting of the suite keeps them all away.
    TZeltoBandeauMessage *creerBandeau(const QString &html);
    TthreadScore &scores() const { return *m_scores; }
    TZeltoHint &bulle() const { return *m_bulle; }
    QString erreurLecture() const { return m_erreurLecture; } // why there is none
    // In place of a view that isn't ready, with what went wrong.
    void montrerAttente(const QString &erreur);
    // Covers the screen when something that the user asked for takes its time.
    void couvrir(const QString &titre);
    void decouvrir();
    void alerter(const QString &erreur);

    const QList<VuePositions *> &vues() const { return m_vues; }
    int nombreLectures() const { return m_lectures; } // reports read, for the tests

private:
    void lireRapport(const IdsRapport &ids, bool complet, bool signaler);
    void poserRapport(const RapportPositions::Ptr &rapport, bool garder);
    void finLecture(const QString &erreur, bool signaler);
    void lancerCalculs();
    void appliquerChangements();
    template<class Action>
    void pourChaquePartie(Action action) const;

    TGestionnairePositionnementZone *m_zone;
    TthreadScore *m_scores;
    TZeltoHint *m_bulle;
    PanneauAttente *m_panneauAttente;
    QPointer<TFrameAttendre> m_attente;
    QTimer m_couverture, m_relecture, m_repriseChangements;
    QString m_titreAttente, m_erreurLecture;

    RapportPositions::Ptr m_rapport;
    QList<VuePositions *> m_vues;
    int m_contenus = 0;
    QList<TZeltoBandeauMessage *> m_bandeaux;
    VuePositions *m_vue = nullptr;
    int m_tour = 0; // counts the loads: an older one that ends later is dropped
    int m_lectures = 0;
    bool m_enLecture = false;

    // Changes made elsewhere that the loaded report doesn't know yet.
    enum { Ponderations = 4 }; // beside those of PartieVue
    int m_changements = 0;
    bool m_changementsEnCours = false;
};
