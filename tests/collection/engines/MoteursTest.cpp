#include "collection/SitesSuivis.h"
#include "collection/engines/AnalyseurPage.h"
#include "collection/engines/MiseAJourMoteurs.h"
#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "platform/dossiers.h"
#include "tests/support/BaseDeTest.h"
#include "tests/world/Monde.h"

#include <QtTest>

#include <future>

// Descriptions of the engines, what they make of pages and keywords, and their update.
class MoteursTest : public QObject
{
    Q_OBJECT
private slots:
    void pageDeChaqueFamille_data();
    void pageDeChaqueFamille();
    void pageInconnue();
    void formulaireSuivant();
    void adressePremierePage();
    void annonce_data();
    void annonce();
    void sites();
    void fichierRefuse_data();
    void fichierRefuse();
    void miseAJour();
};

static const FamilleMoteurs &famille(const DescriptionsMoteurs &moteurs, const char *nom)
{
    for (const MoteurDecrit &m : moteurs.moteurs())
        if (m.famille && m.famille->nom == nom)
            return *m.famille;
    throw Erreur("famille absente");
}

void MoteursTest::pageDeChaqueFamille_data()
{
    QTest::addColumn<QByteArray>("page");
    QTest::addColumn<QString>("adresse");
    QTest::addColumn<QString>("suivante");
    QTest::addColumn<qint64>("nombre");

    QTest::newRow("google") << QByteArray(R"(<div id="tads"><a href="https://annonce.fr/"><h3>Annonce</h3></a></div>
<div id="result-stats">Environ 12 300 résultats<nobr> (0,35 secondes)</nobr></div>
<div id="search"><div class="g"><a href="https://www.un.fr/a?b=1&amp;c=2"><h3>Premier &eacute;t&eacute;</h3><cite>www.un.fr</cite></a></div>
<div class="g"><a href="/url?sa=t&amp;q=https://www.deux.fr/%25C3%25A9t%25C3%25A9&amp;ved=0"><h3>Second</h3></a></div></div>
<a id="pnnext" href="/search?q=x&amp;start=10">Suivant</a>)")
                            << "https://www.google.fr/search?q=x"
                            << "https://www.google.fr/search?q=x&start=10" << qint64(12300);
    QTest::newRow("bing") << QByteArray(R"(<span class="sb_count">12 300 résultats</span><ol id="b_results">
<li class="b_ad"><h2><a href="https://annonce.fr/">Annonce</a></h2></li>
<li class="b_algo"><h2><a href="https://www.un.fr/a?b=1&amp;c=2">Premier été</a></h2><cite>www.un.fr</cite></li>
<li class="b_algo b_x"><h2><a href="https://www.bing.com/ck/a?!&amp;&amp;p=3f&amp;u=a1aHR0cHM6Ly93d3cuZGV1eC5mci8lQzMlQTl0JUMzJUE5&amp;ntb=1">Second</a></h2></li>
<li class="b_pag"><a class="sb_pagN sb_bp" href="/search?q=x&amp;first=11">2</a></li></ol>)")
                          << "https://www.bing.com/search?q=x"
                          << "https://www.bing.com/search?q=x&first=11" << qint64(12300);
    QTest::newRow("yahoo")
        << QByteArray(R"(<div id="web"><ol><li><div class="dd algo algo-sr"><div class="compTitle options-toggle">
<h3 class="title"><a href="https://r.search.yahoo.com/_ylt=A/RV=2/RO=10/RU=https%3a%2f%2fwww.un.fr%2fa%3fb%3d1%26c%3d2/RK=2/RS=x-">Premier été</a></h3></div></div></li>
<li><div class="dd algo"><div class="compTitle"><h3><a href="https://www.deux.fr/%C3%A9t%C3%A9">Second</a></h3></div></div></li></ol></div>
<div class="compPagination"><a class="next" href="https://fr.search.yahoo.com/search?p=x&amp;b=11">Suivant</a><span>12 300 résultats</span></div>)")
        << "https://fr.search.yahoo.com/search?p=x"
        << "https://fr.search.yahoo.com/search?p=x&b=11" << qint64(12300);
    QTest::newRow("baidu") << QByteArray(R"(<div id="content_left"><div class="ec_wise_ad">广告</div>
<div class="result c-container new-pmd" mu="https://www.un.fr/a?b=1&amp;c=2"><h3><a href="http://www.baidu.com/link?url=9x">Premier été</a></h3></div>
<div class="result c-container" mu="https://www.deux.fr/%C3%A9t%C3%A9"><h3><a href="http://www.baidu.com/link?url=8y">Second</a></h3></div></div>
<div id="page"><a class="n" href="/s?wd=x&amp;pn=0">&lt; 上一页</a><a class="n" href="/s?wd=x&amp;pn=20">下一页 &gt;</a></div>)")
                           << "https://www.baidu.com/s?wd=x"
                           << "https://www.baidu.com/s?wd=x&pn=20" << qint64(-1);
    QTest::newRow("yandex")
        << QByteArray(
               R"(<ul><li class="serp-item"><span class="label label_theme_direct">реклама</span><h2><a href="https://annonce.fr/">Annonce</a></h2></li>
<li class="serp-item"><div class="organic"><h2><a href="https://www.un.fr/a?b=1&amp;c=2">Premier été</a></h2></div></li>
<li class="serp-item"><a href="https://www.deux.fr/%C3%A9t%C3%A9"><h2>Second</h2></a></li></ul>
<a class="pager__item pager__item_kind_next" href="/search/?text=x&amp;p=1">дальше</a>)")
        << "https://yandex.ru/search/?text=x"
        << "https://yandex.ru/search/?text=x&p=1" << qint64(-1);
    QTest::newRow("naver")
        << QByteArray(
               R"(<ul class="lst_total"><li class="bx"><a class="link_tit" href="https://www.un.fr/a?b=1&amp;c=2">Premier été</a></li>
<li class="bx"><a class="link_tit" href="https://www.deux.fr/%C3%A9t%C3%A9">Second</a></li></ul><a class="btn_next" href="?where=webkr&amp;query=x&amp;start=11">다음</a>)")
        << "https://search.naver.com/search.naver?where=webkr&query=x"
        << "https://search.naver.com/search.naver?where=webkr&query=x&start=11" << qint64(-1);
}

