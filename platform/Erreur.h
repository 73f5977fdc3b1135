#pragma once

#include <QString>

#include <stdexcept>

// What a routine throws when it can't do its work. The text says what failed and why, in the user's
// language wherever he can meet it;
// screens may show it as it stands, so it never holds a secret.
class Erreur : public std::runtime_error
{
public:
    explicit Erreur(const QString &texte) : std::runtime_error(texte.toStdString()) {}
    QString texte() const { return QString::fromUtf8(what()); }
};
