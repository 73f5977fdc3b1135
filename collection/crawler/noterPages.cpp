#include "collection/crawler/noterPages.h"

#include "collection/crawler/GrapheLiens.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_crawl.h"
#include "runtime/database/Copie.h"

#include <charconv>

static constexpr size_t PAGES_PAR_ECRITURE = 20'000;

// Hands out the rows of a COPY that gives N whole numbers each.
template<size_t N, class Suite>
static void lireEntiers(Transaction &t, const Enonce &enonce, const IdsRapport &ids, const Suite &suite)
{
    CopieSortante copie(t, enonce, projetEtProfil(ids));
    for (QByteArray lignes; !(lignes = copie.lire()).isEmpty(); verifierArret()) {
        for (const char *lu = lignes.cbegin(); lu < lignes.cend();) {
            std::array<int, N> ligne{};
            for (int &valeur : ligne)
                lu = std::from_chars(lu, lignes.cend(), valeur).ptr + 1;
            std::apply(suite, ligne);
        }
    }
}

void noterPages(Transaction &t, const IdsRapport &ids, const Progression &progression)
{
    progression(PhaseAudit::LinkRank, 0, "0");
    std::vector<int> pages; // their ids, rising; the home page is the first
    std::vector<int> statuts;
    lireEntiers<2>(t, SQL_crawl::sortir_pages, ids, [&](int id, int statut) {
        pages.push_back(id);
        statuts.push_back(statut);
    });
    if (pages.empty())
        return;
    std::vector<int> places(pages.back() + 1);
    for (size_t i = 0; i < pages.size(); ++i)
        places[pages[i]] = int(i);
    GrapheLiens graphe(std::move(statuts));
    lireEntiers<3>(t, SQL_crawl::sortir_liens, ids, [&](int source, int cible, int nofollow) {
        graphe.ajouter(places.at(source), places.at(cible), nofollow);
    });

    const std::vector<double> scores = graphe.linkRank([&](int fait, int precision) {
        verifierArret();
        progression(PhaseAudit::LinkRank, fait, QString::number(precision));
    });

    progression(PhaseAudit::Profondeur, 0, {});
    const std::vector<int> profondeurs = graphe.profondeurs(0);
    for (size_t debut = 0; debut < pages.size(); debut += PAGES_PAR_ECRITURE) {
        verifierArret();
        const size_t fin = std::min(debut + PAGES_PAR_ECRITURE, pages.size());
        QStringList notes;
        for (size_t i = debut; i < fin; ++i)
            notes += QString::number(scores[i]);
        t.ExecSQL(SQL_crawl::ecrire_notes,
                  projetEtProfil(ids)
                      .entiers("IDS", {pages.begin() + debut, pages.begin() + fin})
                      .entiers("PROFS", {profondeurs.begin() + debut, profondeurs.begin() + fin})
                      .textes("LR", notes)
                      .entier("PREMIER", pages[debut])
                      .entier("DERNIER", pages[fin - 1]));
        progression(PhaseAudit::Profondeur, int(100 * fin / pages.size()), {});
    }
}
