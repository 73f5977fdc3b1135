#include "taskserver/queue/TGestionTacheNonAnalyse.h"

#include "maintenance/ReglagesSauvegarde.h"
#include "maintenance/TDataKRV_SauvegardeRestauration.h"
#include "maintenance/TGestionNettoyage.h"
#include "maintenance/sauvegarde.h"
#include "projects/TGestionMail.h"
#include "projects/TGestionProjets.h"
#include "projects/TGestionnaireParams.h"
#include "projects/taches.h"
#include "querystores/SQL_backoffice.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesArchives.h"
#include "resources/texts/screens/TextesPonctuation.h"
#include "resources/texts/screens/TextesTaches.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/dateHeure.h"
#include "taskserver/queue/consigner.h"

#include <QThread>

static const char PARAM_SAUVEGARDE[] = "paramSauvegardManuel", PARAM_IMPORTATION[] = "paramRestauration",
                  PARAM_NETTOYAGE_MANUEL[] = "paramNetoyageManuel", PARAM_CAUSE[] = "sauv_derniere_erreur";
static const int ESSAIS = 6;
static const TacheServeur TACHES[] = {TACHE_SVA, TACHE_SVM, TACHE_RST, TACHE_NTA, TACHE_NTM};

// From the database: the program's own copy is older than what a page has just saved.
static QString lireParam(SourceRequetes &base, const QString &nom)
{
    return TGestionnaireParams(base).GetParam(nom);
}

TGestionTacheNonAnalyse::TGestionTacheNonAnalyse(TGestionZeltoConnction &base) : m_base(base)
{
    connect(&m_controle, &QTimer::timeout, this, &TGestionTacheNonAnalyse::reveiller);
}

TGestionTacheNonAnalyse::~TGestionTacheNonAnalyse()
{
    m_courses.clear();
    if (m_mail) {
        m_mail->requestInterruption();
        m_mail->wait();
    }
}

QStringList TGestionTacheNonAnalyse::codes()
{
    QStringList liste;
    for (int tache : TACHES)
        liste << codeTacheServeur(tache);
    return liste;
}

bool TGestionTacheNonAnalyse::gere(const IdsRapport &ids)
{
    return ids.projet == PROJET_SERVEUR && std::ranges::count(TACHES, ids.profil) > 0;
}

// ---- Planning

void TGestionTacheNonAnalyse::demarrer()
{
    emit aFaire([this] { PlanifierTachesNonAnalyse(); });
    m_controle.start(5000);
}

void TGestionTacheNonAnalyse::PlanifierTachesNonAnalyse()
{
    for (TZeltoQuery tache = m_base.Open(SQL_backoffice::taches_du_serveur); tache.suivante();)
        if (const int profil = int(tache.entier("idpro"));
            gere(idsTacheServeur(profil)) && tache.texte("etape") == Etape::ENCRS)
            Tache_MajEtape(m_base, profil, Etape::AT);
    for (int tache : {TACHE_SVA, TACHE_NTA})
        if (!Tache_DatePlanifiee(m_base, tache).isValid()) // a date that was missed stays, and runs now
            Tache_Replanifier(m_base, tache);
}

// ---- Requests

void TGestionTacheNonAnalyse::DemandeReplanif(TacheServeur tache)
{
    emit aFaire([this, tache] {
        Tache_Replanifier(m_base, tache);
        emit fileChangee();
    });
}

void TGestionTacheNonAnalyse::DemandeSauvegardeManuelle(const QString &projetEtFichier)
{
    demander(TACHE_SVM, projetEtFichier, {});
}

void TGestionTacheNonAnalyse::DemandeRestauration(const QString &fichier)
{
    demander(TACHE_RST, fichier, {});
}

void TGestionTacheNonAnalyse::DemandeNettoyageManuel(const QString &projetEtRegle)
{
    demander(TACHE_NTM, projetEtRegle, {});
}

void TGestionTacheNonAnalyse::DemandeArret(TacheServeur tache)
{
    emit aFaire([this, tache] { AnnulerTache(tache); });
}

void TGestionTacheNonAnalyse::demander(TacheServeur tache, const QString &valeur, const Demandeur &demandeur)
{
    emit aFaire([=, this] {
        Resultat refus{ARCHIVE_OCCUPE, TexteSauvegarde::occupe(), TexteSauvegarde::occupe()};
        bool prise = false;
        try {
            prise = inscrire(tache, valeur);
        } catch (const Erreur &erreur) {
            refus = {ARCHIVE_ERREUR, erreur.texte(), erreur.texte().toHtmlEscaped()};
        }
        if (!prise)
            return repondre(tache, demandeur, refus);
        m_demandeurs[tache] = demandeur;
        emit fileChangee();
    });
}

