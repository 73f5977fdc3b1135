#pragma once

#include "runtime/database/SourceRequetes.h"

#include <QDateTime>

// The last moment that the task server has seen, in UTC: it outlives the program. Invalid before the first start.
QDateTime Horloge_DernierMoment(SourceRequetes &base);
void Horloge_Noter(SourceRequetes &base, const QDateTime &maintenant);

// At the start, and when the clock has jumped or the machine has slept, before anything starts by its date. `vu` is the
// last moment that was seen. Only when it lies ahead was the clock wrong: then whatever it has planned goes back.
void Horloge_Suivre(SourceRequetes &base, const QDateTime &vu, const QDateTime &maintenant);
