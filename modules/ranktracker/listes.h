#pragma once

#include "moduleshell/views/Choix.h"

struct RapportPositions;

// What the lists of the filters offer. An item's value is its id; that of a group among single items is minus its id.

// The same after a first item, of value 0, that stands for all.
QList<Choix> avecTous(QList<Choix> choix);
QList<Choix> avecToutes(QList<Choix> choix);

QList<Choix> choixSites(const RapportPositions &rapport);
QList<Choix> choixMoteurs(const RapportPositions &rapport);
QList<Choix> choixMotsCles(const RapportPositions &rapport);
QList<Choix> choixGroupesMC(const RapportPositions &rapport);
QList<Choix> choixGroupesURL(const RapportPositions &rapport);
QList<Choix> choixGroupesEtMotsCles(const RapportPositions &rapport);
// Newest first; the report itself when there is none before it.
QList<Choix> choixRapportsPrecedents(const RapportPositions &rapport);
// The months that a chart over time can show, -1 for all.
QList<Choix> choixPeriodes();
// The weeks that traffic can be summed over.
QList<Choix> choixCumuls();
