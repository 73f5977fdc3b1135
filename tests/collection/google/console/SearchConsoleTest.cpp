#include "collection/google/comptesStockes.h"
#include "collection/google/console/TAPIGoogleV3_webmastertools.h"
#include "collection/google/console/TGAGestionCompte.h"
#include "collection/google/console/TGCGestionaireCookie.h"
#include "collection/google/console/TGestionRecuperationListeProfilGWT.h"
#include "collection/google/console/couvreLeSite.h"
#include "tests/collection/backlinks/BancLiens.h"
#include "tests/collection/google/BancGoogle.h"

using Lecteur = TAPIGoogleV3_webmastertools;

static const QString SITE = "http://www.chaussures-essai.fr";
static const QByteArray PAGE = "/external-links-domain", EXPORT = "/backlinks-latest-dl";

namespace {

struct BancConsole : BancGoogle
{
    // As the popup leaves it; with an `idgg`, linked again.
    TAPIGoogleV3_CompteGoogle associer(int rang = 0, const QStringList &sites = {SITE + '/'}, int idgg = 0)
    {
        TAPIGoogleV3_CompteGoogle compte;
        compte.idgg = idgg;
        compte.login = GoogleEssai::LOGINS[rang];
        compte.app = TAPIGoogleV3_gestionAppGoogle::getAppSearchConsole();
        compte.cookie = cookiesDe(rang);
        const QString code = google.donnerCode(GoogleEssai::LOGINS[rang], GoogleEssai::CLIENT_CONSOLE);
        aCote([&] { compte.echangerCode(http, code); });
        enregistrerCompteSearchConsole(*base, compte);
        enregistrerSitesWMT(*base, compte.idgg, sites);
        google.journal.clear();
        return compte;
    }
    QString cookiesDe(int rang)
    {
        TGCGestionaireCookie cookies;
        cookies.analyserHeader(monde.adresse() + "/google/", console.ouvrirSession(GoogleEssai::LOGINS[rang]));
        return cookies.versTexte();
    }
    void remplacer(const QByteArray &chemin, const Reponse &fausse)
    {
        google.alterer = [=](const Demande &demande, Reponse &reponse) {
            if (demande.chemin.endsWith(chemin))
                reponse = fausse;
        };
    }
    // The count of links, "N.D", or how far the error reaches.
    QString demander(const QString &site = SITE)
    {
        QString issue;
        TGAGestionCompte source;
        source.surAppel = [this](const AppelSource &appel) { montre += appel.reponse.corps + appel.erreur; };
        aCote([&] {
            try {
                const std::optional<LiensAnnonces> liens = source.demander(*base, site, {});
                pages = liens ? liens->pages : QStringList();
                issue = liens ? QString::number(liens->nombre) : "N.D";
            } catch (const ErreurSource &erreur) {
                montre += erreur.texte();
                issue = erreur.portee == ErreurSource::Passagere ? "encore" : "refus";
            }
        });
        return issue;
    }
    TAPIGoogleV3_CompteGoogle stocke(int rang = 0) { return chargerComptesEtApps(*base).value(rang); }

    QStringList pages;
    QString montre; // all that may reach a log
};

} // namespace

class SearchConsoleTest : public QObject
{
    Q_OBJECT
private slots:
    void cookies();
    void sitesCouverts();
    void listeDesSites();
    void relectureDesSites();
    void liens();
    void reponsesFautives();
    void redirections();
    void associeEntreTemps();
    void analyseRevoquee();
};

