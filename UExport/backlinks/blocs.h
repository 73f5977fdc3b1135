#pragma once

#include "UExport/backlinks/LectureLiens.h"
#include "UExport/frame/Description.h"

// What each data block of a backlink report shows.
namespace BlocsLiens {

struct Contexte
{
    const RapportLiens &rapport() const { return source.rapport(); }
    // A block's heading. Its help may name the date of the report before, and a site. One of gained or lost links, or
    // of another comparison, also says what could not be read.
    Description entete(const QString &titre, const QString &aide, const QString &site = {}, bool compare = false) const;

    SourceRequetes &base;
    LectureLiens &source;
    bool pdf;
    ModeLiens mode;
};

// graphiques.cpp
Description evolution(const Contexte &c, CourbeLiens courbe);
Description moyenne(const Contexte &c);
Description comparatif(const Contexte &c, const MesureLiens &mesure);

// syntheses.cpp
Description sources(const Contexte &c);
Description synthese(const Contexte &c);

// details.cpp: of the project's own site
Description detail(const Contexte &c, AxeLiens axe);

} // namespace BlocsLiens
