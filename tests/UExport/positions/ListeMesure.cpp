#include "UExport/exporteurs.h"
#include "projects/example/ProjetExemple.h"
#include "tests/results/positions/mesures.h"

// The list of all sites of a large project, from the report's id to the page on disk.
class ListeMesure : public QObject
{
    Q_OBJECT
private slots:
    void html()
    {
        BaseDeTest base;
        semerProjet(base, "Grand", {500, 10, 5, 24, false});
        const QTemporaryDir dossier;
        const auto exporter = [&] {
            const std::unique_ptr<TExportGenerique> exportation = exporteur(Genre::POS)->creer();
            exportation->Charger(base, {1, 1, 24});
            exportation->ExporterBloc(base, {tb_exportTab, "t=0\na=1"}, {}, dossier.path(), "liste");
        };
        exporter(); // the pair of reports is prepared once
        comparer(exporter, psql(base, "SELECT * FROM prj1.cache_meilpos"));
    }
};

QTEST_MAIN(ListeMesure)
#include "ListeMesure.moc"
