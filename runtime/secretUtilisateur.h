#pragma once

#include <QString>

// For passwords in the user's settings file: enciphered with a key that lies in a private file of his. The result
// starts with "k1:" and stands on one line.
QString ProtegerTexte(const QString &clair);
// Throws when the text was not made here, or the key is another one.
QString DeprotegerTexte(const QString &protege);