void SearchConsoleTest::cookies()
{
    TGCGestionaireCookie recus;
    recus.analyserHeader("https://comptes.exemple.fr/a/b", {{"set-cookie", "SID=a=b==; Domain=exemple.fr; Path=/"},
                                                            {"Set-Cookie", "LSID=l; Path=/; Secure; HttpOnly"},
                                                            {"Set-Cookie", "DOSSIER=d; Max-Age=1000"},
                                                            {"Set-Cookie", "HSID=h; Path=/"},
                                                            {"Set-Cookie", "ETRANGER=e; Domain=autre.fr"},
                                                            {"Set-Cookie", "TOUS=t; Domain=.fr"},
                                                            {"Location", "FAUX=f"}});
    QVERIFY(!recus.connecte()); // not of one domain
    const QString texte = recus.versTexte();
    QVERIFY(texte.startsWith("nbCookie=4\r\n"));
    QVERIFY(texte.contains("\r\nName=LSID;Value=l;Domain=comptes.exemple.fr;Path=/;Expires=0;Secure;HttpOnly"));

    TGCGestionaireCookie relus;
    relus.depuisTexte(texte);
    QCOMPARE(relus.versTexte(), texte);
    for (const auto &[adresse, entete] :
         {std::pair("https://comptes.exemple.fr/a/c", "DOSSIER=d; HSID=h; LSID=l; SID=a=b=="),
          {"http://comptes.exemple.fr/ab", "HSID=h; SID=a=b=="},
          {"https://sous.comptes.exemple.fr/", "SID=a=b=="},
          {"https://pasexemple.fr/", ""},
          {"https://autre.fr/", ""}})
        QCOMPARE(relus.enteteCookie(adresse), entete);
    relus.analyserHeader("https://www.exemple.fr/", {{"Set-Cookie", "HSID=h; Domain=exemple.fr"}});
    QVERIFY(relus.connecte());
    relus.analyserHeader("https://www.exemple.fr/", {{"Set-Cookie", "SID=; Domain=exemple.fr; Max-Age=0"}});
    QVERIFY(!relus.connecte());
}

void SearchConsoleTest::sitesCouverts()
{
    for (const auto &[duCompte, suivi, couvre] : {std::tuple("https://WWW.a.fr/", "http://www.A.fr", true),
                                                  {"http://a.fr/", "http://www.a.fr", false},
                                                  {"http://a.fr/blog/", "http://a.fr", false},
                                                  {"http://a.fr:8080/", "http://a.fr", false},
                                                  {"http://perso.fr/Moi/", "http://perso.fr/moi", true},
                                                  {"http://xn--ptisserie-b2a.fr/", "http://pâtisserie.fr", true},
                                                  {"sc-domain:a.fr", "https://a.fr", true},
                                                  {"sc-domain:a.fr", "http://www.a.fr", true},
                                                  {"sc-domain:a.fr", "http://pasa.fr", false},
                                                  {"sc-domain:b.a.fr", "http://a.fr", false},
                                                  {"sc-domain:b.a.fr", "http://*.a.fr", true},
                                                  {"https://b.a.fr/blog/", "http://*.a.fr", true},
                                                  {"https://a.fr.autre.com/", "http://*.a.fr", false}})
        QVERIFY2(couvreLeSite(duCompte, suivi) == couvre, qPrintable(QString(duCompte) + ' ' + suivi));
}

void SearchConsoleTest::listeDesSites()
{
    BancConsole banc;
    TAPIGoogleV3_CompteGoogle compte = banc.associer();
    Lecteur lecteur({});
    lecteur.http.pas = BancGoogle::PAS;
    QStringList sites;
    aCote([&] { sites = lecteur.getValeurs(compte); });
    QCOMPARE(sites, QStringList({SITE + '/', "sc-domain:chaussures-essai.fr", "https://www.pâtisserie-essai.fr/"}));

    const QByteArray droits = R"({"error": {"errors": [{}, {"reason": "insufficientPermissions"}]}})";
    for (const auto &[reponse, etat] : {std::pair(Reponse{.corps = "{}"}, Lecteur::ter_ok),
                                        {{.statut = 403, .corps = droits}, Lecteur::ter_droit},
                                        {GoogleEssai::erreur(403, "quotaExceeded", "Quota"), Lecteur::ter_quota},
                                        {{.statut = 401, .corps = droits}, Lecteur::ter_erreur},
                                        {{.corps = "<html>"}, Lecteur::ter_erreur},
                                        {{.corps = R"({"siteEntry": "a"})"}, Lecteur::ter_erreur},
                                        {{.corps = R"({"siteEntry": [{"url": "a"}]})"}, Lecteur::ter_erreur}}) {
        banc.remplacer("/sites", reponse);
        banc.google.journal.clear();
        aCote([&] { sites = lecteur.getValeurs(compte); });
        QCOMPARE(lecteur.etatRecup, etat);
        QCOMPARE(lecteur.echec.isEmpty(), etat == Lecteur::ter_ok);
        QVERIFY(sites.isEmpty());
        QCOMPARE(banc.google.journal.size(), 1);
    }
}

