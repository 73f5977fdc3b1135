#pragma once

#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"
#include "runtime/database/SourceRequetes.h"

// The search engines offered for a kind of analysis, by name.
QList<TOutilDispo> ChargerBibliothequeOR(SourceRequetes &base, Genre genre);

// The lists of engines that the user saved.
struct ListeMoteurs
{
    int id = -1;
    QString nom;
    QList<int> moteurs;
};
QList<ListeMoteurs> ListesOR_Charger(SourceRequetes &base);
// Returns the new list's id. It holds the selected engines.
int ListeOR_Creer(SourceRequetes &base, const QString &nom, const QList<TOutilDispo> &bibliotheque);
void ListeOR_Renommer(SourceRequetes &base, int id, const QString &nom);
void ListeOR_Enregistrer(SourceRequetes &base, int id, const QList<TOutilDispo> &bibliotheque);
void ListeOR_Supprimer(SourceRequetes &base, int id);
// Selects exactly the engines of the list, as far as the library has them.
void ListeOR_Appliquer(const ListeMoteurs &liste, QList<TOutilDispo> &bibliotheque);
