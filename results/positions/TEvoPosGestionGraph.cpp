#include "results/positions/TEvoPosGestionGraph.h"

#include "querystores/SQL_performance.h"
#include "results/positions/IndexDataset.h"
#include "results/positions/nonSuivis.h"
#include "runtime/dateHeure.h"

static Valeurs valeursPeriode(const IdsRapport &ids, int nbMois, QDate aujourdhui)
{
    return Valeurs()
        .entier("IDPROJ", ids.projet)
        .entier("IDPROF", ids.profil)
        .date("DATED", debutPeriode(nbMois, aujourdhui));
}

QDateTime debutPeriode(int nbMois, QDate aujourdhui)
{
    return dateHeure(nbMois >= 1 ? aujourdhui.addMonths(-nbMois) : QDate(1899, 12, 30), QTime(0, 0));
}

void TEvoPosGestionGraph::Recharger(GenreCourbe genre)
{
    m_etudies.clear();
    m_libelles.clear();
    m_memoire[int(genre)].clear();
}

void TEvoPosGestionGraph::AjouterEtudie(int id, const QString &nom, GenreCourbe genre)
{
    m_etudies.append({id, nom});
    m_memoire[int(genre)].append({id, nom});
}

void TEvoPosGestionGraph::RetirerCourbe(int id, GenreCourbe genre)
{
    for (auto *liste : {&m_etudies, &m_memoire[int(genre)]})
        liste->removeIf([id](const TEvoPosEtudie &courbe) { return courbe.id == id; });
}

bool TEvoPosGestionGraph::RestaurerCourbes(GenreCourbe genre)
{
    if (m_memoire[int(genre)].isEmpty())
        return false;
    m_etudies = m_memoire[int(genre)];
    return true;
}

int TEvoPosGestionGraph::IndiceEtudie(int id) const
{
    for (int i = 0; i < m_etudies.size(); ++i)
        if (m_etudies[i].id == id)
            return i;
    return -1;
}

void TEvoPosGestionGraph::Charger(SourceRequetes &base, const IdsRapport &ids, GenreCourbe genre,
                                  const FiltreCourbes &filtre, int nbMois, QDate aujourdhui)
{
    static constexpr const char *Colonnes[] = {"idurl", "idor", "idmc"};
    static constexpr RefEnonce Filtres[] = {SQL_performance::filtrer_sites, SQL_performance::filtrer_moteurs,
                                            SQL_performance::filtrer_mots_cles};
    const Valeurs profil = valeursPeriode(ids, nbMois, aujourdhui);
    const Places rapports = ChargerRapports(base, Valeurs(profil).entier("IDRAP", ids.rapport));
    Places etudies;
    QString liste = "-1";
    for (int i = m_etudies.size() - 1; i >= 0; --i) {
        liste += ',' + QString::number(m_etudies[i].id);
        etudies.insert(m_etudies[i].id, i);
    }
    m_resultats = QList<QList<int>>(m_etudies.size(), QList<int>(m_rapports.size(), 0));
    TZeltoQuery ligne = base.Open(SQL_performance::meilleures_positions, Valeurs(profil)
                                                                             .fragment("FILTRE", Filtres[int(genre)])
                                                                             .brut("REG", Colonnes[int(genre)])
                                                                             .brut("LISTVAL", liste)
                                                                             .entier("IDOR", filtre.idOr)
                                                                             .entier("IDMC", filtre.idMc)
                                                                             .entier("IDURL", filtre.idUrl));
    while (ligne.suivante()) {
        const int i = etudies.value(ligne.entier("idetudie"), -1), j = rapports.value(ligne.entier("idrapport"), -1);
        if (i >= 0 && j >= 0)
            m_resultats[i][j] = ligne.entier("meilpos");
    }
    const int choisis[] = {filtre.idUrl, filtre.idOr, filtre.idMc};
    for (GenreCourbe liste : {GenreCourbe::Sites, GenreCourbe::Moteurs, GenreCourbe::MotsCles})
        if (liste == genre || choisis[int(liste)] != -1)
            NoterAbsents(base, ids.projet, liste, liste == genre ? -1 : choisis[int(liste)]);
    NoterEchecs(chargerRequetesEchouees(base, ids.projet, rapports.keys()), rapports, genre, filtre);
}

