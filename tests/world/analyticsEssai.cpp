#include "tests/world/GoogleEssai.h"
#include "tests/world/projetEssai.h"

#include <QDate>
#include <QJsonArray>
#include <QUrl>

// Analytics in the test world: the tree of each Google account, and the visits of each view and week.

namespace {

constexpr int ELEMENTS_PAR_PAGE = 2, LIGNES_PAR_PAGE = 40, SEMAINES_ATTENDUES = 12;
constexpr int VUE_ATTENDUE = 1001;

struct Vue
{
    int id;
    QString nom, site;
};
struct Propriete
{
    QString nom;
    QList<Vue> vues;
};
struct Compte
{
    int login; // among GoogleEssai::LOGINS
    QString nom;
    QList<Propriete> proprietes;
};

const QList<Compte> COMPTES = {
    {0,
     "Chaussures & Cie",
     {{"Boutique",
       {{VUE_ATTENDUE, "Toutes les données", "http://www.chaussures-essai.fr/"},
        {1002, "Application", {}},
        {1003, "Sans <b>l'équipe</b> \"测试\"", "WWW.Chaussures-Essai.fr"}}},
      {"Marche", {{1004, "Site", "https://marche-essai.fr"}}}}},
    {1, "Agence", {{"Montagne", {{2001, "Refuges", "http://refuges.montagne-essai.fr"}}}}},
};

// The part of a list that "start-index" asks for, with the link to the next one. That link repeats the token.
QJsonObject page(const GoogleEssai &google, const Demande &demande, const char *nom, const QJsonArray &tout, int taille)
{
    const qsizetype debut = std::max(1, demande.champ("start-index").toInt());
    QJsonArray elements;
    for (qsizetype i = debut - 1; i < std::min(tout.size(), debut - 1 + taille); ++i)
        elements.append(tout[i]);
    QJsonObject reponse{{"totalResults", tout.size()}, {"startIndex", debut}, {"itemsPerPage", taille}};
    if (!elements.isEmpty())
        reponse[nom] = elements;
    if (debut + taille <= tout.size()) {
        QByteArray suite = demande.chemin + "?start-index=" + QByteArray::number(debut + taille);
        for (const auto &[champ, valeur] : demande.champs)
            if (champ != "start-index")
                suite += '&' + champ + '=' + valeur.toPercentEncoding();
        reponse["nextLink"] = google.monde.adresse() + suite;
    }
    return reponse;
}

// .../accounts, .../accounts/0/webproperties, .../accounts/0/webproperties/1/profiles
Reponse lister(const GoogleEssai &google, const Demande &demande, const QByteArray &login)
{
    const QStringList chemin = QString(demande.chemin).section("/management/", 1).split('/');
    const auto element = [&](qsizetype rang, const QString &nom, const char *enfants) {
        const QString lien = google.monde.adresse() + demande.chemin + QString("/%1/%2").arg(rang).arg(enfants);
        return QJsonObject{{"id", QString::number(rang)},
                           {"name", nom},
                           {"created", "2015-03-02T10:00:00.000Z"},
                           {"childLink", QJsonObject{{"type", QString("analytics#") + enfants}, {"href", lien}}}};
    };
    const Compte compte = COMPTES.value(chemin.value(1).toInt());
    QJsonArray elements;
    if (chemin.size() == 1) {
        for (qsizetype i = 0; i < COMPTES.size(); ++i)
            if (GoogleEssai::LOGINS[COMPTES[i].login] == login)
                elements.append(element(i, COMPTES[i].nom, "webproperties"));
    } else if (GoogleEssai::LOGINS[compte.login] != login) {
        return GoogleEssai::erreur(403, "insufficientPermissions", "User does not have any Analytics account.");
    } else if (chemin.size() == 3) {
        for (const Propriete &propriete : compte.proprietes)
            elements.append(element(elements.size(), propriete.nom, "profiles"));
    } else {
        for (const Vue &vue : compte.proprietes.value(chemin.value(3).toInt()).vues) {
            QJsonObject objet{{"id", QString::number(vue.id)}, {"name", vue.nom}, {"currency", "EUR"}};
            if (!vue.site.isEmpty())
                objet["websiteUrl"] = vue.site;
            elements.append(objet);
        }
    }
    QJsonObject reponse = page(google, demande, "items", elements, ELEMENTS_PAR_PAGE);
    reponse["kind"] = "analytics#" + chemin.last();
    reponse["username"] = QString(login);
    return GoogleEssai::json(reponse);
}

struct Ligne
{
    QString source, motCle, page;
    int visites;
};

// The third last week that is over has no visit. The last one has more rows than a page holds.
QList<Ligne> lignes(int vue, QDate lundi)
{
    const qint64 age = lundi.daysTo(QDate::currentDate()) / 7, semaine = lundi.toJulianDay() / 7;
    if (age == 3)
        return {};
    QList<Ligne> liste{{"google", "(not provided)", "/", 200 + int(semaine % 50)}, {"ask", "gourde", "/", 3}};
    for (qsizetype i = 0; i < (age == 1 ? 11 : 6); ++i) {
        const QString &mot = ProjetEssai::MOTS_CLES[i];
        const int visites = 5 + int((semaine * 7 + i * 13 + vue) % 40);
        liste.append({"google", mot, "/", visites});
        liste.append({"Google", mot, QString("/page-%1").arg(i), visites / 2});
        liste.append({"bing", mot, "/", visites / 4});
        liste.append({"yahoo", mot.toUpper(), "www.chaussures-essai.fr/", 1});
    }
    return liste;
}

bool possede(const QByteArray &login, int id)
{
    for (const Compte &compte : COMPTES)
        for (const Propriete &propriete : compte.proprietes)
            if (std::ranges::count(propriete.vues, id, &Vue::id))
                return GoogleEssai::LOGINS[compte.login] == login;
    return false;
}

Reponse mesurer(const GoogleEssai &google, const Demande &demande, const QByteArray &login)
{
    const int vue = demande.champ("ids").mid(3).toInt();
    const QDate lundi = QDate::fromString(demande.champ("start-date"), Qt::ISODate);
    if (!demande.champ("ids").startsWith("ga:") || lundi.dayOfWeek() != Qt::Monday ||
        QDate::fromString(demande.champ("end-date"), Qt::ISODate) != lundi.addDays(6) ||
        demande.champ("dimensions") != "ga:source,ga:keyword,ga:landingPagePath" ||
        demande.champ("metrics") != "ga:sessions,ga:goalCompletionsAll,ga:transactionRevenue" ||
        demande.champ("filters") != "ga:medium==organic" || demande.champ("max-results") != "10000")
        return GoogleEssai::erreur(400, "invalidParameter", "Invalid value.");
    if (!possede(login, vue))
        return GoogleEssai::erreur(403, "insufficientPermissions",
                                   "User does not have sufficient permissions for this profile.");
    QJsonArray rows, colonnes;
    for (const Ligne &l : lignes(vue, lundi))
        rows.append(QJsonArray{l.source, l.motCle, l.page, QString::number(l.visites), QString::number(l.visites / 10),
                               QString::number(l.visites / 10 * 49.5, 'f', 1)});
    for (const QByteArray &nom : (demande.champ("dimensions") + ',' + demande.champ("metrics")).split(','))
        colonnes.append(QJsonObject{{"name", QString(nom)}});
    QJsonObject reponse = page(google, demande, "rows", rows, LIGNES_PAR_PAGE);
    reponse["kind"] = "analytics#gaData";
    reponse["containsSampledData"] = false;
    reponse["columnHeaders"] = colonnes;
    return GoogleEssai::json(reponse);
}

// Sorted by bytes, as `sort` does with LC_ALL=C.
Reponse attendu()
{
    const QHash<QString, int> moteurs{{"google", 53}, {"bing", 8}, {"yahoo", 7}};
    const QDate aujourdhui = QDate::currentDate();
    QMap<QByteArray, int> sommes;
    for (int age = 1; age <= SEMAINES_ATTENDUES; ++age) {
        const QDate lundi = aujourdhui.addDays(1 - aujourdhui.dayOfWeek() - 7 * age);
        for (const Ligne &l : lignes(VUE_ATTENDUE, lundi))
            if (const int moteur = moteurs.value(l.source.toLower()))
                sommes[QString("%1\t%2\t%3\t").arg(lundi.toString(Qt::ISODate)).arg(moteur).arg(l.motCle).toUtf8()] +=
                    l.visites;
    }
    Reponse reponse;
    for (const auto &[cle, visites] : sommes.asKeyValueRange())
        reponse.corps += cle + QByteArray::number(visites) + '\n';
    return reponse;
}

} // namespace

void servirAnalytics(GoogleEssai &google)
{
    google.ajouterApi("/analytics/v3/management/accounts", GoogleEssai::CLIENT_ANALYTICS,
                      std::bind_front(lister, std::cref(google)));
    google.ajouterApi("/analytics/v3/data/ga", GoogleEssai::CLIENT_ANALYTICS,
                      std::bind_front(mesurer, std::cref(google)));
    google.monde.ajouter("/google/attendu", [](const Demande &) { return attendu(); });
}
