#include "workbench/start/ControleMAJ.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "platform/programme.h"
#include "resources/texts/screens/TextesInstallation.h"
#include "resources/texts/screens/TextesReseau.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/web/reglagesProxy.h"

static const int MINUTE = 60'000;

ControleMAJ::ControleMAJ(QObject *parent) : QObject(parent)
{
    m_horloge.setSingleShot(true);
    m_horloge.setInterval(2 * MINUTE);
    connect(&m_horloge, &QTimer::timeout, this, &ControleMAJ::interroger);
}

void ControleMAJ::programmer()
{
    m_horloge.start();
}

static std::optional<AnnoncesMAJ> demander()
{
    const QString adresse = Reglages::machine().lire("URLMAJ");
    if (adresse.isEmpty())
        return {};
    const ReponseWeb reponse = RequeteWeb(adresse).service().proxy(LireReglagesProxy()).executer();
    if (!reponse.erreur.isEmpty())
        throw Erreur(reponse.erreur);
    if (!reponse.reussie())
        throw Erreur(remplir(TextesInstallation::statut(), {{"STATUT", reponse.statut}}));
    return lireAnnoncesMAJ(reponse.corps, get_application_version());
}

void ControleMAJ::interroger()
{
    const auto repondre = [this](const std::optional<AnnoncesMAJ> &annonces, const QString &faute) {
        m_faute = faute;
        prendre(annonces);
    };
    m_requete.lancer<std::optional<AnnoncesMAJ>>(
        demander, [=](const std::optional<AnnoncesMAJ> &annonces) { repondre(annonces, {}); },
        [=](const QString &faute) {
            writeLog("ControleMAJ.demander -> Except " + faute);
            repondre({}, faute);
        });
}

void ControleMAJ::prendre(const std::optional<AnnoncesMAJ> &annonces)
{
    if (!annonces) {
        // Many a company locks an account after a few wrong passwords.
        const bool proxyRefuse = m_faute.startsWith(TextesReseau::proxyRefuse());
        m_horloge.start((proxyRefuse ? 30 : 3) * MINUTE);
        emit repondu(false);
        return;
    }
    m_annonces = *annonces;
    const QList<MajEnAttente> &maj = m_annonces.maj;
    const QString resume = resumeMAJ(maj);
    const bool majeure = contientMajeure(maj), nouvelle = resume != m_resume;
    if (majeure) {
        m_etat = MAJEURE;
    } else if (!maj.isEmpty() && nouvelle) {
        m_etat = PROPOSEE;
        m_resume = resume;
    }
    if (maj.isEmpty() || majeure || nouvelle)
        m_horloge.setInterval(30 * MINUTE);
    m_horloge.start();
    emit repondu(true);
}
