/*
 * Stores and reads back pictures with one statement each; both bind the same pair, style sheet id
 * and name.
 */
#include "UExport/models/TGestionImagesCSS.h"

#include "querystores/SQL_exportation.h"

void TGestionImagesCSS::EnregistrerImage(SourceRequetes &base, int idCss, const QString &nom, const QByteArray &image)
{
    if (!image.isEmpty())
        base.ExecSQL(SQL_exportation::ecrire_image,
                     Valeurs().entier("INDICE", idCss).texte("CHAINE", nom).octets("VALEUR", image));
}

QByteArray TGestionImagesCSS::ChargerImage(SourceRequetes &base, int idCss, const QString &nom)
{
    TZeltoQuery ligne = base.Open(SQL_exportation::lire_image, Valeurs().entier("INDICE", idCss).texte("CHAINE", nom));
    // EnregistrerImage stores no empty picture, so the rows it writes can't be mistaken for a
    // missing one.
    return ligne.suivante() ? ligne.octets("image") : QByteArray();
}
