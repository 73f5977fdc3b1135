/*
 * Drives the weighting popup on a seeded database as a user would, then compares the rows it
 * leaves and the calls it made. Services logs these calls, so the order of lock, change and
 * release is checked as a list. Apart from the refusal, the popup tests go through editer(), which
 * runs their gestures while the popup's loop is turning. Database and dataset live as long as the
 * class, so rows changed by one test stay changed for the next; window and popup are rebuilt each
 * time. The expert text parser is tested without a popup.
 */
#include "moduleshell/weightings/TpopUPonderation2.h"

#include "controls/TZeltoButton.h"
#include "displaykit/LibelleLien.h"
#include "moduleshell/weightings/ListePoids.h"
#include "moduleshell/weightings/PanneauPoids.h"
#include "moduleshell/weightings/PoidsMotsCles.h"
#include "projects/chargement.h"
#include "projects/example/ProjetExemple.h"
#include "tests/support/BaseDeTest.h"
#include "tests/support/screens/GardeBoites.h"

#include <QLineEdit>
#include <QPlainTextEdit>
#include <QRadioButton>
#include <QSpinBox>

// Answers the lock request at once, inside the call, with the value of accorde. The log holds
// enumerators as numbers: "accord 7 1" is lock 7 for id 1, "rendu 7" its release.
struct Services : ServicesModule
{
    void DemanderAccord(Verrou verrou, int id1, int, const std::function<void(bool)> &suite) override
    {
        appels << QString("accord %1 %2").arg(verrou).arg(id1);
        suite(accorde);
    }
    void SignalerModification(Verrou verrou, int, int) override { appels << QString("rendu %1").arg(verrou); }
    void SignalerPonderation(Ponderation ponderation) override { appels << QString("change %1").arg(ponderation); }
    QStringList appels;
    bool accorde = true;
};

class TpopUPonderation2Test : public QObject
{
    Q_OBJECT

    Services services;
    TdatasetOR dataset;
    const IdsRapport ids{1, 1, 3};
    std::unique_ptr<QWidget> hote;
    TpopUPonderation2 *popup = nullptr;

