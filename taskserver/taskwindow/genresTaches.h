#pragma once

#include "projects/constantes.h"

// The icon of a kind of task.
int iconeTache(Genre genre);
