#pragma once

#include "results/positions/RapportPositions.h"

#include <QPointer>
#include <QTimer>

class GroupeRadio;
class QCheckBox;
class QSpinBox;
class TFrameTABPosit;
class TUnFiltre;
class TUnPanelContenu;
class TUnPanelFiltre;
class TZeltoComboBox;

// One part of a view: what fills the content zone at a time, with its filters and the job that works its data out.
//
// The job starts after a load, when a filter asks for other data, and when something it depends on has changed, but
// then only once the part is looked at. While there is nothing to show yet the wait panel stands in its place, with
// the error if there was one. A filter whose data can't be read goes back to what is shown.
class PartieVue : public QObject
{
    Q_OBJECT
public:
    enum Changement { GroupesMC = 1, GroupesURL = 2 };
    using Affichage = std::function<void()>; // on the main thread
    using Calcul = std::function<Affichage(SourceRequetes &base, const RapportPositions::Ptr &rapport)>;

    explicit PartieVue(TFrameTABPosit &ecran);
    ~PartieVue() override;

    // Fills the filters from the loaded report. With `garder` the user's choices stay as far as they still exist.
    virtual void remplirFiltres(bool garder) = 0;
    // Reads the filters and gives the work. With `garder` false they don't count: another report is being loaded.
    virtual Calcul calcul(bool garder) = 0;
    virtual bool dependDe(Changement changement) const = 0;
    // Needs the visibility scores of all reports.
    virtual bool utiliseScores() const { return false; }
    // What it takes to show a change; a part that holds all it needs does without a job.
    virtual void rafraichir() { lancer(); }

    virtual QString sousTitre() const { return m_sousTitre; }
    bool occupee() const { return m_enCours; }
    bool prete() const { return m_prete; }
    int demandes() const { return m_tour; } // changes with every request

    // --- For the screen
    void montrer();
    void cacher() { m_montree = false; }
    void oublier();        // another report: nothing is ready
    void signalerCharge(); // the load has filled it already
    void marquer();        // out of date
    void completer();      // works without being shown, when it has to
    void lancer() { lancer(false); }

signals:
    void sousTitreChange();

protected:
    struct Choix
    {
        QString libelle;
        int valeur;
        bool titre = false; // a heading
    };

    // --- For the filters. A neutral list puts its filter in force when another item than the first is chosen.
    TUnFiltre *ajouterListe(const QString &titre, TZeltoComboBox *liste, bool neutre, std::function<void()> surChoix);
    void suivre(TUnFiltre *filtre, GroupeRadio *radio);
    void remplirListe(TZeltoComboBox *liste, const QList<Choix> &choix, bool garder, int defaut = 0);
    static void choisirValeur(TZeltoComboBox *liste, int valeur, int defaut = 0);
    void montrerFiltre(TUnFiltre *filtre, bool visible) const;
    TUnPanelFiltre *panelFiltre() const;

    // The user has changed what the job works with.
    void changerFiltre() { lancer(true); }
    // The filters are back to what is shown.
    virtual void filtresRestaures() {}
    void memoriserChoix();

    void setSousTitre(const QString &html);
    // The number beside the title of the filter column; -1 for none.
    void setNombre(int nombre);
    // Called each time the part comes into view, after its content.
    virtual void surAffichage() {}

    TFrameTABPosit &ecran() const { return m_ecran; }
    const RapportPositions &rapport() const;

    // What fills the content zone while the part is shown.
    TUnPanelContenu *ajouterContenu();
    // Two parts may share it.
    void partagerContenu(const PartieVue &autre) { m_contenu = autre.m_contenu; }

private:
    struct Suivi
    {
        TUnFiltre *filtre;
        TZeltoComboBox *liste = nullptr;
        GroupeRadio *radio = nullptr;
        bool neutre = false;
        int choix = 0; // what is shown: a value of the list or an index of the group
    };

    static bool contient(const TZeltoComboBox &liste, const QList<Choix> &choix);
    void lancer(bool parUtilisateur);
    void terminer(const QString &erreur, bool parUtilisateur);
    void decouvrir();
    void afficher();
    void restaurerChoix();

    TFrameTABPosit &m_ecran;
    const int m_filtre; // places of its filter panel and of its content
    int m_contenu = -1;
    QList<Suivi> m_suivis;
    QTimer m_rappel;
    QString m_sousTitre;
    int m_nombre = -1;
    int m_tour = 0; // counts the requests: only the newest one's result is shown
    bool m_montree = false, m_prete = false, m_enCours = false, m_perimee = false;
    bool m_couvre = false; // the user waits for the job
};
