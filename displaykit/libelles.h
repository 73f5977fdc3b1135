#pragma once

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"

#include <functional>

class BoutonImage;
class LibelleLien;
class QLabel;
class QWidget;
class TZeltoButton;

// The labels and buttons that screens are built from.

inline const QColor CouleurTitreCadre{0x16, 0x5a, 0x9c};

QLabel *creerLabel(const QString &texte, QWidget *parent, int hauteur = 12, bool gras = false,
                   const QColor &couleur = Couleur::Texte);
// Underlined, and grey while it is disabled.
LibelleLien *creerLien(const QString &texte, QWidget *parent, int hauteur = 12);
QLabel *creerImage(int image, QWidget *parent = nullptr);
// As wide as its caption, on whatever ground.
TZeltoButton *creerBouton(const QString &texte, TZeltoTypeButton type = ztb_normale, QWidget *parent = nullptr);
// A picture to click, with its name as a hint.
BoutonImage *creerBoutonImage(int image, const QString &nom, QWidget *parent, std::function<void()> action);
// The same; while it is hidden, those beside it stay where they are.
BoutonImage *creerBoutonFixe(int image, const QString &nom, QWidget *parent, std::function<void()> action);
void colorer(QWidget *controle, const QColor &couleur);
