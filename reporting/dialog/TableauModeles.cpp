#include "reporting/dialog/TableauModeles.h"

#include "UExport/models/TgestionModelExportation.h"
#include "displaykit/travailler.h"

TableauModeles::TableauModeles(const ContexteExport &contexte, QObject *parent)
    : TableauResultats(nullptr, TableauSansEntete, false, parent), m_contexte(contexte)
{
    grille->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

void TableauModeles::charger()
{
    m_lecture.lancer<TgestionModelExportation>(
        [c = m_contexte] { return TgestionModelExportation(*c.base, c.ids.projet, c.genre); },
        [this](const TgestionModelExportation &lus) {
            modeles = lus.modelesProjet + lus.modelesCommuns;
            emit charges();
        },
        [this](const QString &erreur) { montrerEchec(grille->parentWidget(), erreur); });
}

void TableauModeles::montrer(const QList<ColonneTableau> &colonnes, const LignesTableau &communes)
{
    remplir(colonnes, modeles.size(), communes);
    grille->show(); // without a model its place stays free
}

Cellule celluleNom(const TUnModelExportation &modele, const QString &codes)
{
    return modele.idProjet == PROJET_SERVEUR ? CustomCellDraw(modele.nomModele, CelluleVerrou, codes + "I")
                                             : CustomCellDraw(modele.nomModele, CelluleTexte, codes);
}
