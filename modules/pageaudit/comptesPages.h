#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/pageaudit/Comparaison.h"

// Something that is counted, and how often each of some pages has it.
struct ComptePages
{
    QString titre;
    QList<int> nombres;
};

// The lines of each kind of tag.
QList<ComptePages> lignesParBalise(const Comparaison &pages);
// Their words: all, then by kind of tag, in the order of ZonePage.
QList<ComptePages> motsParBalise(const Comparaison &pages);

// A row of counts for each page, behind its address, which a click opens. A count can be chosen; the place of each is
// the key of its column. `premiere` is 1 for URL 2 alone.
void remplirComptes(TableauResultats &tableau, const QString &titre, const Comparaison &pages,
                    const QList<ComptePages> &comptes, const std::function<void(int compte)> &choisir = {},
                    int premiere = 0);
