#include "tests/world/GoogleEssai.h"

#include "platform/Reglages.h"
#include "runtime/chiffrement.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QRandomGenerator>
#include <QTime>

static constexpr char HORS_BANDE[] = "urn:ietf:wg:oauth:2.0:oob";
static const QByteArray DROITS = "https://www.googleapis.com/auth/";

GoogleEssai::GoogleEssai(Monde &monde) : monde(monde)
{
    monde.ajouter(
        "/google/journal", [this](const Demande &) { return Reponse{.corps = journal.join('\n') + '\n'}; },
        [this] {
            journal.clear();
            m_codes = m_durables = m_tokens = {};
        });
    monde.ajouter("/google/code", [this](const Demande &demande) {
        return Reponse{.corps = donnerCode(LOGINS[demande.champ("compte") == "2"], CLIENT_ANALYTICS) + '\n'};
    });
    ajouter("/comptes/o/oauth2/auth", [this](const Demande &demande) { return approuver(demande); });
    ajouter("/comptes/o/oauth2/token", [this](const Demande &demande) { return donnerToken(demande); });
    servirAnalytics(*this);
}

QList<std::pair<QString, QString>> GoogleEssai::reglages(const QString &adresse)
{
    const auto app = [](const QString &client) {
        return ChiffrerTexte(client + '#' + SECRET, phrase(Phrase::Magasins));
    };
    return {{"URLGOOGLECOMPTES", adresse + "/google/comptes"},
            {"URLGOOGLEAPI", adresse + "/google/api"},
            {"URLGOOGLE", adresse + "/google/www"},
            {"GOOGLE_APP_1", app(CLIENT_ANALYTICS)},
            {"GOOGLE_APP_999", app(CLIENT_CONSOLE)}};
}

void GoogleEssai::regler() const
{
    for (const auto &[nom, valeur] : reglages(monde.adresse()))
        Reglages::machine().ecrire(nom, valeur);
}

// ---- Answers

Reponse GoogleEssai::json(const QJsonObject &objet, int statut)
{
    return {.statut = statut, .type = "application/json; charset=UTF-8", .corps = QJsonDocument(objet).toJson()};
}

Reponse GoogleEssai::erreur(int statut, const QString &raison, const QString &message)
{
    const QJsonObject detail{{"domain", "global"}, {"reason", raison}, {"message", message}};
    return json({{"error", QJsonObject{{"errors", QJsonArray{detail}}, {"code", statut}, {"message", message}}}},
                statut);
}

void GoogleEssai::ajouter(const QByteArray &chemin, Monde::Service service, std::function<void()> oublier)
{
    const auto repondre = [this, service](const Demande &demande) {
        const Regles &regles = monde.regles;
        const bool enPanne = regles.erreur && (journal.size() + 1) % regles.tous == 0;
        Reponse reponse = enPanne ? erreur(regles.erreur, "backendError", "Backend Error") : service(demande);
        reponse.delai += regles.lenteur;
        if (alterer)
            alterer(demande, reponse);
        journal.append(QByteArrayList{QTime::currentTime().toString("HH:mm:ss.zzz").toLatin1(), demande.chemin,
                                      QByteArray::number(reponse.statut), demande.champ("ids"),
                                      demande.champ("start-date")}
                           .join('\t')
                           .trimmed());
        return reponse;
    };
    monde.ajouter("/google" + chemin, repondre, std::move(oublier));
}

void GoogleEssai::ajouterApi(const QByteArray &chemin, const QByteArray &client, Api api)
{
    ajouter("/api" + chemin, [=, this](const Demande &demande) {
        if (!demande.aChamp("access_token"))
            return erreur(401, "required", "Login Required");
        const Droit droit = m_tokens.value(demande.champ("access_token"));
        if (!tient(droit, droit.client))
            return erreur(401, "authError", "Invalid Credentials");
        if (droit.client != client)
            return erreur(403, "insufficientPermissions", "Insufficient Permission");
        if (monde.regles.quota > 0) {
            --monde.regles.quota;
            return erreur(403, "userRateLimitExceeded", "Quota Error: User Rate Limit Exceeded.");
        }
        return api(demande, droit.login);
    });
}

// ---- Codes and tokens

QByteArray GoogleEssai::emettre(QHash<QByteArray, Droit> &liste, const QByteArray &prefixe, const Droit &droit)
{
    const QByteArray texte = prefixe + QByteArray::number(QRandomGenerator::global()->generate64(), 36);
    liste.insert(texte, droit);
    return texte;
}

bool GoogleEssai::tient(const Droit &droit, const QByteArray &client) const
{
    return !droit.login.isEmpty() && droit.client == client && droit.revocations == monde.regles.revocations;
}

QByteArray GoogleEssai::donnerCode(const QByteArray &login, const QByteArray &client)
{
    return emettre(m_codes, "4/essaicode-", {login, client, monde.regles.revocations});
}

Reponse GoogleEssai::approuver(const Demande &demande)
{
    const QByteArray client = demande.champ("client_id");
    const QByteArray droits = client == CLIENT_CONSOLE ? DROITS + "webmasters.readonly"
                                                       : DROITS + "analytics.readonly " + DROITS + "userinfo.email";
    if (client != CLIENT_ANALYTICS && client != CLIENT_CONSOLE)
        return {.statut = 401, .corps = "Error: invalid_client\n"};
    if (demande.champ("scope") != droits || demande.champ("redirect_uri") != HORS_BANDE ||
        demande.champ("response_type") != "code")
        return {.statut = 400, .corps = "Error: invalid_request\n"};
    if (client == CLIENT_CONSOLE)
        return approbationConsole(demande);
    QByteArray page = "<!doctype html><title>Autorisation</title><p>Copiez le code d'un compte.";
    for (const QByteArray &login : LOGINS)
        page += "<p>" + login + "<br><textarea cols=40>" + donnerCode(login, client) + "</textarea>";
    return {.type = "text/html; charset=utf-8", .corps = page};
}

Reponse GoogleEssai::donnerToken(const Demande &demande)
{
    const auto refuser = [](int statut, const char *erreur, const char *description) {
        return json({{"error", erreur}, {"error_description", description}}, statut);
    };
    const QByteArray client = demande.champ("client_id"), genre = demande.champ("grant_type");
    const bool parCode = genre == "authorization_code" && demande.champ("redirect_uri") == HORS_BANDE;
    if (demande.methode != "POST" || (!parCode && genre != "refresh_token"))
        return refuser(400, "invalid_request", "Required parameter is missing");
    if ((client != CLIENT_ANALYTICS && client != CLIENT_CONSOLE) || demande.champ("client_secret") != SECRET)
        return refuser(401, "invalid_client", "Unauthorized");
    const Droit droit =
        parCode ? m_codes.take(demande.champ("code")) : m_durables.value(demande.champ("refresh_token"));
    if (!tient(droit, client))
        return refuser(400, "invalid_grant", parCode ? "Malformed auth code." : "Token has been expired or revoked.");

    QJsonObject reponse{{"access_token", QString(emettre(m_tokens, "ya29.essaitoken_", droit))},
                        {"expires_in", 3599},
                        {"token_type", "Bearer"},
                        {"id_token", "eyJ.essaitoken.identite"}};
    if (parCode)
        reponse["refresh_token"] = QString(emettre(m_durables, "1//essaitoken-", droit));
    return json(reponse);
}
