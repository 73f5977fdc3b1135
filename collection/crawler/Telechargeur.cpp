#include "collection/crawler/Telechargeur.h"

#include "resources/texts/screens/TextesCrawl.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/text/AdressesWeb.h"

using namespace std::chrono_literals;
using std::chrono::milliseconds;

static constexpr char AGENT[] = "Mozilla/5.0 (compatible; Korvel/4)";
static constexpr int EN_VOL_MAX = 5;
static constexpr qint64 PAGE_MAX = 8 * 1024 * 1024, ROBOTS_MAX = 512 * 1024;
static constexpr auto SOMMEIL_MAX = 100ms; // so soon is a stop noticed

static bool echecPassager(const ReponseWeb &reponse)
{
    const int statut = reponse.statut;
    return statut != 0 && (!reponse.erreur.isEmpty() || statut == TROP_DE_REQUETES || (statut >= 502 && statut <= 504));
}

// Cookies stand in the log by their names alone.
static void consigner(const ReponseWeb &reponse)
{
    const bool echec = reponse.statut >= 400;
    const CanalLog canal = echec && canalOuvert(LOG_Err_Crawler) ? LOG_Err_Crawler : LOG_Full_Crawler;
    if (!canalOuvert(canal) && !canalOuvert(LOG_gestionnaire_cookies))
        return;
    QStringList entetes{reponse.adresse};
    for (const auto &[nom, valeur] : reponse.entetes) {
        const bool cookie = nom.compare("Set-Cookie", Qt::CaseInsensitive) == 0;
        entetes += QString::fromUtf8(nom + ": " + (cookie ? valeur.left(valeur.indexOf('=') + 1) : valeur));
        if (cookie)
            writeLog("Crawler -> " + reponse.adresse + " " + entetes.last(), LOG_gestionnaire_cookies);
    }
    if (!canalOuvert(canal))
        return;
    writeLog(QString("Crawler -> %1 %2 %3").arg(QString::number(reponse.statut), reponse.adresse, reponse.erreur),
             canal);
    gestionnaireLog().logPageCrawler({QString::fromUtf8(reponse.corps)}, entetes,
                                     TGestionnaireLogKRVV4::GenreCopie(canal), reponse.statut, reponse.ip);
}

Telechargeur::Telechargeur(Travailleur &travailleur, const ReglagesCrawl &reglages, int crawldoux)
    : m_travailleur(travailleur),
      m_reglages(reglages), m_site{.largeur = crawldoux > 0 ? 1 : EN_VOL_MAX, .pause = std::chrono::seconds(crawldoux)}
{
}

void Telechargeur::surveiller(const QString &accueil, bool prive)
{
    m_accueil = accueil;
    m_sitePrive = prive;
}

Telechargeur::Voie &Telechargeur::voieDe(const Demande &demande)
{
    if (demande.genre != Genre::Sortante)
        return m_site;
    return m_autresSites[RacineSite(demande.adresse).section("://", 1)];
}

void Telechargeur::demander(Genre genre, const QString &adresse, Suite suite)
{
    Demande demande{genre, adresse, std::move(suite), genre == Genre::Fichier || genre == Genre::Sortante};
    voieDe(demande).attente.push_back(std::move(demande));
}

ReponseWeb Telechargeur::attendre(Genre genre, const QString &adresse)
{
    std::optional<ReponseWeb> recue;
    demander(genre, adresse, [&](ReponseWeb &&reponse) { recue = std::move(reponse); });
    while (!recue)
        tourner();
    return *std::move(recue);
}

void Telechargeur::tourner()
{
    verifierArret();
    const auto attente = std::chrono::ceil<milliseconds>(lancer() - Horloge::now());
    m_requetes.attendre(int(std::max(attente, 0ms).count()));
    m_requetes.avancer();
    sonder();
    lancer(); // the line doesn't wait for what the caller does next
    m_requetes.envoyer();
}

// ---- Asking

// Returns when something more may be sent.
Instant Telechargeur::lancer()
{
    ProchainReveil reveil;
    reveil.auPlusTard(reveil.maintenant() + SOMMEIL_MAX);
    lancer(m_site, reveil);
    for (auto i = m_autresSites.begin(); i != m_autresSites.end() && m_requetes.nombre() < EN_VOL_MAX;) {
        Voie &voie = i->second;
        lancer(voie, reveil);
        const bool oubliee = voie.attente.empty() && voie.enVol == 0 && voie.libre <= reveil.maintenant();
        i = oubliee ? m_autresSites.erase(i) : std::next(i);
    }
    return reveil.instant();
}

