#include "modules/ranktracker/list/infoBullePosition.h"

#include "displaykit/TGraphiqueEcran.h"
#include "pictures/TFormG.h"
#include "platform/Textes.h"
#include "resources/texts/VariableText.h"

#include <cmath>

void montrerInfoBullePosition(TGraphiqueEcran &graphique, int serie, int point, int profondeur, bool nommer)
{
    const QList<TSerie> &series = graphique.graphique().series;
    if (serie < 0 || serie >= series.size() || series[serie].genre != gs_ligne || point < 0 ||
        series[serie].points.value(point).y <= 0)
        return graphique.CacherInfoBulleGraph();
    const TSerie &courbe = series[serie];
    const TPointGraphique &p = courbe.points[point];
    const QString texte = remplirHTML(
        nommer ? VariableText::Graphiques::bullePositionNommee() : VariableText::Graphiques::bullePosition(),
        {{"COLOR", couleurVersHTML(courbe.couleur)},
         {"NB", p.y <= profondeur ? QString::number(std::nearbyint(p.y)) : VariableText::Graphiques::horsLimites()},
         {"DATE", dateGraphique(p.x).toString("dd/MM/yyyy")},
         {"ETUD", courbe.titre}});
    graphique.AfficherInfoBulleGraph(texte, courbe.couleur, graphique.dessin().position(serie, point).toPoint());
}
