#include "modules/ranktracker/TFrameTABPosit.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/PanneauAttente.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TthreadScore.h"
#include "modules/ranktracker/list/CourbesPositions.h"
#include "modules/ranktracker/list/TableauPositions.h"
#include "modules/ranktracker/list/TpopUpGraphEvoResultat2.h"
#include "modules/ranktracker/list/TpopUpfiltrePositGraphEvo.h"
#include "modules/ranktracker/score/EvolutionScore.h"
#include "modules/ranktracker/score/RepartitionScore.h"
#include "moduleshell/views/VueModule.h"
#include "projects/example/ProjetExemple.h"
#include "results/positions/ponderations.h"
#include "tests/support/BaseDeTest.h"

#include <QClipboard>
#include <QMimeData>
#include <QScrollBar>
#include <QSignalSpy>
#include <QtTest>

class ServicesNotes : public ServicesModule
{
public:
    using ServicesModule::ServicesModule;
    void OuvrirGroupes(GenreGroupes groupes) override { ouverts << groupes; }
    void VerifierRapport() override { ++verifications; }
    QList<int> ouverts;
    int verifications = 0;
};

// The screen with its real widgets over the example project.
class TFrameTABPositTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void init();
    void cleanup() { ecran.reset(); }
    void cleanupTestCase()
    {
        services.reset();
        base.reset();
    }

    void tableau();
    void copie();
    void clicSurUneLigne();
    void deuxChargements();
    void memeRapport();
    void enCours();
    void rafaleDeProgression();
    void courbes();
    void score();
    void autreRapportFini();
    void changementDePoids();
    void groupesModifies();
    void rapportVide();
    void rapportDisparu();
    void basePerdue();

private:
    void charger(int rapport, bool complet = true, int projet = 1)
    {
        QSignalSpy charge(ecran.get(), &EcranModule::charge);
        ecran->charger({projet, 1, rapport}, complet);
        QTRY_COMPARE(charge.size(), 1);
        QCOMPARE(charge[0][0].toString(), QString());
        QVERIFY(ecran->afficherVue(1));
        QTRY_VERIFY(!ecran->occupe());
    }
    template<class Partie>
    Partie &partie(int vue, int numero) const
    {
        return *static_cast<Partie *>(ecran->vues()[vue]->parties()[numero]);
    }
    const Grille &grille() const { return *partie<TableauPositions>(0, 0).grille(); }
    // The list in that filter of the column at the right.
    TZeltoComboBox *liste(int panel, int filtre) const
    {
        return ecran->zone().getFiltre(panel, filtre)->panel()->findChild<TZeltoComboBox *>();
    }
    void choisir(TZeltoComboBox *combo, const QString &libelle)
    {
        for (int i = 0; i < combo->count(); ++i) {
            if (combo->GetItem(i)->Libelle == libelle) {
                combo->SetIndex(i);
                emit combo->OnSelectionChange();
                return;
            }
        }
        QFAIL(qPrintable("absent: " + libelle));
    }
    // The texts of the row with that engine and keyword.
    QStringList ligne(const QString &moteur, const QString &motCle) const
    {
        for (int l : grille().lignesAffichees()) {
            if (grille().texte(4, l) != moteur || grille().texte(5, l) != motCle)
                continue;
            QStringList textes;
            for (int c = 0; c < grille().nombreColonnes(); ++c)
                textes << grille().texte(c, l);
            return textes;
        }
        return {};
    }
    void sql(const QString &texte) { base->ExecSQL({"essai", 1, texte}); }
    double valeur(const QString &texte)
    {
        TZeltoQuery q = base->Open({"essai", 1, texte});
        return q.suivante() ? q.reel(0) : -1;
    }

    std::shared_ptr<BaseDeTest> base;
    std::unique_ptr<ServicesNotes> services;
    std::unique_ptr<TFrameTABPosit> ecran;
    int enCoursProjet = 0, enCoursRapport = 0;
};

