#pragma once

#include "UExport/models/TexteRiche.h"

class QTextCharFormat;
class QTextDocument;

// Formatted text between its stored form, where a link is a pair of tags in the text, and the document that is edited,
// where it is an anchor.
void remplirDocument(QTextDocument &document, const TexteRiche &texte);
TexteRiche lireDocument(const QTextDocument &document);

// With an empty target it is no link any more.
void mettreLien(QTextCharFormat &format, const QString &cible);