void TGestionTacheNonAnalyse::repondre(int profil, const Demandeur &demandeur, const Resultat &resultat)
{
    if (demandeur.fin)
        demandeur.fin(resultat);
    else
        emit finie(profil, resultat);
}

bool TGestionTacheNonAnalyse::inscrire(TacheServeur tache, const QString &valeur)
{
    const char *const parametre = tache == TACHE_SVM   ? PARAM_SAUVEGARDE
                                  : tache == TACHE_RST ? PARAM_IMPORTATION
                                                       : PARAM_NETTOYAGE_MANUEL;
    Transaction t(m_base);
    if (m_courses.contains(tache) || (tache != TACHE_NTM && AnalysesEnCours(t)) ||
        !Rapport_InsererNouveau(t, idsTacheServeur(tache), false))
        return false;
    TGestionnaireParams(t).SetParam(parametre, valeur, true);
    t.valider();
    return true;
}

// Through the queue: another backup may be running.
void TGestionTacheNonAnalyse::ReprendreTache(int profil)
{
    if (m_courses.contains(profil))
        return;
    Tache_MajEtape(m_base, profil, Etape::AT);
    emit fileChangee();
}

void TGestionTacheNonAnalyse::AnnulerTache(int profil)
{
    if (const auto course = m_courses.find(profil); course != m_courses.end()) {
        course->second.annulee = true;
        course->second.moteur->Arreter();
    } else if (ProjetsProfils_TestSiPlanifie(m_base, idsTacheServeur(profil))) {
        const Resultat annulation = TDataKRV_SauvegardeRestauration::annulation();
        classer(profil, annulation, true);
        repondre(profil, m_demandeurs.take(profil), annulation);
    }
}

// ---- Runs

void TGestionTacheNonAnalyse::reveiller()
{
    emit aFaire([this] { ControlerTachesAuto(); });
}

void TGestionTacheNonAnalyse::ControlerTachesAuto()
{
    classerLesFinies();
    for (TZeltoQuery tache = m_base.Open(SQL_backoffice::taches_du_serveur); tache.suivante();) {
        const int profil = int(tache.entier("idpro"));
        if (!gere(idsTacheServeur(profil)) || m_courses.contains(profil))
            continue;
        if (tache.texte("etape") == Etape::ENCRS)
            lancer(profil);
        else if (tache.texte("etape") == Etape::IN &&
                 attenteAvant(prochainEssai(tache.date("derniererr"), SECONDES_ENTRE_ESSAIS)) <= 0)
            ReprendreTache(profil);
    }
    if (!m_courses.empty())
        emit progres();
}

void TGestionTacheNonAnalyse::lancer(int profil)
{
    const MoteurEntretien::Fin fin = [this, profil](const Resultat &resultat) {
        emit aFaire([=, this] {
            m_courses[profil].resultat = resultat;
            const Demandeur demandeur = m_demandeurs.take(profil);
            const auto reponse = qScopeGuard([&] { repondre(profil, demandeur, resultat); }); // also without a database
            classerLesFinies();
        });
    };
    TGestionnaireParams params(m_base);
    if (profil == TACHE_NTA || profil == TACHE_NTM) {
        const QString demande =
            profil == TACHE_NTM ? params.GetParam(PARAM_NETTOYAGE_MANUEL) : "-1/" + params.GetParam(PARAM_NETTOYAGE);
        if (profil == TACHE_NTA && demande == "-1/") // switched off meanwhile
            return AnnulerTache(profil);
        auto moteur = std::make_unique<TGestionNettoyage>(m_base.params());
        moteur->Lancer(demande.section('/', 0, 0), demande.section('/', 1), profil == TACHE_NTA, fin);
        m_courses[profil].moteur = std::move(moteur);
        return;
    }
    auto moteur = std::make_unique<TDataKRV_SauvegardeRestauration>(m_base.params());
    if (profil == TACHE_SVA) {
        moteur->LancerSauvegardeAuto(fin);
    } else if (profil == TACHE_SVM) {
        const QString demande = lireChemin(params.GetParam(PARAM_SAUVEGARDE));
        bool unProjet = false;
        const int projet = demande.section('/', 0, 0).toInt(&unProjet);
        moteur->LancerSauvegarde(demande.section('/', 1), unProjet ? projet : PROJET_SERVEUR, fin);
    } else {
        // Its row goes with the import itself, or a kill in between would import the project twice.
        moteur->LancerImportation(
            lireChemin(params.GetParam(PARAM_IMPORTATION)), m_demandeurs.value(profil).RestaurerCommeCopie,
            [](SourceRequetes &base) { Tache_Cloturer(base, TACHE_RST); }, fin);
    }
    m_courses[profil].moteur = std::move(moteur);
}