void TFrameTABPositTest::initTestCase()
{
    base = std::make_shared<BaseDeTest>();
    services = std::make_unique<ServicesNotes>(base);
    semerProjet(*base, "Essai");
    enCoursProjet = semerProjet(*base, "Encore", {0, 0, 0, 0, true}).id;
    enCoursRapport = valeur(QString("SELECT max(id) FROM prj%1.rapports WHERE idprofil = 1").arg(enCoursProjet));
}

void TFrameTABPositTest::init()
{
    ecran = std::make_unique<TFrameTABPosit>(*services);
    ecran->resize(1000, 600);
    ecran->show();
}

void TFrameTABPositTest::tableau()
{
    charger(3);
    QCOMPARE(ecran->onglets(true).size(), 7);
    QCOMPARE(grille().nombreAffichees(), 30);
    const auto debut = [&](const char *moteur, const char *motCle) { return ligne(moteur, motCle).mid(0, 3); };
    QCOMPARE(debut("Google France", "vélo à 50%"), (QStringList{"11", "5", "-6"}));
    QCOMPARE(debut("Google France", "chambre_à_air"), (QStringList{"7", "10000", "10001"}));
    QCOMPARE(debut("Google France", "casque <b>enfant</b>"), (QStringList{"10000", "8", "-10001"}));
    QCOMPARE(debut("Google France", "antivol U"), (QStringList{"10000", "10000", "0"}));
    // A failed request tells nothing of the site's rank.
    QCOMPARE(debut("Yahoo France", "casque <b>enfant</b>"), (QStringList{"Incident", "6", ""}));
    QCOMPARE(ligne("Yahoo France", "casque <b>enfant</b>").value(8), "-");
    QCOMPARE(ligne("Google France", "vélo électrique").mid(7), (QStringList{"1000", "368"}));
    QCOMPARE(ligne("Yahoo France", "vélo électrique").mid(7), (QStringList{"20", "7"}));
    QCOMPARE(ligne("Google Belgique", "vélo électrique").mid(7), (QStringList{"-", "-"}));
    QVERIFY(grille().colonneMasquee(3)); // one site is chosen

    // Filters by site, engine and keyword: at once, whatever has become of the database.
    const int lectures = ecran->nombreLectures();
    choisir(liste(0, 2), "casque <b>enfant</b>");
    QCOMPARE(grille().nombreAffichees(), 3);
    const QString sousTitre = ecran->vues()[0]->partie()->sousTitre();
    QVERIFY2(sousTitre.contains("casque &lt;b&gt;enfant&lt;/b&gt;"), qPrintable(sousTitre));
    choisir(liste(0, 2), "Vélos");
    QCOMPARE(grille().nombreAffichees(), 4 * 3);
    choisir(liste(0, 0), "Toutes");
    QCOMPARE(grille().nombreAffichees(), 4 * 3 * 3);
    QVERIFY(grille().largeurColonne(5) >= 96); // keywords stay readable beside the addresses
    QVERIFY(!ecran->occupe());
    QCOMPARE(ecran->nombreLectures(), lectures);

    choisir(liste(0, 2), "Tous");
    choisir(liste(0, 0), "http://www.atelier-velo.example");
    choisir(liste(0, 3), liste(0, 3)->GetItem(1)->Libelle); // the oldest report
    QTRY_VERIFY(!ecran->occupe());
    QCOMPARE(debut("Google France", "vélo à 50%"), (QStringList{"11", "2", "-9"}));

    charger(1); // nothing to compare with
    QVERIFY(grille().colonneMasquee(1) && grille().colonneMasquee(2) && grille().colonneMasquee(6));
    QVERIFY(ecran->zone().getFiltre(0, 3)->panel()->isHidden());
}

