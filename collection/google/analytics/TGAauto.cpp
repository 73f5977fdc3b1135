#include "collection/google/analytics/TGAauto.h"

#include "projects/taches.h"
#include "querystores/SQL_backoffice.h"
#include "resources/texts/screens/TextesGoogle.h"
#include "runtime/TGestionnaireLogKRVV4.h"

TGAauto::TGAauto(SourceRequetes &base, Finaliser finaliser, std::chrono::milliseconds pas,
                 std::shared_ptr<ControleReseau> reseau)
    : TravailleurDeFond("TGAauto.Execute"), m_base(base), m_finaliser(std::move(finaliser)), m_http({}, true)
{
    m_http.pas = pas;
    m_http.reseau = std::move(reseau);
    m_http.surReception = [this](qint64 octets) { compterOctets(octets); };
}

TGAauto::~TGAauto()
{
    arreter();
}

QString TGAauto::preparer(Transaction &, const IdsRapport &, Genre)
{
    m_lancee = true;
    return Etape::CRGA;
}

// ---- The run

void TGAauto::relire()
{
    if (!m_lancee || getEtapeRapport(m_base, {PROJET_SERVEUR, -1, -1}) != Etape::CRGA)
        return;
    do {
        const QList<Vue> vues = preparerVues();
        m_course.total = m_course.fait;
        for (const Vue &vue : vues)
            m_course.total += int(vue.semaines().size());
        for (const Vue &vue : vues) {
            const int apres = m_course.fait + int(vue.semaines().size());
            recuperer(vue);
            if (doitCesser())
                return;
            progresser(apres);
        }
    } while (!finir());
}

// False when a site was matched meanwhile: its own request for a run went, since this one was under way.
bool TGAauto::finir()
{
    Transaction t(m_base);
    try {
        m_finaliser(t, m_course.reussie);
    } catch (const Erreur &) {
        writeLog(nom() + " -> Except Finaliser res=" + (m_course.reussie ? "true" : "false"));
        throw;
    }
    if (!resteATraiter(t).isEmpty())
        return false;
    t.valider();
    const Course finie = std::exchange(m_course, {});
    if (finie.reussie)
        m_completes.clear();
    emit fini(finie.reussie, int(finie.traites.size()));
    return true;
}

QList<std::pair<TGAauto::Vue, SiteDeProjet>> TGAauto::resteATraiter(SourceRequetes &base) const
{
    QHash<QString, Vue> vues;
    for (TZeltoQuery ligne = base.Open(SQL_backoffice::sites_a_mesurer); ligne.suivante();)
        vues.insert(ligne.texte("url"), {ligne.texte("chaineid"), ligne.texte("refresh_token"),
                                         int(ligne.entier("idapp")), ligne.texte("nom")});
    if (vues.isEmpty())
        return {};
    QList<std::pair<Vue, SiteDeProjet>> reste;
    for (const SiteDeProjet &site : sitesDesProjets(base))
        if (const auto vue = vues.constFind(site.domaine);
            vue != vues.constEnd() && site.actif && !m_course.traites.contains({vue->id, site.projet, site.id}))
            reste.append({*vue, site});
    return reste;
}

// Each view once, with all the sites that it serves.
QList<TGAauto::Vue> TGAauto::preparerVues()
{
    QList<Vue> vues;
    for (const auto &paire : resteATraiter(m_base)) {
        const Vue &vue = paire.first;
        const SiteDeProjet &site = paire.second;
        const auto connue = std::ranges::find(vues, vue.id, &Vue::id);
        QList<SiteMesure> &sites = (connue == vues.end() ? vues.emplace_back(vue) : *connue).sites;
        const QDate aujourdhui = QDate::currentDate();
        const bool completer = m_completes[{vue.id, site.projet, site.id}] != aujourdhui;
        if (!surSite(site, [&] { sites.append(SiteMesure(m_base, site, aujourdhui, completer)); }))
            m_course.traites.insert({vue.id, site.projet, site.id});
    }
    return vues;
}