void MoteursTest::pageDeChaqueFamille()
{
    QFETCH(QByteArray, page);
    QFETCH(QString, adresse);
    QFETCH(QString, suivante);
    QFETCH(qint64, nombre);
    const auto moteurs = moteursLivres();
    const PageMoteur lue = analyserPage(famille(*moteurs, QTest::currentDataTag()),
                                        "<html><body>" + page + "</body></html>", "text/html; charset=utf-8", adresse);
    QCOMPARE(lue.nature, PageMoteur::Resultats);
    QCOMPARE(lue.resultats.size(), 2);
    QCOMPARE(lue.resultats[0].url, "https://www.un.fr/a?b=1&c=2");
    QCOMPARE(lue.resultats[0].titre, QString("Premier été"));
    QCOMPARE(lue.resultats[1].url, "https://www.deux.fr/%C3%A9t%C3%A9");
    QCOMPARE(lue.suivante->adresse, suivante);
    QCOMPARE(lue.annonce, nombre);
}

// A new look is never taken for "no result".
void MoteursTest::pageInconnue()
{
    const auto moteurs = moteursLivres();
    const FamilleMoteurs &google = famille(*moteurs, "google");
    const auto nature = [&](const QByteArray &page) {
        return analyserPage(google, page, "text/html", "https://www.google.fr/search?q=x").nature;
    };
    QCOMPARE(nature("<div class='nouveau'><a href='http://www.un.fr/'>Un</a></div>"), PageMoteur::Inconnue);
    QCOMPARE(nature(""), PageMoteur::Inconnue);
    QCOMPARE(nature("<a href='/search?tbm=isch'><h3>Images</h3></a>"), PageMoteur::Inconnue);
    QCOMPARE(nature("<div id=topstuff><p role=heading>Aucun document ne correspond à <em>x</em></p></div>"),
             PageMoteur::Vide);
    QCOMPARE(nature("<form action='index'><img src='/sorry/image?id=1'><input name=captcha></form>"),
             PageMoteur::Captcha);
}