void TFrameTABPositTest::copie()
{
    charger(3);
    for (auto *bouton : grille().parentWidget()->findChildren<QPushButton *>())
        bouton->click();
    const QMimeData *donnees = QGuiApplication::clipboard()->mimeData();
    QVERIFY(donnees->hasHtml());
    const QString html = donnees->html();
    QVERIFY(html.contains(">Disp.<") && html.contains(">Nouv.<") && html.contains(">10000<"));
    QVERIFY(!html.contains("10001"));
    QVERIFY(html.contains("casque &lt;b&gt;enfant"));
}

void TFrameTABPositTest::clicSurUneLigne()
{
    charger(3);
    int choisie = 0;
    for (int l : grille().lignesAffichees())
        if (grille().texte(4, l) == "Google France" && grille().texte(5, l) == "vélo électrique")
            choisie = l;
    emit partie<TableauPositions>(0, 0).grille()->clic(0, choisie);
    auto *popup = ecran->findChild<TpopUpGraphEvoResultat2 *>();
    QVERIFY(popup);
    const auto series = [popup] { return popup->graphique()->graphique().series; };
    QTRY_COMPARE(series().size(), 4); // out of range, visits, rank, its drops
    QVERIFY(series()[1].escalier);
    QCOMPARE(series()[2].points.last().y, 1.0);
    QVERIFY(popup->sousTitre()->HTMLText().contains("vélo électrique"));
    QTRY_VERIFY(popup->findChild<TZeltoButton *>()->isVisibleTo(popup)); // copies the chart

    // The chart takes the room of its filters when they are folded away.
    const QWidget *graphe = popup->graphique();
    const int largeur = graphe->width();
    const QPoint bande = graphe->mapTo(popup, QPoint(largeur + 20, graphe->height() / 2));
    QTest::mouseClick(popup->childAt(bande), Qt::LeftButton);
    QVERIFY(graphe->width() > largeur);
    popup->Fermer();

    // A position without visits doesn't keep their axis.
    for (int l : grille().lignesAffichees())
        if (grille().texte(4, l) == "Google Belgique" && grille().texte(5, l) == "réparation vélo")
            emit partie<TableauPositions>(0, 0).grille()->clic(0, l);
    QTRY_COMPARE(series().size(), 3);
    QCOMPARE(popup->graphique()->graphique().axe(c_droite).titre, QString());
    popup->Fermer();
}

void TFrameTABPositTest::deuxChargements()
{
    QSignalSpy charge(ecran.get(), &EcranModule::charge);
    ecran->charger({1, 1, 1}, true);
    ecran->charger({1, 1, 3}, true);
    QTRY_COMPARE(charge.size(), 1);
    QTRY_VERIFY(!ecran->occupe());
    QTest::qWait(50);
    QCOMPARE(charge.size(), 1);
    QCOMPARE(ecran->rapport()->ids.rapport, 3);
    QCOMPARE(ligne("Google France", "vélo à 50%").value(0), "11");
}

// The same report again leaves the user where they are.
void TFrameTABPositTest::memeRapport()
{
    charger(3);
    choisir(liste(0, 1), "Google France");
    choisir(liste(0, 0), "Toutes");
    partie<TableauPositions>(0, 0).grille()->trier(5, true);
    QTRY_VERIFY(grille().verticalScrollBar()->maximum() >= 3);
    grille().verticalScrollBar()->setValue(3);
    const int defilement = grille().verticalScrollBar()->value();
    QVERIFY(defilement > 0);
    charger(3);
    QCOMPARE(liste(0, 1)->GetTexte(), "Google France");
    QCOMPARE(grille().nombreAffichees(), 30);
    QCOMPARE(grille().colonneTri(), 5);
    QVERIFY(grille().triDescendant());
    QTRY_COMPARE(grille().verticalScrollBar()->value(), defilement);

    // A filter that asks for other data while the report is read again.
    QSignalSpy charge(ecran.get(), &EcranModule::charge);
    ecran->charger({1, 1, 3}, true);
    choisir(liste(0, 3), liste(0, 3)->GetItem(1)->Libelle);
    QTRY_VERIFY(charge.size() == 1 && !ecran->occupe());
    QCOMPARE(ligne("Google France", "vélo à 50%").value(1), "2");

    charger(2);
    QCOMPARE(liste(0, 1)->GetTexte(), "Tous");
    QCOMPARE(grille().colonneTri(), 0);
}

