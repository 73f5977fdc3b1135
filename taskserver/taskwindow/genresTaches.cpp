/*
 * Maps a kind of task to the index of its icon; a kind without a case of its own gets the general
 * task icon.
 */
#include "taskserver/taskwindow/genresTaches.h"

#include "controls/images/TIndexImages.h"

int iconeTache(Genre genre)
{
    switch (genre) {
    case Genre::POS:
        return ii_localisable_logoPERF_P;
    case Genre::LEAD:
        return ii_localisable_logoCONC_P;
    case Genre::NOT:
        return ii_localisable_logoPOP_P;
    case Genre::PRES:
        return ii_localisable_logoIND_P;
    case Genre::ANS:
        return ii_localisable_logoSITE_P;
    default:
        return ii_icone_tache;
    }
}
