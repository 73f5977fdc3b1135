/*
 * Translates the automatic backup's parameters between their stored strings and a plan, and works
 * out from the plan when the next backup is due. Reading is forgiving: a malformed schedule
 * becomes the default plan, which is none.
 */
#include "maintenance/ReglagesSauvegarde.h"

#include "projects/TGestionnaireParams.h"
#include "querystores/SQL_sauvegarde.h"
#include "runtime/dateHeure.h"

#include <QRegularExpression>

static const char CHAINE[] = "sauv_chaine", DOSSIER[] = "sauv_emplacement", COPIES[] = "sauv_nb_fichiers",
                  A_PREVENIR[] = "sauv_mail_prevenir";

PlanSauvegarde PlanSauvegarde::lire(const QString &chaine)
{
    // For 1083015 the groups are 1, 08, 30 and 15. The last one may be empty, which a monthly plan
    // then reads as day 0 and is refused below.
    static const QRegularExpression forme("^([012])([0-9]{2})([0-9]{2})([0-9]*)$");
    const QRegularExpressionMatch m = forme.match(chaine);
    if (!m.hasMatch())
        return {};
    PlanSauvegarde plan;
    plan.genre = Genre(m.captured(1).toInt());
    plan.heure = QTime(m.captured(2).toInt(), m.captured(3).toInt());
    // Walking the days rather than the digits gives them in order and without duplicates: 515
    // becomes 1, 5. The digits 0, 8 and 9 are ignored.
    for (int jour = 1; jour <= 7 && plan.genre == HEBDOMADAIRE; ++jour)
        if (m.captured(4).contains(QString::number(jour)))
            plan.jours << jour;
    if (plan.genre == MENSUEL)
        plan.jourDuMois = m.captured(4).toInt();
    const bool sense = plan.heure.isValid() && plan.jourDuMois >= 1 && plan.jourDuMois <= 31;
    return sense ? plan : PlanSauvegarde();
}

QString PlanSauvegarde::chaine() const
{
    if (genre == AUCUN || (genre == HEBDOMADAIRE && jours.isEmpty()))
        return {};
    QString texte = QString::number(genre) + heure.toString("HHmm");
    if (genre == HEBDOMADAIRE)
        for (int jour : jours)
            texte += QString::number(jour);
    if (genre == MENSUEL)
        texte += QString::number(jourDuMois);
    return texte;
}

QDateTime PlanSauvegarde::GetDateProchaineSauvegarde(const QDateTime &apres) const
{
    // Day 31 is needed: a plan for the 1st, asked on the 1st of January after its hour, next falls
    // on the 1st of February, 31 days on.
    for (int i = 0; i <= 31; ++i) {
        const QDate jour = apres.date().addDays(i);
        const bool prevu = genre == QUOTIDIEN || (genre == HEBDOMADAIRE && jours.contains(jour.dayOfWeek())) ||
                           (genre == MENSUEL && jour.day() == std::min(jourDuMois, jour.daysInMonth()));
        // On the wall clock: in the autumn hour that comes twice, the same 02:30 would be yet to come after it has run.
        if (prevu && (i > 0 || heure > apres.time()))
            return dateHeure(jour, heure);
    }
    return {};
}

ReglagesSauvegarde ReglagesSauvegarde::lire(SourceRequetes &base)
{
    TGestionnaireParams params(base);
    // A missing or unreadable number of copies converts to 0 and so becomes 2.
    return {PlanSauvegarde::lire(params.GetParam(CHAINE)), lireChemin(params.GetParam(DOSSIER)),
            std::max(2, params.GetParam(COPIES).toInt()), params.GetParam(A_PREVENIR)};
}

QMap<QString, QString> ReglagesSauvegarde::parametres() const
{
    if (plan.genre == PlanSauvegarde::AUCUN)
        return {{CHAINE, ""}};
    return {{CHAINE, plan.chaine()}, {DOSSIER, dossier}, {COPIES, QString::number(copies)}, {A_PREVENIR, aPrevenir}};
}

QString lireChemin(QString stocke)
{
    return stocke.replace("&antislash", "\\");
}

bool sauvegardeEnIncident(SourceRequetes &base)
{
    return base.Open(SQL_sauvegarde::sauvegarde_en_incident).suivante();
}
