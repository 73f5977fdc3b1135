#include "collection/backlinks/LecturePages.h"

#include "collection/pages/Adresse.h"
#include "collection/pages/reponses.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_collecte.h"

static constexpr int REDIRECTIONS_MAX = 5;
static constexpr auto ENTRE_PREUVES = std::chrono::seconds(2); // that the way is free

void PlacesPages::prendre(const QString &hote)
{
    ++m_total;
    ++m_parHote[hote];
}

void PlacesPages::rendre(const QString &hote)
{
    --m_total;
    if (--m_parHote[hote] == 0)
        m_parHote.remove(hote);
}

LecturePages::LecturePages(const Moyens &moyens, const IdsRapport &ids, const QList<TindUrl> &sites, bool publiques)
    : m(moyens), m_ids(ids), m_publiques(publiques), m_sitePrincipal(sites.value(0).url), m_file(moyens.base, ids)
{
    for (const TindUrl &site : sites)
        m_sites.ajouter(site.id, site.url);
    if (!publiques) // pages of the house: no network comes between
        m_prouve = JAMAIS;
}

LecturePages::~LecturePages()
{
    for (const auto &[numero, requete] : m_enVol) {
        m.web.abandonner(requete.first);
        m.places.rendre(requete.second);
    }
}

// ---- Asking

bool LecturePages::lancer()
{
    if (!reseauConnu())
        return false;
    std::optional<Page> page = m_file.prendre([this](const QString &hote) { return m.places.libre(hote); });
    if (!page)
        return false;
    RequeteWeb requete = requetePour(page->adresse);
    if (!page->cookies) // some sites redirect until theirs comes back
        page->cookies.emplace();
    page->cookies->joindre(requete);
    // A body that is left unread costs the connection.
    requete.corpsSi(
        [](const ReponseWeb &r) { return (r.statut < 300 && estDuHTML(r)) || r.entete("Content-Length") == "0"; });
    demander(std::move(requete), page->hote, [this, page = *page](ReponseWeb &&reponse) { recevoir(page, reponse); });
    return true;
}

RequeteWeb LecturePages::requetePour(const QString &adresse) const
{
    RequeteWeb requete(adresse);
    requete.proxy(m.travailleur.proxy()).certificats(false).redirections(0);
    requete.silence(m.reglages.dureePage + 1000).duree(m.reglages.dureePage);
    if (m_publiques)
        requete.publique();
    return requete;
}

void LecturePages::demander(RequeteWeb requete, const QString &hote, RequetesWeb::Suite suite)
{
    const qint64 numero = ++m_numero;
    m.places.prendre(hote);
    m_enVol[numero] = {m.web.demander(std::move(requete),
                                      [=, this](ReponseWeb &&reponse) {
                                          m_enVol.erase(numero);
                                          m.places.rendre(hote);
                                          m.travailleur.compterOctets(reponse.corps.size());
                                          suite(std::move(reponse));
                                      }),
                       hote};
}

// ---- Answers

bool LecturePages::aRepondu(const ReponseWeb &reponse) const
{
    const bool parProxy = !m.travailleur.proxy().hote.isEmpty();
    return reponse.statut != 0 && !(parProxy && vientDuProxy(reponse.statut));
}

void LecturePages::recevoir(Page page, const ReponseWeb &reponse)
{
    m_derniereReponse = Horloge::now();
    if (!reseauConnu())
        return m_file.suivre(std::move(page));
    if (reponse.coupee && m_derniereReponse >= m_prochaineAlerte) {
        m_prochainePreuve = {}; // as when a network begins to ask for a login: its next answers are its own
        m_prochaineAlerte = m_derniereReponse + ENTRE_PREUVES;
    }
    if (m_publiques && reponse.privee)
        return m_file.finir(page, reponse.ip, {});
    if (!aRepondu(reponse))
        return m_file.reporter();
    m_repondant = page.adresse;
    const bool incomplete = !reponse.erreur.isEmpty();
    if (!m_secondTour && (incomplete || reponse.statut == TROP_DE_REQUETES || reponse.statut >= 500))
        return m_file.reporter();
    if (reponse.statut == 404 || reponse.statut == 410) // an answer: the page is gone, and its links with it
        return m_file.finir(page, reponse.ip, PageLiante());
    if (reponse.statut >= 400 || incomplete)
        return m_file.finir(page, reponse.ip, {});
    if (const QString cible = cibleDe(reponse); !cible.isEmpty())
        return rediriger(std::move(page), reponse, cible);
    m_file.finir(page, reponse.ip, PageLiante::lire(reponse, page.nommee, m_sites));
}

