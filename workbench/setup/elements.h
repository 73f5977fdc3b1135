#pragma once

#include "displaykit/libelles.h"

class QPlainTextEdit;
class QSpinBox;

// Small pieces that the frames of an analysis share.

// The grey italic words beside a field.
QLabel *creerIndication(const QString &texte, QWidget *parent);
QWidget *creerTraitVertical(QWidget *parent);
// A box of plain lines, scrolled rather than wrapped.
QPlainTextEdit *creerMemo(QWidget *parent);
// The same for a list of sites or rules, or of keywords, which may be pasted from a spreadsheet or a file.
QPlainTextEdit *creerMemoListe(QWidget *parent, bool motsCles = false);
// How many results are read of each engine. Too small a number becomes the least one.
QSpinBox *creerProfondeur(QWidget *parent);

// Its lines, without the empty ones.
QStringList lignesSaisies(const QPlainTextEdit *memo);
// Changes the text so that the user can undo it.
void remplacerTexte(QPlainTextEdit *memo, const QString &texte);
