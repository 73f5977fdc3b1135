#pragma once

#include <QFlags>

// What was changed, here or in another program, since a report was loaded.
enum class Changement {
    GroupesMC = 1,
    GroupesURL = 2,
    PoidsMoteurs = 4,
    PoidsPositions = 8,
    PoidsMotsCles = 16,
    DuModule = 32, // something that only this module edits
    Rapports = 64, // a run has ended: curves have one point more
    Trafic = 128   // the visits that Google Analytics tells
};
Q_DECLARE_FLAGS(Changements, Changement)
Q_DECLARE_OPERATORS_FOR_FLAGS(Changements)

inline constexpr Changements TousGroupes = Changement::GroupesMC | Changement::GroupesURL;
inline constexpr Changements TousPoids =
    Changement::PoidsMoteurs | Changement::PoidsPositions | Changement::PoidsMotsCles;
// No list of a filter has to do with them.
inline constexpr Changements HorsFiltres = TousPoids | Changement::Rapports | Changement::Trafic;
