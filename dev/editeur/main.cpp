// The editor of a project's report model in a window of its own, on the suite's database. Its real data are the newest
// report of the project's first analysis of the model's kind.
//
//     editeur PROJET MODELE            ends with 0 when the editor closes
//     editeur PROJET MODELE --bloc N   also opens the popup of the block whose stored order is N
//     editeur PROJET MODELE --style    or the editor of the style sheet

#include "UExport/exporteurs.h"
#include "UExport/models/TgestionModelExportation.h"
#include "controls/TApplicationKorvel.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "platform/Reglages.h"
#include "platform/Textes.h"
#include "projects/ProjetsProfils.h"
#include "projects/TInfoProfil.h"
#include "querystores/ouvrirBase.h"
#include "reporting/editor/TEdRDoc.h"
#include "reporting/editor/TFrameEditeurRapport.h"
#include "reporting/editor/TpopupEditeurModel.h"

#include <QCommandLineParser>
#include <QTextStream>

static TUnModelExportation chercherModele(SourceRequetes &base, int projet, int idModele)
{
    for (const Genre genre : {Genre::POS, Genre::NOT, Genre::LEAD, Genre::ANS, Genre::PRES})
        if (exporteur(genre))
            for (const TUnModelExportation &modele : TgestionModelExportation(base, projet, genre).modelesProjet)
                if (modele.idModele == idModele)
                    return modele;
    throw Erreur("this project has no such model");
}

static IdsRapport dernierRapport(SourceRequetes &base, int projet, Genre genre)
{
    for (const TProjetProfil &profil : ProjetsProfils_Charger(base, projet))
        if (profil.genre == genre)
            return {projet, profil.id, TInfoProfil(base, {projet, profil.id}).rapports.value(0).id};
    return {projet};
}

static void montrer(const QCommandLineParser &commande)
{
    choisirLangue(Reglages::utilisateur().lire("lng", "fr-FR"));
    const std::shared_ptr<SourceRequetes> base = ouvrirBase();
    const int projet = commande.positionalArguments()[0].toInt();
    const ModeleEdite lu =
        ModeleEdite::lire(*base, chercherModele(*base, projet, commande.positionalArguments()[1].toInt()));

    QWidget fenetre;
    fenetre.resize(1200, 800);
    fenetre.show();
    auto *editeur =
        new TpopupEditeurModel({base, lu.modele.genre, dernierRapport(*base, projet, lu.modele.genre)}, lu, &fenetre);
    editeur->OnApresFermeture = [] { QCoreApplication::exit(); };
    editeur->Afficher(&fenetre);
    if (commande.isSet("bloc")) {
        const auto &blocs = lu.valeurs.blocs;
        const auto bloc = std::ranges::find(blocs, commande.value("bloc").toInt(), &TValeurUnBloc::ordre);
        if (bloc == blocs.end())
            throw Erreur("this model has no such block");
        QTimer::singleShot(0, editeur, [cadre = editeur->FrameEditeurRapport1, place = bloc - blocs.begin()] {
            cadre->ouvrirPopup(cadre->document->blocs()[place]);
        });
    } else if (commande.isSet("style")) {
        editeur->editerStyle(lu.modele.idCss, false);
    }
    QCoreApplication::exec();
    TthreadCalculDeporter::terminer();
    delete editeur;
}

int main(int argc, char **argv)
{
    // The toolkit would take --style for an option of its own.
    const QStringList arguments(argv, argv + argc);
    argc = 1;
    TApplicationKorvel application(argc, argv);
    QCommandLineParser commande;
    commande.addHelpOption();
    commande.addPositionalArgument("PROJET", "The project's id.");
    commande.addPositionalArgument("MODELE", "The model's id.");
    commande.addOption({"bloc", "Opens the popup of the block whose stored order is <N>.", "N"});
    commande.addOption({"style", "Opens the editor of the style sheet."});
    commande.process(arguments);
    if (commande.positionalArguments().size() != 2)
        commande.showHelp(1);
    try {
        montrer(commande);
        return 0;
    } catch (const Erreur &erreur) {
        QTextStream(stderr) << "editeur: " << erreur.texte() << '\n';
        return 1;
    }
}
