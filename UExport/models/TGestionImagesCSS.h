#pragma once

#include "runtime/database/SourceRequetes.h"

// The pictures that a style sheet names, kept so that a PDF needs no network. A name is the address as the sheet has
// it.
namespace TGestionImagesCSS {

// Replaces the picture of that name; nothing for an empty one.
void EnregistrerImage(SourceRequetes &base, int idCss, const QString &nom, const QByteArray &image);
// Empty when there is none.
QByteArray ChargerImage(SourceRequetes &base, int idCss, const QString &nom);

} // namespace TGestionImagesCSS
