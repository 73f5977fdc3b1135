#include "collection/crawler/TAnalyse_AnalyseDeSite_Chargeur.h"

#include "collection/crawler/Audit.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_crawl.h"
#include "resources/texts/screens/TextesCrawl.h"
#include "runtime/noterException.h"

using namespace std::chrono_literals;

static constexpr int PANNES_MAX = 3;
static constexpr std::chrono::milliseconds PAUSE = 2s, PAUSE_MAX = 60s;

struct TAnalyse_AnalyseDeSite_Chargeur::Execution : std::enable_shared_from_this<Execution>
{
    Execution(const Tache &tache, const ParamsConnexion &connexion)
        : ids(tache.ids), finition(tache.etape == Etape::FI), base(connexion)
    {
    }

    const IdsRapport ids;
    const bool finition; // the user finished it early
    TGestionZeltoConnction base;
    AllureSite allure;
    std::unique_ptr<QThread> fil;
    Instant prochaineAnnonce = JAMAIS;

    QMutex verrou; // guards what follows
    int phase = -1, pourcent = 0;
    QString detail;
};

TAnalyse_AnalyseDeSite_Chargeur::TAnalyse_AnalyseDeSite_Chargeur(TGestionZeltoConnction &base,
                                                                 const ReglagesCrawl &reglages)
    : Collecteur("TAnalyse_AnalyseDeSite_Chargeur", base, codes(), reglages.passes), m_connexion(base.params()),
      m_reglages(reglages)
{
}

TAnalyse_AnalyseDeSite_Chargeur::~TAnalyse_AnalyseDeSite_Chargeur()
{
    arreter();
}

QString TAnalyse_AnalyseDeSite_Chargeur::preparer(Transaction &, const IdsRapport &, Genre)
{
    return Etape::AS;
}

// ---- On the worker's thread

bool TAnalyse_AnalyseDeSite_Chargeur::accueillir(const Tache &tache)
{
    if (tache.ids == m_enPanne && Horloge::now() < m_pasAvant)
        return false;
    if (std::ranges::all_of(m_executions, &Execution::finition)) {
        lancer(tache);
        return true;
    }
    if (tache.etape == Etape::FAVOR)
        avancerTache(tache.ids, Etape::AS);
    return false;
}

void TAnalyse_AnalyseDeSite_Chargeur::finir(const Tache &tache)
{
    const std::optional<EtatCrawl> etat = EtatCrawl::lire(base(), tache.ids);
    if (!etat) { // closing it would show the audit before under today's date
        journaliser(ligneDuJournal(tache.ids, TextesCrawl::rienAFinaliser()));
        emit sansObjet(tache.ids);
    } else if (etat->aFini(Etape::PEC)) {
        emit collecte(tache.ids);
    } else {
        lancer(tache);
        garderPourFinir(tache.ids);
    }
}

void TAnalyse_AnalyseDeSite_Chargeur::lancer(const Tache &tache)
{
    Execution &execution = *m_executions.emplace_back(std::make_shared<Execution>(tache, m_connexion));
    execution.allure = m_allures[{tache.ids.projet, tache.ids.profil}];
    execution.fil.reset(QThread::create([this, &execution] { executer(execution); }));
    execution.fil->setObjectName("audit");
    execution.fil->start();
}

void TAnalyse_AnalyseDeSite_Chargeur::lacher(const IdsRapport &ids)
{
    const auto trouvee = std::ranges::find(m_executions, ids, &Execution::ids);
    if (trouvee == m_executions.end())
        return;
    Execution &execution = **trouvee;
    execution.fil->requestInterruption();
    while (!execution.fil->wait(50))
        execution.base.AnnulerTout();
    if (!execution.finition) {
        m_allures[{ids.projet, ids.profil}] = execution.allure;
        relireDans(0s); // the next one's turn
    }
    m_executions.erase(trouvee);
}

// The progress is told every second, also while the audit waits for one long statement.
Instant TAnalyse_AnalyseDeSite_Chargeur::avancer()
{
    ProchainReveil reveil;
    for (const auto &execution : m_executions) {
        if (execution->prochaineAnnonce <= reveil.maintenant()) {
            const QMutexLocker garde(&execution->verrou);
            emit progression(execution->ids, execution->detail, execution->pourcent, execution->phase);
            execution->prochaineAnnonce = reveil.maintenant() + 1s;
        }
        reveil.auPlusTard(execution->prochaineAnnonce);
    }
    return reveil.instant();
}

