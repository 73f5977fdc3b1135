#include "taskserver/queue/UgestionListeTache.h"

#include "collection/Travailleur.h"
#include "projects/progression.h"
#include "projects/taches.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesPonctuation.h"
#include "runtime/dateHeure.h"
#include "taskserver/queue/etapeAnalyseSite.h"
#include "taskserver/queue/nomsTaches.h"
#include "taskserver/queue/tachesServeur.h"

static const qint64 DUREE_NOM = 3'600'000;
static const int TACHES_MAX = 50;

std::pair<QString, bool> CacheProfils::lire(SourceRequetes &base, const IdsRapport &ids)
{
    const QString cle = QString("%1_%2").arg(ids.projet).arg(ids.profil);
    QString nom, programme;
    if (!m_noms.getValeur(cle, nom) || !m_programmes.getValeur(cle, programme)) {
        TZeltoQuery profil = base.Open(SQL_backoffice::nom_et_programmation,
                                       Valeurs().entier("IDPROJET", ids.projet).entier("ID", ids.profil));
        if (profil.suivante()) {
            nom = profil.texte("nomD");
            programme = profil.texte("programmation").isEmpty() ? "false" : "true";
        }
        m_noms.ajouterValeur(cle, nom, DUREE_NOM);
        m_programmes.ajouterValeur(cle, programme, DUREE_NOM + 1000); // it outlives the name
    }
    return {nom, programme == "true"};
}

// Names of a list's entry; true for a task of the server itself.
template<class Tache>
static bool nommerTacheServeur(Tache &tache)
{
    if (tache.ids.projet != PROJET_SERVEUR)
        return false;
    tache.nomProjet = TexteTaches::backOffice();
    tache.nomProfil = nomTacheServeur(tache.ids.profil);
    tache.genre = tache.ids.profil == TACHE_GA ? Genre::GA : Genre::SERVEUR;
    return true;
}

// One list never fails for the sake of a project that is in trouble.
template<class Action>
static void tolerer(const Action &action)
{
    try {
        action();
    } catch (const Erreur &) {
        // The entry shows without it.
    }
}

// What the task's line unfolds.
static QStringList detailler(SourceRequetes &base, const TactionEnCours &action)
{
    if (action.genre == Genre::ANS) {
        const EtapeAnalyseSite etape = ActionenCours_EtapeAnalyseSite(base, action.ids, action.etape);
        return {etape.pourcent < 0
                    ? etape.libelle
                    : etape.libelle.trimmed() + TextesPonctuation::deuxPoints() + QString("%1 %").arg(etape.pourcent)};
    }
    if (action.genre != Genre::NOT)
        return {};
    const ProgressionNoto noto = ActionenCours_ProgressionNoto(base, action.ids);
    const QString phases[] = {TexteTaches::phaseSources(), TexteTaches::phasePages(), TexteTaches::phasePageRank()};
    QStringList parties;
    for (int i = 0; i < 3; ++i)
        parties += QString("%1%2 % %3")
                       .arg(phases[i] + TextesPonctuation::deuxPoints())
                       .arg(noto.pourcent[i])
                       .arg(noto.texte[i]);
    return parties;
}

void ListeTache_ChargerEnCours(SourceRequetes &base, CacheProfils &profils, ListesTaches &listes)
{
    QList<TactionEnCours> actions;
    for (TZeltoQuery tache = base.Open(SQL_backoffice::taches_en_cours);
         actions.size() < TACHES_MAX && tache.suivante();) {
        TactionEnCours action;
        action.ids = idsDeLaTache(tache);
        action.nomProjet = tache.texte("nomD");
        action.genre = TypeRapportVersIndex(tache.texte("type"));
        action.etape = tache.texte("etape");
        action.automatique = tache.booleen("auto");
        action.aEnvoyer = tache.booleen("envoismail");
        action.enPause = tache.texte("pause") != Pause::NON;
        action.sansCredits = tache.texte("pause") == Pause::CREDITS;
        action.raison = tache.texte("raison");
        action.creation = tache.date("dcrea");
        action.depart = tache.date("datedepart");
        if (const QDateTime erreur = tache.date("derniererr"); erreur.isValid() && !tache.booleen("sansreseau"))
            action.relance = prochainEssai(erreur, SECONDES_ENTRE_ESSAIS);
        action.progressionDepart = int(tache.entier("pourcentdepart"));
        if (!nommerTacheServeur(action))
            tolerer([&] { action.nomProfil = profils.nom(base, action.ids); });
        if (action.etape != Etape::AT)
            tolerer([&] {
                action.progression = ActionenCours_Progression(base, action.ids, action.genre, action.etape);
                action.details = detailler(base, action);
            });
        actions.append(action);
    }
    listes.enCours = actions;
}

