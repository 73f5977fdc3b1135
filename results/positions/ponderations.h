#pragma once

#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"
#include "runtime/database/SourceRequetes.h"

#include <QHash>

#include <array>

// The three weightings behind the visibility score: of engines, of keywords (TGestionMC) and of ranks.

// Ranks 1 to 40 have a weight each; the last slot holds the one of all ranks from 41 to 100.
class Tponderation_Positions
{
public:
    static constexpr int Nombre = 41, Defaut = 50, Minimum = 1, Maximum = 100;

    Tponderation_Positions() { m_poids.fill(Defaut); }
    // Slots outside 1 to 41 are ignored.
    void setPonderation(int n, int poids);
    int ponderation(int n) const { return n >= 1 && n <= Nombre ? m_poids[n] : Defaut; }

private:
    std::array<int, Nombre + 1> m_poids;
};

void chargerPonderationsPositions(SourceRequetes &base, Tponderation_Positions &poids);
// Stores the weights of these slots alone: another program may have changed others.
void sauverPonderationsPositions(SourceRequetes &base, const QHash<int, qint64> &poids);

// Read the weights of a loaded report anew.
void rechargerScoresOR(SourceRequetes &base, TdatasetOR &dataset);
void rechargerScoresMC(SourceRequetes &base, TdatasetOR &dataset);
// Takes the new weights, in the order of the engines, and stores those that changed.
void sauverScoresOR(SourceRequetes &base, TdatasetOR &dataset, const QList<int> &poids);

// What the analysis of a report is set to. An analysis that is gone has it off.
bool lirePonderationMCAuto(SourceRequetes &base, const IdsRapport &ids);
bool lireVJXActif(SourceRequetes &base, const IdsRapport &ids);
// Weights the keywords of the report by their monthly searches, save those that another analysis weights by hand.
void Rapport_AppliquerPonderationMCAuto(SourceRequetes &base, const IdsRapport &ids);

// The dates by which scores notice that a weighting has changed. Call them once the weights are stored for good: a
// date taken inside their transaction would lie before scores that don't know them yet.
void noterChangementMC(SourceRequetes &base, int idProjet);
void noterChangementOrPos(SourceRequetes &base);