// The audit is taken up again, less and less often while the database is away or its disk is full. One that is sound
// and goes on refusing makes an incident: the site mustn't be asked for the same pages without end.
void TAnalyse_AnalyseDeSite_Chargeur::apresUnePanne(IdsRapport ids, const QString &cause, bool passagere)
{
    congedier(ids);
    if (ids != std::exchange(m_enPanne, ids)) {
        m_pannes = 0;
        m_pause = PAUSE;
    }
    if (passagere) {
        noterAttente(ids, cause);
        m_pasAvant = Horloge::now() + m_pause;
        relireDans(m_pause);
        m_pause = std::min(m_pause * 2, PAUSE_MAX);
        return;
    }
    if (++m_pannes < PANNES_MAX)
        return;
    m_pannes = 0;
    const QString raison = ligneDuJournal(ids, remplir(TextesCrawl::ecritureImpossible(), {{"CAUSE", cause}}));
    bool notee = false;
    essayer([&] { notee = signalerIncident(ids, raison); });
    if (!notee) // a database that refuses may refuse the incident too
        journaliser(raison);
}

void TAnalyse_AnalyseDeSite_Chargeur::noterAttente(const IdsRapport &ids, const QString &cause)
{
    journaliser(ligneDuJournal(ids, remplir(TextesCrawl::attenteBase(), {{"CAUSE", cause}})));
}

QString TAnalyse_AnalyseDeSite_Chargeur::annoncerAttente(const IdsRapport &ids, const QString &raison)
{
    return ligneDuJournal(ids, raison + '.');
}

QString TAnalyse_AnalyseDeSite_Chargeur::adresseSaisie(const IdsRapport &ids)
{
    QString site;
    essayer([&] {
        TZeltoQuery ligne = base().Open(SQL_crawl::adresse_saisie, projetEtProfil(ids));
        site = ligne.suivante() ? ligne.texte("url") : QString();
    });
    return site;
}

QString TAnalyse_AnalyseDeSite_Chargeur::ligneDuJournal(const IdsRapport &ids, const QString &texte)
{
    return remplir(TextesCrawl::ligne(), {{"SITE", adresseSaisie(ids)}, {"TEXTE", texte}});
}

// ---- On the audit's thread

// `ordre` runs on the worker's thread, unless the audit was let go of before.
void TAnalyse_AnalyseDeSite_Chargeur::signaler(Execution &execution, std::function<void()> ordre)
{
    ordonner([this, vivante = execution.weak_from_this(), ids = execution.ids, ordre = std::move(ordre)] {
        if (!vivante.expired() && !doitCesser(ids))
            ordre();
    });
}

void TAnalyse_AnalyseDeSite_Chargeur::noterProgression(Execution &execution, PhaseAudit phase, int pourcent,
                                                       const QString &detail)
{
    const QMutexLocker garde(&execution.verrou);
    execution.pourcent = pourcent;
    execution.detail = detail;
    if (std::exchange(execution.phase, int(phase)) == int(phase))
        return;
    signaler(execution, [=, this, &execution] {
        emit progression(execution.ids, detail, pourcent, int(phase));
        execution.prochaineAnnonce = Horloge::now() + 1s;
    });
}

void TAnalyse_AnalyseDeSite_Chargeur::executer(Execution &execution)
{
    const IdsRapport ids = execution.ids;
    const Audit::Suivi suivi{
        .etape = [&](const QString &etape) { signaler(execution, [=, this] { avancerTache(ids, etape); }); },
        .attenteBase = [&](const QString &cause) { signaler(execution, [=, this] { noterAttente(ids, cause); }); },
        .progression = std::bind_front(&TAnalyse_AnalyseDeSite_Chargeur::noterProgression, this, std::ref(execution))};
    try {
        Audit audit(execution.base, ids, *this, m_reglages, execution.allure, suivi);
        if (execution.finition) {
            audit.finaliser();
            signaler(execution, [=, this] {
                congedier(ids);
                emit collecte(ids);
            });
        } else {
            audit.executer();
            signaler(execution, [=, this] { terminer(ids); });
        }
    } catch (const AuditArrete &) { // whoever asked for it is waiting
    } catch (const IncidentAudit &incident) {
        signaler(execution,
                 [=, this, raison = incident.texte()] { signalerIncident(ids, ligneDuJournal(ids, raison)); });
    } catch (const AttenteReseau &attente) {
        signaler(execution, [=, this, raison = attente.texte()] { attendreReseau(ids, raison); });
    } catch (const ErreurSQL &erreur) {
        noterEchec(nom(), erreur);
        signaler(execution, [=, this] { apresUnePanne(ids, erreur.cause(), erreur.passagere()); });
    } catch (const std::exception &erreur) {
        noterEchec(nom(), erreur);
        signaler(execution, [=, this, cause = QString::fromUtf8(erreur.what())] { apresUnePanne(ids, cause, false); });
    }
}
