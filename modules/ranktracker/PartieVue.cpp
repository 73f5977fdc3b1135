/*
 * Runs one part of the rank tracker's screen, from its filters through its background job to its
 * display. `montrer` waits for the report, then for the scores if they are used, then for the
 * part's own result, and calls `lancer` when that is absent. The job ends in `terminer`, which
 * shows the result or deals with the error. `m_prete`, `m_perimee` and `m_enCours` hold the state
 * between these steps, and `m_tour` numbers the jobs so that the end of an old one is ignored.
 */
#include "modules/ranktracker/PartieVue.h"

#include "controls/GroupeRadio.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/TthreadScore.h"
#include "resources/texts/screens/TextesPositions.h"
#include "runtime/text/Textes.h"

#include <QLabel>

#include <utility>

static int ajouterPanelFiltre(TGestionZoneFiltre &zone)
{
    // The new panel is the last one, so its index is the count less one; `panelFiltre` finds it
    // again by that index.
    zone.AjouterPanel(new QWidget);
    return zone.nombre() - 1;
}

PartieVue::PartieVue(TFrameTABPosit &ecran) : m_ecran(ecran), m_filtre(ajouterPanelFiltre(*ecran.zone().zoneFiltre()))
{
    m_rappel.setSingleShot(true);
    m_rappel.setInterval(500);
    connect(&m_rappel, &QTimer::timeout, this, [this] {
        // Checked when the delay is over, since the part may have been hidden or its result
        // dropped in the meantime.
        if (m_montree && m_perimee && m_prete)
            montrer();
    });
}

PartieVue::~PartieVue() = default;

const RapportPositions &PartieVue::rapport() const
{
    return *m_ecran.rapport();
}

TUnPanelContenu *PartieVue::ajouterContenu()
{
    return m_ecran.ajouterContenu(m_contenu);
}

TUnPanelFiltre *PartieVue::panelFiltre() const
{
    return m_ecran.zone().zoneFiltre()->panelFiltre(m_filtre);
}

// --- Showing

void PartieVue::montrer()
{
    // Set even if there is nothing to show yet: `terminer` looks at it to decide whether a
    // finished job may take the screen.
    m_montree = true;
    if (!m_ecran.rapport())
        return m_ecran.montrerAttente(m_ecran.erreurLecture());
    if (utiliseScores() && !m_ecran.scores().prets()) {
        m_ecran.scores().demander();
        return m_ecran.montrerAttente(m_ecran.scores().erreur());
    }
    if (!m_prete) {
        if (!m_enCours)
            lancer();
        return m_ecran.montrerAttente({});
    }
    afficher();
    // An out-of-date result is shown first and refreshed afterwards, unless a job is already on
    // its way.
    if (m_perimee && !m_enCours)
        rafraichir();
}

void PartieVue::afficher()
{
    m_ecran.zone().afficherVue(m_contenu, 0);
    m_ecran.zone().afficherFiltre(m_filtre);
    m_ecran.zone().setTitreFiltre(TextesPositions::filtrer(), m_nombre, -1);
    surAffichage();
}

void PartieVue::setSousTitre(const QString &html)
{
    m_sousTitre = html;
    emit sousTitreChange();
}

void PartieVue::setNombre(int nombre)
{
    m_nombre = nombre;
    // The title belongs to the part on screen. A hidden one keeps its number until `afficher`.
    if (m_montree && m_prete)
        m_ecran.zone().setTitreFiltre(TextesPositions::filtrer(), nombre, -1);
}

// --- Data

void PartieVue::oublier()
{
    // A new number makes a running job out of date, so its end no longer reaches `terminer`. Only
    // thus can `m_enCours` be cleared while it may still run.
    ++m_tour;
    m_enCours = m_prete = m_perimee = false;
    decouvrir();
}

void PartieVue::decouvrir()
{
    // The flag is cleared as it is read, so a second call does not uncover again.
    if (std::exchange(m_couvre, false))
        m_ecran.decouvrir();
}

void PartieVue::signalerCharge()
{
    // For data that is there without a job. `oublier` also clears `m_prete`, so it has to come
    // first.
    oublier();
    m_prete = true;
    memoriserChoix();
}

void PartieVue::marquer()
{
    m_perimee = true;
    // Starting again resets the delay: changes at 0, 300 and 600 ms lead to one refresh at 1100
    // ms.
    if (m_montree)
        m_rappel.start(); // several changes in a row are one
}

void PartieVue::completer()
{
    // Computes without showing, so that a hidden part can have its result ready too.
    if ((!m_prete || m_perimee) && !m_enCours)
        lancer();
}

void PartieVue::lancer(bool parUtilisateur)
{
    if (!m_ecran.rapport())
        return;
    // If job 4 is still running, this one becomes 5, and 4 finds itself out of date when it
    // compares.
    const int tour = ++m_tour;
    m_enCours = true;
    m_perimee = false; // a change during the job marks it again
    if (parUtilisateur) {
        m_couvre = true;
        m_ecran.couvrir(TextesPositions::rafraichissement());
    }

    // Carries the display step from `calcul`, which fills it, to `affichage`, which runs it.
    auto affichage = std::make_shared<Affichage>();
    TthreadCalculDeporter::Etapes etapes;
    // The captures are evaluated here, before the job starts, so `calcul(true)` reads the filters
    // as they stand now.
    etapes.calcul = [affichage, travail = calcul(true), base = m_ecran.base(), rapport = m_ecran.rapport()] {
        *affichage = travail(*base, rapport);
    };
    etapes.affichage = [affichage] { (*affichage)(); };
    etapes.perime = [this, tour] { return tour != m_tour; };
    etapes.fin = [this, tour, parUtilisateur](const QString &erreur) {
        if (tour == m_tour)
            terminer(erreur, parUtilisateur);
    };
    TthreadCalculDeporter::lancer(this, std::move(etapes));
}

