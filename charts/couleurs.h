#pragma once

#include <QColor>

// The colours that several places share, by their role. One that a single place needs stands there.
// In HTML and style sheets: Couleur::Lien.name().
namespace Couleur {

// Texts
inline constexpr QColor Texte(0x36, 0x36, 0x36);
inline constexpr QColor TexteSecondaire(0x63, 0x63, 0x63); // notes, unchanged values
inline constexpr QColor TexteEntete(0x66, 0x66, 0x66);     // headers of tables
inline constexpr QColor TexteDiscret(0x99, 0x99, 0x99);    // what stands for something missing
inline constexpr QColor TexteInactif(0xA0, 0xA0, 0xA0);
inline constexpr QColor TraitInactif(0xA1, 0xA1, 0xA1); // captions of disabled controls
inline constexpr QColor Lien(0x00, 0x66, 0xCC);
inline constexpr QColor TitreFiltre(0x1D, 0x38, 0x5B);

// The suite's blues
inline constexpr QColor Marque(0x2E, 0x5B, 0x9C); // title bars, titles, the ground around the pages
inline constexpr QColor MarqueSombre(0x28, 0x50, 0x82);
inline constexpr QColor MarqueClaire(0x4E, 0x74, 0xA3);
inline constexpr QColor Choix(0x14, 0x1B, 0x55); // a chosen value

// Lines and grounds
inline constexpr QColor Bordure(0xCC, 0xCC, 0xCC);
inline constexpr QColor LigneTableau(0xE5, 0xE5, 0xE5);
inline constexpr QColor LigneAxe(0xCF, 0xCF, 0xCF);
inline constexpr QColor FondEntete(0xED, 0xEF, 0xF2);
inline constexpr QColor FondOnglet(0xD6, 0xD6, 0xD6);
inline constexpr QColor FondBulle(0xFF, 0xFF, 0xCC);    // balloons and banners
inline constexpr QColor FondSurligne(0xFF, 0xFC, 0xD2); // notes, active filters, chosen rows
inline constexpr QColor BordSurligne(0xFA, 0xF3, 0x9A);

// States
inline constexpr QColor Succes(0x30, 0x84, 0x00);
inline constexpr QColor Avertissement(0xFF, 0xAE, 0x00);
inline constexpr QColor Erreur(0xCC, 0x00, 0x00);
inline constexpr QColor Perte(0xDB, 0x00, 0x00); // a figure that fell, something used up or out of date

// The two pages of a comparison
inline constexpr QColor PremierePage(0x4B, 0xE5, 0xB7);
inline constexpr QColor SecondePage(0xFB, 0x9D, 0x1E);

} // namespace Couleur
