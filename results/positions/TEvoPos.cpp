#include "results/positions/TEvoPos.h"

#include "projects/chargement.h"
#include "querystores/SQL_performance.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "results/positions/IndexDataset.h"
#include "results/positions/RequetesEchouees.h"
#include "results/positions/nonSuivis.h"
#include "runtime/dateHeure.h"

TEvoPos::TEvoPos(SourceRequetes &base, const TdatasetOR &dataset) : idRapport(dataset.idRapport)
{
    ChargerRapports(base, dataset.idProjet);
}

void TEvoPos::ChargerRapports(SourceRequetes &base, int idProjet)
{
    const Valeurs ids = Valeurs().entier("IDPROJ", idProjet).entier("IDRAP", idRapport);
    for (const RefEnonce &enonce : {SQL_performance::rapports_precedents, SQL_performance::rapport_seul}) {
        TZeltoQuery ligne = base.Open(enonce, ids);
        while (ligne.suivante())
            rapports.append({int(ligne.entier("id")), ligne.date("date")});
        if (!rapports.isEmpty())
            break;
    }
    TZeltoQuery rapport = base.Open(SQL_performance::date_du_rapport, ids);
    if (!rapport.suivante())
        throw Erreur(TextesErreurs::rapportDisparu());
    date = rapport.date("date");
    idProfil = rapport.entier("idprofil");
}

int TEvoPos::semainesDepuisPrecedent() const
{
    const qint64 jours = sansPrecedent() ? 0 : rapports.first().date.secsTo(date) / 86400;
    int place = 0;
    for (int limite : {10, 17, 24, 42, 76})
        place += jours > limite;
    return SemainesDeCumul[place];
}

void TEvoPos::ChargerLignes(SourceRequetes &base, int idProjet, bool recalculer)
{
    const Valeurs rapport = Valeurs().entier("IDPROJ", idProjet).entier("IDRAP1", idRapport);
    const Valeurs paire = Valeurs(rapport).entier("IDRAP2", idRapportCompare);
    // One pair is kept for each report: nobody else may replace it between preparing and reading.
    Transaction t(base);
    t.Open(SQL_performance::verrouiller_evolution, rapport);
    for (int id : {idRapport, idRapportCompare}) // against a deleted one every position would be new
        exigerRapport(t, {.projet = idProjet, .rapport = id});
    if (recalculer || t.Open(SQL_performance::evolution_preparee, paire).nombre() == 0)
        t.ExecSQL(SQL_performance::preparer_evolution,
                  Valeurs(paire)
                      .date("DATE2", dateHeure(date.date().addMonths(-12), QTime(0, 0)))
                      .entier("IDPROF", idProfil));
    TZeltoQuery ligne = t.Open(SQL_performance::evolution, rapport);
    if (recalculer)
        for (const RefEnonce &enonce : {SQL_performance::oublier_evolution, SQL_performance::oublier_comparaison})
            t.ExecSQL(enonce, rapport);
    t.valider();

    lignes.clear();
    lignes.reserve(ligne.nombre());
    QHash<QString, QDate> jours; // few for thousands of rows, and slow to read
    while (ligne.suivante()) {
        TUneEvoPos &evolution = lignes.emplaceBack();
        evolution.idor = ligne.entier(0);
        evolution.idmc = ligne.entier(1);
        evolution.meilleur = ligne.entier(2);
        evolution.posact = ligne.entier(3);
        evolution.posprec = ligne.entier(4);
        if (const QString jour = ligne.texte(5); !jour.isEmpty()) {
            auto lu = jours.constFind(jour);
            if (lu == jours.cend())
                lu = jours.insert(jour, ligne.date(5).date());
            evolution.dateMeilleur = *lu;
        }
        evolution.idurl = ligne.entier(6);
        if (const QString etat = ligne.texte(7).trimmed(); !etat.isEmpty())
            evolution.etat = etat;
    }
}

void TEvoPos::Charger(SourceRequetes &base, const TdatasetOR &dataset, int compare, bool recalculer)
{
    idRapportCompare = compare;
    ChargerLignes(base, dataset.idProjet, recalculer);
    const IndexDataset index(dataset);
    const RequetesEchouees echecs(base, dataset.idProjet, compare);
    const auto absents = sitesNonSuivis(base, dataset, {compare});
    for (TUneEvoPos &ligne : lignes) {
        ligne.absentPrec = absents.contains({compare, ligne.idurl});
        ligne.echecPrec = !ligne.absentPrec && echecs.contient(ligne.idor, ligne.idmc);
        if (const int i = index.indiceORParId(ligne.idor); i >= 0)
            ligne.moteur = dataset.moteurs[i].nom;
        if (const int i = index.indiceMCParId(ligne.idmc); i >= 0)
            ligne.motCle = dataset.motsCles[i].mc;
        if (const int i = index.indiceURLParId(ligne.idurl); i >= 0) {
            ligne.url = dataset.urls[i].url;
            ligne.propr = dataset.urls[i].propr;
        }
    }
}
