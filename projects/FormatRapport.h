#pragma once

#include <QStringList>

// What a report is written as. The numbers are stored with an analysis, and KRV_Export gets them.
namespace FormatRapport {
enum Code { HTML, PDF, CSV };
// Of the files, in the order of the numbers; the technician's console calls the formats so too.
inline const QStringList EXTENSIONS{"html", "pdf", "csv"};
} // namespace FormatRapport
