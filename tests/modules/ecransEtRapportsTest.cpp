#include "UExport/exporteurs.h"
#include "UExport/models/TUnModelExportation.h"
#include "controls/TextesAffichage.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/tables/ValeursTableau.h"
#include "modules/backlinks/TFrameNOTO.h"
#include "modules/competitors/TframeLEAD.h"
#include "modules/indexwatch/TFramePres.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/siteaudit/TframeAnalyse.h"
#include "runtime/text/AdressesWeb.h"
#include "tests/UExport/outils.h"
#include "tests/modules/BancEcran.h"

#include <QTextDocumentFragment>

namespace {
// A part of the screen, and the block of a report that shows the same. Tabs count from 1.
struct Paire
{
    int onglet, partie;
    int donnee;
    const char *options = "";
    int colonnesCSV = 0; // that the screen shows too
};

// A figure is the same however it is written: "1 310" and "1310", "7ème" and "7", "(=)" and "0", "5/10" and "5".
QString simplifier(const QString &texte)
{
    static const QRegularExpression autour(R"([\s()])"), figure(R"(^([-+]?[\d.]+)(er|[éè]me|%|‰|/10)?$)");
    const QString compact = QString(texte).remove(autour);
    if (const auto trouvee = figure.match(compact); trouvee.hasMatch())
        return QString::number(trouvee.captured(1).toDouble(), 'g', 12);
    return compact == "="                                       ? "0"
           : compact.compare("nouv.", Qt::CaseInsensitive) == 0 ? "Nouv."
           : texte.startsWith("(Ex ")                           ? "Disp."
                                                                : URLSansProtocole(compact);
}

bool estFigure(const QString &simplifie)
{
    bool nombre = false;
    simplifie.toDouble(&nombre);
    return nombre;
}

// What stands in a cell: its value, then its change or share in brackets.
void ajouter(QStringList &ligne, const QString &valeur, const QString &second)
{
    for (const QString &morceau : {simplifier(valeur), simplifier(second)})
        if (!morceau.isEmpty())
            ligne << morceau;
}

QStringList ligneDEcran(const Grille &grille, int ligne)
{
    QStringList morceaux;
    for (int colonne : grille.colonnesAffichees()) {
        const Cellule c = grille.cellule(colonne, ligne);
        const auto decoder = [&c](const QString &texte, bool variation) {
            if (c.genre == CellulePageRank)
                return TexteNoteSur10(texte);
            const int code = aDesCodes(c) ? texte.toInt() : 0;
            return std::abs(code) <= dernierePosition ? texte : variation ? GetTexteVariation(code).texte : "-";
        };
        ajouter(morceaux, decoder(c.texte, c.genre == CelluleVariation), decoder(c.second, true));
    }
    return morceaux;
}

QList<QStringList> lignesDePage(const QString &html)
{
    static const QRegularExpression cellule("<t[dh][^>]*>(.*?)</t[dh]>",
                                            QRegularExpression::DotMatchesEverythingOption);
    static const QRegularExpression second(R"(^(.*?)(\([^()]*\))?$)");
    QList<QStringList> lignes;
    for (const QString &ligne : html.mid(html.indexOf("<body")).split("<tr").mid(1)) {
        QStringList morceaux;
        for (const auto &trouvee : cellule.globalMatch(ligne)) {
            const QString texte = QTextDocumentFragment::fromHtml(trouvee.captured(1)).toPlainText().simplified();
            const auto parties = second.match(texte);
            ajouter(morceaux, parties.captured(1), parties.captured(2));
        }
        if (std::ranges::any_of(morceaux, estFigure))
            lignes << morceaux;
    }
    return lignes;
}

QStringList valeurs(const TSerie &serie)
{
    QStringList valeurs;
    for (const TPointGraphique &point : serie.points)
        valeurs << (point.utilisable() ? QString::number(point.y) : "-");
    return valeurs;
}

// The curves, bars and slices of a block.
struct LecteurGraphiques : Ecrivain
{
    void titre(int, const QString &) override {}
    void paragraphe(const QString &) override {}
    void citation(const QString &) override {}
    void logo(int, const TValeurUnBloc &) override {}
    void donnees(int, const Description &description) override
    {
        for (const Description::Element &element : description.elements())
            if (const auto *graphique = std::get_if<Description::Graphique>(&element))
                for (const TSerie &serie : graphique->graphique.series)
                    series << valeurs(serie);
    }
    QList<QStringList> series;
};

// Whether all of them stand in that row, in their order.
bool contient(const QStringList &ligne, const QStringList &morceaux)
{
    auto reste = ligne.begin();
    return std::ranges::all_of(morceaux, [&](const QString &morceau) {
        reste = std::find(reste, ligne.end(), morceau);
        return reste != ligne.end() && (++reste, true);
    });
}
} // namespace

