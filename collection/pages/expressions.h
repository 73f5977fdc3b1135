#pragma once

#include "collection/pages/ClassementMots.h"

// The groups of words around the 50 best significant words of a ranking, the heaviest first; one that
// stands only once weighs nothing. A word pairs with each of its four neighbours on either side, and
// reaches through articles and joining words: "prix de la maison" gives that and "prix maison".
std::vector<Tpage_Mot> chercherExpressions(const ClassementMots &classement);