void ListeTache_ChargerPlanifiees(SourceRequetes &base, CacheProfils &profils, ListesTaches &listes)
{
    QList<TTachePlanifiees> planifiees;
    int total = 0;
    for (TZeltoQuery ligne = base.Open(SQL_backoffice::executions_planifiees); ligne.suivante();) {
        total = int(ligne.entier("total"));
        TTachePlanifiees tache;
        tache.ids = {int(ligne.entier("idprojet")), int(ligne.entier("idprofil"))};
        tache.nomProjet = ligne.texte("nomD");
        tache.date = ligne.date("DT");
        tache.genre = genreProfil(ligne.texte("type"));
        if (!nommerTacheServeur(tache))
            tolerer([&] {
                tache.nomProfil = profils.nom(base, tache.ids);
                tache.programmee = profils.programme(base, tache.ids);
            });
        planifiees.append(tache);
    }
    listes.planifiees = planifiees;
    listes.totalPlanifiees = total;
}

void ListeTache_ChargerRealisees(SourceRequetes &base, CacheProfils &profils, ListesTaches &listes)
{
    QList<TTacheRealisees> realisees;
    for (TZeltoQuery ligne = base.Open(SQL_backoffice::taches_realisees); ligne.suivante();) {
        TTacheRealisees tache;
        tache.ids = {int(ligne.entier("idprojet")), int(ligne.entier("idana"))};
        tache.nomProjet = ligne.texte("nomD");
        tache.genre = genreProfil(ligne.texte("typeana"));
        tache.etatmail = int(ligne.entier("etatmail"));
        tache.erreurEnvoi = ligne.texte("erreur");
        tache.variation = int(ligne.entier("variation"));
        tache.date = ligne.date("dateana");
        if (!nommerTacheServeur(tache)) {
            tolerer([&] { tache.nomProfil = profils.nom(base, tache.ids); });
            if (tache.nomProfil.isEmpty())
                tache.nomProfil = ligne.texte("nomanaD");
        }
        realisees.append(tache);
    }
    listes.realisees = realisees;
}

QDateTime finEstimee(const TactionEnCours &action, const QDateTime &maintenant)
{
    if (action.finPrevue)
        return *action.finPrevue;
    const int gagne = action.progression - action.progressionDepart;
    const qint64 ecoule = action.depart.secsTo(maintenant);
    if (gagne <= 0 || ecoule <= 0 || !action.depart.isValid())
        return {};
    return maintenant.addSecs(ecoule * (100 - action.progression) / gagne);
}

Incidents ListeTache_RemplirIncidents(SourceRequetes &base, const IdsRapport &ids)
{
    const Valeurs rapport = projetEtRapport(ids);
    Incidents incidents;
    TZeltoQuery requetes = base.Open(SQL_backoffice::requetes_par_moteur, rapport);
    const int parMoteur = requetes.suivante() ? int(requetes.entier(0)) : 0;
    // The engine's line; a new one counts. Engines without a name have none.
    const auto ligne = [&](const TZeltoQuery &moteur) -> Incidents::Moteur * {
        const int idor = int(moteur.entier("idor"));
        for (Incidents::Moteur &connu : incidents.moteurs)
            if (connu.idor == idor)
                return &connu;
        if (moteur.texte("nom").isEmpty())
            return nullptr;
        ++incidents.nbMoteurs;
        incidents.motsCles += parMoteur;
        return &incidents.moteurs.emplaceBack(Incidents::Moteur{moteur.texte("nom"), idor});
    };
    for (TZeltoQuery moteur = base.Open(SQL_backoffice::moteurs_en_erreur, rapport); moteur.suivante();) {
        ++incidents.moteursEnErreur;
        if (Incidents::Moteur *m = ligne(moteur)) {
            m->erreurs = int(moteur.entier("nb"));
            incidents.motsClesEnErreur += m->erreurs;
        } else {
            ++incidents.nbMoteurs;
            incidents.motsCles += parMoteur;
        }
    }
    for (TZeltoQuery moteur = base.Open(SQL_backoffice::moteurs_avec_resultats, rapport); moteur.suivante();) {
        if (moteur.entier("nb") == parMoteur)
            ++incidents.moteursFinis;
        if (Incidents::Moteur *m = ligne(moteur)) {
            m->finies = int(moteur.entier("nb"));
            incidents.motsClesFinis += m->finies;
        }
    }
    for (TZeltoQuery moteur = base.Open(SQL_backoffice::moteurs_du_rapport, rapport); moteur.suivante();)
        ligne(moteur);
    for (Incidents::Moteur &m : incidents.moteurs)
        m.pourcent = pourcentage(m.finies, parMoteur);
    return incidents;
}