// Tried again at each look, for as long as the database is away.
void TGestionTacheNonAnalyse::classerLesFinies()
{
    for (int profil : TACHES)
        if (const auto course = m_courses.find(profil); course != m_courses.end() && course->second.resultat) {
            classer(profil, *course->second.resultat, course->second.annulee);
            m_courses.erase(course);
        }
}

void TGestionTacheNonAnalyse::classer(int profil, const Resultat &resultat, bool annulee)
{
    const bool echec = !resultat.reussi() && !annulee;
    const QDateTime maintenant = QDateTime::currentDateTime();
    QString etape;
    Transaction t(m_base);
    if (echec && profil == TACHE_SVA) {
        TZeltoQuery tache = t.Open(SQL_backoffice::compter_echec,
                                   Valeurs().entier("IDA", profil).date("NOW", maintenant).entier("ESSAIS", ESSAIS));
        etape = tache.suivante() ? tache.texte("etape") : QString();
        TGestionnaireParams(t).SetParam(PARAM_CAUSE, resultat.texte, true);
        if (etape == Etape::ST) // the next planned one tries again
            Tache_Replanifier(t, profil, maintenant);
    } else {
        Tache_Cloturer(t, profil);
        if (annulee && profil == TACHE_SVA)
            noterDerniereSauvegarde(t);
        if (echec && profil == TACHE_NTA)
            Tache_Reessayer(t, profil, maintenant);
        else
            Tache_Replanifier(t, profil, maintenant);
    }
    t.valider();
    consigner(m_base, *this, idsTacheServeur(profil),
              annulee             ? TextesTaches::supprimee()
              : resultat.reussi() ? TextesTaches::terminee()
                                  : TextesTaches::enIncident() + TextesPonctuation::deuxPoints() + resultat.cause);
    if (etape == Etape::ST)
        EnvoyerMailEchecSauvegarde(QString("%1, %2").arg(resultat.code).arg(resultat.cause));
    if (echec && (profil == TACHE_NTA || profil == TACHE_NTM)) // no form waits for them: the tray alone tells
        emit classee(idsTacheServeur(profil), false, Etape::IN);
    emit classee(idsTacheServeur(profil), resultat.reussi(), etape);
    emit fileChangee();
}

void TGestionTacheNonAnalyse::decrire(TactionEnCours &action)
{
    if (!gere(action.ids))
        return;
    if (action.incident()) {
        action.message = lireParam(m_base, PARAM_CAUSE);
    } else if (const auto course = m_courses.find(action.ids.profil); course != m_courses.end()) {
        action.progression = ActionenCours_Progression(m_base, action.ids, action.genre, action.etape,
                                                       course->second.moteur->GetProgression());
        action.message = course->second.moteur->GetMessage().toHtmlEscaped();
    }
}

int TGestionTacheNonAnalyse::GetProgression(int profil) const
{
    const auto course = m_courses.find(profil);
    return course == m_courses.end() ? 0 : course->second.moteur->GetProgression();
}

void TGestionTacheNonAnalyse::EnvoyerMailEchecSauvegarde(const QString &cause)
{
    if (m_mail && !m_mail->isFinished())
        return;
    m_mail.reset(QThread::create([this, cause] {
        QString refus;
        try {
            TGestionMail compte;
            compte.Charger(m_base);
            Mail mail;
            mail.de = compte.expediteur;
            mail.a = ReglagesSauvegarde::lire(m_base).aPrevenir.trimmed();
            mail.objet = TexteSauvegarde::objetMail();
            mail.texte = remplir(TexteSauvegarde::texteMail(), {{"CODE", cause}}) + "\n";
            if (!mail.a.isEmpty() && compte.EstConfigure())
                refus = ClientSMTP(compte.compte()).envoyer(mail).cause();
        } catch (const Erreur &erreur) {
            refus = erreur.texte();
        }
        if (!refus.isEmpty()) {
            writeLog("TGestionTacheNonAnalyse.EnvoyerMailEchecSauvegarde -> " + refus);
            journaliser(remplir(TextesArchives::mailNonEnvoye(), {{"CAUSE", refus}}));
        }
    }));
    m_mail->start();
}
