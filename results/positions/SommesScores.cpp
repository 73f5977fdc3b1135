/*
 * Sums scores by report and site under a filter of keywords and sites, and keeps the sums in the
 * database. The constructor resolves the filter into keywords and rules and hashes them into a
 * fingerprint, which is part of the key of the sums. charger reads the sums under that key, has
 * sommer work out those that aren't valid, and reads again until none is missing. The object keeps
 * a reference to the database, which must outlive it.
 */
#include "results/positions/SommesScores.h"

#include "querystores/SQL_performance.h"
#include "querystores/schemas.h"
#include "runtime/database/TGestionZeltoConnction.h"

#include <QCryptographicHash>
#include <QThread>

#include <future>

SommesScores::SommesScores(SourceRequetes &base, const IdsRapport &ids, const FiltreScore &filtre)
    : m_base(base), m_ids(ids), m_filtre(filtre)
{
    QStringList contenu;
    if (filtre.groupeMC == FiltreScore::SansGroupe || filtre.groupeMC >= 1) {
        const Valeurs groupe = Valeurs().entier("IDPROJ", ids.projet).entier("IDGMC", filtre.groupeMC);
        TZeltoQuery mot = base.Open(filtre.groupeMC == FiltreScore::SansGroupe ? SQL_performance::mots_sans_groupe
                                                                               : SQL_performance::mots_du_groupe,
                                    groupe);
        // The keywords are hashed in the order of the rows, so the same group in another order
        // gets another fingerprint.
        while (mot.suivante()) {
            m_mots << mot.entier("idmc");
            contenu << QString::number(m_mots.last());
        }
    } else {
        // Any other value becomes Tous, so that all requests without a keyword group share one
        // key.
        m_filtre.groupeMC = FiltreScore::Tous;
    }
    if (filtre.groupeURL >= 1) {
        TGestionUnGroupeURL groupe;
        groupe.idProjet = ids.projet;
        groupe.id = filtre.groupeURL;
        groupe.ChargerRegles(base);
        // With the schema's version in the hash, sums made under other rule tests are no longer
        // found.
        contenu << QString("schéma %1").arg(LireVersionSchema(base, "commun")); // which tests the rules
        for (const TRegleRegroupementURL &regle : std::as_const(groupe.regles)) {
            m_regles << regle.comparee;
            m_types << regle.type;
            contenu << QString("%1 %2").arg(regle.type).arg(regle.comparee);
        }
    } else {
        m_filtre.groupeURL = FiltreScore::Tous;
    }
    if (!contenu.isEmpty())
        m_empreinte = QCryptographicHash::hash(contenu.join('\n').toUtf8(), QCryptographicHash::Sha256).toHex();
}

Valeurs SommesScores::profil() const
{
    return Valeurs().entier("IDPROJ", m_ids.projet).entier("IDPROFIL", m_ids.profil);
}

// A group's id stays the same when its content changes; the fingerprint doesn't, so sums of the
// former content aren't taken for the new one.
Valeurs SommesScores::cle() const
{
    return profil()
        .entier("IDGMC", m_filtre.groupeMC)
        .entier("IDGURL", m_filtre.groupeURL)
        .texte("GROUPES", m_empreinte)
        .texte("NOM", DateDesScores);
}

Valeurs SommesScores::parmiMots(Valeurs valeurs) const
{
    // AND_MOTS is blank unless there is a group. The choice below rests on the filter, not on the
    // list, so an empty group isn't mistaken for no filter.
    valeurs.entiers("MOTS", m_mots).brut("AND_MOTS", {});
    return m_filtre.groupeMC == FiltreScore::Tous ? valeurs
                                                  : valeurs.fragment("AND_MOTS", SQL_performance::parmi_les_mots_cles);
}

// Each report takes the database about as long, so many are shared out among the processor's cores.
void SommesScores::sommer(const QList<qint64> &rapports) const
{
    constexpr int RapportsParFil = 10;
    Valeurs valeurs = parmiMots(cle()).textes("REGLES", m_regles).entiers("TYPES", m_types);
    valeurs.brut("JOIN_GROUPE_URL", {});
    if (m_filtre.groupeURL != FiltreScore::Tous)
        valeurs.fragment("JOIN_GROUPE_URL", SQL_performance::joindre_groupe_url);
    const bool plusieurs = dynamic_cast<TGestionZeltoConnction *>(&m_base); // a transaction has one connection
    // 95 reports make 9 parts if there are as many cores; fewer than 20 stay in one part.
    QList<QList<qint64>> parts(
        plusieurs ? std::clamp<int>(rapports.size() / RapportsParFil, 1, QThread::idealThreadCount()) : 1);
    // Dealt out in turn, so the parts differ by one report at most.
    for (int i = 0; i < rapports.size(); ++i)
        parts[i % parts.size()] << rapports[i];
    const auto sommer = [&](const QList<qint64> &part) {
        // Each thread adds its reports to its own copy; the shared values are only read.
        m_base.ExecSQL(SQL_performance::sommer_scores, Valeurs(valeurs).entiers("RAPPORTS", part));
    };
    // Declared after what the threads refer to, so it is destroyed first: if the calling thread's
    // part throws, the futures from std::async still wait for their threads while that data
    // exists.
    std::vector<std::future<void>> autres;
    for (int i = 1; i < parts.size(); ++i)
        autres.push_back(std::async(std::launch::async, sommer, parts[i]));
    sommer(parts.first());
    // get() also passes on an exception from a thread.
    for (std::future<void> &autre : autres)
        autre.get();
}

// Somebody may score a report anew, or finish one, between the sums and their reading: then it is their turn again.
QList<SommesScores::Somme> SommesScores::charger() const
{
    for (int essai = 0; essai < 10; ++essai) {
        QList<Somme> sommes;
        QList<qint64> manquants;
        // The engine is applied only at this reading. It is in neither the key nor the summing, so
        // changing engine needs no new sums.
        TZeltoQuery ligne = m_base.Open(SQL_performance::scores, cle().entier("IDOR", m_filtre.moteur));
        while (ligne.suivante()) {
            if (!ligne.booleen("valable"))
                manquants << ligne.entier("idrapport");
            else if (!ligne.estNul("idurl")) // the report has a position
                sommes.append({int(ligne.entier("idrapport")), int(ligne.entier("idurl")), ligne.reel("score")});
        }
        if (manquants.isEmpty())
            return sommes;
        // One invalid report is enough to drop the list and read everything again, so that the
        // result comes from a single reading. Only the invalid ones are summed.
        sommer(manquants);
    }
    throw Erreur("Les scores changent plus vite qu'ils ne s'additionnent");
}

TZeltoQuery SommesScores::lireSansReponse() const
{
    // Uses profil() and not cle(), since this query needs no stored sums.
    Valeurs valeurs = parmiMots(profil()).entier("IDOR", m_filtre.moteur);
    valeurs.brut("AND_IDOR", {});
    if (m_filtre.moteur != FiltreScore::Tous)
        valeurs.fragment("AND_IDOR", SQL_performance::du_moteur);
    return m_base.Open(SQL_performance::rapports_sans_reponse, valeurs);
}