    void sql(const QString &texte) { services.base->ExecSQL({"essai", 1, texte}); }
    QString lire(const QString &texte)
    {
        TZeltoQuery q = services.base->Open({"essai", 1, texte});
        return q.suivante() ? q.texte(0) : QString();
    }
    // The popup runs a loop of its own: the gestures are made inside it, and must close it.
    void editer(ServicesModule::Ponderation ponderation, const std::function<void()> &gestes)
    {
        services.appels.clear();
        bool fait = false;
        QTimer horloge;
        // Has to be started before the blocking call below; it then polls until the popup is
        // visible and can take gestures.
        connect(&horloge, &QTimer::timeout, this, [&] {
            if (!popup->isVisible())
                return;
            // Stopped before the gestures, because a message box opened by them turns the loop
            // again and would run them a second time.
            horloge.stop();
            gestes();
            fait = true;
            // A failed QVERIFY only leaves the function it stands in, so the popup would stay open
            // and block the run.
            if (QTest::currentTestFailed())
                popup->Fermer();
        });
        horloge.start(10);
        popup->afficherPonderation(hote.get(), ponderation, ids, dataset);
        // fait is tested first, so last() is not called on a list that is still empty.
        QTRY_VERIFY_WITH_TIMEOUT(fait && services.appels.last().startsWith("rendu"), 30'000);
    }
    ListePoids &liste() const { return *popup->findChild<ListePoids *>(); }
    Grille &grille() const { return *liste().grille(); }
    // Tries visible buttons with exactly this caption, then links with this text, whose signal is
    // emitted directly. A label found nowhere fails the test.
    void cliquer(const QString &libelle) const
    {
        for (auto *bouton : popup->findChildren<TZeltoButton *>())
            if (bouton->Caption() == libelle && bouton->isVisible())
                return bouton->click();
        for (auto *lien : popup->findChildren<LibelleLien *>())
            if (lien->text() == libelle)
                return emit lien->clic();
        QFAIL(qPrintable("absent: " + libelle));
    }
    QLineEdit *boitePoids() const { return popup->findChild<PanneauPoids *>()->findChild<QLineEdit *>(); }
    void taperPoids(const QString &texte) const
    {
        boitePoids()->selectAll();
        QTest::keyClicks(boitePoids(), texte);
    }
    // Leaves the cell open.
    void taperCellule(int ligne, const QString &texte) const
    {
        grille().editer(ListePoids::Poids, ligne);
        QTest::keyClicks(grille().viewport()->findChildren<QLineEdit *>().last(), texte);
    }
    void validerMotsCles() const
    {
        QVERIFY(messageApres([this] { cliquer("Valider les changements"); }).contains("recalculera"));
    }

private slots:
    void initTestCase()
    {
        services.base = std::make_shared<BaseDeTest>();
        semerProjet(*services.base, "Essai");
        Charger_Rapport(*services.base, ids, dataset);
    }
    void cleanupTestCase() { services.base.reset(); }
    void init()
    {
        hote = std::make_unique<QWidget>();
        hote->resize(1000, 640);
        hote->show();
        popup = new TpopUPonderation2(services, hote.get());
    }
    void cleanup() { hote.reset(); }

    void refus()
    {
        services.accorde = false;
        QVERIFY(messageApres([this] {
                    popup->afficherPonderation(hote.get(), ServicesModule::MOTS_CLES, ids, dataset);
                }).contains("momentanément impossible"));
        services.accorde = true;
        // The log is compared whole and only editer() empties it, so this test must run before
        // those that use editer(). A refused lock is not given back, hence no "rendu".
        QCOMPARE(services.appels, QStringList("accord 7 1"));
    }

    void moteurs()
    {
        sql("UPDATE commun.orlisting SET score = 70 WHERE id = 53"); // since the report was loaded
        editer(ServicesModule::MOTEURS, [this] { cliquer("Valider les changements"); });
        QCOMPARE(services.appels, QStringList({"accord 8 0", "rendu 8"}));

        editer(ServicesModule::MOTEURS, [this] {
            // 70 was written after the dataset was loaded, so the popup has to read the weights
            // afresh when it opens.
            QCOMPARE(liste().poids(53), 70);
            popup->findChild<QLineEdit *>()->setText("Google France\n"); // as it is pasted
            QCOMPARE(grille().nombreAffichees(), 1);
            taperCellule(1, "250");
            // The cell is still open: the click has to take in its text before saving. The 250
            // typed is stored as 100.
            cliquer("Valider les changements");
        });
        QCOMPARE(services.appels, QStringList({"accord 8 0", "change 1", "rendu 8"}));
        QCOMPARE(lire("SELECT score FROM commun.orlisting WHERE id = 53"), "100");

        // The closing mark asks, where something was typed.
        editer(ServicesModule::MOTEURS, [this] {
            taperCellule(1, "25");
            GardeBoites boites;
            // The answer is prepared before Fermer(), which blocks on the question. Escape keeps
            // the popup open; the default answer, prepared next, closes it.
            boites.attendre(Qt::Key_Escape);
            popup->Fermer();
            QVERIFY(boites.toutesVenues() && popup->EstAffiche());
            boites.attendre();
            popup->Fermer();
            QVERIFY(boites.toutesVenues() && !popup->EstAffiche());
        });
        editer(ServicesModule::MOTEURS, [this] { popup->Fermer(); });

        // Looking at the weights changes none.
        const QString tous = "SELECT string_agg(score::text, ' ' ORDER BY id) FROM commun.orlisting";
        // One string in id order holds the score of every row, so a single comparison shows that
        // nothing was written.
        const QString avant = lire(tous);
        editer(ServicesModule::MOTEURS, [this] {
            cliquer("Tout");
            cliquer("Aucun");
            cliquer("Valider les changements");
        });
        QCOMPARE(services.appels, QStringList({"accord 8 0", "rendu 8"}));
        QCOMPARE(lire(tous), avant);
    }

    void positions()
    {
        editer(ServicesModule::POSITIONS, [this] {
            const qint64 quatorzieme = liste().poids(14);
            const auto bornes = popup->findChildren<QSpinBox *>();
            bornes[0]->setValue(12);
            bornes[1]->setValue(41);
            cliquer("OK");
            QCOMPARE(liste().poids(14), quatorzieme);                              // ticking alone changes nothing
            sql("UPDATE commun.position SET ponderation = 33 WHERE position = 2"); // from another tab
            // The box ends at 7: x is refused, Backspace removes the 1, the empty box puts a 1
            // back, and 7 replaces it instead of making 17.
            taperPoids("1x");
            QTest::keyClick(boitePoids(), Qt::Key_Backspace);
            QTest::keyClicks(boitePoids(), "7"); // in place of the 1 that an empty box takes

            // Without its table the save fails: a message appears, the popup stays open and the
            // log holds only the lock request. Once the table is back, a second click saves the
            // same edits.
            sql("ALTER TABLE commun.position RENAME TO ailleurs");
            QVERIFY(!messageApres([this] { cliquer("Valider les changements"); }).isEmpty());
            QVERIFY(popup->EstAffiche() && services.appels.size() == 1);
            sql("ALTER TABLE commun.ailleurs RENAME TO position");
            cliquer("Valider les changements");
        });
        QCOMPARE(services.appels, QStringList({"accord 9 0", "change 2", "rendu 9"}));
        // Position 2 changed while the popup was open and was not edited there: writing back the
        // weights read at opening would overwrite the 33.
        QCOMPARE(lire("SELECT ponderation FROM commun.position WHERE position = 2"), "33");
        // Positions 12 to 100 make 89 rows, where 12 to 41 would make 30: the upper bound 41 also
        // takes in what lies beyond it.
        QCOMPARE(
            lire(
                "SELECT min(position) || ' ' || count(*) FROM commun.position WHERE position > 11 AND ponderation = 7"),
            "12 89");
    }

    void motsCles()
    {
        const QString tous = "SELECT string_agg(score::text, ' ' ORDER BY id) FROM prj1.mc", avant = lire(tous);
        editer(ServicesModule::MOTS_CLES, [this] {
            emit grille().clic(ListePoids::Case, 0);
            cliquer("Appliquer les pondérations");
            cliquer("Annuler");
        });
        QCOMPARE(lire(tous), avant);

        editer(ServicesModule::MOTS_CLES, [this] {
            cliquer("Mode expert");
            auto *texte = popup->findChild<QPlainTextEdit *>();
            QStringList lignes = texte->toPlainText().split('\n');
            texte->setPlainText(lignes.mid(1).join('\n'));
            QVERIFY(messageApres([this] { cliquer("Enregistrer"); }).contains("pas identique"));
            // The full list returns with antivol U added at its end. The blank line and outer
            // spaces are ignored and the later line wins, so keyword 7 gets 4242.
            texte->setPlainText(lignes.join('\n') + "\n\n antivol U;4242 ");
            cliquer("Enregistrer");
            QCOMPARE(grille().texte(ListePoids::Nom, grille().lignesAffichees().front()), "antivol U");
            validerMotsCles();
        });
        QCOMPARE(services.appels, QStringList({"accord 7 1", "change 3", "rendu 7"}));
        QCOMPARE(lire("SELECT score FROM prj1.mc WHERE id = 7"), "4242");

        // Automatic weighting starts at 0 so that the click on its link shows: saving sets it to 1
        // and gives keyword 1 the score 1000.
        sql("UPDATE prj1.profils SET vjxactif = true, ponderationmcauto = 0 WHERE id = 1");
        editer(ServicesModule::MOTS_CLES, [this] {
            for (auto *texte : popup->findChildren<LibelleLien *>())
                if (texte->text().contains("automatique"))
                    emit texte->clic();
            validerMotsCles();
        });
        QCOMPARE(lire("SELECT ponderationmcauto FROM prj1.profils WHERE id = 1"), "1");
        QCOMPARE(lire("SELECT score FROM prj1.mc WHERE id = 1"), "1000");
    }

    void texteExpert_data()
    {
        QTest::addColumn<QString>("texte");
        QTest::addColumn<QString>("erreur");
        // Only the last separator splits a line: a;b;5 is keyword a;b with weight 5. Zero is a
        // valid weight.
        QTest::newRow("a keyword with the separator") << "a;b;5\nc;0"
                                                      << "";
        // The message quotes the faulty line as HTML, so its angle brackets must come out escaped.
        QTest::newRow("no separator") << "<c>"
                                      << "&lt;c&gt;";
        QTest::newRow("another case") << "a;b;5\nC;0"
                                      << "pas identique";
        QTest::newRow("decimals") << "c;1.5"
                                  << "Le score 1.5 ";
        // 4294967297 is 2^32 + 1 and would wrap to 1 in 32 bits, a plausible but wrong weight.
        QTest::newRow("beyond 32 bits") << "c;4294967297"
                                        << "maximal";
        QTest::newRow("beyond 64 bits") << "c;99999999999999999999999"
                                        << "maximal";
    }
    void texteExpert()
    {
        QFETCH(QString, texte);
        QFETCH(QString, erreur);
        PoidsMotsCles donnees;
        donnees.motsCles = {{1, "a;b"}, {2, "c"}};
        donnees.idParTexte = {{"a;b", 1}, {"c", 2}};
        const PoidsMotsCles::Liste liste = donnees.lireListe(texte);
        QVERIFY2(liste.erreur.contains(erreur), qPrintable(liste.erreur));
        // One bad line empties the whole result, so a partly read list cannot be applied.
        QCOMPARE(liste.poids, erreur.isEmpty() ? (PoidsMotsCles::ParId{{1, 5}, {2, 0}}) : PoidsMotsCles::ParId());
    }
};

QTEST_MAIN(TpopUPonderation2Test)
#include "TpopUPonderation2Test.moc"
