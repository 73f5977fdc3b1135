#include "results/leaders/TgestionEvoLeaders.h"

#include "resources/texts/VariableTextLead.h"
#include "resources/texts/screens/TextesResultats.h"

TgestionEvoLeaders::TgestionEvoLeaders(SourceRequetes &base, const RapportLeaders &rapport, int idPrecedent,
                                       const FiltreLeaders &filtre)
    : m_sitePrincipal(rapport.dataset.urls.value(0).id), m_avecPrecedent(idPrecedent >= 0)
{
    const auto entree = [&](const TIndleader &leader) -> TEvoLeader & {
        const auto connue = std::ranges::find(m_entrees, leader.id, &TEvoLeader::id);
        if (connue != m_entrees.end())
            return *connue;
        return m_entrees.emplaceBack(
            TEvoLeader{leader.id, leader.libelle, rapport.sitesDuProjet(leader.id, leader.libelle)});
    };
    for (const TIndleader &leader : calculerScoresLeaders(base, rapport, rapport.ids.rapport, filtre)) {
        TEvoLeader &e = entree(leader);
        e.rang = ++m_nombreLeaders;
        e.indice = leader.indice;
    }
    m_sansReponse = m_nombreLeaders == 0 && avecRequetesEchouees(base, rapport, -1, filtre);
    if (m_sansReponse) // beside an earlier report all sites would seem lost
        m_avecPrecedent = false;
    if (m_avecPrecedent) {
        int rang = 0;
        for (const TIndleader &leader : calculerScoresLeaders(base, rapport, idPrecedent, filtre)) {
            TEvoLeader &e = entree(leader);
            e.rangPrecedent = ++rang;
            e.indicePrecedent = leader.indice;
        }
    }
    m_incomplete = avecRequetesEchouees(base, rapport, m_avecPrecedent ? idPrecedent : -1, filtre);
    ajouterNonClasses(rapport);
}

void TgestionEvoLeaders::ajouterNonClasses(const RapportLeaders &rapport)
{
    for (const TGroupeDomaines &groupe : rapport.groupes) {
        const TEvoLeader entree{-groupe.id, groupe.nom, rapport.sitesDuProjet(-groupe.id, {})};
        if (entree.propre() && std::ranges::count(m_entrees, entree.id, &TEvoLeader::id) == 0)
            m_entrees << entree;
    }
    for (const TindUrl &site : rapport.dataset.urls)
        if (std::ranges::none_of(
                m_entrees, [&](const TEvoLeader &e) { return e.id == site.id || e.sitesDuProjet.contains(site.id); }))
            m_entrees.append({site.id, site.url, {site.id}});
}

QString TgestionEvoLeaders::avis() const
{
    return !m_incomplete     ? QString()
           : m_avecPrecedent ? TextesResultats::classementIncertain()
                             : TextesResultats::nombresIncomplets();
}

TEvoLeader TgestionEvoLeaders::leader(int id, const QString &nom) const
{
    const auto trouve = std::ranges::find(m_entrees, id, &TEvoLeader::id);
    return trouve == m_entrees.end() ? TEvoLeader{id, nom} : *trouve;
}

std::optional<TEvoLeader> TgestionEvoLeaders::sitePrincipal() const
{
    for (const TEvoLeader &entree : m_entrees)
        if (entree.sitesDuProjet.contains(m_sitePrincipal))
            return entree;
    return std::nullopt;
}

QList<LigneLeader> TgestionEvoLeaders::lignes(int n, const SitesCoches &coches) const
{
    QList<LigneLeader> premiers, suivis, sortis;
    for (const TEvoLeader &e : m_entrees) {
        if (e.rang > 0 && e.rang <= n)
            premiers.append({e, LigneLeader::Premiers});
        else if (e.propre() && (m_avecPrecedent || e.jamaisClasse()))
            suivis.append({e, LigneLeader::Suivis});
        else if (e.rangPrecedent > 0 && e.rangPrecedent <= n)
            sortis.append({e, LigneLeader::Sortis});
    }
    // Without a row they could never be unticked.
    for (const auto &[id, nom] : coches.asKeyValueRange())
        if (const TEvoLeader e = leader(id, nom); e.jamaisClasse() && !e.propre())
            sortis.append({e, LigneLeader::Sortis});
    return premiers + suivis + sortis;
}

QString titreSection(LigneLeader::Section section, int n)
{
    using VariableTextLead::Classement;
    const QString titres[] = {Classement::meilleurs(), Classement::suivis(), Classement::sortis()};
    return remplir(titres[section], {{"NB", n}, {"NBSITEAFF", n}});
}

QString texteEvolution(int evolution)
{
    return evolution == 0 ? QStringLiteral("=") : QString::asprintf("%+d", evolution);
}
