#include "collection/TravailleurDeFond.h"

#include "platform/pannes.h"
#include "runtime/noterException.h"

using namespace std::chrono_literals;

static constexpr auto PAUSE = 2s;
static constexpr auto SOMMEIL_MAX = 60'000ms;

TravailleurDeFond::TravailleurDeFond(const QString &nom) : m_nom(nom) {}

TravailleurDeFond::~TravailleurDeFond()
{
    if (m_fil)
        qFatal("%s: its destructor must call arreter()", qPrintable(m_nom));
}

void TravailleurDeFond::demarrer()
{
    m_fil.reset(QThread::create([this] { executer(); }));
    m_fil->setObjectName(m_nom);
    m_fil->start();
}

void TravailleurDeFond::arreter()
{
    if (!m_fil)
        return;
    m_fin = true;
    m_fil->requestInterruption();
    m_requetesWeb.reveiller();
    m_fil->wait();
    m_fil.reset();
}

// ---- Orders

void TravailleurDeFond::ordonner(std::function<void()> ordre)
{
    {
        const QMutexLocker garde(&m_verrou);
        m_ordres.push_back(std::move(ordre));
    }
    m_requetesWeb.reveiller();
}

QString TravailleurDeFond::preparer(Transaction &, const IdsRapport &, Genre)
{
    return Etape::ENCRS;
}

void TravailleurDeFond::reveiller()
{
    ordonner([this] { relireDans(0s); });
}

void TravailleurDeFond::oublierIncidents(const IdsRapport &ids)
{
    ordonner([this, ids] {
        relireDans(0s);
        apresIncident(ids);
    });
}

void TravailleurDeFond::arreterRapport(const IdsRapport &ids)
{
    {
        const QMutexLocker garde(&m_verrou);
        m_arrets.append(ids);
    }
    ordonner([this, ids] {
        congedier(ids);
        {
            const QMutexLocker garde(&m_verrou);
            m_arrets.removeOne(ids);
        }
        emit libere(ids);
    });
}

// ---- Reports that it holds

bool TravailleurDeFond::tenir(const IdsRapport &ids)
{
    const QMutexLocker garde(&m_verrou);
    if (m_arrets.contains(ids))
        return false;
    if (!m_tenus.contains(ids))
        m_tenus.append(ids);
    return true;
}

void TravailleurDeFond::relacher(const IdsRapport &ids)
{
    const QMutexLocker garde(&m_verrou);
    m_tenus.removeOne(ids);
}

QList<IdsRapport> TravailleurDeFond::tenus() const
{
    const QMutexLocker garde(&m_verrou);
    return m_tenus;
}

bool TravailleurDeFond::estEnCours(const IdsRapport &ids) const
{
    return tenus().contains(ids);
}

void TravailleurDeFond::congedier(IdsRapport ids)
{
    if (!estEnCours(ids))
        return;
    essayer([&] { lacher(ids); });
    relacher(ids);
}

bool TravailleurDeFond::doitCesser(const IdsRapport &ids) const
{
    const QMutexLocker garde(&m_verrou);
    return m_fin || m_arrets.contains(ids);
}

// ---- The thread

void TravailleurDeFond::relireDans(std::chrono::milliseconds delai)
{
    m_prochainePasse = std::min(m_prochainePasse, Horloge::now() + delai);
}

bool TravailleurDeFond::essayer(const std::function<void()> &action) const
{
    try {
        action();
        return true;
    } catch (const std::exception &erreur) {
        noterEchec(m_nom, erreur);
        return false;
    }
}

void TravailleurDeFond::executer()
{
    reserverPile();
    while (!m_fin) {
        const Instant reveil = faireUnTour();
        {
            // A wake-up that came during the turn may have been used up.
            const QMutexLocker garde(&m_verrou);
            if (!m_ordres.empty() || m_fin)
                continue;
        }
        const Instant maintenant = Horloge::now();
        if (reveil > maintenant)
            m_requetesWeb.attendre(
                int(std::min(std::chrono::ceil<std::chrono::milliseconds>(reveil - maintenant), SOMMEIL_MAX).count()));
    }
    for (const IdsRapport &ids : tenus())
        congedier(ids);
    essayer([this] { conclure(); });
    m_requetesWeb.abandonnerTout();
}

void TravailleurDeFond::executerOrdres()
{
    std::deque<std::function<void()>> ordres;
    {
        const QMutexLocker garde(&m_verrou);
        ordres.swap(m_ordres);
    }
    for (const auto &ordre : ordres)
        if (!essayer(ordre))
            m_finDePause = Horloge::now() + PAUSE;
}

// Returns when the next one is due.
Instant TravailleurDeFond::faireUnTour()
{
    executerOrdres();
    if (!essayer([this] { m_requetesWeb.avancer(); }))
        m_finDePause = Horloge::now() + PAUSE;
    if (Horloge::now() < m_finDePause)
        return m_finDePause;
    if (!peutAvancer())
        return JAMAIS;
    if (Horloge::now() >= m_prochainePasse) {
        m_prochainePasse = JAMAIS;
        if (!essayer([this] { relire(); })) {
            m_prochainePasse = {};
            return m_finDePause = Horloge::now() + PAUSE;
        }
    }
    Instant reveil = JAMAIS;
    if (!essayer([&] { reveil = avancer(); }))
        return m_finDePause = Horloge::now() + PAUSE;
    return std::min(reveil, m_prochainePasse);
}