QList<TEvoPosGestionGraph> TEvoPosGestionGraph::ChargerParMoteur(SourceRequetes &base, const TdatasetOR &dataset,
                                                                 const IdsRapport &ids, int idUrl, int nbMois,
                                                                 QDate aujourdhui)
{
    const Valeurs profil = valeursPeriode(ids, nbMois, aujourdhui);
    TEvoPosGestionGraph vide;
    const Places rapports = vide.ChargerRapports(base, Valeurs(profil).entier("IDRAP", ids.rapport));
    for (const Tindmc &motCle : dataset.motsCles)
        vide.m_etudies.append({motCle.id, motCle.mc});
    vide.m_resultats = QList<QList<int>>(vide.m_etudies.size(), QList<int>(vide.m_rapports.size(), 0));
    vide.NoterAbsents(base, ids.projet, GenreCourbe::Sites, idUrl);
    vide.NoterAbsents(base, ids.projet, GenreCourbe::MotsCles);

    QList<TEvoPosGestionGraph> parMoteur(dataset.moteurs.size(), vide);
    for (int moteur = 0; moteur < parMoteur.size(); ++moteur)
        parMoteur[moteur].NoterAbsents(base, ids.projet, GenreCourbe::Moteurs, dataset.moteurs[moteur].id);
    const IndexDataset index(dataset);
    TZeltoQuery ligne = base.Open(SQL_performance::rangs_par_moteur, Valeurs(profil).entier("IDURL", idUrl));
    while (ligne.suivante()) {
        const int moteur = index.indiceORParId(ligne.entier("idor")), j = rapports.value(ligne.entier("idrapport"), -1);
        if (moteur < 0 || j < 0)
            continue;
        const QString texte = ligne.texte("rangs");
        const QList<QStringView> rangs = QStringView(texte).split(u' ');
        for (int k = 1; k < rangs.size(); k += 2) {
            const int i = index.indiceMCParId(rangs[k - 1].toInt()), rang = rangs[k].toInt();
            if (i < 0)
                continue;
            int &meilleur = parMoteur[moteur].m_resultats[i][j];
            meilleur = meilleur > 0 ? std::min(meilleur, rang) : rang;
        }
    }
    const QList<RequeteMotCle> echecs = chargerRequetesEchouees(base, ids.projet, rapports.keys());
    for (int moteur = 0; moteur < parMoteur.size(); ++moteur)
        parMoteur[moteur].NoterEchecs(echecs, rapports, GenreCourbe::MotsCles, {idUrl, dataset.moteurs[moteur].id});
    return parMoteur;
}

TEvoPosGestionGraph::Places TEvoPosGestionGraph::ChargerRapports(SourceRequetes &base, const Valeurs &profil)
{
    Places places;
    m_rapports.clear();
    TZeltoQuery rapport = base.Open(SQL_performance::rapports_depuis, profil);
    while (rapport.suivante()) {
        places.insert(rapport.entier("id"), m_rapports.size());
        m_rapports.append({int(rapport.entier("id")), rapport.date("date"), int(rapport.entier("prof"))});
    }
    return places;
}

// Of what a report didn't follow nothing is known: of each curve's own, or of the one chosen for all.
void TEvoPosGestionGraph::NoterAbsents(SourceRequetes &base, int idProjet, GenreCourbe liste, int choisi)
{
    static constexpr const char *Listes[] = {"url", "or", "mc"};
    QList<qint64> rapports, demandes;
    for (const TEvoPosRapport &rapport : std::as_const(m_rapports))
        rapports << rapport.id;
    if (choisi != -1)
        demandes << choisi;
    for (int i = 0; choisi == -1 && i < m_etudies.size(); ++i)
        demandes << m_etudies[i].id;
    const auto absents = nonSuivis(base, idProjet, Listes[int(liste)], rapports, demandes);
    for (int i = 0; !absents.isEmpty() && i < m_etudies.size(); ++i)
        for (int j = 0; j < m_rapports.size(); ++j)
            if (m_resultats[i][j] == 0 && absents.contains({m_rapports[j].id, choisi == -1 ? m_etudies[i].id : choisi}))
                m_resultats[i][j] = Inconnue;
}

void TEvoPosGestionGraph::NoterEchecs(const QList<RequeteMotCle> &echecs, const Places &rapports, GenreCourbe genre,
                                      const FiltreCourbes &filtre)
{
    // What a failed request found before it failed stands, unless the curve shows the best of several.
    const bool uneRequete =
        (genre == GenreCourbe::Moteurs || filtre.idOr != -1) && (genre == GenreCourbe::MotsCles || filtre.idMc != -1);
    const auto passe = [](int choisi, int id) { return choisi == -1 || choisi == id; };
    for (const auto &[idRapport, idOr, idMc] : echecs) {
        for (int i = 0; i < m_etudies.size(); ++i)
            if (passe(genre == GenreCourbe::Moteurs ? m_etudies[i].id : filtre.idOr, idOr) &&
                passe(genre == GenreCourbe::MotsCles ? m_etudies[i].id : filtre.idMc, idMc))
                if (int &position = m_resultats[i][rapports.value(idRapport)]; !uneRequete || position <= 0)
                    position = Inconnue;
    }
}

void TEvoPosGestionGraph::RetirerSeriesVides()
{
    for (int i = std::min(m_etudies.size(), m_resultats.size()) - 1; i >= 0; --i) {
        if (std::ranges::none_of(m_resultats[i], [](int position) { return position > 0; })) {
            m_etudies.remove(i);
            m_resultats.remove(i);
        }
    }
}

int TEvoPosGestionGraph::ProfondeurRapport(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery rapport =
        base.Open(SQL_performance::profondeur,
                  Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil).entier("IDR", ids.rapport));
    return rapport.suivante() ? rapport.entier("prof") : 0;
}