// What a client gets is what the consultant has read: figures that a screen and a report both show are the same.
class ecransEtRapportsTest : public QObject
{
    Q_OBJECT

    QTemporaryDir dossier;

    template<class Ecran>
    void comparer(BancEcran<Ecran> &banc, Genre genre, const QList<Paire> &paires)
    {
        std::unique_ptr<TExportGenerique> exportation = exporteur(genre)->creer();
        exportation->Charger(*banc.base, banc.ecran.ids());
        const TGestionExportation catalogue;
        QStringList ecarts;
        for (const Paire &paire : paires) {
            QVERIFY(banc.ecran.afficherVue(paire.onglet));
            banc.ecran.vueMontree()->choisirPartie(paire.partie);
            banc.attendre();
            const TValeurUnBloc bloc{tb_exportData, QString("t=%1\n%2").arg(paire.donnee).arg(paire.options)};
            const bool tableau = catalogue.Exportation(paire.donnee)->forme == TUneExportation::Tableau;
            for (const QString &ecart : tableau ? comparerTable(banc, *exportation, bloc, paire.colonnesCSV)
                                                : comparerGraphique(banc, *exportation, bloc))
                ecarts << QString("%1.%2, block %3, ").arg(paire.onglet).arg(paire.partie).arg(paire.donnee) + ecart;
        }
        QVERIFY2(ecarts.isEmpty(), qPrintable(ecarts.join('\n')));
    }

    // Every row of the block stands on the screen, and its figures in the PDF.
    template<class Ecran>
    QStringList comparerTable(BancEcran<Ecran> &banc, TExportGenerique &exportation, const TValeurUnBloc &bloc,
                              int colonnesCSV)
    {
        QList<QStringList> ecran, pdf;
        QSet<QString> mots;
        for (const Grille *grille : banc.template visibles<Grille>())
            for (int ligne : grille->lignesAffichees()) {
                ecran << ligneDEcran(*grille, ligne);
                mots.unite({ecran.last().begin(), ecran.last().end()});
            }

        TUnModelExportation modele{.idProjet = 1};
        modele.Enregistrer(*banc.base);
        TValeurModelExportation{1, modele.idModele, {bloc}}.Enregistrer(*banc.base);
        const auto exporter = [&](bool enPDF) {
            return exportation.ExporterModele(*banc.base, {1, modele.idModele, 1, dossier.path(), "r", enPDF});
        };
        static const QRegularExpression entreCellules(R"(\s{2,}|\s(?=\())");
        for (const QString &ligne : sortieDe("pdftotext", {"-layout", exporter(true), "-"}).split('\n')) {
            pdf.emplaceBack();
            for (const QString &morceau : ligne.split(entreCellules))
                ajouter(pdf.last(), morceau, {});
        }

        QStringList ecarts;
        const auto chercher = [&ecarts](const QString &ou, const QList<QStringList> &lignes, const QStringList &ligne) {
            if (std::ranges::none_of(lignes, [&](const QStringList &une) { return contient(une, ligne); }))
                ecarts << ou + ligne.join(" | ");
        };
        // A name may be that of another column, or of the whole table.
        const auto horsEcran = [&](const QString &morceau) { return !estFigure(morceau) && !mots.contains(morceau); };
        const QList<QStringList> page = lignesDePage(lireFichier(exporter(false)));
        if (page.isEmpty())
            ecarts << "nothing in the HTML";
        for (QStringList ligne : page) {
            ligne.removeIf(horsEcran);
            chercher("HTML but not screen: ", ecran, ligne);
            ligne.removeIf(std::not_fn(estFigure)); // names go over several lines
            chercher("HTML but not PDF: ", pdf, ligne);
        }
        if (colonnesCSV == 0)
            return ecarts;
        exportation.ExporterCSV(*banc.base, dossier.filePath("r.csv"));
        for (const QString &texte : QString(lireFichier(dossier.filePath("r.csv"))).split('\n').mid(1)) {
            QStringList ligne;
            for (const QString &morceau : texte.split(';').mid(0, colonnesCSV))
                ajouter(ligne, QString(morceau).remove('"'), {});
            ligne.removeIf(horsEcran);
            if (ligne.value(0) != "0") // not ranked: the screen has a word for it
                chercher("CSV but not screen: ", ecran, ligne);
        }
        return ecarts;
    }

