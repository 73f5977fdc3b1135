#include "runtime/web/causeReseau.h"

#include "resources/texts/screens/TextesReseau.h"

#include <QRegularExpression>

#include <curl/curl.h>

QString causeReseau(int code, const char *message)
{
    const QString origine = QString::fromUtf8(*message ? message : curl_easy_strerror(CURLcode(code)));
    // Only the message tells whether it was the server or the proxy.
    const auto avecServeur = [&](const QString &texte, const char *motif) {
        const QRegularExpressionMatch trouve = QRegularExpression(motif).match(origine);
        return trouve.hasMatch() ? remplir(texte, {{"SERVEUR", trouve.capturedTexts().mid(1).join(u':')}}) : origine;
    };
    switch (code) {
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_RESOLVE_PROXY:
        return avecServeur(TextesReseau::nomInconnu(), R"(: (\S+)$)");
    case CURLE_COULDNT_CONNECT:
        return avecServeur(TextesReseau::connexionImpossible(), R"(connect to (\S+) port (\d+))");
    case CURLE_OPERATION_TIMEDOUT:
        return TextesReseau::delaiDepasse();
    case CURLE_GOT_NOTHING:
    case CURLE_PARTIAL_FILE:
        return TextesReseau::connexionCoupee();
    case CURLE_TOO_MANY_REDIRECTS:
        return TextesReseau::tropDeRedirections();
    case CURLE_PEER_FAILED_VERIFICATION:
        return remplir(TextesReseau::certificatRefuse(), {{"CAUSE", origine}});
    default:
        return origine;
    }
}
