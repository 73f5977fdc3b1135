#pragma once

#include <QString>

// Holds a file or folder for itself, among all programs, while it lives. A missing file is created.
// The kernel lets go when the program ends, however it ends.
class Verrou
{
public:
    explicit Verrou(const QString &chemin);
    ~Verrou();
    Verrou(const Verrou &) = delete;
    Verrou &operator=(const Verrou &) = delete;

private:
    int m_fichier;
};
