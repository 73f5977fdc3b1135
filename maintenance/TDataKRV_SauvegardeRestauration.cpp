/*
 * Starts each kind of backup, import and restore on the engine's thread and turns its outcome into
 * a Resultat. The public methods wrap their work in a lambda, lancerSauvegarde or
 * lancerRestauration adds the success code and the failure text, and tenter runs it and catches
 * what it throws. The caller hears of the outcome through its Fin.
 */
#include "maintenance/TDataKRV_SauvegardeRestauration.h"

#include "maintenance/importation.h"
#include "maintenance/restauration.h"
#include "maintenance/sauvegarde.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/noterException.h"

using Resultat = MoteurEntretien::Resultat;

// Success is decided by the work returning: a stop that comes too late to make it throw leaves it
// a success, with its notices. The empty text is what makes reussi() true.
static Resultat tenter(const std::function<void()> &travail, const SuiviTravail &avancement, CodeArchive reussite,
                       const QString &texteEchec)
{
    try {
        travail();
        return {reussite, {}, {}, avancement.avis()};
    } catch (const std::exception &erreur) {
        // After a stop, whatever was thrown counts as its consequence, such as the error of a
        // cancelled statement. It is neither noted as a failure nor shown with its own cause.
        if (avancement.arrete())
            return TDataKRV_SauvegardeRestauration::annulation();
        const auto *const connue = dynamic_cast<const ErreurArchive *>(&erreur);
        const int code = connue ? connue->code : ARCHIVE_ERREUR;
        const QString cause = QString::fromUtf8(erreur.what());
        noterEchec(QString("TDataKRV_SauvegardeRestauration %1").arg(code), erreur);
        // Lack of space is told by its cause alone, without the general sentence and its code.
        const QString debut =
            code == RESTAURATION_SANS_ESPACE ? QString() : remplir(texteEchec, {{"CODES_ERREUR", code}}) + "<br>";
        // The text is HTML and the cause is plain, so the cause is escaped here and stays as it is
        // in the field before.
        return {code, cause, debut + cause.toHtmlEscaped()};
    }
}

Resultat TDataKRV_SauvegardeRestauration::annulation()
{
    return {SAUVEGARDE_ANNULEE, TexteSauvegarde::annulee(), TexteSauvegarde::annulee()};
}

bool TDataKRV_SauvegardeRestauration::lancerSauvegarde(const std::function<void()> &travail, const Fin &fin)
{
    // The lambda refers to the base class's member and not to `this`: the derived part is already
    // gone when ~MoteurEntretien waits for the thread.
    return lancer(
        [travail, &a = m_avancement] {
            return tenter(travail, a, SAUVEGARDE_REUSSIE, TexteSauvegarde::echecSauvegarde());
        },
        fin);
}

bool TDataKRV_SauvegardeRestauration::lancerRestauration(const std::function<void()> &travail, const Fin &fin)
{
    return lancer(
        [travail, &a = m_avancement] {
            return tenter(travail, a, RESTAURATION_REUSSIE, TexteSauvegarde::echecRestauration());
        },
        fin);
}

bool TDataKRV_SauvegardeRestauration::LancerSauvegarde(const QString &fichier, int idProjet, const Fin &fin)
{
    // The file name and the project are copied, since the caller's reference may end before the
    // thread uses it. The connection and the progress belong to the engine, which outlives its
    // thread.
    return lancerSauvegarde(
        [=, &base = m_base, &avancement = m_avancement] { sauvegarder(base, idProjet, fichier, avancement); }, fin);
}

bool TDataKRV_SauvegardeRestauration::LancerSauvegardeAuto(const Fin &fin)
{
    return lancerSauvegarde(
        [&base = m_base, &avancement = m_avancement] { sauvegarderAutomatiquement(base, avancement); }, fin);
}

bool TDataKRV_SauvegardeRestauration::LancerImportation(const QString &fichier, bool commeCopie,
                                                        const std::function<void(SourceRequetes &)> &enMemeTemps,
                                                        const Fin &fin)
{
    return lancerRestauration(
        [=, &base = m_base, &avancement = m_avancement] {
            // One transaction holds the import and the caller's own writes. An exception from
            // either leaves before valider, so neither is kept.
            Transaction t(base);
            importerProjet(t, fichier, commeCopie, avancement);
            enMemeTemps(t);
            t.valider();
        },
        fin);
}

bool TDataKRV_SauvegardeRestauration::LancerRestauration(const QString &fichier, bool retourCopie, const Fin &fin)
{
    return lancerRestauration(
        [=, &base = m_base, &avancement = m_avancement] {
            if (retourCopie)
                revenirALaCopie(base, avancement);
            else
                restaurerBase(base, fichier, avancement);
        },
        fin);
}
