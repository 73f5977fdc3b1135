#include "UExport/models/TGestionCSS.h"
#include "UExport/models/TGestionImagesCSS.h"
#include "UExport/models/TgestionModelExportation.h"
#include "platform/Textes.h"
#include "projects/example/ProjetExemple.h"
#include "tests/UExport/outils.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

class ModelesTest : public QObject
{
    Q_OBJECT
    BaseDeTest base;
    int projet = -1, autre = -1;

    TUnModelExportation creer(const QString &nom, int idProjet)
    {
        TUnModelExportation modele{.idProjet = idProjet, .genre = Genre::ANS, .nomModele = nom};
        modele.Enregistrer(base);
        return modele;
    }
    void executer(const QString &sql) { base.ExecSQL({"essai", 1, sql.arg(projet)}); }

private slots:
    void initTestCase()
    {
        const TailleExemple petit{.motsCles = 2, .moteurs = 1, .rapports = 1};
        projet = semerProjet(base, "un", petit).id;
        autre = semerProjet(base, "deux", petit).id;
    }
    void cleanup() { choisirLangue("fr-FR"); }

    void modelesCommuns()
    {
        for (const Genre genre : {Genre::POS, Genre::LEAD, Genre::NOT, Genre::PRES, Genre::ANS}) {
            const TgestionModelExportation modeles(base, projet, genre);
            QCOMPARE(modeles.modelesCommuns.size(), 2);
            QCOMPARE(modeles.modelesCommuns[0].nomModele, "Rapport synthétique");
            const TGestionExportation catalogue;
            const QList<TUneExportation> &siennes = catalogue.Module(indiceModele(genre))->exportations;
            for (const TUnModelExportation &modele : modeles.modelesCommuns) {
                const QList<TValeurUnBloc> blocs = modele.GetValeurs(base).blocs;
                QCOMPARE(blocs.first().typeBloc, tb_h1);
                for (const TValeurUnBloc &bloc : blocs) {
                    QCOMPARE(bloc.valeur.count("[*"), bloc == blocs.first() ? 2 : 0); // site and date
                    if (bloc.estTitre())
                        continue;
                    const auto donnee = std::ranges::find(siennes, bloc.TypeDonnee(), &TUneExportation::id);
                    QVERIFY(donnee != siennes.end());
                    QCOMPARE(bloc.typeBloc, donnee->forme == TUneExportation::Tableau ? tb_exportTab : tb_exportGraph);
                }
            }
        }
        choisirLangue("en-GB");
        const TgestionModelExportation modeles(base, projet, Genre::POS);
        QCOMPARE(modeles.GetModel(-1, 2), "Detailed report");
        QCOMPARE(modeles.GetModel(-1, 8), ""); // of another kind
        QCOMPARE(modeles.modelesCommuns[1].GetValeurs(base).blocs[0].valeur,
                 "Rank tracking report of [*DATE*] for [*SITE*]");
    }

    void blocs()
    {
        const TUnModelExportation modele = creer("Blocs", projet);
        TValeurModelExportation valeurs = modele.GetValeurs(base);
        valeurs.AjouterBloc(tb_h2, "l'écran 24'' [*titreSite*] \\ œ");
        valeurs.AjouterBloc(tb_img, "a=2\rc=/x/logo.jpeg").image = imageEssai("JPEG");
        valeurs.AjouterBloc(TEdRTypeBloc(22), "", 0);
        valeurs.Enregistrer(base);

        const QList<TValeurUnBloc> lus = modele.GetValeurs(base).blocs;
        QCOMPARE(lus.size(), 3);
        QCOMPARE(int(lus[0].typeBloc), 22);
        QCOMPARE(lus[1].valeur, valeurs.blocs[1].valeur);
        QCOMPARE(lus[2].ordre, 2);
        QCOMPARE(lus[2].image, valeurs.blocs[2].image);
        QCOMPARE(lus[2].lireImage().size(), QSize(20, 10));

        // A large photo is read no larger than a page could show it; a thin line stays one.
        for (const auto &[hauteur, lue] : {std::pair(20, 10), {1, 1}}) {
            const TValeurUnBloc photo{tb_img, {}, imageEssai("JPEG", {8000, hauteur})};
            QCOMPARE(photo.lireImage().size(), QSize(4000, lue));
        }

        // Texts of older versions have their apostrophes twice or once.
        executer("UPDATE prj%1.exp_modeldetail SET valeur = convert_to('l''''arbre d''or', 'UTF8') WHERE typebloc = 2");
        QCOMPARE(modele.GetValeurs(base).blocs[1].valeur, "l'arbre d'or");

        // A block that the database refuses leaves all the former ones.
        executer("ALTER TABLE prj%1.exp_modeldetail ADD CONSTRAINT essai CHECK (typebloc <> 4)");
        valeurs.blocs = {{tb_h1, "a"}, {tb_h4, "b"}};
        QVERIFY_THROWS_EXCEPTION(ErreurSQL, valeurs.Enregistrer(base));
        QCOMPARE(modele.GetValeurs(base).blocs.size(), 3);
    }

