#include "modules/backlinks/TFrameNOTO.h"
#include "modules/competitors/TframeLEAD.h"
#include "modules/indexwatch/TFramePres.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/siteaudit/TframeAnalyse.h"
#include "resources/texts/screens/TextesVues.h"
#include "tests/modules/BancEcran.h"

#include <QLabel>

// While an analysis runs, the user reads an older report, in any view, and chooses the newest one.
class ReleveEnCoursTest : public QObject
{
    Q_OBJECT

    template<class Ecran>
    void choisirLeDernier(Genre genre)
    {
        BancEcran<Ecran> banc(genre);
        Ecran &ecran = banc.ecran;
        const IdsRapport dernier = ecran.ids();
        const auto dit = [&banc] {
            return std::ranges::any_of(banc.template visibles<QLabel>(),
                                       [](const QLabel *l) { return l->text() == TextesVues::recuperation(); });
        };
        for (VueModule *vue : ecran.vues())
            for (int partie = 0; partie < vue->parties().size(); ++partie) {
                banc.charger(banc.analyse.rapports.first());
                QVERIFY(ecran.afficherVue(int(ecran.vues().indexOf(vue)) + 1));
                vue->choisirPartie(partie);
                banc.attendre();
                QSignalSpy fin(&ecran, &EcranModule::charge);
                ecran.charger(dernier, false);
                QTRY_COMPARE_WITH_TIMEOUT(fin.size(), 1, 30'000);
                QCOMPARE(fin.first().first().toString(), QString());
                // Positions are listed as they come.
                QVERIFY(ecran.onglets(false).isEmpty() ? dit() : ecran.vueMontree()->partie()->prete());
            }
    }

private slots:
    void positions() { choisirLeDernier<TFrameTABPosit>(Genre::POS); }
    void leaders() { choisirLeDernier<TframeLEAD>(Genre::LEAD); }
    void indexation() { choisirLeDernier<TFramePres>(Genre::PRES); }
    void liens() { choisirLeDernier<TFrameNOTO>(Genre::NOT); }
    void audit() { choisirLeDernier<TframeAnalyse>(Genre::ANS); }
};

QTEST_MAIN(ReleveEnCoursTest)
#include "ReleveEnCoursTest.moc"
