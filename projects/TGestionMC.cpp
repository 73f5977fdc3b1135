#include "projects/TGestionMC.h"

#include "querystores/SQL_groupes.h"
#include "resources/texts/screens/TextesErreurs.h"

#include <QHash>
#include <QSet>

static Valeurs projetEtGroupe(int idProjet, int idGroupe)
{
    return Valeurs().entier("NUMPRJ", idProjet).entier("IDG", idGroupe);
}

std::shared_ptr<TMotCle> TListeMC::TrouverMC(int idmc) const
{
    for (const auto &motCle : motsCles)
        if (motCle->id == idmc)
            return motCle;
    return nullptr;
}

TGestionMC::TGestionMC(SourceRequetes &base, int idProjet, const QString &tous) : m_idProjet(idProjet)
{
    m_tous.id = 0;
    m_tous.nom = tous;
    const Valeurs projet = Valeurs().entier("NUMPRJ", idProjet);
    TZeltoQuery mot = base.Open(SQL_groupes::mots_cles, projet);
    while (mot.suivante()) {
        const qint64 score = mot.entier("score");
        m_tous.motsCles.append(
            std::make_shared<TMotCle>(TMotCle{int(mot.entier("id")), mot.texte("MCD"), score, score}));
    }
    QHash<int, QSet<int>> membres;
    TZeltoQuery membre = base.Open(SQL_groupes::membres_des_groupes, projet);
    while (membre.suivante())
        membres[membre.entier("idg")].insert(membre.entier("idmc"));
    TZeltoQuery groupe = base.Open(SQL_groupes::groupes_mots_cles, projet);
    while (groupe.suivante()) {
        TListeMC liste;
        liste.id = groupe.entier("id");
        liste.nom = groupe.texte("nomgroupeD");
        const QSet<int> &siens = membres[liste.id];
        for (const auto &motCle : m_tous.motsCles)
            if (siens.contains(motCle->id))
                liste.motsCles.append(motCle);
        m_groupes.append(liste);
    }
}

void TGestionMC::FiltrerGroupes(const TdatasetOR &dataset)
{
    QSet<int> ids;
    for (const Tindmc &motCle : dataset.motsCles)
        ids.insert(motCle.id);
    m_groupes.removeIf([&](const TListeMC &groupe) {
        return std::none_of(groupe.motsCles.begin(), groupe.motsCles.end(),
                            [&](const auto &motCle) { return ids.contains(motCle->id); });
    });
}

const TListeMC *TGestionMC::TrouverGroupe(int id) const
{
    for (const TListeMC &groupe : m_groupes)
        if (groupe.id == id)
            return &groupe;
    return nullptr;
}

QSet<int> TGestionMC::IdsDuGroupe(int idGroupe) const
{
    QSet<int> ids;
    if (const TListeMC *groupe = TrouverGroupe(idGroupe))
        for (const auto &motCle : groupe->motsCles)
            ids.insert(motCle->id);
    return ids;
}

int TGestionMC::AjouterGroupe(SourceRequetes &base, const QString &nom)
{
    TListeMC groupe;
    groupe.nom = QString(nom).remove('\\');
    Transaction t(base); // so that it isn't created twice
    TZeltoQuery ligne =
        t.Open(SQL_groupes::creer_groupe_mots_cles, Valeurs().entier("NUMPRJ", m_idProjet).texte("NOM", groupe.nom));
    ligne.suivante();
    groupe.id = ligne.entier("id");
    t.valider();
    m_groupes.append(groupe);
    return groupe.id;
}

void TGestionMC::RenommerGroupe(SourceRequetes &base, int id, const QString &nom)
{
    const QString propre = QString(nom).remove('\\');
    for (TListeMC &groupe : m_groupes) {
        if (groupe.id == id) {
            if (!base.ExecSQL(SQL_groupes::renommer_groupe_mots_cles,
                              projetEtGroupe(m_idProjet, id).texte("NOM", propre)))
                throw Erreur(TextesErreurs::groupeDisparu());
            groupe.nom = propre;
        }
    }
}

void TGestionMC::SupprimerGroupe(SourceRequetes &base, int id)
{
    Transaction t(base);
    for (const RefEnonce &enonce : {SQL_groupes::vider_groupe_mots_cles, SQL_groupes::supprimer_groupe_mots_cles})
        t.ExecSQL(enonce, projetEtGroupe(m_idProjet, id));
    t.valider();
    m_groupes.removeIf([id](const TListeMC &groupe) { return groupe.id == id; });
}

void TGestionMC::EnregistrerGroupe(SourceRequetes &base, int id, const QList<int> &idsMC)
{
    QList<std::shared_ptr<TMotCle>> motsCles;
    QList<qint64> ids;
    for (int idmc : idsMC) {
        const auto motCle = TrouverMC(idmc);
        if (motCle && !ids.contains(idmc)) {
            motsCles << motCle;
            ids << idmc;
        }
    }
    Transaction t(base);
    t.ExecSQL(SQL_groupes::vider_groupe_mots_cles, projetEtGroupe(m_idProjet, id));
    if (!ids.isEmpty() &&
        !t.ExecSQL(SQL_groupes::remplir_groupe_mots_cles, projetEtGroupe(m_idProjet, id).entiers("IDMC", ids)))
        throw Erreur(TextesErreurs::groupeDisparu());
    t.valider();
    for (TListeMC &groupe : m_groupes)
        if (groupe.id == id)
            groupe.motsCles = motsCles;
}

void TGestionMC::SauverScores(SourceRequetes &base)
{
    QList<qint64> ids, scores;
    for (const auto &motCle : m_tous.motsCles) {
        if (motCle->score != motCle->scoreStocke) {
            ids << motCle->id;
            scores << motCle->score;
        }
    }
    if (ids.isEmpty())
        return;
    base.ExecSQL(SQL_groupes::ecrire_ponderations,
                 Valeurs().entier("NUMPRJ", m_idProjet).entiers("ID", ids).entiers("score", scores));
    for (const auto &motCle : m_tous.motsCles)
        motCle->scoreStocke = motCle->score;
}