void MoteursTest::formulaireSuivant()
{
    const DescriptionsMoteurs moteurs(
        R"~({"version": 1, "familles": {"f": {"adresse": "http://e.fr/?q=[*MC*]", "charset": 2,
        "bloc": "//li", "lien": "a/@href", "affichee": "cite", "suivante": "//form", "redirection": {"motif": "u=(.+)", "code": "url"}}},
        "moteurs": [{"id": 1, "nom": "F", "famille": "f", "positions": true}]})~");
    // "中文" in GB2312, told by the page alone; the first result can't be unwrapped and shows its address.
    const PageMoteur page =
        analyserPage(*moteurs.moteur(1)->famille,
                     "<meta charset=gb2312><base href='http://e.fr/dossier/'>"
                     "<li><a href='/l?k=7'>x</a><cite>www.un.fr/guide/lo... - en cache</cite></li>"
                     "<li><a href='/images'>Images</a></li>"
                     "<form method=get action='s#a'><input name=w value='\xD6\xD0\xCE\xC4'>"
                     "<input type=checkbox name=c value=1><input type=submit name=ok value=ok></form>",
                     "text/html", "http://e.fr/?q=x");
    QCOMPARE(page.resultats.size(), 1);
    QCOMPARE(page.resultats[0].url, "http://www.un.fr/guide/");
    QCOMPARE(page.suivante->adresse, "http://e.fr/dossier/s?w=%D6%D0%CE%C4");
}

void MoteursTest::adressePremierePage()
{
    const auto moteurs = moteursLivres();
    QCOMPARE(premierePage(*moteurs->moteur(53), "café & Москва 中").adresse,
             "https://www.google.fr/"
             "search?q=caf%C3%A9%20%26%20%D0%9C%D0%BE%D1%81%D0%BA%D0%B2%D0%B0%20%E4%B8%AD&hl=fr&gl=fr");
    QCOMPARE(motCleIndex(*moteurs->moteur(53)->famille, "http://*.exemple.fr/"), "site:exemple.fr");
    QCOMPARE(encoderMotCle("l'été", 0), "l%27%E9t%E9");
    QCOMPARE(encoderMotCle("中 bâton?", 2), "%D6%D0%20baton%3F"); // GB2312 has no "â"
    QCOMPARE(encoderMotCle("한", 3), "%C7%D1");

    // Which engines are what.
    QList<int> index, backlinks;
    for (const MoteurDecrit &m : moteurs->moteurs()) {
        if (m.index)
            index.append(m.id);
        if (m.backlinks)
            backlinks.append(m.id);
    }
    QCOMPARE(index, QList<int>({53, 7, 8}));
    QCOMPARE(backlinks, QList<int>({520, 581, 582}));
}

void MoteursTest::annonce_data()
{
    QTest::addColumn<QString>("texte");
    QTest::addColumn<qint64>("nombre");
    const auto cas = [](const char *texte, qint64 nombre) { QTest::newRow(texte) << QString(texte) << nombre; };
    cas("Page 2 sur environ 1 230 résultats (0,35 secondes)", 1230);
    cas("About 1,230,000 results (0.35 seconds)", 1230000);
    cas("Ungefähr 1.230 Ergebnisse", 1230);
    cas("3 résultats (0,350 secondes)", 3);
    cas("11-20 sur 45", 45);
    cas("百度为您找到相关结果约12,300个", 12300);
    cas("environ 1\u202f230 résultats", 1230);
    cas("aucun", -1);
}

void MoteursTest::annonce()
{
    QFETCH(QString, texte);
    QFETCH(qint64, nombre);
    QCOMPARE(nombreAnnonce(texte), nombre);
}

void MoteursTest::sites()
{
    SitesSuivis sites;
    sites.ajouter(1, "http://www.exemple.fr");
    sites.ajouter(2, "https://www.exemple.fr");
    sites.ajouter(3, "http://*.montagne.fr");
    sites.ajouter(4, "http://perso.orange.fr/dupont");
    const std::pair<const char *, QList<int>> cas[] = {
        {"https://www.exemple.fr/a", {2}},
        {"http://WWW.Exemple.fr/a", {1}},
        {"http://exemple.fr/", {}},
        {"http://www.exemple.fr.copie.net/", {}},
        {"https://montagne.fr", {3}},
        {"http://a.b.montagne.fr/x", {3}},
        {"http://grandemontagne.fr/", {}},
        {"https://perso.orange.fr/dupont/page.html", {4}},
        {"http://perso.orange.fr/durand/", {}},
    };
    for (const auto &[url, ids] : cas)
        QVERIFY2(sites.trouver(url) == ids, url);
}

void MoteursTest::fichierRefuse_data()
{
    QTest::addColumn<QByteArray>("de");
    QTest::addColumn<QByteArray>("vers");
    QTest::addColumn<QString>("faute");
    const auto cas = [](const char *faute, const char *de, const char *vers) {
        QTest::newRow(faute) << QByteArray(de) << QByteArray(vers) << QString(faute);
    };
    cas("fichier illisible", "}]}", "}");
    cas("famille f, bloc : expression XPath incorrecte", "//li", "//li[");
    cas("famille f, lien : absent", "lien", "lein");
    cas("famille f, adresse : http ou https attendu", "http://e.fr", "file:///etc");
    cas("famille f, redirection, motif", "u=(.+)", "u=(.+");
    cas("famille f, cout : entier attendu", "\"cout\": 5", "\"cout\": \"5\"");
    cas("moteur 1, famille : inconnue", "\"famille\": \"f\"", "\"famille\": \"g\"");
    cas("moteur 1, valeurs : P absent", "\"P\"", "\"Q\"");
}

