/*
 * Gives each analysis of a project a sample report model: a drawn logo, headings, rich text, a
 * comment and one block for each data set that the catalogue holds for that kind of analysis.
 * semerModeles does everything in one transaction. For each analysis it finds a free name and
 * saves the model, then has remplirModele fill its blocks, saves those, and runs the query that
 * ties the model to the analysis.
 */
#include "dev/semer/modeleComplet.h"

#include "UExport/models/TGestionExportation.h"
#include "UExport/models/TexteRiche.h"
#include "UExport/models/TgestionModelExportation.h"
#include "projects/ProjetsProfils.h"
#include "querystores/SQL_exportation.h"

#include <QBuffer>
#include <QPainter>

namespace {
// A bicycle, more or less.
QByteArray logo()
{
    QImage image(180, 100, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter peintre(&image);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(QPen(QColor(0x1D385B), 5));
    for (int x : {38, 142})
        peintre.drawEllipse(QPoint(x, 62), 32, 32);
    peintre.setPen(QPen(QColor(0x228FC6), 5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    // One continuous line: it passes (85, 62) and (68, 20) twice to close the frame without a
    // second call.
    peintre.drawPolyline(
        QPolygon({{142, 62}, {120, 8}, {125, 20}, {85, 62}, {38, 62}, {68, 20}, {85, 62}, {68, 20}, {125, 20}}));
    // Ends the painting before the image is read for the PNG.
    peintre.end();
    QBuffer png;
    image.save(&png, "PNG");
    return png.data();
}

QString introduction()
{
    return ecrireRtf({
        {{{"Ce rapport réunit "},
          {"toutes les données", {.gras = true}},
          {" de l'analyse, "},
          {"sans exception", {.italique = true}},
          {"."}}},
        {.passages = {{"des tableaux à "}, {"trier", {.souligne = true}}}, .puce = true},
        {.passages = {{"des graphiques, "}, {"et rien d'autre", {.barre = true}}}, .puce = true},
        {{{R"(Une question ? [<]a href=["]http://www.agence.example/contact["][>]Écrivez-nous[<][/]a[>].)"}}},
    });
}

void remplirModele(TValeurModelExportation &modele, const TProjetProfil &analyse)
{
    modele.AjouterBloc(tb_img, "a=1\r\nn=logo.png\r\n").image = logo();
    modele.AjouterBloc(tb_h1, analyse.nom);
    modele.AjouterBloc(tb_p, introduction());
    modele.AjouterBloc(tb_commentaire, ecrireRtf({{{{"Les chiffres sont ceux du dernier relevé."}}}}));
    modele.AjouterBloc(tb_h2, "Résultats");
    modele.AjouterBloc(tb_h3, "Tableaux et graphiques");
    modele.AjouterBloc(tb_h4, "Dans l'ordre du catalogue");
    const TGestionExportation catalogue;
    // Tables get tb_exportTab and every other form tb_exportGraph. The block refers to its data by
    // id alone: id 12 gives the line t=12.
    for (const TUneExportation &donnee : catalogue.Module(indiceModele(analyse.genre))->exportations)
        modele.AjouterBloc(donnee.forme == TUneExportation::Tableau ? tb_exportTab : tb_exportGraph,
                           QString("t=%1\r\n").arg(donnee.id));
}
} // namespace

void semerModeles(SourceRequetes &base, int idProjet)
{
    Transaction t(base);
    if (!t.Open(SQL_exportation::projet_existe, Valeurs().entier("IDP", idProjet)).suivante())
        throw Erreur("Ce projet n'existe pas.");
    for (const TProjetProfil &analyse : ProjetsProfils_Charger(t, idProjet)) {
        TUnModelExportation modele{.idProjet = idProjet, .genre = analyse.genre};
        const TgestionModelExportation modeles(t, idProjet, analyse.genre);
        // The empty name forces a first pass, and NomLibre is never asked about it. If "Modèle
        // complet 1" is taken and 2 is free, the loop ends with 2.
        for (int n = 1; modele.nomModele.isEmpty() || !modeles.NomLibre(t, modele.nomModele); ++n)
            modele.nomModele = QString("Modèle complet %1").arg(n);
        modele.Enregistrer(t);

        TValeurModelExportation blocs = modele.GetValeurs(t);
        remplirModele(blocs, analyse);
        blocs.Enregistrer(t);
        // Uses the id that the model has after Enregistrer, so this cannot move above it.
        t.ExecSQL(SQL_exportation::livrer_modele,
                  Valeurs().entier("IDP", idProjet).entier("IDA", analyse.id).entier("IDU", modele.idModele));
    }
    // Reached only after the last analysis; an exception halfway skips it for the earlier models
    // too.
    t.valider();
}
