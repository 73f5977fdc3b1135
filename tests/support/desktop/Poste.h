#pragma once

#include "tests/support/Affichage.h"

#include <optional>

// A user's machine for one test program, made before anything else in main(): a home folder, a display and, where the
// system allows it, a network of its own, since the suite's two ports are fixed. It ends all that was started on it.
class Poste
{
public:
    // `bureau`: a name that the script of that name knows. `optionsEcran` go to Xvfb.
    explicit Poste(const QByteArray &bureau = "openbox", const QByteArray &optionsEcran = {});
    ~Poste();

    // Below its folder: "maison" is HOME, "donnees" KORVEL_HOME, "tmp" TMPDIR.
    QString chemin(const QString &nom) const { return m_dossier.filePath(nom); }
    // The names of the programs that run on it, however they were started.
    static QStringList programmes();

private:
    const QTemporaryDir m_dossier;
    std::optional<Affichage> m_affichage;
};
