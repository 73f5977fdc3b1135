#include "modules/backlinks/TableauLiens.h"

#include "controls/TextesAffichage.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "runtime/arrondis.h"

TableauLiens::TableauLiens(TGestionnairePositionnementZone *zone, GenreTableau genre, bool triable)
    : grille(new Grille), gestionnaire(zone ? zone->ajouterTableau(grille, genre, triable)
                                            : new TGestionnaireTableau(nullptr, grille, genre, triable, grille))
{
}

void TableauLiens::remplir(QList<Colonne> colonnes, int lignes)
{
    gestionnaire->DebutRemplissage();
    grille->setCellule({});
    grille->vider();
    grille->setTaille(colonnes.size(), lignes + 1);
    gestionnaire->ViderMessagesAide();
    for (int c = 0; c < colonnes.size(); ++c) {
        const Colonne &colonne = colonnes[c];
        grille->masquerColonne(c, !colonne.visible);
        grille->setTexte(c, 0, colonne.titre);
        if (!colonne.aide.isEmpty())
            gestionnaire->AjouterMessageAide(c, 0, colonne.aide);
        for (int ligne = 0; ligne < lignes && colonne.visible; ++ligne) {
            // A PageRank that is missing is copied and sorted as the word that stands for it.
            const Cellule cellule = colonne.cellule(ligne);
            const bool manque = cellule.genre == CellulePageRank && cellule.texte.startsWith(u'-');
            grille->setTexte(c, ligne + 1, manque ? TexteNoteSur10(cellule.texte) : cellule.texte);
        }
    }
    grille->setCellule([colonnes = std::move(colonnes)](int c, int ligne) {
        return ligne == 0 ? CustomCellDraw(colonnes[c].titre, CelluleTexte) : colonnes[c].cellule(ligne - 1);
    });
    grille->setVisible(lignes > 0);
    gestionnaire->FinRemplissage();
}

Cellule cellulePageRank(int pr)
{
    return CustomCellDraw(QString::number(pr), CellulePageRank);
}

QString texteNombre(double valeur)
{
    return QString::number(valeur, 'g', 15);
}

QString texteMesure(const MesureLiens &mesure, double valeur, ModeLiens mode)
{
    if (mesure.format == MesureLiens::Pourcent)
        return texteNombre(valeur) + " %";
    const bool signe = mesure.id == MesureLiens::Liens && mode != ModeLiens::Tous && valeur != 0;
    return (!signe ? "" : mode == ModeLiens::Gagnes ? "+" : "-") + texteNombre(valeur);
}

Cellule celluleGroupe(const MesureLiens &mesure, const GroupeLiens &groupe, const MesuresLiens &totaux, ModeLiens mode,
                      const QString &style)
{
    const double valeur = groupe.mesures.*mesure.champ;
    const QString texte = texteMesure(mesure, arrondir(valeur, 2), mode);
    if (!mesure.estQuantite())
        return CustomCellDraw(texte, CelluleNombre, style);
    const bool perte = mode == ModeLiens::Perdus && mesure.id == MesureLiens::Liens;
    const double part = partEnPourCent(perte ? -valeur : valeur, totaux.*mesure.champ);
    return CustomCellDrawEvolution(texte, texteNombre(part) + " %", EvolutionReelle, 35, style);
}