void TFrameTABPositTest::enCours()
{
    QCOMPARE(ecran->onglets(false).size(), 1);
    charger(enCoursRapport, false, enCoursProjet);
    QVERIFY(!ecran->afficherVue(2));
    int attendues = 0;
    for (int l : grille().lignesAffichees()) {
        attendues += grille().texte(0, l) == "En cours";
        QVERIFY(grille().texte(2, l) != "-10001");
    }
    QVERIFY(attendues > 0 && attendues < grille().nombreAffichees());

    // New rows come in while the user looks through a filter's list.
    const int lectures = ecran->nombreLectures();
    liste(0, 1)->ouvrirListe();
    ecran->progression(40);
    QTRY_VERIFY(ecran->nombreLectures() > lectures && !ecran->occupe());
    QVERIFY(liste(0, 1)->listeOuverte());

    // The end of the run: the other tabs come, and the choice stays.
    choisir(liste(0, 1), "Google France");
    sql(QString("UPDATE prj%1.reqlisting SET etat = 'FI' WHERE idr = %2").arg(enCoursProjet).arg(enCoursRapport));
    sql(QString("UPDATE prj%1.rapports SET etat = 'F' WHERE id = %2").arg(enCoursProjet).arg(enCoursRapport));
    ecran->progression(50);
    charger(enCoursRapport, true, enCoursProjet);
    QCOMPARE(liste(0, 1)->GetTexte(), "Google France");
    QVERIFY(ecran->afficherVue(2));
    QTRY_VERIFY(partie<EvolutionScore>(1, 0).prete());
    sql(QString("UPDATE prj%1.rapports SET etat = 'E' WHERE id = %2").arg(enCoursProjet).arg(enCoursRapport));
}

void TFrameTABPositTest::rafaleDeProgression()
{
    charger(enCoursRapport, false, enCoursProjet);
    const int avant = ecran->nombreLectures();
    QElapsedTimer duree;
    duree.start();
    for (int i = 0; i < 100; ++i) {
        ecran->progression(i);
        QTest::qWait(8);
    }
    const qint64 secondes = duree.elapsed() / 1000;
    QTRY_VERIFY(ecran->nombreLectures() > avant);
    QVERIFY(ecran->nombreLectures() - avant <= secondes + 2); // one a second
}

void TFrameTABPositTest::courbes()
{
    charger(3);
    ecran->vues()[0]->choisirPartie(1);
    auto &courbes = partie<CourbesPositions>(0, 1);
    QTRY_VERIFY(courbes.prete());
    const auto titres = [&] {
        QStringList liste;
        for (const TSerie &serie : courbes.graphique()->graphique().series)
            if (serie.dansLegende)
                liste << serie.titre;
        return liste.mid(1);
    };
    QCOMPARE(titres().size(), 5);
    QVERIFY(courbes.graphique()->isVisible());
    choisir(liste(1, 2), "Vélos");
    QTRY_VERIFY(!ecran->occupe());
    QCOMPARE(titres().size(), 4);

    // The curves that the user chose outlive a change of the page groups.
    emit ecran->zone().getFiltre(1, 2)->panel()->findChild<LibelleLien *>()->clic();
    auto *ouvert = ecran->findChild<TpopUpfiltrePositGraphEvo *>();
    emit ouvert->affichees()->clic(1, 1);
    ouvert->Fermer();
    QTRY_COMPARE(titres().size(), 3);
    const auto avant = ecran->rapport();
    ecran->parametreModifie(7, 1);
    QTRY_VERIFY(ecran->rapport() != avant);
    choisir(liste(1, 4), "Google France");
    QTRY_VERIFY(!ecran->occupe());
    QCOMPARE(titres().size(), 3);

    // One curve less, chosen in the popup.
    TEvoPosGestionGraph choix;
    choix.AjouterEtudie(1, "un", GenreCourbe::MotsCles);
    choix.AjouterLibelle(1, "un");
    choix.AjouterLibelle(2, "deux");
    TpopUpfiltrePositGraphEvo popup(ecran.get());
    popup.Afficher(ecran.get(), choix, GenreCourbe::MotsCles, "mots clés");
    QCOMPARE(popup.disponibles()->nombreAffichees(), 1);
    emit popup.disponibles()->clic(1, 1);
    QCOMPARE(choix.etudies().size(), 2);
    QVERIFY(popup.disponibles()->isHidden());
    emit popup.affichees()->clic(1, 1);
    QCOMPARE(choix.etudies().first().nom, "deux");
    popup.Fermer();
}

