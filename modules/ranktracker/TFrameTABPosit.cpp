#include "modules/ranktracker/TFrameTABPosit.h"

#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoHint.h"
#include "displaykit/PanneauAttente.h"
#include "displaykit/TFrameAttendre.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TthreadScore.h"
#include "modules/ranktracker/VueListePositions.h"
#include "modules/ranktracker/VueScore.h"
#include "projects/TGestionnaireParams.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "runtime/text/Textes.h"

#include <utility>

namespace {
template<class Vue>
VuePositions *creer(TFrameTABPosit &ecran)
{
    return new Vue(ecran);
}

// The views in the order of their tabs. The first one is filled with the load itself.
constexpr VuePositions *(*VUES[])(TFrameTABPosit &) = {
    creer<VueListePositions>,
    creer<VueScore>,
};
} // namespace

TFrameTABPosit::TFrameTABPosit(ServicesModule &services, QWidget *parent)
    : EcranModule(services, parent), m_zone(new TGestionnairePositionnementZone(this)),
      m_scores(new TthreadScore(services, this)), m_bulle(new TZeltoHint(this))
{
    setAutoFillBackground(true);
    setPalette(QPalette(Qt::white));
    auto *haut = new QWidget(this), *filtre = new QWidget(this), *contenu = new QWidget(this);
    m_zone->initialiserZones(haut, filtre, contenu);
    m_panneauAttente = new PanneauAttente(TextesPositions::calcul());
    int attente;
    ajouterContenu(attente)->ajouterVueVide(m_panneauAttente); // the first one, 0
    for (const auto creerVue : VUES) {
        m_vues << creerVue(*this);
        m_vues.last()->setParent(this);
    }
    m_zone->afficherVue(-1, 0);
    m_zone->afficherFiltre(-1);

    connect(m_scores, &TthreadScore::change, this, [this] {
        pourChaquePartie([this](PartieVue *partie) {
            if (partie->utiliseScores() && m_scores->prets())
                partie->marquer();
        });
        if (m_vue && m_vue->partie()->utiliseScores())
            m_vue->montrer();
    });
    // The cover shows only when the work lasts: a white flash at each choice would be worse than the wait.
    m_couverture.setSingleShot(true);
    m_couverture.setInterval(200);
    connect(&m_couverture, &QTimer::timeout, this, [this] {
        if (!m_attente)
            m_attente = new TFrameAttendre(this);
        m_attente->Afficher(this, m_titreAttente, true);
    });
    // Progress comes in bursts.
    m_relecture.setSingleShot(true);
    m_relecture.setInterval(1000);
    connect(&m_relecture, &QTimer::timeout, this, [this] {
        if (m_enLecture)
            m_relecture.start();
        else if (m_rapport && !m_rapport->complet)
            lireRapport(m_rapport->ids, false, false);
    });
    m_repriseChangements.setSingleShot(true);
    m_repriseChangements.setInterval(3000);
    connect(&m_repriseChangements, &QTimer::timeout, this, &TFrameTABPosit::appliquerChangements);
}

TFrameTABPosit::~TFrameTABPosit()
{
    qDeleteAll(std::exchange(m_vues, {}));
    delete m_zone; // before the controls that it places
}

TUnPanelContenu *TFrameTABPosit::ajouterContenu(int &place)
{
    place = m_contenus++;
    return m_zone->ajouterPanelContenu(new QWidget);
}

TZeltoBandeauMessage *TFrameTABPosit::creerBandeau(const QString &html)
{
    auto *bandeau = new TZeltoBandeauMessage;
    bandeau->SetText(html);
    m_bandeaux << bandeau;
    return bandeau;
}

template<class Action>
void TFrameTABPosit::pourChaquePartie(Action action) const
{
    for (VuePositions *vue : m_vues)
        for (PartieVue *partie : vue->parties())
            action(partie);
}

QStringList TFrameTABPosit::onglets(bool complet) const
{
    QStringList titres;
    for (const VuePositions *vue : m_vues)
        if (complet || vue->pendantCollecte())
            titres << vue->onglet();
    return titres;
}

bool TFrameTABPosit::occupe() const
{
    bool travail = m_enLecture || m_scores->enCours();
    pourChaquePartie([&](const PartieVue *partie) { travail = travail || partie->occupee(); });
    return travail;
}

// --- Loading

void TFrameTABPosit::charger(const IdsRapport &ids, bool complet)
{
    lireRapport(ids, complet, true);
}

void TFrameTABPosit::progression(int pourcent)
{
    if (pourcent < 100 && m_rapport && !m_rapport->complet && !m_relecture.isActive())
        m_relecture.start();
}

void TFrameTABPosit::lireRapport(const IdsRapport &ids, bool complet, bool signaler)
{
    const int tour = ++m_tour;
    ++m_lectures;
    m_enLecture = true;
    m_relecture.stop();
    const bool garder = m_rapport && m_rapport->ids == ids;
    struct Lecture
    {
        RapportPositions::Ptr rapport;
        PartieVue::Affichage affichage;
        bool sansBandeaux = false;
    };
    auto lecture = std::make_shared<Lecture>();
    PartieVue *premiere = m_vues.first()->parties().first();
    TthreadCalculDeporter::Etapes etapes;
    etapes.calcul = [lecture, ids, complet, garder, travail = premiere->calcul(garder), base = base(),
                     tous = VariableText::Libelles::tous()] {
        lecture->rapport = RapportPositions::charger(*base, ids, complet, tous);
        lecture->affichage = travail(*base, lecture->rapport);
        lecture->sansBandeaux = !garder && TGestionnaireParams(*base).GetParam("aide_KRV") == "M";
    };
    etapes.affichage = [this, lecture, garder, premiere, demandes = premiere->demandes()] {
        const bool filtreChange = garder && premiere->demandes() != demandes; // by the user, since this load began
        poserRapport(lecture->rapport, garder);
        if (!garder)
            for (TZeltoBandeauMessage *bandeau : m_bandeaux)
                bandeau->Setmasquer(lecture->sansBandeaux);
        lecture->affichage();
        premiere->signalerCharge();
        for (VuePositions *vue : m_vues) // a view may go back to its first part, which is ready now
            vue->rapportCharge();
        if (filtreChange)
            premiere->lancer();
    };
    etapes.perime = [this, tour] { return tour != m_tour; };
    etapes.fin = [this, tour, signaler](const QString &erreur) {
        if (tour == m_tour)
            finLecture(erreur, signaler);
    };
    TthreadCalculDeporter::lancer(this, std::move(etapes));
}

