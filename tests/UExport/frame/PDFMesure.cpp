#include "UExport/frame/EcrivainPDF.h"
#include "UExport/models/TGestionCSS.h"
#include "tests/support/BaseDeTest.h"

#include <QBuffer>
#include <QPdfWriter>
#include <QtTest>

// A hundred pages of tables, from their description to the file's bytes, against QPdfWriter drawing the same texts and
// boxes at places that it is told.
class PDFMesure : public QObject
{
    Q_OBJECT
    static void dessiner(const QList<PagePDF> &pages)
    {
        QBuffer octets;
        octets.open(QIODevice::WriteOnly);
        QPdfWriter document(&octets);
        document.setResolution(254);
        QPainter peintre(&document);
        PolicePDF police;
        for (const PagePDF &page : pages) {
            for (const BandePDF &bande : page) {
                for (const CellulePDF &cellule : bande.cellules) {
                    peintre.setPen(cellule.cadre);
                    peintre.setBrush(cellule.fond);
                    peintre.drawRect(cellule.x, bande.y, cellule.largeur, bande.hauteur());
                    for (const LigneDeTexte &ligne : cellule.lignes) {
                        for (const TronconPDF &troncon : ligne.paragraphe->troncons) {
                            if (std::exchange(police, troncon.police) != troncon.police)
                                peintre.setFont(police.fonte());
                            peintre.setPen(troncon.couleur);
                            peintre.drawText(QPointF(cellule.x, bande.y + ligne.base), troncon.texte);
                        }
                    }
                }
            }
            document.newPage();
        }
    }

private slots:
    void centPages()
    {
        BaseDeTest base;
        const QString css = TGestionCSS::getCSS(base, 1);
        Tableau liste{.classe = "tListPos"};
        for (const char *titre : {"Position", "Précédente", "Variation", "Site", "Moteur", "Mot Clé", "Recherches"})
            liste.colonnes.append({.titre = titre});
        for (int i = 0; i < 1900; ++i)
            liste.ajouter({CelluleBloc(Fragment::rang(i % 97)).avecClasses(ClasseRang(i % 97)), Fragment::rang(i % 89),
                           Fragment::evoRang(i % 97, i % 89), QString("www.site%1.fr").arg(i % 5),
                           QString("Moteur %1").arg(i % 10), QString("mot clé %1").arg(i % 500),
                           Fragment::entier(i * 7)});
        const Description bloc = Description().titre("Liste").tableau(liste);

        qint64 notre = LLONG_MAX, temoin = LLONG_MAX;
        for (int tour = 0; tour < 5; ++tour) {
            QElapsedTimer temps;
            temps.start();
            TpdfObjet pdf{TparseurCSS(css)};
            EcrivainPDF ecrivain(pdf);
            ecrivain.donnees(0, bloc);
            ecrivain.donnees(1, bloc);
            fichierPDF(pdf.Terminer(), {});
            notre = std::min(notre, temps.restart());
            dessiner(pdf.Terminer());
            temoin = std::min(temoin, temps.elapsed());
            QVERIFY(pdf.Terminer().size() >= 100);
        }
        qInfo("%lld ms against %lld ms", notre, temoin);
        QVERIFY(notre <= 1.5 * temoin);
    }
};

QTEST_MAIN(PDFMesure)
#include "PDFMesure.moc"
