#pragma once

#include "UExport/PUBLIC/u_pdf/PagePDF.h"
#include "charts/SignesEnCouleur.h"

#include <QHash>

#include <map>

class QPainter;
class QTextLayout;

// Paints pages, into a file or a preview. It keeps the shapes of the texts that it met: use one on one thread, for one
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
    const QTextLayout &forme(const TronconPDF &troncon);

    struct Forme
    {
        QString texte, lien;
        PolicePDF police;
        bool operator==(const Forme &) const = default;
        friend size_t qHash(const Forme &forme, size_t graine) { return qHashMulti(graine, forme.texte, forme.lien); }
    };
    QHash<Forme, std::shared_ptr<QTextLayout>> m_formes;
    SignesEnCouleur m_signes;
    // Equal cells share one picture, in the file too.
    std::map<std::tuple<std::shared_ptr<const MotifPDF>, int, int>, QImage> m_fonds;
};

// The bytes of the file. Throws an Erreur.
QByteArray fichierPDF(const QList<PagePDF> &pages, const QString &titre);
