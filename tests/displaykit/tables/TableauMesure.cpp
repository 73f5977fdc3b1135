#include "displaykit/tables/TableauResultats.h"

#include <QElapsedTimer>
#include <QHeaderView>
#include <QTableWidget>
#include <QTest>

namespace {

QString valeur(int ligne, int colonne)
{
    switch (colonne) {
    case 3:
        return QStringLiteral("www.site%1.fr").arg(ligne % 5);
    case 4:
        return QStringLiteral("Moteur %1").arg(ligne / 5 % 10);
    case 5:
        return QStringLiteral("mot cl\u00e9 num\u00e9ro %1").arg(ligne / 50);
    default:
        return QString::number((ligne * 7919 + colonne * 31) % 101);
    }
}

} // namespace

class TableauMesure : public QObject
{
    Q_OBJECT

private slots:
    // The widths for all rows, the order and the texts: quicker than the toolkit's own table.
    void vitesse()
    {
        constexpr int lignes = 25000, colonnes = 12;
        std::vector<QStringList> textes;
        for (int l = 0; l < lignes; ++l) {
            QStringList ligne;
            for (int c = 0; c < colonnes; ++c)
                ligne << valeur(l, c);
            textes.push_back(ligne);
        }
        QElapsedTimer montre;
        montre.start();
        TableauResultats tableau(nullptr, TableauPremiereFixe, true);
        const std::unique_ptr<Grille> grille(tableau.grille);
        static constexpr int genres[colonnes] = {3, 4, 6, 1, 1, 1, 3, 5, 5, 5, 2, 2};
        QList<ColonneTableau> liste;
        for (int c = 0; c < colonnes; ++c)
            liste.append({.cellule = [&, c](int l) { return CustomCellDraw(textes[size_t(l)][c], genres[c]); }});
        liste[5].ordre = Qt::AscendingOrder;
        tableau.remplir(liste, lignes);
        grille->lignesAffichees();
        const qint64 notre = montre.restart();

        QTableWidget table(lignes, colonnes);
        for (int l = 0; l < lignes; ++l)
            for (int c = 0; c < colonnes; ++c)
                table.setItem(l, c, new QTableWidgetItem(textes[size_t(l)][c]));
        table.sortItems(5);
        table.horizontalHeader()->setResizeContentsPrecision(-1);
        table.resizeColumnsToContents();
        const qint64 reference = montre.elapsed();
        qInfo("table %lld ms, QTableWidget %lld ms", notre, reference);
        QVERIFY(notre < reference);
    }
};

QTEST_MAIN(TableauMesure)
#include "TableauMesure.moc"