    // Every curve of the screen stands in the block, which has no pages to turn and no keyword that was never ranked.
    template<class Ecran>
    QStringList comparerGraphique(BancEcran<Ecran> &banc, TExportGenerique &exportation, const TValeurUnBloc &bloc)
    {
        LecteurGraphiques rapport;
        exportation.ecrireBlocs(*banc.base, {bloc}, false, rapport);
        QStringList ecarts;
        for (const TGraphiqueEcran *graphique : banc.template visibles<TGraphiqueEcran>())
            for (const TSerie &serie : graphique->graphique().series)
                if (!serie.tirets && !rapport.series.contains(valeurs(serie)))
                    ecarts << "chart: " + serie.titre + ' ' + valeurs(serie).join(' ');
        return ecarts;
    }

    // Twelve weekly reports, the last one with a failed request, and other visits each week.
    void preparer(BancEcran<TFrameTABPosit> &banc)
    {
        banc.sql("UPDATE prj1.rapports SET date = (SELECT max(date) FROM prj1.rapports WHERE idprofil = 1) - "
                 "interval '7 days' * (12 - id) WHERE idprofil = 1");
        for (const char *table : {"valormc", "valurl", "valvisite"})
            banc.sql(QString("UPDATE prj1.analytics_%1 SET nbvisits = nbvisits * (10 + idrecupana % 5) / 10, "
                             "nbtransactionrevenue = nbtransactionrevenue + 0.37 * (idrecupana % 4), "
                             "nbgoalcompletionsall = nbgoalcompletionsall + idrecupana % 2")
                         .arg(table));
        banc.charger(12);
    }

private slots:
    void positions()
    {
        BancEcran<TFrameTABPosit> banc(Genre::POS, {.rapports = 12});
        preparer(banc);
        comparer(banc, Genre::POS,
                 {{1, 0, Donnee::ListePositions},
                  {1, 1, Donnee::EvolutionPositions, "b=5"},
                  {2, 0, Donnee::Scores},
                  {2, 0, Donnee::EvolutionScores},
                  {3, 0, Donnee::MeilleuresPositions},
                  {4, 0, Donnee::NombresDePositions, "a=0"},
                  {4, 1, Donnee::EvolutionNombres, "b=5\nc=1"},
                  {5, 0, Donnee::Presence},
                  {6, 0, Donnee::PerformanceSites},
                  {6, 0, Donnee::EvolutionPerformance},
                  {6, 1, Donnee::PerformanceMotsCles},
                  {6, 2, Donnee::PerformancePages},
                  {7, 0, Donnee::AnalyseDetaillee, "a=1\nb=0", 6}});
    }
    // Without search volumes the list shows what Analytics knows; the report before has no failed request.
    void positionsEtVisites()
    {
        BancEcran<TFrameTABPosit> banc(Genre::POS, {.rapports = 12});
        preparer(banc);
        banc.sql("UPDATE prj1.rapport_mc SET nbrzone = -3");
        banc.charger(11);
        comparer(banc, Genre::POS,
                 {{1, 0, Donnee::ListePositions}, {2, 0, Donnee::Scores}, {6, 0, Donnee::PerformanceSites}});
    }
    void leaders()
    {
        BancEcran<TframeLEAD> banc(Genre::LEAD);
        comparer(banc, Genre::LEAD, {{1, 0, Donnee::TableauLeaders}});
    }
    void indexation()
    {
        BancEcran<TFramePres> banc(Genre::PRES);
        comparer(banc, Genre::PRES, {{1, 0, Donnee::PagesIndexees}, {1, 0, Donnee::EvolutionIndexation}});
    }
    void liens()
    {
        BancEcran<TFrameNOTO> banc(Genre::NOT);
        comparer(banc, Genre::NOT,
                 {{1, 0, Donnee::EvolutionLiens},
                  {2, 0, Donnee::SourcesLiens},
                  {3, 0, Donnee::SyntheseLiens},
                  {3, 0, Donnee::NombreLiens}});
    }
    void audit()
    {
        BancEcran<TframeAnalyse> banc(Genre::ANS);
        comparer(banc, Genre::ANS,
                 {{1, 0, Donnee::GraphRepertoires},
                  {1, 1, Donnee::TableauDistance},
                  {1, 1, Donnee::GraphDistance},
                  {1, 2, Donnee::GraphGroupes},
                  {1, 3, Donnee::PageRanks},
                  {2, 0, Donnee::SyntheseFacteurs},
                  {2, 2, Donnee::BalisesDupliquees, "b=0\nc=0"},
                  {2, 3, Donnee::LiensCasses, "b=0"},
                  {3, 1, Donnee::Popularite},
                  {3, 2, Donnee::Ancres},
                  {3, 3, Donnee::Nofollow},
                  {4, 0, Donnee::MotsCles}});
    }
};

QTEST_MAIN(ecransEtRapportsTest)
#include "ecransEtRapportsTest.moc"
