#pragma once

#include "charts/TGraphique.h"

// One look and a few shared routines for all charts, on screens and in reports.

void InitialiserGraphique(TGraphique &graphique);

// Adds series of a kind in the suite's colours and gives the chart's last one, none on an empty chart. The pointer
// holds until the next series is added. Lines repeat the ten colours; all else takes its colour from the array.
const QList<QColor> &couleursSeries();
TSerie *CreerSeries(TGraphique &graphique, int nombre, int genre, int style,
                    const QList<QColor> &couleurs = couleursSeries());
void SupprimerSeries(TGraphique &graphique);
QColor CouleurSerie(int n);
QColor CouleurScore(int score);

// Boxes: 0 none, 1 ticks, 2 radio buttons; all else leaves them as they are.
void ParametrerLegende(TGraphique &graphique, TCote cote, int cases);
// Equal ends make the axis automatic.
void BornerAxeGauche(TGraphique &graphique, int minimum, int maximum);

// Bubbles that show the points' labels, in one colour.
void ParametrerMarques(TStyleMarques &marques, const QColor &couleur);
void ParametrerForme(TMarque &marque, const QColor &couleur);
void AfficherMarques(TGraphique &graphique);

// Formats such as "#,##0.00#" or "0 %": thousands are parted as the language does.
QString formaterValeur(const QString &format, double valeur, const QString &separateurDecimal = ".");