    void copie()
    {
        TgestionModelExportation modeles(base, projet, Genre::ANS);
        TUnModelExportation copie{.idProjet = autre, .nomModele = "Co\\pie 100%"};
        modeles.modelesCommuns[0].Copier(base, copie);
        QCOMPARE(copie.GetValeurs(base).blocs[0].valeur, "Rapport d'analyse de site du [*DATE*] pour [*SITE*]");
        modeles.ChargerType(base, autre);
        QCOMPARE(modeles.modelesProjetChoisi.first().nomModele, "Copie 100%");
        QVERIFY(modeles.NomLibre(base, "Copie 100%"));
        QVERIFY(!TgestionModelExportation(base, autre, Genre::POS).NomLibre(base, "Copie\\ 100%"));
    }

    void modeleSupprime()
    {
        TUnModelExportation modele = creer("Supprimé", projet);
        TValeurModelExportation valeurs = modele.GetValeurs(base);
        valeurs.AjouterBloc(tb_h1, "a");
        valeurs.Enregistrer(base);
        TgestionModelExportation modeles(base, projet, Genre::ANS);
        modeles.Supprimer(base, projet, modele.idModele);
        QCOMPARE(modeles.GetModel(projet, modele.idModele), "");

        QVERIFY_THROWS_EXCEPTION(ErreurModeleSupprime, valeurs.Enregistrer(base));
        QVERIFY_THROWS_EXCEPTION(ErreurModeleSupprime, modele.GetValeurs(base));
        QVERIFY_THROWS_EXCEPTION(ErreurModeleSupprime, modele.MarquerFavori(base));
        QVERIFY_THROWS_EXCEPTION(ErreurModeleSupprime, modeles.SetCSS(base, projet, modele.idModele, 1));
        QVERIFY_THROWS_EXCEPTION(ErreurModeleSupprime, valeurs.Charger(base, 999, 1));
        QVERIFY_THROWS_EXCEPTION(ErreurModeleSupprime, valeurs.Charger(base, -1, 999));
        QCOMPARE(
            base.nombre(
                QString("SELECT count(*) FROM prj%1.exp_modeldetail WHERE idu = %2").arg(projet).arg(modele.idModele)),
            0);
    }

    void favoris()
    {
        TUnModelExportation garde = creer("Favori", autre), perdu = creer("Perdu", projet);
        garde.MarquerFavori(base);
        perdu.MarquerFavori(base);
        executer("DELETE FROM prj%1.exp_model WHERE nom = 'Perdu';"
                 "INSERT INTO commun.exp_favori (idp, idu, nom, typemod) VALUES (999, 1, 'Sans projet', 'SITE')");
        TgestionModelExportation modeles(base, projet, Genre::ANS);
        modeles.Renommer(base, autre, garde.idModele, "Renommé");
        modeles.SetCSS(base, autre, garde.idModele, 7);
        modeles.Charger(base);
        QCOMPARE(modeles.modelesPourTous.size(), 3);
        QCOMPARE(modeles.modelesPourTous[2].nomModele, "Renommé");
        QCOMPARE(modeles.modelesPourTous[2].idCss, 7);
        QCOMPARE(base.nombre("SELECT count(*) FROM commun.exp_favori"), 1);
        garde.DemarquerFavori(base);
        QCOMPARE(base.nombre("SELECT count(*) FROM commun.exp_favori"), 0);
        modeles.ChargerTous(base);
        QCOMPARE(modeles.projets.first().nomProjet, "deux");
    }

    void feuilles()
    {
        const QString texte = R"(h1:before { content: '\2022 [*id*]' })";
        const int id = TGestionCSS::ajouter(base, "Mai\\son", "a{}");
        QVERIFY(!TGestionCSS::majCSS(base, id, texte, "b{}")); // somebody else has changed it
        QVERIFY(TGestionCSS::majCSS(base, id, texte, "a{}"));
        QVERIFY(TGestionCSS::majCSS(base, id, texte));
        QCOMPARE(TGestionCSS::getCSS(base, id), texte);
        QVERIFY(!TGestionCSS::majCSS(base, 1, texte));
        QCOMPARE(TGestionCSS::getCSS(base, 999), "");
        TGestionCSS feuilles;
        feuilles.charger(base);
        QVERIFY(!feuilles.liste[0].modifiable);
        QCOMPARE(feuilles.liste[1].nom, "Maison");

        for (const QByteArray &image : {QByteArray("avant"), imageEssai("PNG"), QByteArray()})
            TGestionImagesCSS::EnregistrerImage(base, id, "l'image", image);
        QCOMPARE(TGestionImagesCSS::ChargerImage(base, id, "l'image"), imageEssai("PNG"));
        QCOMPARE(TGestionImagesCSS::ChargerImage(base, 1, "l'image"), "");
    }

    // Any colour of text may stand on any ground of the sheet.
    void contrastesDuStandard()
    {
        const QString css = TGestionCSS::getCSS(base, 1);
        const auto luminances = [&css](const char *motif) {
            QList<double> valeurs;
            for (const QRegularExpressionMatch &trouve : QRegularExpression(motif).globalMatch(css)) {
                const QColor c(trouve.captured(1));
                const auto lineaire = [](double v) { return v <= 0.04045 ? v / 12.92 : pow((v + 0.055) / 1.055, 2.4); };
                valeurs << 0.2126 * lineaire(c.redF()) + 0.7152 * lineaire(c.greenF()) + 0.0722 * lineaire(c.blueF());
            }
            return valeurs;
        };
        QVERIFY((std::ranges::min(luminances(R"(background-color: (#\w+))")) + 0.05) /
                    (std::ranges::max(luminances(R"( color: (#\w+))")) + 0.05) >=
                4.5);
    }
};

QTEST_MAIN(ModelesTest)
#include "ModelesTest.moc"
