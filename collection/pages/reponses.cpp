#include "collection/pages/reponses.h"

#include "collection/pages/liens.h"
#include "resources/texts/screens/TextesCrawl.h"
#include "runtime/text/ecritureAdresse.h"

#include <QDateTime>
#include <QRegularExpression>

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

bool poseUnCookie(const ReponseWeb &reponse)
{
    return !reponse.entete("Set-Cookie").isEmpty();
}

void retirerSession(ReponseWeb &reponse)
{
    // What a cookie says in words, as a language or a shop, may well name a page, too.
    static const QRegularExpression numeroSeul("^[^=]*=((?=[^;]*\\d)[0-9A-Za-z]{16}[^;\\s]*)");
    for (const auto &[nom, valeur] : QList(reponse.entetes)) {
        if (nom.compare("Set-Cookie", Qt::CaseInsensitive) != 0)
            continue;
        const QString numero = numeroSeul.match(QString::fromLatin1(valeur)).captured(1);
        if (numero.isEmpty() || reponse.adresse.contains(numero)) // the article that was seen last
            continue;
        const auto retirer = [&](QByteArray &texte) {
            if (!texte.contains(numero.toLatin1()))
                return;
            const QString variable = "[\\w.]+=" + QRegularExpression::escape(numero) + "(?![\\w.])";
            texte = QString::fromLatin1(texte)
                        .remove(QRegularExpression("(?<=\\?)" + variable + "(&amp;|&)?|(&amp;|[&;])" + variable))
                        .toLatin1();
        };
        retirer(reponse.corps);
        for (auto &[autre, texte] : reponse.entetes)
            if (autre.compare("Location", Qt::CaseInsensitive) == 0)
                retirer(texte);
    }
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