void LecturePages::rediriger(Page page, const ReponseWeb &reponse, const QString &cible)
{
    if (const PageLiante lien = PageLiante::redirigee(cible, page.nommee, m_sites); !lien.liens.isEmpty())
        return m_file.finir(page, reponse.ip, lien);
    const std::optional<Adresse> adresse = Adresse::lire(cible);
    if (!adresse || ++page.redirections > REDIRECTIONS_MAX)
        return m_file.finir(page, reponse.ip, {});
    page.adresse = adresse->texte();
    page.hote = adresse->hote;
    m_file.suivre(std::move(page));
}

// ---- Rounds

Instant LecturePages::echeance() const
{
    if (m_preuveEnCours) // its answer wakes the worker
        return JAMAIS;
    const bool aProuver = m_prouve != JAMAIS;
    if (!reseauConnu() || tourFini() || (aProuver && m_prochainePreuve == Instant()))
        return Instant();
    return aProuver && !m_file.pleine() ? std::max(m_file.echeance(), m_prochainePreuve) : m_file.echeance();
}

LecturePages::Etat LecturePages::avancer()
{
    const bool prouve = m_prouve != Instant() && m_prouve >= m_derniereReponse;
    if (!prouve && !m_preuveEnCours && Horloge::now() >= echeance())
        demanderPreuve();
    if (m_sansReseau)
        return SansReseau;
    if (tourFini() || Horloge::now() >= m_file.echeance())
        ecrire();
    if (!tourFini() || m_preuveEnCours)
        return EnCours;
    if (m_file.reportees() == 0)
        return Finie;
    if (std::exchange(m_secondTour, true))
        return controlerReseau();
    m_file.recommencer();
    return EnCours;
}

void LecturePages::demanderPreuve()
{
    m_preuveEnCours = true;
    m_prochainePreuve = Horloge::now() + ENTRE_PREUVES;
    const auto suite = [this, vivante = std::weak_ptr(m_vivante)](const EtatReseau &etat) {
        if (vivante.expired())
            return;
        m_preuveEnCours = false;
        if (etat.date < m.web.dernierReseau()) // asked on the one before
            return;
        // On a closed network the pages are believed, and temoins() tell whether there is any.
        const bool ferme = etat.voie == EtatReseau::Muette && m_reseau.voie != EtatReseau::Libre;
        m_sansReseau = etat.voie != EtatReseau::Libre && !ferme;
        m_reseau = etat;
        if (m_sansReseau)
            return;
        if (!reseauConnu())
            m.web.oublier();
        m_prouve = etat.date;
    };
    const Instant depuis = std::max(m_derniereReponse, m.web.dernierReseau());
    m.reglages.reseau->demander(m.web, m.travailleur.proxy(), {.depuis = depuis}, suite);
}

// Only pages without any answer are left.
LecturePages::Etat LecturePages::controlerReseau()
{
    if (m_reseauPresent || m_reseau.voie == EtatReseau::Libre) {
        m.base.ExecSQL(SQL_collecte::abandonner_pages_liantes, projetEtRapport(m_ids));
        return Finie;
    }
    if (!m_temoins)
        m_temoins = temoins();
    if (m_temoins->isEmpty())
        return SansReseau;
    RequeteWeb requete = requetePour(m_temoins->takeFirst());
    requete.corpsSi([](const ReponseWeb &) { return false; });
    demander(std::move(requete), {}, [this](ReponseWeb &&reponse) { m_reseauPresent = aRepondu(reponse); });
    return EnCours;
}

// The home page of a linking site that has answered, then that of the main site.
QStringList LecturePages::temoins() const
{
    QString repondant = m_repondant;
    if (repondant.isEmpty()) // before a pause or a crash
        if (TZeltoQuery lue = m.base.Open(SQL_collecte::une_page_liante_lue, projetEtRapport(m_ids)); lue.suivante())
            repondant = lue.texte("url");
    QStringList accueils;
    for (const QString &page : {repondant, QString(m_sitePrincipal).replace("://*.", "://")})
        if (const std::optional<Adresse> adresse = Adresse::lire(page))
            accueils.append(adresse->origine() + '/');
    return accueils;
}