void PartieVue::terminer(const QString &erreur, bool parUtilisateur)
{
    // Must precede `montrer`, which refreshes only when no job is running. A change marked during
    // the job thus starts the next one straight away.
    m_enCours = false;
    decouvrir();
    if (erreur.isEmpty()) {
        m_prete = true;
        memoriserChoix();
        if (m_montree)
            montrer();
        return;
    }
    m_perimee = true;
    if (m_prete && parUtilisateur) {
        // The earlier result is still there, so the filters return to the choices it was made
        // with, and it counts as up to date again.
        restaurerChoix();
        m_perimee = false;
        m_ecran.alerter(erreur);
        return;
    }
    // In place of what is out of date; the next look at the part tries again.
    m_prete = false;
    if (m_montree)
        m_ecran.montrerAttente(erreur);
}

// --- Filters

TUnFiltre *PartieVue::ajouterListe(const QString &titre, TZeltoComboBox *liste, bool neutre,
                                   std::function<void()> surChoix)
{
    TUnFiltre *filtre = panelFiltre()->AjouterFiltre(new QWidget, new QLabel(titre), liste, nullptr, nullptr, nullptr);
    m_suivis.append({filtre, liste, nullptr, neutre});
    // In a neutral list the first entry filters nothing, so the indicator lights for the others.
    // It is set before `surChoix` reacts.
    connect(liste, &TZeltoComboBox::OnSelectionChange, this, [=] {
        if (neutre)
            filtre->AfficherIndicateur(liste->GetIndex() != 0);
        surChoix();
    });
    return filtre;
}

void PartieVue::suivre(TUnFiltre *filtre, GroupeRadio *radio)
{
    m_suivis.append({filtre, nullptr, radio});
}

bool PartieVue::contient(const TZeltoComboBox &liste, const QList<Choix> &choix)
{
    // Same length, labels and kinds of entry, in the same order. Values are compared for items
    // only, not for headings.
    bool pareil = liste.count() == choix.size();
    for (int i = 0; pareil && i < choix.size(); ++i) {
        const TZeltoComboBoxItem &item = *liste.GetItem(i);
        pareil = item.Libelle == choix[i].libelle && item.selectionnable() != choix[i].titre &&
                 (choix[i].titre || item.Valeur == choix[i].valeur);
    }
    return pareil;
}

void PartieVue::remplirListe(TZeltoComboBox *liste, const QList<Choix> &choix, bool garder, int defaut)
{
    const TZeltoComboBoxItem *avant = garder ? liste->GetItemSelectionne() : nullptr;
    // The value is copied out because `Vider` empties the list that `avant` points into.
    const std::optional<int> valeur = avant ? std::optional(avant->Valeur) : std::nullopt;
    if (valeur && contient(*liste, choix))
        return; // the user may have it open
    liste->Vider();
    for (const Choix &element : choix) {
        if (element.titre)
            liste->AjouterTitre(element.libelle);
        else
            liste->AjouterItem(element.libelle, element.valeur);
    }
    if (valeur)
        choisirValeur(liste, *valeur, defaut);
    else
        liste->SetIndex(std::min(defaut, liste->count() - 1));
    // Only positions above 0 light the indicator, so a list without a selection, at -1, leaves it
    // off.
    for (const Suivi &suivi : m_suivis)
        if (suivi.liste == liste && suivi.neutre)
            suivi.filtre->AfficherIndicateur(liste->GetIndex() > 0);
}

// A heading may carry the same number as an item.
void PartieVue::choisirValeur(TZeltoComboBox *liste, int valeur, int defaut)
{
    for (int i = 0; i < liste->count(); ++i)
        if (liste->GetItem(i)->selectionnable() && liste->GetItem(i)->Valeur == valeur)
            return liste->SetIndex(i);
    // The value is gone, so the default is taken, or the last entry if the list is shorter: a
    // default of 2 among two entries gives 1, an empty list -1.
    liste->SetIndex(std::min(defaut, liste->count() - 1));
}

void PartieVue::montrerFiltre(TUnFiltre *filtre, bool visible) const
{
    // True only if the state really changes, which saves a new layout. `isHidden` is the filter's
    // own setting, whereas `isVisible` would also be false under a hidden parent.
    if (filtre->panel()->isHidden() == visible) {
        filtre->panel()->setVisible(visible);
        m_ecran.zone().placer();
    }
}

void PartieVue::memoriserChoix()
{
    // A list is remembered by value, which survives refilling, a radio group by position.
    for (Suivi &suivi : m_suivis)
        suivi.choix = suivi.liste ? suivi.liste->GetValeur() : suivi.radio->ItemIndex();
}

void PartieVue::restaurerChoix()
{
    for (const Suivi &suivi : m_suivis) {
        if (suivi.liste) {
            choisirValeur(suivi.liste, suivi.choix);
            if (suivi.neutre)
                suivi.filtre->AfficherIndicateur(suivi.liste->GetIndex() > 0);
        } else {
            suivi.radio->SetItemIndex(suivi.choix);
        }
    }
    // Lets the part adjust whatever depends on its filters, once all of them are back.
    filtresRestaures();
}
