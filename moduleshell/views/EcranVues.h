#pragma once

#include "moduleshell/EcranModule.h"
#include "moduleshell/views/PartieVue.h"
#include "moduleshell/views/VueModule.h"

#include <QPointer>

class PanneauAttente;
class PanneauProgression;
class TFrameAttendre;
class TGestionnairePositionnementZone;
class TZeltoBandeauMessage;
class TZeltoHint;

// The screen of a module: one report in several views. It is built once; a report only fills it. A module derives from
// `EcranDe`, below.
//
// The loaded report never changes: jobs hold it and read it on any thread, and a change makes a new one.
class EcranVues : public EcranModule
{
    Q_OBJECT
public:
    using Donnees = PartieVue::Donnees;
    ~EcranVues() override;

    QStringList onglets(bool complet) const override;
    // The same report again keeps filters, sorting and scroll position. Of loads that overlap only the newest counts,
    // and only that one ends with charge(). An unfinished report that no view offers to show isn't read.
    void charger(const IdsRapport &ids, bool complet) override;
    bool afficherVue(int onglet) override;
    void progression(int pourcent) override;
    void etape(const QString &etape) override;
    void parametreModifie(int genre, int id) override;
    void autresRapportsSupprimes() override; // they were offered for comparison
    void masquerAide(bool masquer) override;
    bool occupe() const override;

    // --- For the views
    using EcranModule::services;
    // Jobs keep it: the window may open another one meanwhile.
    std::shared_ptr<SourceRequetes> base() const { return services.base; }
    const IdsRapport &ids() const { return m_ids; } // of what is shown
    bool complet() const { return m_complet; }
    TGestionnairePositionnementZone &zone() const { return *m_zone; }
    TZeltoHint &bulle() const { return *m_bulle; }
    // A help banner; a setting of the suite keeps them all away.
    TZeltoBandeauMessage *creerBandeau(const QString &html);
    // Says that data couldn't be read, and has the window look whether the report is still there.
    void alerter(const QString &erreur);
    // The report is replaced by one that knows them, and the parts that depend on them follow.
    void signalerChangements(Changements changements);

    const QList<VueModule *> &vues() const { return m_vues; }
    VueModule *vueMontree() const { return m_vue; }
    int nombreLectures() const { return m_lectures; } // reports read, for the tests

protected:
    using Lire = std::function<Donnees(SourceRequetes &, const IdsRapport &, bool complet)>;
    using Modifier = std::function<Donnees(SourceRequetes &, const Donnees &, Changements)>;

    // `nom` is the title of its messages.
    EcranVues(ServicesModule &services, const QString &nom, Lire lire, Modifier modifier, QWidget *parent);

    // In the order of their tabs; each is built from `ecran`, the screen in its own type.
    template<class... Vues, class Ecran>
    void ajouterVues(Ecran &ecran)
    {
        (ajouterVue(new Vues(ecran)), ...);
    }
    void ajouterVue(VueModule *vue);
    // Stands for a report that is being collected.
    void setPanneauProgression(PanneauProgression *panneau);
    // For data that is no report: what stands there until there is some, and what stands above all views.
    void setPanneauVide(QWidget *panneau);
    void ajouterAuDessus(QWidget *panneau);

    const Donnees &donnees() const { return m_rapport; }
    // Data that no load brings; none takes it away. Filters and the chosen tab stay where they can.
    void remplacerDonnees(Donnees donnees);
    // Reads the shown report again, without a word to the window. False while a load is under way.
    bool relire();
    // Shows the part on screen again, since what it waited for has come or failed.
    void remontrer();
    QList<PartieVue *> parties() const;

    // The screen holds a new report; its parts are filled next.
    virtual void rapportPose(bool /*garder*/) {}
    // The first view is on screen.
    virtual void rapportMontre() {}
    // The report knows them; its parts hear of them next.
    virtual void changementsAppliques(Changements) {}

private:
    friend class PartieVue;
    friend class VueModule;
    TUnPanelContenu *ajouterContenu(int &place);
    QString erreurLecture() const { return m_erreurLecture; } // why there is no report
    void montrerAttente(const QString &erreur);               // in place of a part that isn't ready
    void montrerHaut(bool visible);
    void couvrir(); // when something that the user asked for takes its time
    void decouvrir();

    QList<VueModule *> vuesOffertes(bool complet) const;
    void changerVue(VueModule *vue);
    void montrerSansRapport(int contenu);
    void lireRapport(const IdsRapport &ids, bool complet, bool signaler);
    void poserRapport(Donnees rapport, bool garder);
    void finLecture(const QString &erreur, bool signaler);
    void preparerParties();
    void appliquerChangements();

    const QString m_nom;
    const Lire m_lire;
    const Modifier m_modifier;
    TGestionnairePositionnementZone *m_zone;
    QWidget *m_haut;
    TZeltoHint *m_bulle;
    PanneauAttente *m_panneauAttente;
    PanneauProgression *m_progression = nullptr;
    int m_contenus = 0, m_placeAttente = -1, m_placeProgression = -1, m_placeVide = -1;
    QList<TZeltoBandeauMessage *> m_bandeaux;
    bool m_sansBandeaux = false;
    QPointer<TFrameAttendre> m_attente;
    QTimer m_repriseChangements;
    QList<VueModule *> m_vues;
    VueModule *m_vue = nullptr;

    Donnees m_rapport;
    IdsRapport m_ids;
    bool m_complet = true;
    QString m_erreurLecture;
    DernierTravail m_lecture;
    int m_lectures = 0;
    Changements m_changements; // that the loaded report doesn't know yet
    bool m_changementsEnCours = false;
};

// The screen of a module that shows a `Rapport`.
template<class Rapport>
class EcranDe : public EcranVues
{
public:
    using Ptr = std::shared_ptr<const Rapport>;
    Ptr rapport() const { return std::static_pointer_cast<const Rapport>(donnees()); } // none before the first load

protected:
    // Both run on a worker and throw what goes wrong. Without `lire` the data comes by `remplacer`; without `modifier`
    // weights and groups are of no concern.
    using Lecture = Ptr (*)(SourceRequetes &base, const IdsRapport &ids, bool complet);
    using Modification = Ptr (*)(SourceRequetes &base, const Ptr &rapport, Changements changements);

    EcranDe(ServicesModule &services, const QString &nom, Lecture lire, Modification modifier = nullptr,
            QWidget *parent = nullptr)
        : EcranVues(services, nom, lire, sansType(modifier), parent)
    {
    }
    void remplacer(Ptr rapport) { remplacerDonnees(std::move(rapport)); }

private:
    static Modifier sansType(Modification modifier)
    {
        if (!modifier)
            return {};
        return [modifier](SourceRequetes &base, const Donnees &rapport, Changements changements) {
            return modifier(base, std::static_pointer_cast<const Rapport>(rapport), changements);
        };
    }
};