void TFrameTABPositTest::score()
{
    charger(3);
    QVERIFY(ecran->afficherVue(2));
    auto &evolution = partie<EvolutionScore>(1, 0);
    QTRY_VERIFY(evolution.prete());
    const Grille &scores = *evolution.grille();
    QCOMPARE(scores.nombreColonnes(), 3);
    QCOMPARE(scores.texte(0, 0), "http://www.atelier-velo.example");
    const QString somme =
        "SELECT round(sum(s)::numeric) FROM (SELECT max(score) s FROM prj1.res_pos WHERE idrapport = %1 "
        "AND idurl = 1 AND %2 GROUP BY idor, idmc) x";
    QCOMPARE(scores.texte(0, 1).toDouble(), valeur(somme.arg(3).arg("true")));
    QCOMPARE(scores.cellule(0, 1).genre, 6); // the best site
    // A request of this report has failed.
    QCOMPARE(scores.cellule(0, 1).second, "");
    QVERIFY(evolution.sousTitre().contains("ce rapport est incomplet"));
    TGraphiqueEcran &courbes = *evolution.graphique();
    const QPoint premiere = courbes.dessin().entreesLegende().first().rect.center().toPoint();
    QTest::mouseClick(&courbes, Qt::LeftButton, {}, premiere);
    choisir(liste(2, 0), "Google France");
    QTRY_VERIFY(!ecran->occupe());
    QCOMPARE(scores.texte(0, 1).toDouble(), valeur(somme.arg(3).arg("idor = 53")));
    QVERIFY(!courbes.graphique().series.first().visible); // as the user had left it

    ecran->vues()[1]->choisirPartie(1);
    auto &repartition = partie<RepartitionScore>(1, 1);
    QTRY_VERIFY(repartition.prete());
    QCOMPARE(repartition.graphique()->graphique().series.size(), 2);
    QVERIFY(repartition.graphique()->isVisible());

    charger(1);
    ecran->afficherVue(2); // at its first part again
    QTRY_VERIFY(evolution.prete() && !ecran->occupe());
    QCOMPARE(scores.cellule(0, 1).second, "");           // nothing is new in a first report
    QVERIFY(courbes.graphique().series.first().visible); // another report begins anew, as its filters do
}

