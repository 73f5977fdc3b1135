#pragma once

#include "runtime/database/Enonce.h"
#include "runtime/database/Valeurs.h"

#include <QByteArray>

// The statement with its values written in, ready to be sent. A value never changes what the statement does,
// wherever its placeholder stands. [*CLE*] is filled with the key of enciphered names.
// A placeholder without a value is an error, and so is a value that the statement has no use for.
QByteArray remplir(const Enonce &enonce, const Valeurs &valeurs, const QString &cleNoms = {});
