#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

struct ProgressionCrawl
{
    int lues = 0, connues = 0;
    QStringList dernieres; // the five pages fetched last, newest first
};
ProgressionCrawl ChargerProgressionCrawl(SourceRequetes &base, const IdsRapport &ids);
