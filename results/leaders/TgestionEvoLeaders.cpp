#include "results/leaders/TgestionEvoLeaders.h"

#include "resources/texts/VariableTextLead.h"
#include "resources/texts/screens/TextesResultats.h"

TgestionEvoLeaders::TgestionEvoLeaders(SourceRequetes &base, const RapportLeaders &rapport, int idPrecedent,
                                       const FiltreLeaders &filtre)
    : m_sitePrincipal(rapport.dataset.urls.value(0).id)
{
    const auto entree = [&](const TIndleader &leader) -> TEvoLeader & {
        const auto connue = std::ranges::find(m_entrees, leader.id, &TEvoLeader::id);
        if (connue != m_entrees.end())
            return *connue;
        return m_entrees.emplaceBack(
            TEvoLeader{leader.id, leader.libelle, rapport.sitesDuProjet(leader.id, leader.libelle)});
    };
    const auto muet = [&](int idRapport, const QList<TIndleader> &leaders) {
        return leaders.isEmpty() && avecRequetesEchouees(base, rapport, {idRapport}, filtre);
    };
    const QList<TIndleader> leaders = calculerScoresLeaders(base, rapport, rapport.ids.rapport, filtre);
    m_sansReponse = muet(rapport.ids.rapport, leaders);
    m_nombreLeaders = leaders.size();
    for (int i = 0; i < leaders.size(); ++i) {
        TEvoLeader &e = entree(leaders[i]);
        e.rang = i + 1;
        e.indice = leaders[i].indice;
    }
    // Next to a report in which no engine has answered, or was asked for that keyword, all sites would seem lost or
    // new.
    if (idPrecedent >= 0 && !m_sansReponse) {
        const QList<TIndleader> precedents = calculerScoresLeaders(base, rapport, idPrecedent, filtre);
        m_precedentMuet = muet(idPrecedent, precedents);
        m_avecPrecedent = !precedents.isEmpty();
        for (int i = 0; i < precedents.size(); ++i) {
            TEvoLeader &e = entree(precedents[i]);
            e.rangPrecedent = i + 1;
            e.indicePrecedent = precedents[i].indice;
        }
    }
    m_incomplete =
        avecRequetesEchouees(base, rapport, {rapport.ids.rapport, m_avecPrecedent ? idPrecedent : -1}, filtre);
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
    return m_precedentMuet   ? TextesResultats::precedentIncomplet()
           : !m_incomplete   ? QString()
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
        else if (e.propre())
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
