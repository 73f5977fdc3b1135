#pragma once

#include "controls/TZeltoButton.h"
#include "displaykit/libelles.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QSpinBox>

class TLabelHTML;

// The pieces that the pages of the options are made of.

inline constexpr int RETRAIT_OPTIONS = 55; // from the page's left edge

QLabel *creerTitre(const QString &texte);
QLineEdit *creerChamp(int largeur = 200);
QLineEdit *creerMotDePasse(int largeur = 200);
QSpinBox *creerPort(); // 0 shows as nothing
// What the anonymous statistics are for; its help picture lists what they hold.
TLabelHTML *creerPhraseFeedBack(bool centree);

// Labels in one column, their fields in the next.
QGridLayout *creerGrille();
// A new last row; returns its label.
QLabel *ajouterLigne(QGridLayout *grille, const QString &libelle, QWidget *champ);
// Side by side, from the left.
QWidget *rangee(std::initializer_list<QWidget *> controles);
// Shows what it holds while the box is ticked.
QWidget *panneauLie(QCheckBox *choix, QLayout *contenu);
