#pragma once

#include "controls/UZeltoCommun.h"

#include <functional>

class QLabel;
class TZeltoButton;

// What the screens of the export are built from.

// A button as wide as its caption.
TZeltoButton *creerBouton(const QString &libelle, TZeltoTypeButton type = ztb_normale);
// Plain text, whatever it holds.
QLabel *creerLibelle(const QString &texte, int hauteur = 11, bool gras = false, const QColor &couleur = Qt::black);
void colorerFond(QWidget *panneau, const QColor &couleur);

// As travailler(), while a wait frame covers the screen and takes its keys.
void patienter(QWidget *ecran, const QString &titre, std::function<void()> travail,
               std::function<void(bool reussi)> suite);