void SearchConsoleTest::relectureDesSites()
{
    BancConsole banc;
    QStringList journal;
    const auto relire = [&] {
        journal.clear();
        aCote([&] {
            TGestionRecuperationListeProfilGWT(*banc.base, {}, [&](const QString &l) { journal += l; }).executer();
        });
        return banc
            .lignes("SELECT valide || ' ' || (SELECT count(*) FROM commun.gsc_site WHERE idcompte = id) "
                    "FROM commun.gsc_compte ORDER BY id")
            .join(", ");
    };
    QCOMPARE(relire(), "");
    banc.associer(0, {"a", "b"});
    banc.associer(1, {"a", "b"});
    banc.monde.regles.quota = 1;
    QCOMPARE(relire(), "true 2, true 1");
    QVERIFY(journal.size() == 1 && journal[0].contains("alice@essai.fr") && journal[0].contains("Quota"));
    banc.remplacer("/token", {.statut = 503});
    QCOMPARE(relire(), "true 2, true 1");
    banc.remplacer("/sites", GoogleEssai::erreur(403, "insufficientPermissions", "Non"));
    QCOMPARE(relire(), "false 2, false 1");
    banc.google.alterer = {};
    banc.associer(0, {"a"}, 1);
    QCOMPARE(relire(), "true 3, false 1");
    ++banc.monde.regles.revocations;
    QCOMPARE(relire(), "false 3, false 1");
    QVERIFY(journal.size() == 1 && journal[0].contains("associer de nouveau"));
}

void SearchConsoleTest::liens()
{
    BancConsole banc;
    QCOMPARE(banc.demander(), "N.D");
    // The first to have the site isn't signed in any more.
    banc.associer(1);
    banc.lignes("UPDATE commun.gsc_compte SET cookie = NULL RETURNING id");
    TAPIGoogleV3_CompteGoogle compte = banc.associer(0, {SITE + '/', "sc-domain:chaussures-essai.fr", "http://a.fr/"});
    compte.cookie.replace(QRegularExpression("Expires=[0-9.]+"), "Expires=43000.5");
    enregistrerCompteSearchConsole(*banc.base, compte);
    QCOMPARE(banc.demander("https://marche-essai.fr"), "N.D");
    QVERIFY(banc.google.journal.isEmpty());

    QCOMPARE(banc.demander(), "4");
    QCOMPARE(banc.demandes(EXPORT), 2);
    QVERIFY(banc.pages.contains(banc.console.pagesLiantes("sc-domain:chaussures-essai.fr").last()));
    QVERIFY(!banc.stocke(0).valide && banc.stocke(1).valide);
    TGCGestionaireCookie cookies;
    cookies.depuisTexte(banc.stocke(1).cookie);
    QCOMPARE(cookies.cookies().size(), 3);
    QVERIFY(qAbs(QDateTime::currentDateTimeUtc().daysTo(cookies.cookies().first().expirationDate()) - 10) <= 1);
    QVERIFY(banc.montre.contains("backlinks-latest-dl") && !banc.montre.contains("essaitoken"));

    banc.remplacer(EXPORT, {.corps = "\xEF\xBB\xBFLiens,Date\n\"http://a.fr/é,\"\"b\"\"\",\"1\n2\"\r\n\n"
                                     "http://b.fr/\"c\nandroid-app://x\nhttp://b.fr/\"c"});
    QCOMPARE(banc.demander(), "2");
    QCOMPARE(banc.pages, QStringList({"http://a.fr/é,\"b\"", "http://b.fr/\"c"}));
}