void Telechargeur::lancer(Voie &voie, ProchainReveil &reveil)
{
    if (voie.libre > reveil.maintenant())
        return reveil.auPlusTard(voie.libre);
    for (auto i = voie.attente.begin();
         i != voie.attente.end() && voie.enVol < voie.largeur && m_requetes.nombre() < EN_VOL_MAX;) {
        if (i->pasAvant > reveil.maintenant()) {
            reveil.auPlusTard(i++->pasAvant);
            continue;
        }
        ++voie.enVol;
        m_requetes.demander(requetePour(*i),
                            [this, demande = *i](ReponseWeb &&reponse) { recevoir(demande, std::move(reponse)); });
        i = voie.attente.erase(i);
    }
}

RequeteWeb Telechargeur::requetePour(const Demande &demande) const
{
    RequeteWeb requete(demande.adresse);
    requete.entete("User-Agent", AGENT).proxy(m_travailleur.proxy()).certificats(false).redirections(0);
    requete.silence(m_reglages.delai + 1000).duree(m_reglages.delai);
    if (m_sitePrive == false)
        requete.publique();
    if (demande.genre != Genre::Sortante)
        m_cookies.joindre(requete);

    if (demande.genre == Genre::Robots)
        requete.debut(ROBOTS_MAX);
    else if (demande.parHead)
        requete.entetesSeuls();
    else // a body that is left unread costs the connection
        requete.debut(PAGE_MAX).corpsSi([page = demande.genre == Genre::Page && !demande.sonde](const ReponseWeb &r) {
            return (page && estDuHTML(r)) || r.entete("Content-Length") == "0";
        });
    return requete;
}

// ---- Answers

void Telechargeur::recevoir(Demande demande, ReponseWeb reponse)
{
    Voie &voie = voieDe(demande);
    --voie.enVol;
    voie.libre = Horloge::now() + voie.pause;
    if (reponse.statut == TROP_DE_REQUETES)
        voie.largeur = 1;

    reponse.adresse = demande.adresse;
    if (reponse.privee && m_sitePrive == false) // a page that isn't asked has no answer
        reponse.statut = demande.genre == Genre::Fichier || demande.genre == Genre::Sortante ? 0 : SANS_REPONSE;
    else if (!reponse.erreur.isEmpty())
        reponse.statut = SANS_REPONSE;
    else if (!m_sitePrive)
        m_sitePrive = reponse.privee;
    m_travailleur.compterOctets(reponse.corps.size());
    consigner(reponse);

    if (demande.sonde)
        demande.suite(std::move(reponse));
    else if (suivre(demande, reponse) || reessayer(demande, reponse))
        voieDe(demande).attente.push_front(std::move(demande));
    else if (echecPassager(reponse) && !m_accueil.isEmpty())
        m_echecs.emplace_back(std::move(demande.suite), std::move(reponse));
    else
        demande.suite(std::move(reponse));
}

bool Telechargeur::suivre(Demande &demande, const ReponseWeb &reponse) const
{
    const int permises = demande.genre == Genre::Page ? 0 : demande.genre == Genre::Robots ? 5 : 2;
    const auto cible = demande.redirections < permises ? Adresse::lire(cibleDe(reponse)) : std::nullopt;
    if (!cible)
        return false;
    demande.adresse = cible->texte();
    ++demande.redirections;
    return true;
}

bool Telechargeur::reessayer(Demande &demande, const ReponseWeb &reponse) const
{
    if (demande.parHead && reponse.statut >= 400) { // many servers get HEAD wrong
        demande.parHead = false;
        demande.pasAvant = Horloge::now() + retryAfter(reponse);
        return true;
    }
    if (!echecPassager(reponse) || demande.echecs == m_reglages.attentes.size())
        return false;
    const milliseconds demandee = retryAfter(reponse);
    demande.pasAvant = Horloge::now() + (demandee > 0ms ? demandee : milliseconds(m_reglages.attentes[demande.echecs]));
    ++demande.echecs;
    return true;
}

// One question serves all that failed before it was asked.
void Telechargeur::sonder()
{
    if (m_sondeEnCours || m_echecs.empty())
        return;
    m_sondeEnCours = true;
    const auto juger = [this, echecs = std::exchange(m_echecs, {})](ReponseWeb &&accueil) {
        m_sondeEnCours = false;
        if (accueil.statut >= 400)
            throw IncidentAudit(remplir(TextesCrawl::siteMuet(), {{"CAUSE", decrire(accueil)}}));
        for (auto [suite, reponse] : echecs)
            suite(std::move(reponse));
    };
    m_site.attente.push_front({.genre = Genre::Page, .adresse = m_accueil, .suite = juger, .sonde = true});
}
