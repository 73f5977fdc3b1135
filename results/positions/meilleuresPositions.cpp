#include "results/positions/meilleuresPositions.h"

#include "resources/texts/VariableText.h"
#include "results/positions/IndexDataset.h"

namespace {
using Element = GrilleMeilleurePos::Element;

// An item of an axis, with its place in the dataset.
struct Case : Element
{
    int place = 0;
};

QList<Case> cases(const TdatasetOR &dataset, Axe axe)
{
    QList<Case> liste;
    const auto ajouter = [&liste](const auto &elements, auto nom) {
        for (const auto &element : elements)
            liste.append({{element.id, element.*nom}, int(liste.size())});
    };
    if (axe == Axe::MotsCles)
        ajouter(dataset.motsCles, &Tindmc::mc);
    else if (axe == Axe::Moteurs)
        ajouter(dataset.moteurs, &TindOr::nom);
    else
        ajouter(dataset.urls, &TindUrl::url);
    return liste;
}

// The two axes beside `regroupement`: the one across, then the one downwards.
std::pair<Axe, Axe> autresAxes(const TdatasetOR &dataset, Axe regroupement)
{
    const qsizetype motsCles = dataset.motsCles.size();
    const auto choisir = [](bool dansCetOrdre, Axe a, Axe b) {
        return dansCetOrdre ? std::pair(a, b) : std::pair(b, a);
    };
    if (regroupement == Axe::Sites)
        return choisir(motsCles > dataset.moteurs.size(), Axe::Moteurs, Axe::MotsCles);
    return choisir(motsCles > dataset.urls.size(), Axe::Sites,
                   regroupement == Axe::Moteurs ? Axe::MotsCles : Axe::Moteurs);
}

void garderLeMeilleur(int &meilleur, int rang)
{
    if (meilleur == 0 || rang < meilleur)
        meilleur = rang;
}
} // namespace

CubeMeilleurePos::CubeMeilleurePos(const TdatasetOR &dataset, const PositionsTrouvees &rapport,
                                   const PositionsTrouvees *precedent)
    : m_dataset(dataset), m_rangs(dataset.motsCles.size() * dataset.moteurs.size() * dataset.urls.size())
{
    for (int motCle = 0; motCle < dataset.motsCles.size(); ++motCle) {
        for (int moteur = 0; moteur < dataset.moteurs.size(); ++moteur) {
            const int idOr = dataset.moteurs[moteur].id, idMc = dataset.motsCles[motCle].id;
            const bool repondu = precedent && !precedent->echecs.contient(idOr, idMc);
            const bool inconnu = rapport.echecs.contient(idOr, idMc);
            for (int site = 0; site < dataset.urls.size(); ++site) {
                const bool comparable = repondu && precedent->sites.contains(dataset.urls[site].id);
                m_rangs[indice({motCle, moteur, site})] = {0, comparable ? std::optional(0) : std::nullopt, inconnu};
            }
        }
    }

    const IndexDataset index(dataset);
    const auto trouver = [&](const TindPos &p) {
        const Places places{index.indiceMCParId(p.idmc), index.indiceORParId(p.idor), index.indiceURLParId(p.idurl)};
        return std::ranges::min(places) < 0 ? nullptr : &m_rangs[indice(places)];
    };
    // A request that failed after its first pages has found the ranks on them.
    for (const TindPos &position : rapport.positions) {
        if (RangCompare *rang = trouver(position)) {
            garderLeMeilleur(rang->rang, position.position);
            rang->inconnu = false;
        }
    }
    if (precedent)
        for (const TindPos &position : precedent->positions)
            if (RangCompare *rang = trouver(position))
                garderLeMeilleur(rang->avant ? *rang->avant : rang->avant.emplace(0), position.position);
}

qsizetype CubeMeilleurePos::indice(const Places &places) const
{
    const auto [motCle, moteur, site] = places;
    return (motCle * m_dataset.moteurs.size() + moteur) * m_dataset.urls.size() + site;
}

QString GrilleMeilleurePos::libelleCourt(int colonne) const
{
    using VariableText::Libelles;
    const QString genre = axeColonnes == Axe::MotsCles  ? Libelles::motCleCourt()
                          : axeColonnes == Axe::Moteurs ? Libelles::moteurCourt()
                                                        : Libelles::siteCourt();
    return genre + ' ' + QString::number(colonne + 1);
}

GrilleMeilleurePos construireGrilleMeilleuresPositions(const CubeMeilleurePos &cube, const TGestionMC &groupes,
                                                       Axe regroupement, int id)
{
    GrilleMeilleurePos grille;
    grille.axeGroupes = regroupement;
    std::tie(grille.axeColonnes, grille.axeLignes) = autresAxes(cube.dataset(), regroupement);
    const bool unGroupeMC = regroupement == Axe::MotsCles && id < 0;
    if (unGroupeMC)
        std::swap(grille.axeLignes, grille.axeGroupes);

    const QList<Case> colonnes = cases(cube.dataset(), grille.axeColonnes);
    QList<Case> lignes = cases(cube.dataset(), grille.axeLignes), titres = cases(cube.dataset(), grille.axeGroupes);
    const bool unSeul = id != 0 && !unGroupeMC;
    if (unSeul)
        titres.removeIf([id](const Case &titre) { return titre.id != id; });
    if (unGroupeMC)
        lignes.removeIf([ids = groupes.IdsDuGroupe(-id)](const Case &motCle) { return !ids.contains(motCle.id); });

    grille.colonnes = {colonnes.begin(), colonnes.end()};
    CubeMeilleurePos::Places places;
    for (const Case &titre : std::as_const(titres)) {
        places[int(grille.axeGroupes)] = titre.place;
        if (unSeul)
            grille.coin = titre.nom;
        else
            grille.lignes.append({titre, true, {}});
        for (const Case &ligne : std::as_const(lignes)) {
            places[int(grille.axeLignes)] = ligne.place;
            QList<RangCompare> rangs;
            rangs.reserve(colonnes.size());
            for (const Case &colonne : colonnes) {
                places[int(grille.axeColonnes)] = colonne.place;
                rangs << cube.rang(places);
            }
            grille.lignes.append({ligne, false, rangs});
        }
    }
    return grille;
}
