#include "collection/backlinks/FilePages.h"

#include "collection/pages/Adresse.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_collecte.h"

using namespace std::chrono_literals;

static constexpr int LOT = 1000, LOT_PAR_SITE = 100, EN_ATTENTE_MAX = 5000;
static constexpr int LOT_ECRIT = 100, LETTRES_ECRITES = 10'000'000;
static constexpr auto DELAI_ECRITURE = 2s;

std::optional<FilePages::Page> FilePages::prendre(const std::function<bool(const QString &)> &libre)
{
    auto page = std::ranges::find_if(m_attente, libre, &Page::hote);
    if (page == m_attente.end()) {
        charger();
        page = std::ranges::find_if(m_attente, libre, &Page::hote);
    }
    if (page == m_attente.end())
        return {};
    const Page prise = std::move(*page);
    m_attente.erase(page);
    return prise;
}

// Only for sites that have no page waiting: a slow one holds up no other.
void FilePages::charger()
{
    if (m_attente.size() >= EN_ATTENTE_MAX || (!m_autresSites && m_entames.isEmpty()))
        return;
    QSet<qint64> servis;
    for (const Page &page : m_attente)
        servis.insert(page.ids);
    if (!m_autresSites && servis.contains(m_entames))
        return;

    TZeltoQuery lot = m_base.Open(SQL_collecte::pages_liantes_a_lire, projetEtRapport(m_ids)
                                                                          .entiers("SANSPAGES", m_prises.values())
                                                                          .entiers("SANSSITES", servis.values())
                                                                          .entier("PARSITE", LOT_PAR_SITE)
                                                                          .entier("NB", LOT));
    m_autresSites = lot.nombre() == LOT;
    m_entames.intersect(servis);
    QHash<qint64, qint64> chargees; // by site
    while (lot.suivante()) {
        const qint64 idp = lot.entier("idp"), site = lot.entier("ids");
        if (++chargees[site] < lot.entier("total"))
            m_entames.insert(site);
        else
            m_entames.remove(site);
        m_prises.insert(idp);
        const QString url = lot.texte("url");
        const Adresse adresse = Adresse::lire(url).value_or(Adresse());
        m_attente.push_back({idp, site, url, adresse.texte(), adresse.hote});
    }
}

// In its links.
static qsizetype lettresDe(const PageLiante &page)
{
    qsizetype lettres = 0;
    for (const LienTrouve &lien : page.liens)
        lettres += lien.url.size() + lien.ancre.size();
    return lettres;
}

bool FilePages::pleine() const
{
    return m_lettresFinies >= LETTRES_ECRITES;
}

void FilePages::finir(const Page &page, const QString &ip, std::optional<PageLiante> contenu)
{
    if (contenu)
        m_lettresFinies += lettresDe(*contenu);
    m_finies.push_back({page.recue, page.idp, ip, std::move(contenu)});
    const bool lot = m_finies.size() >= LOT_ECRIT || pleine();
    m_echeance = std::min(m_echeance, Horloge::now() + (lot ? 0s : DELAI_ECRITURE));
}

void FilePages::ecrire(Instant jusqua, const QSet<QString> &fausses)
{
    const auto fin = std::ranges::upper_bound(m_finies, jusqua, {}, &Finie::date);
    m_echeance = m_finies.empty() ? JAMAIS : Horloge::now() + DELAI_ECRITURE;
    if (fin == m_finies.begin())
        return;
    QList<qint64> pages, nombres, lignes, sites, nofollows;
    QStringList etats, urls, ancres;
    int sansReponse = 0;
    for (const auto &[date, idp, ip, contenu] : std::ranges::subrange(m_finies.begin(), fin)) {
        if (fausses.contains(ip)) {
            ++sansReponse;
            continue;
        }
        pages.append(idp);
        etats.append(contenu ? EtatPageLiante::LUE : EtatPageLiante::INJOIGNABLE);
        nombres.append(contenu ? contenu->nbl : 0);
        if (!contenu)
            continue;
        for (const LienTrouve &lien : contenu->liens) {
            lignes.append(idp);
            sites.append(lien.site);
            urls.append(lien.url);
            ancres.append(lien.ancre);
            nofollows.append(lien.nofollow);
        }
    }
    m_base.ExecSQL(SQL_collecte::terminer_pages_liantes, projetEtRapport(m_ids)
                                                             .entiers("IDPS", pages)
                                                             .textes("ETATS", etats)
                                                             .entiers("NBLS", nombres)
                                                             .entiers("LIGNES", lignes)
                                                             .entiers("SITES", sites)
                                                             .textes("URLS", urls)
                                                             .textes("ANCRES", ancres)
                                                             .entiers("NOFOLLOWS", nofollows));
    for (const qint64 idp : std::as_const(pages))
        m_prises.remove(idp);
    for (const Finie &finie : std::ranges::subrange(m_finies.begin(), fin))
        m_lettresFinies -= finie.contenu ? lettresDe(*finie.contenu) : 0;
    m_reportees += sansReponse;
    m_finies.erase(m_finies.begin(), fin);
    if (m_finies.empty())
        m_echeance = JAMAIS;
}

void FilePages::recommencer()
{
    m_prises.clear();
    m_autresSites = true;
    m_reportees = 0;
}
