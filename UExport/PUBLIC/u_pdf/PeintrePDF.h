#pragma once

#include "UExport/PUBLIC/u_pdf/composerTexte.h"
#include "charts/SignesEnCouleur.h"

#include <map>
#include <unordered_map>

class QPainter;

// Paints pages, into a file or a preview. It keeps the lines of the texts that it met: use one on one thread, for one
// kind of device.
class PeintrePDF
{
public:
    // Into the rectangle of TAILLE_PAGE_PDF at the painter's origin; the paper is not painted.
    void peindre(QPainter &peintre, const PagePDF &page);

private:
    void peindreBande(QPainter &peintre, const BandePDF &bande);
    void peindreMotif(QPainter &peintre, const std::shared_ptr<const MotifPDF> &motif, const QRect &rect);
    void peindreTexte(QPainter &peintre, const CellulePDF &cellule, const QRect &rect);
    void peindreLigne(QPainter &peintre, const std::shared_ptr<const ParagraphePDF> &paragraphe, int numero,
                      const QPointF &base);
    const QTextLayout &disposition(const std::shared_ptr<const ParagraphePDF> &paragraphe);

    std::unordered_map<std::shared_ptr<const ParagraphePDF>, std::unique_ptr<QTextLayout>> m_dispositions;
    SignesEnCouleur m_signes;
    // Equal cells share one picture, in the file too.
    std::map<std::tuple<std::shared_ptr<const MotifPDF>, int, int>, QImage> m_fonds;
};

// The bytes of the file. Throws an Erreur.
QByteArray fichierPDF(const QList<PagePDF> &pages, const QString &titre);