void SearchConsoleTest::reponsesFautives()
{
    BancConsole banc;
    const QByteArray jeton = "backlinks-latest-dl?security_token\\x3dfaux";
    const struct
    {
        QByteArray chemin;
        Reponse reponse;
        const char *issue;
        bool valide = true;
    } cas[] = {
        {EXPORT, {.corps = "Links\r\n"}, "0"},
        {EXPORT, {}, "refus"},
        {EXPORT, {.corps = "<html>Connectez-vous</html>"}, "refus"},
        {EXPORT, {.type = "text/html", .corps = "Erreur"}, "refus"},
        {EXPORT, {.corps = R"({"error": 1})"}, "refus"},
        {EXPORT, {.corps = "Domains,Links\na.fr,3\n"}, "refus"},
        {EXPORT, {.corps = "Links\nhttp://a.fr/\n\"http://b"}, "refus"},
        {EXPORT, {.corps = "Links\nhttp://a.fr/\nhttp://b.fr/longue/page\n", .coupee = true}, "encore"},
        {EXPORT, {.statut = 429}, "encore"},
        {EXPORT, {.statut = 401}, "refus", false},
        {PAGE, {.statut = 503}, "encore"},
        {PAGE, {.statut = 403}, "refus"},
        {PAGE, {.corps = "security_token=avant backlinks-latest-dl"}, "refus"},
        {PAGE, {.corps = jeton}, "refus"},
        {PAGE, {.statut = 302, .entetes = {{"Location", "external-links-domain"}}}, "refus"},
        {PAGE, {.statut = 302, .entetes = {{"Location", "/google/comptes/ServiceLogin"}}}, "refus", false},
    };
    const int idgg = banc.associer().idgg;
    for (const auto &un : cas) {
        banc.associer(0, {SITE + '/'}, idgg);
        banc.remplacer(un.chemin, un.reponse);
        const QString issue = banc.demander();
        QVERIFY2(issue == un.issue && banc.stocke().valide == un.valide,
                 qPrintable(QString("case %1: %2").arg(&un - cas).arg(issue)));
    }
    // An invalid account asks nothing.
    banc.google.journal.clear();
    banc.montre.clear();
    QCOMPARE(banc.demander(), "refus");
    QVERIFY(banc.google.journal.isEmpty() && banc.montre.contains("Associez-le de nouveau"));
}

void SearchConsoleTest::redirections()
{
    BancConsole banc;
    banc.associer();
    QByteArray recus = "?";
    banc.monde.ajouter("/ailleurs", [&](const Demande &demande) {
        recus = demande.entete("Cookie");
        return Reponse{.corps = "Links\nhttp://a.fr/\n"};
    });
    banc.remplacer(EXPORT, {.statut = 302, .entetes = {{"Location", "/ailleurs"}, {"Set-Cookie", "A=1; Path=/"}}});
    QCOMPARE(banc.demander(), "1");
    QCOMPARE(recus, "A=1");
}

// What the old cookies met touches neither the new ones nor the account's state.
void SearchConsoleTest::associeEntreTemps()
{
    BancConsole banc;
    TAPIGoogleV3_CompteGoogle compte = banc.associer();
    for (const auto &[statut, issue] : {std::pair(200, "3"), {401, "encore"}}) {
        banc.google.alterer = [&, statut = statut](const Demande &demande, Reponse &reponse) {
            if (!demande.chemin.endsWith(EXPORT))
                return;
            compte.cookie = banc.cookiesDe(0);
            enregistrerCompteSearchConsole(*banc.base, compte);
            reponse.statut = statut;
        };
        QCOMPARE(banc.demander(), issue);
        QCOMPARE(banc.stocke().cookie, compte.cookie);
        QVERIFY(banc.stocke().valide);
    }
}

void SearchConsoleTest::analyseRevoquee()
{
    BancConsole banc;
    BancLiens analyse(*banc.base);
    analyse.saisirCles({}, {});
    servirLiens(banc.monde);
    const int idgg = banc.associer().idgg;
    ++banc.monde.regles.revocations;
    QCOMPARE(analyse.executer(), "IN");
    QVERIFY(analyse.travailleur->prendreJournal().join('\n').contains("alice@essai.fr n'est plus connecté"));
    banc.associer(0, {SITE + '/'}, idgg);
    QCOMPARE(analyse.relancer(), "F");
    QCOMPARE(analyse.lignes("SELECT idor || ' ' || nb FROM #reqinfo"), QStringList("520 3"));
    QCOMPARE(analyse.liens().size(), 2);
}

QTEST_GUILESS_MAIN(SearchConsoleTest)
#include "SearchConsoleTest.moc"
