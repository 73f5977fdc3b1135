#pragma once

#include "charts/couleurs.h"

#include <QColor>

#include <functional>

class BoutonImage;
class QLabel;
class QPlainTextEdit;
class QWidget;

// Small pieces that the frames of an analysis share.

inline const QColor CouleurTitreCadre{0x16, 0x5a, 0x9c};

QLabel *creerLabel(const QString &texte, QWidget *parent, int hauteur = 12, bool gras = false,
                   const QColor &couleur = Couleur::Texte);
// The grey italic words beside a field.
QLabel *creerIndication(const QString &texte, QWidget *parent);
QLabel *creerImage(int image, QWidget *parent);
// A picture to click, with its name as a hint.
BoutonImage *creerBoutonImage(int image, const QString &nom, QWidget *parent, std::function<void()> action);
// The same; while it is hidden, those beside it stay where they are.
BoutonImage *creerBoutonFixe(int image, const QString &nom, QWidget *parent, std::function<void()> action);
void colorer(QWidget *controle, const QColor &couleur);
QWidget *creerTraitVertical(QWidget *parent);
// A box of plain lines, scrolled rather than wrapped.
QPlainTextEdit *creerMemo(QWidget *parent);

// Its lines, without the empty ones.
QStringList lignesSaisies(const QPlainTextEdit *memo);
// Changes the text so that the user can undo it.
void remplacerTexte(QPlainTextEdit *memo, const QString &texte);