std::set<QDate, std::greater<>> TGAauto::Vue::semaines() const
{
    std::set<QDate, std::greater<>> toutes;
    for (const SiteMesure &site : sites)
        toutes.insert(site.semaines.begin(), site.semaines.end());
    return toutes;
}

// ---- One view

void TGAauto::recuperer(Vue vue)
{
    // Its turn may come long after the start: the match or the account may be gone by then.
    if (!m_base.Open(SQL_backoffice::vue_a_mesurer, Valeurs().texte("CHAINEID", vue.id)).suivante())
        return;
    const QList<SiteMesure> tous = vue.sites;
    QStringList domaines;
    for (const SiteMesure &site : tous)
        domaines.append(site.site.domaine);
    domaines.removeDuplicates();

    int recues = 0;
    for (const QDate lundi : vue.semaines()) {
        if (!vue.semaines().contains(lundi)) // only a site that has left wanted it
            continue;
        progresser(m_course.fait);
        QList<LigneVisites> lignes;
        try {
            lignes = demander(vue, lundi);
        } catch (const Erreur &erreur) {
            if (doitCesser())
                return;
            echouer(domaines.join(", "), erreur.texte());
            vue.sites.clear();
            break;
        }
        vue.sites.removeIf([&](const SiteMesure &site) {
            bool present = true;
            return site.semaines.contains(lundi) &&
                   !(surSite(site.site, [&] { present = site.ecrireSemaine(m_base, lundi, lignes); }) && present);
        });
        ++m_course.fait;
        recues += !vue.sites.isEmpty();
    }

    for (const SiteMesure &site : std::as_const(vue.sites))
        m_completes[{vue.id, site.site.projet, site.site.id}] = QDate::currentDate();
    for (const SiteMesure &site : tous) {
        surSite(site.site, [&] { Analytics_MajProjet(m_base, site.site.projet); });
        m_course.traites.insert({vue.id, site.site.projet, site.site.id});
    }
    if (recues > 0)
        journaliser(remplir(TextesGoogle::siteRecupere(), {{"SITE", domaines.join(", ")}, {"NB", recues}}));
}

QList<LigneVisites> TGAauto::demander(const Vue &vue, QDate lundi)
{
    TAPIGoogleV3_CompteGoogle &compte = m_course.comptes[vue.refreshToken];
    compte.refreshToken = vue.refreshToken;
    compte.app = TAPIGoogleV3_gestionAppGoogle::getApp(vue.idapp);
    compte.nom = vue.compte;
    m_http.proxy = proxy();
    return demanderSemaine(m_http, compte, vue.id, lundi);
}

// Runs statements on the site's project. False when they fail: then the site has failed, unless it was deleted.
// Where the database is away, it throws.
bool TGAauto::surSite(const SiteDeProjet &site, const std::function<void()> &action)
{
    try {
        action();
        return true;
    } catch (const ErreurSQL &erreur) {
        const auto estLui = [&](const SiteDeProjet &s) { return s.projet == site.projet && s.id == site.id; };
        if (doitCesser())
            throw;
        if (std::ranges::any_of(sitesDesProjets(m_base), estLui))
            echouer(site.domaine, erreur.texte());
        return false;
    }
}

void TGAauto::echouer(const QString &site, const QString &cause)
{
    m_course.reussie = false;
    writeLog(nom() + " -> Except " + site + " : " + cause);
    journaliser(remplir(TextesGoogle::siteEnEchec(), {{"SITE", site}, {"RAISON", cause}}));
}

void TGAauto::progresser(int fait)
{
    m_course.fait = fait;
    m_base.ExecSQL(SQL_backoffice::progression_analytics,
                   Valeurs().entier("FAIT", fait).entier("TOTAL", m_course.total));
}
