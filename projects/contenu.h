#pragma once

#include "querystores/TdatasetOR.h"
#include "runtime/database/SourceRequetes.h"

// Enter the keywords and sites of the dataset in the project and give each its id. A new keyword gets the
// weight that was typed, else 50; a known one changes its weight only when one was typed.
void Projet_EnregistrerMotsCles(SourceRequetes &base, TdatasetOR &dataset);
void Projet_EnregistrerURLs(SourceRequetes &base, TdatasetOR &dataset);
