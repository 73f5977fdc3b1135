#pragma once

#include "modules/pageaudit/Comparaison.h"

// The summary of the pages, for the screen and for its copy.

struct LigneResume
{
    QString titre;
    QString aide = {};
};

struct SectionResume
{
    QString titre;
    QList<LigneResume> lignes;
};

QList<SectionResume> sectionsDuResume();
// One HTML text for each row of all sections. A page in error has the first one only: its answer.
QStringList valeursDuResume(const Comparaison &pages, int page);
// As an HTML table.
QString copieDuResume(const Comparaison &pages);
