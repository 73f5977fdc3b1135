#pragma once

#include "UExport/PUBLIC/u_pdf/PagePDF.h"
#include "runtime/database/SourceRequetes.h"

// A small report with every kind of text and row, written by the real writers, to see a style sheet at work.

// As nom.html in the folder, without script. Returns the file's path.
QString echantillonHTML(const QString &css, const QString &dossier, const QString &nom);
// With the pictures that are stored for the sheet; none is fetched. PeintrePDF paints the pages, on any thread.
QList<PagePDF> echantillonPDF(SourceRequetes &base, int idCss, const QString &css);
