#include "UExport/models/Donnee.h"
#include "UExport/models/TGestionExportation.h"

#include <QtTest>

class CatalogueTest : public QObject
{
    Q_OBJECT
    const TGestionExportation catalogue;

private slots:
    void contenu()
    {
        QList<int> ids;
        for (const TExportationModule &module : catalogue.modules) {
            for (const TUneExportation &donnee : module.exportations) {
                QVERIFY(!donnee.Nom().isEmpty());
                ids << donnee.id;
            }
        }
        std::ranges::sort(ids);
        QCOMPARE(ids.size(), int(Donnee::Nombre));
        for (int i = 0; i < ids.size(); ++i)
            QCOMPARE(ids[i], i); // none twice, and none without its row
        QVERIFY(!catalogue.Exportation(ids.size()) && !catalogue.Exportation(-1));
        QCOMPARE(catalogue.Exportation(51)->Nom(), "Mots clés");
        QCOMPARE(catalogue.Module(2)->exportations.first().id, 13);
        QCOMPARE(catalogue.Module(1)->exportations.size(), 19);
    }

    void typeDeDonnee()
    {
        const std::pair<const char *, int> cas[] = {{"T=3", 3},           {"a=1\rt=4\nt=5", 4}, {"t=-3\r\n", -3},
                                                    {"t=x", -1},          {"tt=1", -1},         {"t=+1", -1},
                                                    {"t=99999999999", -1}};
        for (const auto &[valeur, type] : cas)
            QCOMPARE((TValeurUnBloc{tb_exportTab, valeur}.TypeDonnee()), type);
    }

    void filtres()
    {
        const std::tuple<int, const char *, QList<int>> cas[] = {
            {1, "", {-1, 5, -1, -1, -1, -1}},    {7, "a=1", {1, -1, 0, -1, -1, 1}},
            {7, "", {0, 0, -1, -1, -1, 1}},      {7, "b=2", {0, 2, -1, -1, 0, 1}},
            {12, "", {0, 1, 0, -1, -1, -1}},     {12, "C=1", {0, 1, 1, 0, -1, -1}},
            {12, "c=01", {0, 1, 1, -1, -1, -1}}, {12, "a=x\rd=5", {-1, 1, 0, 5, -1, -1}},
            {5, "", {1, 0, -1, -1, -1, -1}},     {46, "b=0", {1, 0, -1, -1, -1, -1}}};
        for (const auto &[id, options, attendues] : cas) {
            QList<int> valeurs;
            for (char lettre = 'a'; lettre <= 'f'; ++lettre)
                valeurs << catalogue.Exportation(id)->ValeurFiltre({tb_exportTab, options}, lettre);
            QCOMPARE(valeurs, attendues);
        }
    }
};

QTEST_GUILESS_MAIN(CatalogueTest)
#include "CatalogueTest.moc"
