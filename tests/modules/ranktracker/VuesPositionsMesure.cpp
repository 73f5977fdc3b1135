#include "modules/ranktracker/TFrameTABPosit.h"

#include "controls/TZeltoButton.h"
#include "displaykit/LibelleLien.h"
#include "moduleshell/weightings/ListePoids.h"
#include "moduleshell/weightings/TframePonderationMC2.h"
#include "projects/example/ProjetExemple.h"
#include "tests/results/positions/mesures.h"

class VuesPositionsMesure : public QObject
{
    Q_OBJECT

    static void attendre(const TFrameTABPosit &ecran)
    {
        while (ecran.occupe())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    static void cliquer(const QWidget &editeur, const QString &libelle)
    {
        for (auto *bouton : editeur.findChildren<TZeltoButton *>())
            if (bouton->Caption() == libelle)
                bouton->click();
        for (auto *lien : editeur.findChildren<LibelleLien *>())
            if (lien->text() == libelle)
                emit lien->clic();
    }
    // Of giving all keywords a weight, and of the expert text there and back.
    static std::pair<double, double> dureesEditeur(int nombre)
    {
        PoidsMotsCles donnees;
        for (int id = 1; id <= nombre; ++id) {
            donnees.motsCles.append({id, QString("mot-clé %1").arg(id)});
            donnees.poids[id] = id % 97;
            donnees.idParTexte[donnees.motsCles.last().mc] = id;
        }
        TframePonderationMC2 editeur(donnees);
        editeur.resize(620, 540);
        editeur.show();
        const double appliquer = calcul([&] {
            editeur.findChild<ListePoids *>()->cocher([](int, bool) { return true; });
            cliquer(editeur, "Appliquer les pondérations");
        });
        return {appliquer, calcul([&] {
                    cliquer(editeur, "Mode expert");
                    cliquer(editeur, "Enregistrer");
                })};
    }

private slots:
    // From the tab to the filled table, with the reading of the positions: at most three times what psql needs for
    // that.
    void tableaux()
    {
        const auto base = std::make_shared<BaseDeTest>();
        semerProjet(*base, "Grand", {500, 10, 5, 24, false});
        ServicesModule services(base);
        TFrameTABPosit ecran(services);
        ecran.resize(1000, 600);
        ecran.show();
        for (int onglet : {3, 7}) {
            double meilleure = 1e9;
            for (int essai = 0; essai < 5; ++essai) {
                ecran.charger({1, 1, 24}, true);
                attendre(ecran);
                QElapsedTimer chrono;
                chrono.start();
                ecran.afficherVue(onglet);
                attendre(ecran);
                meilleure = std::min(meilleure, chrono.nsecsElapsed() / 1e6);
                ecran.afficherVue(1);
            }
            const double etalon = duree(psql(*base, "SELECT * FROM prj1.res_pos WHERE idrapport = 24"));
            qInfo("view %d: %.0f ms against %.0f ms", onglet, meilleure, etalon);
            QVERIFY(meilleure <= 3 * etalon);
        }
    }

    void editeur()
    {
        // Fewer would fit into the processor's cache, and be out of proportion.
        const auto peu = dureesEditeur(2000), beaucoup = dureesEditeur(20000);
        qInfo("apply: %.1f ms against %.1f ms; expert text: %.1f ms against %.1f ms", beaucoup.first, peu.first,
              beaucoup.second, peu.second);
        QVERIFY(beaucoup.first <= 25 * peu.first && beaucoup.second <= 25 * peu.second); // not a hundred times
    }
};

QTEST_MAIN(VuesPositionsMesure)
#include "VuesPositionsMesure.moc"
