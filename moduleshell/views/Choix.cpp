#include "moduleshell/views/Choix.h"

QList<Choix> groupesPuisElements(const QString &titreGroupes, const QList<Choix> &groupes, const QString &titre,
                                 const QList<Choix> &elements)
{
    QList<Choix> choix;
    if (!groupes.isEmpty())
        choix.append({titreGroupes, 0, true});
    for (const Choix &groupe : groupes)
        choix.append({groupe.libelle, -groupe.valeur});
    if (!elements.isEmpty())
        choix.append({titre, 0, true});
    return choix + elements;
}