// The curves grow by its point, under the eyes of whoever reads them.
void TFrameTABPositTest::autreRapportFini()
{
    sql("UPDATE prj1.rapports SET etat = 'E' WHERE id = 3");
    charger(2);
    const auto points = [](const TGraphiqueEcran *graphique) { // of the longest curve
        qsizetype nombre = 0;
        for (const TSerie &serie : graphique->graphique().series)
            nombre = std::max(nombre, serie.points.size());
        return nombre;
    };
    auto &evolution = partie<EvolutionScore>(1, 0);
    auto &courbes = partie<CourbesPositions>(0, 1);
    ecran->vues()[0]->choisirPartie(1);
    QTRY_VERIFY(courbes.prete());
    ecran->afficherVue(2);
    QTRY_VERIFY(evolution.prete() && !ecran->occupe());
    const qsizetype scores = points(evolution.graphique()), positions = points(courbes.graphique());

    sql("UPDATE prj1.rapports SET etat = 'F' WHERE id = 3");
    const int lectures = ecran->nombreLectures();
    ecran->autreRapportFini();
    bool couvert = false;
    QTRY_VERIFY((couvert |= !evolution.grille()->isVisible(), points(evolution.graphique()) > scores));
    QVERIFY(!couvert);
    ecran->afficherVue(1);
    ecran->vues()[0]->choisirPartie(1);
    QTRY_VERIFY(points(courbes.graphique()) > positions);
    QCOMPARE(ecran->nombreLectures(), lectures);
}

void TFrameTABPositTest::changementDePoids()
{
    charger(3);
    ecran->afficherVue(2);
    auto &evolution = partie<EvolutionScore>(1, 0);
    QTRY_VERIFY(evolution.prete() && !ecran->occupe());
    const double avant = evolution.grille()->texte(0, 1).toDouble();
    sql("UPDATE commun.orlisting SET score = 50 WHERE id = 53");
    noterChangementOrPos(*base);
    ecran->parametreModifie(1, 0);
    QTRY_VERIFY(evolution.grille()->texte(0, 1).toDouble() < avant);
    QCOMPARE(ecran->rapport()->dataset.moteurs[1].ponderation, 50);
    sql("UPDATE commun.orlisting SET score = 100 WHERE id = 53");
}

void TFrameTABPositTest::groupesModifies()
{
    charger(3);
    ecran->afficherVue(2);
    QTRY_VERIFY(partie<EvolutionScore>(1, 0).prete() && !ecran->occupe());
    for (int filtre : {1, 2})
        emit ecran->zone().getFiltre(2, filtre)->panel()->findChild<LibelleLien *>()->clic();
    QCOMPARE(services->ouverts, (QList<int>{4, 5}));
    sql("INSERT INTO prj1.groupeurl (nomgroupe) VALUES ('Conseils')");
    sql("INSERT INTO prj1.groupemc (nomgroupe) VALUES ('Air')");
    sql("INSERT INTO prj1.groupemc_detail SELECT (SELECT max(id) FROM prj1.groupemc), 5");
    // The workbench sends the kinds 6 and 7; both at once lose nothing.
    ecran->parametreModifie(7, 3);
    ecran->parametreModifie(6, 3);
    QTRY_VERIFY(liste(2, 2)->Contient("Conseils"));
    QTRY_VERIFY(liste(2, 1)->Contient("Air") && liste(0, 2)->Contient("Air"));

    // A group that is chosen and goes: the table shows all again, not the old group.
    ecran->afficherVue(1);
    choisir(liste(0, 2), "Air");
    QCOMPARE(grille().nombreAffichees(), 3);
    sql("DELETE FROM prj1.groupemc_detail WHERE idg = (SELECT max(id) FROM prj1.groupemc)");
    sql("DELETE FROM prj1.groupemc WHERE nomgroupe = 'Air'");
    ecran->parametreModifie(6, 3);
    QTRY_COMPARE(grille().nombreAffichees(), 30);
    QCOMPARE(liste(0, 2)->GetTexte(), "Tous");
}

// Without sites, keywords and engines every view says that there is nothing.
void TFrameTABPositTest::rapportVide()
{
    for (const char *table : {"url", "mc", "or"})
        sql(QString("DELETE FROM prj%1.rapport_%2 WHERE idrapport = 1").arg(enCoursProjet).arg(table));
    charger(1, true, enCoursProjet);
    QVERIFY(grille().isHidden());
    ecran->vues()[0]->choisirPartie(1);
    QTRY_VERIFY(partie<CourbesPositions>(0, 1).prete());
    QVERIFY(partie<CourbesPositions>(0, 1).graphique()->isHidden());
    ecran->afficherVue(2);
    QTRY_VERIFY(partie<EvolutionScore>(1, 0).prete());
    QVERIFY(partie<EvolutionScore>(1, 0).grille()->isHidden());
    ecran->vues()[1]->choisirPartie(1);
    QTRY_VERIFY(partie<RepartitionScore>(1, 1).prete());
    QVERIFY(!partie<RepartitionScore>(1, 1).graphique()->isVisible());
}

