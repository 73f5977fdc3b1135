#include "results/positions/ponderations.h"

#include "projects/TGestionnaireParams.h"
#include "querystores/SQL_communs.h"
#include "querystores/SQL_concurrence.h"

void Tponderation_Positions::setPonderation(int n, int poids)
{
    if (n >= 1 && n <= Nombre)
        m_poids[n] = poids;
}

void chargerPonderationsPositions(SourceRequetes &base, Tponderation_Positions &poids)
{
    TZeltoQuery rang = base.Open(SQL_communs::lire_poids_positions);
    while (rang.suivante())
        poids.setPonderation(rang.entier("position"), rang.entier("ponderation"));
}

void sauverPonderationsPositions(SourceRequetes &base, const QHash<int, qint64> &poids)
{
    QList<qint64> rangs, valeurs;
    for (int rang = 1; rang <= 100; ++rang) {
        const auto voulu = poids.constFind(std::min(rang, Tponderation_Positions::Nombre));
        if (voulu == poids.cend())
            continue;
        rangs << rang;
        valeurs << *voulu;
    }
    base.ExecSQL(SQL_concurrence::ecrire_poids_positions, Valeurs().entiers("POSI", rangs).entiers("POND", valeurs));
}

static QHash<int, qint64> lirePoids(SourceRequetes &base, const RefEnonce &enonce, const TdatasetOR &dataset)
{
    QHash<int, qint64> poids;
    TZeltoQuery ligne =
        base.Open(enonce, Valeurs().entier("NUMPRJ", dataset.idProjet).entier("IDR", dataset.idRapport));
    while (ligne.suivante())
        poids.insert(ligne.entier("id"), ligne.entier("score"));
    return poids;
}

void rechargerScoresOR(SourceRequetes &base, TdatasetOR &dataset)
{
    const QHash<int, qint64> poids = lirePoids(base, SQL_communs::poids_moteurs, dataset);
    for (TindOr &moteur : dataset.moteurs)
        moteur.ponderation = poids.value(moteur.id, moteur.ponderation);
}

void rechargerScoresMC(SourceRequetes &base, TdatasetOR &dataset)
{
    const QHash<int, qint64> poids = lirePoids(base, SQL_communs::poids_mots_cles, dataset);
    for (Tindmc &motCle : dataset.motsCles)
        motCle.score = poids.value(motCle.id, motCle.score);
}

void sauverScoresOR(SourceRequetes &base, TdatasetOR &dataset, const QList<int> &poids)
{
    QList<qint64> ids, valeurs;
    const int nombre = std::min(poids.size(), dataset.moteurs.size());
    for (int i = 0; i < nombre; ++i) {
        if (dataset.moteurs[i].ponderation != poids[i]) {
            ids << dataset.moteurs[i].id;
            valeurs << poids[i];
        }
    }
    if (ids.isEmpty())
        return;
    base.ExecSQL(SQL_communs::ecrire_poids_moteurs, Valeurs().entiers("ID", ids).entiers("SCORE", valeurs));
    for (int i = 0; i < nombre; ++i)
        dataset.moteurs[i].ponderation = poids[i];
}

bool lirePonderationMCAuto(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery profil =
        base.Open(SQL_communs::lire_ponderation_auto, Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil));
    return profil.suivante() && profil.entier("ponderationmcauto") == 1;
}

bool lireVJXActif(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery profil =
        base.Open(SQL_communs::credits_actifs, Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil));
    return profil.suivante() && profil.booleen("vjxactif");
}

void Rapport_AppliquerPonderationMCAuto(SourceRequetes &base, const IdsRapport &ids)
{
    base.ExecSQL(SQL_communs::ponderer_par_volume, Valeurs().entier("IDP", ids.projet).entier("IDR", ids.rapport));
}

void noterChangementMC(SourceRequetes &base, int idProjet)
{
    EnregistrerParamRapportMaintenant(base, "pondMC", idProjet, -1, -1);
}

void noterChangementOrPos(SourceRequetes &base)
{
    EnregistrerParamRapportMaintenant(base, "pondOrPos", -1, -1, -1);
}
