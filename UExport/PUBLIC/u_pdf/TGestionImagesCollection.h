#pragma once

#include "UExport/PUBLIC/u_pdf/PagePDF.h"
#include "runtime/database/SourceRequetes.h"

// The background pictures of one document, by the address that the style sheet gives (TparseurCSS::images).
class TGestionImagesCollection
{
public:
    // From what is stored for the sheet. Returns the names that have no readable picture there.
    QStringList Charger(SourceRequetes &base, int idCss, const QStringList &noms);
    // Fetches them side by side through the user's proxy, and stores those that are pictures. What fails, or isn't
    // there when the time is up, is left out without a word. No call for the main thread.
    void Telecharger(SourceRequetes &base, int idCss, const QStringList &adresses, int millisecondes = 20'000);

    void Ajouter(const QImage &image, const QString &nom) { m_images.insert(nom, image); }
    // Null when there is none.
    QImage image(const QString &nom) const { return m_images.value(nom); }

private:
    QHash<QString, QImage> m_images;
};

// A clear canvas of that size in pixels, with the picture placed and repeated on it.
QImage TuilerImage(const MotifPDF &motif, const QSize &taille);