void TFrameTABPositTest::rapportDisparu()
{
    charger(3);
    QSignalSpy charge(ecran.get(), &EcranModule::charge);
    ecran->charger({1, 1, 999}, true);
    QTRY_COMPARE(charge.size(), 1);
    QVERIFY(!charge[0][0].toString().isEmpty());
    QCOMPARE(ecran->rapport()->ids.rapport, 3); // the former one stays
    QCOMPARE(grille().nombreAffichees(), 30);

    // Deleted while it is shown.
    charger(2, true, enCoursProjet);
    const int lignes = grille().nombreAffichees();
    sql(QString("DELETE FROM prj%1.rapports WHERE id = 2").arg(enCoursProjet));
    QTimer fermeture;
    connect(&fermeture, &QTimer::timeout, this, &Tpopupmessage::FermerTout);
    fermeture.start(50);
    choisir(liste(0, 3), liste(0, 3)->GetItem(0)->Libelle);
    QTRY_COMPARE(services->verifications, 1);
    QTRY_VERIFY(!ecran->occupe());
    QCOMPARE(grille().nombreAffichees(), lignes);
}

// While it is away a filter goes back to what is shown, a view says why it can't be, and a load ends with the error.
void TFrameTABPositTest::basePerdue()
{
    charger(3);
    ConnexionPrivee serveur(*base, "postgres");
    const auto permettre = [&](bool oui) {
        serveur.ExecSQL(
            {"essai", 1, QString("ALTER DATABASE %1 ALLOW_CONNECTIONS %2").arg(base->params().base).arg(oui)});
        if (!oui)
            serveur.ExecSQL({"essai", 1,
                             QString("SELECT pg_terminate_backend(pid) FROM pg_stat_activity WHERE datname = '%1'")
                                 .arg(base->params().base)});
    };
    permettre(false);
    QTimer fermeture;
    int messages = 0;
    connect(&fermeture, &QTimer::timeout, this, [&] {
        for (Tpopupmessage *boite : ecran->findChildren<Tpopupmessage *>())
            messages += boite->isVisible();
        Tpopupmessage::FermerTout();
    });
    fermeture.start(50);
    const QString affichee = liste(0, 3)->GetTexte();
    choisir(liste(0, 3), liste(0, 3)->GetItem(1)->Libelle);
    QTRY_COMPARE(liste(0, 3)->GetTexte(), affichee);
    QTRY_COMPARE(messages, 1);
    QCOMPARE(grille().nombreAffichees(), 30);

    QSignalSpy charge(ecran.get(), &EcranModule::charge);
    ecran->charger({1, 1, 2}, true);
    QTRY_COMPARE(charge.size(), 1);
    QVERIFY(!charge[0][0].toString().isEmpty());

    ecran->scores().perimer();
    ecran->scores().intervalleEssais = 300;
    ecran->afficherVue(2);
    auto *attente = ecran->findChild<PanneauAttente *>();
    QVERIFY(attente->isVisible());
    QCOMPARE(attente->texte(), "Calcul en cours");
    QTRY_VERIFY(!ecran->scores().erreur().isEmpty()); // after three tries
    QVERIFY(attente->texte() != "Calcul en cours");
    permettre(true);
    QTRY_VERIFY(partie<EvolutionScore>(1, 0).prete());
    QVERIFY(!attente->isVisible());
}

QTEST_MAIN(TFrameTABPositTest)
#include "TFrameTABPositTest.moc"
