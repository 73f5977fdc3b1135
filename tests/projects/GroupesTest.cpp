/*
 * Runs keyword groups and page groups against a test database. Each test fills the tables, changes
 * the groups through one manager object, then builds another from the database to see what was
 * really stored. Keyword groups hold ids of the project's keywords; page groups hold rules, which
 * are matched against the pages gathered from the rankings, the presence reports and the audit's
 * crawl.
 */
#include "projects/Analyse.h"
#include "projects/TGestionGroupesURL.h"
#include "projects/TGestionMC.h"
#include "projects/TGestionProjets.h"
#include "projects/contenu.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

class GroupesTest : public QObject
{
    Q_OBJECT
private slots:
    void motsCles();
    void pages();
};

void GroupesTest::motsCles()
{
    BaseDeTest base;
    TdatasetOR contenu;
    contenu.idProjet = Projet_Creer(base, "un");
    // By character code the order would be Zèbre, chat, âne, so these words show whether the
    // sorting follows the language. The -1 is replaced by the stored id on saving, which is why
    // the ids are read only afterwards.
    for (const char *mc : {"chat", "âne", "Zèbre"})
        contenu.motsCles.append({-1, QString::fromUtf8(mc), false, 0, -3});
    Projet_EnregistrerMotsCles(base, contenu);
    const int chat = contenu.motsCles[0].id, ane = contenu.motsCles[1].id;

    TGestionMC groupes(base, contenu.idProjet, "TOUS");
    QCOMPARE(groupes.tous().motsCles[0]->mc, QString("âne")); // French order
    const int animaux = groupes.AjouterGroupe(base, R"(ani\maux)"), vide = groupes.AjouterGroupe(base, "vide");
    // The repeated id and 99, which is no keyword of the project, are left out without an error.
    groupes.EnregistrerGroupe(base, animaux, {chat, ane, chat, 99});
    groupes.RenommerGroupe(base, vide, "zéro");
    QCOMPARE(groupes.IdsDuGroupe(animaux), (QSet<int>{chat, ane}));

    // An edited weight is the keyword's own, whatever group it is seen through.
    groupes = TGestionMC(base, contenu.idProjet, "TOUS");
    // The backslash typed in the name is gone.
    QCOMPARE(groupes.TrouverGroupe(animaux)->nom, "animaux");
    QCOMPARE(groupes.TrouverGroupe(animaux)->motsCles.size(), 2);
    groupes.TrouverGroupe(animaux)->TrouverMC(chat)->score = 7;
    groupes.SauverScores(base);
    QCOMPARE(TGestionMC(base, contenu.idProjet, "").TrouverMC(chat)->score, 7);

    groupes.FiltrerGroupes(contenu);
    QCOMPARE(groupes.groupes().size(), 1);
    // Filtering narrows what this object shows, not what is stored: after the delete, a fresh load
    // still finds the renamed group.
    groupes.SupprimerGroupe(base, animaux);
    QVERIFY(TGestionMC(base, contenu.idProjet, "").IdsDuGroupe(animaux).isEmpty());
    QCOMPARE(TGestionMC(base, contenu.idProjet, "").groupes().size(), 1);
}

