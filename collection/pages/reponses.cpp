#include "collection/pages/reponses.h"

#include "collection/pages/liens.h"
#include "resources/texts/screens/TextesCrawl.h"
#include "runtime/text/ecritureAdresse.h"

#include <QDateTime>

bool estDuHTML(const ReponseWeb &reponse)
{
    const QByteArray type = reponse.entete("Content-Type").toLower();
    return type.isEmpty() || type.startsWith("text/html") || type.startsWith("application/xhtml+xml");
}

QString cibleDe(const ReponseWeb &reponse)
{
    const QByteArray location = reponse.statut / 100 == 3 ? reponse.entete("Location") : QByteArray();
    if (location.isEmpty())
        return {};
    // Its bytes go back to the server as they came, whatever their charset.
    return adresseDemandee(resoudreLien(QString::fromLatin1(location), reponse.adresse).toLatin1());
}

QString decrire(const ReponseWeb &reponse)
{
    return reponse.erreur.isEmpty() ? remplir(TextesCrawl::statut(), {{"STATUT", reponse.statut}}) : reponse.erreur;
}

std::chrono::milliseconds retryAfter(const ReponseWeb &reponse, std::chrono::milliseconds auPlus)
{
    const QString valeur = QString::fromLatin1(reponse.entete("Retry-After"));
    bool enSecondes = false;
    qint64 secondes = valeur.toLongLong(&enSecondes);
    if (!enSecondes)
        secondes = QDateTime::currentDateTimeUtc().secsTo(
            QDateTime::fromString(QString(valeur).replace("GMT", "+0000"), Qt::RFC2822Date));
    return std::chrono::milliseconds(std::clamp<qint64>(secondes, 0, auPlus.count() / 1000) * 1000);
}
