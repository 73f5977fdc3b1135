#pragma once

#include "UExport/PUBLIC/u_pdf/StylePDF.h"

#include <QTextLayout>

struct PassagePDF
{
    QString texte; // "\n" breaks the line
    const StylePDF *style;
    QString lien = {};
};

// Breaks one paragraph into lines of that width, within a word where it must. `cellule` gives the alignment and the
// height of an empty line; indent and bullet are those of the first run.
QList<LigneDeTexte> composerTexte(const QList<PassagePDF> &passages, const StylePDF &cellule, int largeur);

// The lines of a paragraph, for whoever paints them.
std::unique_ptr<QTextLayout> disposer(const ParagraphePDF &paragraphe);
