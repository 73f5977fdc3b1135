#pragma once

#include <QString>

#include <functional>

class Grille;
class QWidget;
class TGraphiqueEcran;
class TZeltoButton;

// The copy buttons of tables and charts, and the band that holds one under them.

TZeltoButton *boutonCopie(const QString &libelle, std::function<void()> copier);
QWidget *bandeCopie(const QString &libelle, std::function<void()> copier);
// "Copier le tableau".
QWidget *bandeCopie(const Grille *grille);
// "Copier le graphique".
QWidget *bandeCopie(const TGraphiqueEcran *graphique);
