#include "projects/ParametresFTP.h"

#include "projects/TGestionMail.h"
#include "projects/TGestionnaireParams.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesEnvoi.h"
#include "runtime/chiffrement.h"

static const QString TLS = "SSL/TLS";

void ParametresFTP::Charger(SourceRequetes &base)
{
    *this = {};
    TGestionnaireParams params(base);
    compte.serveur = params.GetParam("ftp_serveur");
    if (compte.serveur.isEmpty())
        return;
    if (const int port = params.GetParam("ftp_port").toInt(); port >= 1 && port <= 65535)
        compte.port = port;
    compte.tls = params.GetParam("ftp_protocole") == TLS;
    compte.passif = params.GetParam("ftp_passif") == "true";
    compte.identifiant = params.GetParam("ftp_identifiant");
    const std::optional<QString> clair = DechiffrerMotDePasse(params.GetParam("ftp_mdp"));
    compte.motDePasse = clair.value_or(QString());
    m_illisible = !clair;
    compte.chemin = params.GetParam("ftp_chemin");
    arborescence = params.GetParam("ftp_arborescence") != "1";
    mailAlerte = params.GetParam("ftp_mail");
}

void ParametresFTP::Enregistrer(SourceRequetes &base) const
{
    QMap<QString, QString> valeurs{
        {"ftp_serveur", compte.serveur},
        {"ftp_protocole", compte.tls ? TLS : "FTP"},
        {"ftp_port", QString::number(compte.port)},
        {"ftp_passif", compte.passif ? "true" : "false"},
        {"ftp_identifiant", compte.identifiant},
        {"ftp_mdp", ChiffrerTexte(compte.motDePasse, phrase(Phrase::Mail))},
        {"ftp_chemin", compte.chemin},
        {"ftp_arborescence", arborescence ? "2" : "1"},
        {"ftp_mail", mailAlerte},
    };
    if (compte.serveur.isEmpty())
        std::fill(valeurs.begin(), valeurs.end(), QString(""));
    TGestionnaireParams(base).SetParams(valeurs);
}

void ParametresFTP::Verifier() const
{
    if (compte.serveur.isEmpty())
        throw Erreur(TexteCompteFTP::compteAbsent());
    if (m_illisible)
        throw Erreur(TextesEnvoi::motDePasseFTP());
}