void TFrameTABPosit::poserRapport(const RapportPositions::Ptr &rapport, bool garder)
{
    m_rapport = rapport;
    if (rapport->complet)
        m_scores->changer({rapport->ids.projet, rapport->ids.profil});
    pourChaquePartie([garder](PartieVue *partie) {
        partie->oublier();
        partie->remplirFiltres(garder);
    });
}

void TFrameTABPosit::finLecture(const QString &erreur, bool signaler)
{
    m_enLecture = false;
    m_erreurLecture = erreur;
    if (erreur.isEmpty())
        lancerCalculs();
    if (m_vue)
        m_vue->montrer(); // after an error what was there stays
    if (m_changements)
        appliquerChangements(); // they came during the load: it may have read either state
    if (signaler)
        emit charge(erreur);
}

// What the other views show is worked out while the user reads the first one.
void TFrameTABPosit::lancerCalculs()
{
    if (!m_rapport->complet)
        return;
    pourChaquePartie([](PartieVue *partie) {
        if (!partie->prete() && !partie->utiliseScores())
            partie->lancer();
    });
    m_scores->demander();
}

// --- Views

bool TFrameTABPosit::afficherVue(int numero)
{
    if (numero < 1 || numero > m_vues.size())
        return false;
    VuePositions *vue = m_vues[numero - 1];
    if (m_rapport && !m_rapport->complet && !vue->pendantCollecte())
        return false;
    if (m_vue && m_vue != vue)
        m_vue->cacher();
    m_vue = vue;
    m_vue->montrer();
    return true;
}

void TFrameTABPosit::montrerAttente(const QString &erreur)
{
    m_panneauAttente->setErreur(erreur.isEmpty() ? QString()
                                                 : remplirHTML(TextesPositions::erreur(), {{"ERREUR", erreur}}));
    m_zone->afficherVue(0, 0);
    m_zone->afficherFiltre(-1);
}

void TFrameTABPosit::couvrir(const QString &titre)
{
    m_titreAttente = titre;
    if (!m_couverture.isActive())
        m_couverture.start();
}

void TFrameTABPosit::decouvrir()
{
    m_couverture.stop();
    if (m_attente)
        m_attente->Masquer();
}

void TFrameTABPosit::alerter(const QString &erreur)
{
    // Once whoever tells it has finished: the box waits for its answer.
    QTimer::singleShot(0, this, [this, texte = remplirHTML(TextesPositions::erreur(), {{"ERREUR", erreur}})] {
        Tpopupmessage::AfficherMessage(this, TextesPositions::titreMessage(), texte);
    });
    services.VerifierRapport();
}

// --- Changes made elsewhere

void TFrameTABPosit::parametreModifie(int genre, int)
{
    if (genre < 1 || genre > 9)
        return;
    m_changements |= genre <= 3 ? int(Ponderations) : genre % 2 ? PartieVue::GroupesURL : PartieVue::GroupesMC;
    appliquerChangements();
}

// The report is replaced by one that knows them; jobs that run go on with theirs.
void TFrameTABPosit::appliquerChangements()
{
    if (!m_rapport) {
        m_changements = 0;
        return;
    }
    if (m_enLecture || m_changementsEnCours)
        return;
    m_changementsEnCours = true;
    const int changements = std::exchange(m_changements, 0);
    auto nouveau = std::make_shared<RapportPositions::Ptr>(m_rapport);
    TthreadCalculDeporter::Etapes etapes;
    etapes.calcul = [nouveau, changements, base = base()] {
        if (changements & PartieVue::GroupesMC)
            *nouveau = (*nouveau)->avecGroupesMC(*base);
        if (changements & PartieVue::GroupesURL)
            *nouveau = (*nouveau)->avecGroupesURL(*base);
        if (changements & Ponderations)
            *nouveau = (*nouveau)->avecPonderations(*base);
    };
    etapes.fin = [this, nouveau, changements, tour = m_tour](const QString &erreur) {
        m_changementsEnCours = false;
        if (!erreur.isEmpty() || tour != m_tour) {
            m_changements |= changements;
            m_repriseChangements.start();
            return;
        }
        m_rapport = *nouveau;
        if (changements & Ponderations)
            m_scores->perimer();
        pourChaquePartie([changements](PartieVue *partie) {
            if (changements & (PartieVue::GroupesMC | PartieVue::GroupesURL))
                partie->remplirFiltres(true);
            for (auto changement : {PartieVue::GroupesMC, PartieVue::GroupesURL})
                if ((changements & changement) && partie->dependDe(changement))
                    partie->marquer();
        });
        if ((changements & Ponderations) && m_vue && m_vue->partie()->utiliseScores())
            m_vue->montrer();
        if (m_changements)
            appliquerChangements();
    };
    TthreadCalculDeporter::lancer(this, std::move(etapes));
}
