#pragma once

#include "results/page/TGestionAnaPages.h"

// What the views of the page audit show: a page, and perhaps a second one beside it.
using Comparaison = QList<TGestionAnaPages::Page>;