void MoteursTest::fichierRefuse()
{
    QByteArray fichier = R"~({"version": 1, "familles": {"f": {"adresse": "http://e.fr/[*P*]?q=[*MC*]", "cout": 5,
        "bloc": "//li", "lien": "a/@href", "redirection": {"motif": "u=(.+)", "code": "url"}}},
        "moteurs": [{"id": 1, "nom": "F", "famille": "f", "positions": true, "valeurs": {"P": "fr"}}]})~";
    QCOMPARE(DescriptionsMoteurs(fichier).moteurs().size(), 1);
    QFETCH(QByteArray, de);
    QFETCH(QByteArray, vers);
    QFETCH(QString, faute);
    QVERIFY(fichier.contains(de));
    try {
        DescriptionsMoteurs moteurs(fichier.replace(de, vers));
        QFAIL("accepté");
    } catch (const Erreur &e) {
        QVERIFY2(e.texte().contains(faute), qPrintable(e.texte()));
    }
}

void MoteursTest::miseAJour()
{
    BaseDeTest base;
    Monde monde;
    servirMoteurs(monde);
    QByteArray fichier;
    monde.ajouter("/essai.json",
                  [&](const Demande &) { return Reponse{.statut = fichier.isEmpty() ? 500 : 200, .corps = fichier}; });
    QVERIFY(monde.ecouter(0));
    QFile::remove(dossierDonnees() + "GlobPrm.prm");
    QStringList annonces;
    const auto mettreAJour = [&] {
        annonces.clear();
        auto resultat = std::async(std::launch::async, [&] {
            return MettreAJourMoteurs(
                base, {}, [&](const QString &texte) { annonces.append(texte); }, 10);
        });
        while (resultat.wait_for(std::chrono::milliseconds(0)) != std::future_status::ready)
            QTest::qWait(1);
        return resultat.get();
    };
    const auto ligne = [&](int id) {
        TZeltoQuery q = base.Open({"essai", 1,
                                   "SELECT nom || ' ' || score || actifposit || actifpres AS l FROM "
                                   "commun.orlisting WHERE id = [*ID*]"},
                                  Valeurs().entier("ID", id));
        return q.suivante() ? q.texte(0) : QString();
    };
    Reglages::machine().effacer("URLMOTEURS");
    base.ExecSQL({"essai", 1, "UPDATE commun.orlisting SET score = 30 WHERE id = 53"});
    QCOMPARE(mettreAJour()->moteurs().size(), moteursLivres()->moteurs().size());
    QCOMPARE(ligne(53), "Google France 30truetrue");
    QCOMPARE(ligne(1001), "Google International 100truefalse");

    Reglages::machine().ecrire("URLMOTEURS", monde.adresse() + "/moteurs.json");
    QCOMPARE(mettreAJour()->moteurs().size(), 3);
    QCOMPARE(ligne(53), "Essai 30truetrue");
    QCOMPARE(ligne(1001), "Google International 100falsefalse");

    // A newer file stays in force when its address no longer answers, or sends rubbish.
    Reglages::machine().ecrire("URLMOTEURS", monde.adresse() + "/essai.json");
    const QString longue = QString("é").repeated(9000);
    fichier = (R"({"version": 900, "moteurs": [{"id": 581, "nom": ")" + longue + R"(", "backlinks": true}]})").toUtf8();
    QCOMPARE(mettreAJour()->version(), 900);
    for (const char *contenu : {"", "{\"version\": 901}"}) {
        fichier = contenu;
        const auto moteurs = mettreAJour();
        QCOMPARE(moteurs->version(), 900);
        QCOMPARE(moteurs->moteur(581)->nom, longue);
        QCOMPARE(annonces.size(), fichier.isEmpty() ? 2 : 1);
    }
    // Not over an open line.
    Reglages::machine().ecrire("URLMOTEURS", "http://exemple.fr/moteurs.json");
    QCOMPARE(mettreAJour()->version(), 900);
    Reglages::machine().effacer("URLMOTEURS");
}

QTEST_GUILESS_MAIN(MoteursTest)
#include "MoteursTest.moc"
