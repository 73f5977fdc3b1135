#include "taskserver/TRecuperationStatClient.h"

#include "projects/Programmation.h"
#include "projects/TGestionnaireParams.h"
#include "querystores/SQL_backoffice.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/reglageMachine.h"
#include "runtime/web/reglagesProxy.h"
#include "taskserver/console/listesConsole.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRandomGenerator>

static const char DERNIER_ENVOI[] = "FeedBackAnonyme", PARAM_UTILISATEUR[] = "FeedBackIdUtilisateur";
static const int JOURS = 7;

static QString codeModule(Genre genre)
{
    static const QHash<Genre, QString> codes{
        {Genre::POS, "PERF"}, {Genre::LEAD, "CONC"}, {Genre::NOT, "POP"}, {Genre::PRES, "IND"}, {Genre::ANS, "SITE"}};
    return codes.value(genre);
}

static QJsonArray lireAnalyses(SourceRequetes &base)
{
    QJsonArray analyses;
    for (const TProjetConsole &projet : TGestionnaireProjetConsole::Charger(base))
        for (TZeltoQuery q = base.Open(SQL_backoffice::statistiques, Valeurs().entier("IDPROJET", projet.id));
             q.suivante();) {
            const Programmation programmation = Programmation::lire(q.texte("programmation"));
            analyses.append(QJsonObject{{"projet", projet.id},
                                        {"analyse", q.entier("id")},
                                        {"type", codeModule(genreProfil(q.texte("typ")))},
                                        {"planifiee", !programmation.estVide()},
                                        {"frequence", int(programmation.rythme)},
                                        {"motscles", q.entier("motscles")},
                                        {"moteurs", q.entier("moteurs")},
                                        {"sites", q.entier("sites")}});
        }
    return analyses;
}

static void envoyerSiDu(SourceRequetes &base, ControleReseau &reseau)
{
    const QString adresse = reglageMachine("URLSTATS").trimmed();
    if (adresse.isEmpty())
        return;
    TGestionnaireParams params(base); // the program's own copy is older than what the workbench has just saved
    const QDateTime dernier = LireDateParamRapport(base, DERNIER_ENVOI, -1, -1, -1);
    if (params.GetParam(PARAM_STATISTIQUES) != "OUI" ||
        (dernier.isValid() && dernier.addDays(JOURS) > QDateTime::currentDateTime()))
        return;

    const qint64 tire = QRandomGenerator::system()->bounded(qint64(1), qint64(1) << 53); // exact in JSON
    const qint64 utilisateur = params.GetParamDefaut(PARAM_UTILISATEUR, QString::number(tire), true).toLongLong();
    const QJsonDocument corps(QJsonObject{{"utilisateur", utilisateur}, {"analyses", lireAnalyses(base)}});
    RequeteWeb envoi(adresse);
    envoi.service().entete("Content-Type", "application/json").formulaire(corps.toJson(QJsonDocument::Compact));
    const ReponseWeb reponse = reseau.executer(envoi, LireReglagesProxy());
    if (!reponse.reussie())
        throw Erreur(QString("statut %1 %2").arg(reponse.statut).arg(reponse.erreur));
    EnregistrerParamRapportMaintenant(base, DERNIER_ENVOI, -1, -1, -1);
}

void TRecuperationStatClient::revoir()
{
    // To cut off a sending that has arrived would send it twice.
    m_aRevoir = enCours();
    if (m_aRevoir)
        return;
    m_envoi.lancer<bool>(
        [base = m_base, reseau = m_reseau] {
            try {
                envoyerSiDu(*base, *reseau);
            } catch (const Erreur &erreur) {
                writeLog("TRecuperationStatClient -> Except " + erreur.texte());
            }
            return true;
        },
        [this](bool) {
            if (m_aRevoir)
                revoir();
        });
}
