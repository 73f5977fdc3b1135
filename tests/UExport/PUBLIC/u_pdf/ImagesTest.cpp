#include "UExport/PUBLIC/u_pdf/TpdfObjet.h"
#include "UExport/models/TGestionImagesCSS.h"
#include "tests/UExport/outils.h"
#include "tests/support/BaseDeTest.h"
#include "tests/world/ServeurHTTP.h"

#include <QtTest>

class ImagesTest : public QObject
{
    Q_OBJECT
private slots:
    void tuiles()
    {
        const QImage rouge = QImage::fromData(imageEssai("PNG", {10, 10}));
        const std::pair<MotifPDF, QRect> cas[] = {{{rouge, MotifPDF::Partout, "5", "5"}, {0, 0, 100, 30}},
                                                  {{rouge, MotifPDF::Aucune, "center", "center"}, {45, 10, 10, 10}},
                                                  {{rouge, MotifPDF::EnLargeur, "right", "bottom"}, {0, 20, 100, 10}},
                                                  {{rouge, MotifPDF::EnHauteur, "7", "bottom"}, {7, 0, 10, 30}}};
        for (const auto &[motif, couvert] : cas) {
            const QImage toile = TuilerImage(motif, {100, 30});
            for (int y = 0; y < 30; ++y)
                for (int x = 0; x < 100; ++x)
                    QCOMPARE(toile.pixelColor(x, y) == Qt::red, couvert.contains(x, y));
        }
    }

    void telechargement()
    {
        BaseDeTest base;
        QList<QByteArray> demandes;
        ServeurHTTP serveur([&](const Demande &demande) {
            demandes << demande.chemin;
            return Reponse{.type = demande.chemin == "/page" ? "text/html" : "image/png",
                           .corps = demande.chemin == "/cassee.png" ? "rien" : imageEssai("JPEG"),
                           .delai = demande.chemin == "/muette" ? 600'000 : 0};
        });
        QVERIFY(serveur.ecouter(0));
        const QString racine = QString("http://127.0.0.1:%1/").arg(serveur.port());
        const TparseurCSS feuille(QString("h1,h2{background-image:url(%1bonne.jpeg?a)} h3{background-image:url(%1page)}"
                                          "h4{background-image:url(%1cassee.png)} td{background-image:url(/etc/x.png)}")
                                      .arg(racine));
        TGestionImagesCSS::EnregistrerImage(base, 1, racine + "bonne.jpeg?a", "illisible");

        TGestionImagesCollection images;
        const auto telecharger = [&](const QStringList &adresses, int delai) {
            const std::unique_ptr<QThread> fil(QThread::create([&] { images.Telecharger(base, 1, adresses, delai); }));
            fil->start();
            return QTest::qWaitFor([&] { return fil->isFinished(); }, 100'000);
        };
        QVERIFY(telecharger(images.Charger(base, 1, feuille.images()), 60'000));
        QCOMPARE(demandes.size(), 3);
        QCOMPARE(base.nombre("SELECT count(*) FROM commun.exp_cssimage"), 1);
        QCOMPARE(TGestionImagesCollection().Charger(base, 1, feuille.images()).size(), 3);
        QVERIFY(telecharger({racine + "muette"}, 200));
        QVERIFY(images.image(racine + "muette").isNull());

        TpdfObjet pdf(feuille, images);
        pdf.EcrireTexteSimple("avec", "h1");
        pdf.EcrireTexteSimple("sans", "h4");
        const PagePDF page = pdf.Terminer().first();
        QImage papier(TAILLE_PAGE_PDF, QImage::Format_RGB32);
        papier.fill(Qt::white);
        QPainter peintre(&papier);
        PeintrePDF().peindre(peintre, page);
        QVERIFY(papier.pixelColor(1500, page[0].y + 20).green() < 20);
        QCOMPARE(papier.pixelColor(1500, page[1].y + 20), Qt::white);
    }
};

QTEST_MAIN(ImagesTest)
#include "ImagesTest.moc"