void GroupesTest::pages()
{
    BaseDeTest base;
    const int projet = Projet_Creer(base, "un");
    // The first site gets id 1 and isn't the project's own, so its page must not turn up. Site 2
    // is, under a pattern with a star. One of its pages is there twice in the rankings and once
    // more among the presence pages, and must come out once.
    base.ExecSQL({"essai", 1, R"(
        INSERT INTO prj1.url (propr, nomdomaine) VALUES (false, NULL), (true, commun.chiffre('https://*.café.fr', [*CLE*]));
        INSERT INTO prj1.res_pos (idurl, urldet) VALUES (2, 'http://xn--caf-dma.fr/a'), (2, 'http://xn--caf-dma.fr/a'),
            (1, 'http://ailleurs.fr/'), (2, 'http://xn--caf-dma.fr/b.html');
        INSERT INTO prj1.src_pres (url) VALUES ('http://xn--caf-dma.fr/c.html'), ('http://xn--caf-dma.fr/a');
        INSERT INTO prj1.res_pres (idurl, urldet) VALUES (2, 1), (2, 2))"});
    Analyse audit;
    audit.genre = Genre::ANS;
    audit.audit.url = "http://café.fr"; // its crawl keeps only the paths
    Analyse_Enregistrer(base, {projet}, audit);
    // The crawl's paths come out with the site's address in front, where "/a" falls together with
    // the page known from the rankings.
    base.ExecSQL({"essai", 2, R"(INSERT INTO "cr1-1".page (url) VALUES ('/a'), ('/audit'))"});
    TGestionGroupesURL groupes(base, projet, true);
    QCOMPARE(groupes.urls(), (QStringList{"http://xn--caf-dma.fr/a", "http://xn--caf-dma.fr/audit",
                                          "http://xn--caf-dma.fr/b.html", "http://xn--caf-dma.fr/c.html"}));
    QVERIFY(groupes.TesterMasque("*").isEmpty()); // no group is being edited
    groupes.AjouterGroupe(base, "un");
    const int id = groupes.groupes().first().id;
    const QString longue = "/" + QString(1000, 'x');
    groupes.SelectionnerGroupe(id);
    // The same rule is added twice on purpose: with the long one, two rules remain after saving.
    groupes.AjouterRegle("http://xn--caf-dma.fr/b.html");
    groupes.AjouterRegle("http://xn--caf-dma.fr/b.html");
    groupes.AjouterRegle(longue);
    // b.html fits the mask as well, but is already in the group.
    QCOMPARE(groupes.TesterMasque("*.html"), (QStringList{"http://xn--caf-dma.fr/c.html"}));
    QCOMPARE(groupes.urlsHorsGroupe(),
             (QStringList{"http://xn--caf-dma.fr/a", "http://xn--caf-dma.fr/audit", "http://xn--caf-dma.fr/c.html"}));
    // Each line is a mask of its own. "/a" must fit the whole path, so it doesn't find "/audit",
    // and "/x" adds nothing.
    QCOMPARE(groupes.TesterMasque("/a\n/x"), (QStringList{"http://xn--caf-dma.fr/a"})); // of "*.café.fr"
    groupes.GetGroupe(id)->Enregistrer(base);
    QCOMPARE(groupes.GetGroupe(id)->regles.size(), 2);
    QVERIFY(groupes.GetGroupe(id)->regles[0].id > 0);

    groupes = TGestionGroupesURL(base, projet);
    // The rule of 1001 characters must come back uncut, or the full address wouldn't match it.
    QVERIFY(groupes.GetGroupe(id)->TesterURL("http://xn--caf-dma.fr" + longue));
    base.ExecSQL(
        {"essai", 3, "UPDATE prj1.url SET nomdomaine = commun.chiffre('https://www.café.fr', [*CLE*]) WHERE id = 2"});
    // The pages are loaded after the site's address has changed, so that the masks are tried
    // against the new one. The group is then selected again, since this is a new object.
    groupes.ChargerURLs(base);
    groupes.SelectionnerGroupe(id);
    QCOMPARE(groupes.TesterMasque("/a"), (QStringList{"http://xn--caf-dma.fr/a"})); // where "www." leads to
    groupes.RenommerGroupe(base, id, "deux");
    // A copy that outlives its group: saving it must throw and not bring the deleted group back.
    TGestionUnGroupeURL efface = *groupes.GetGroupe(id);
    groupes.SupprimerGroupe(base, id);
    QVERIFY(TGestionGroupesURL(base, projet).groupes().isEmpty());
    QVERIFY_THROWS_EXCEPTION(Erreur, efface.Enregistrer(base));
}

QTEST_GUILESS_MAIN(GroupesTest)
#include "GroupesTest.moc"
