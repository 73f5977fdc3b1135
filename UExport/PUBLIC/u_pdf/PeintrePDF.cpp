#include "UExport/PUBLIC/u_pdf/PeintrePDF.h"

#include "UExport/PUBLIC/u_pdf/TGestionImagesCollection.h"
#include "UExport/PUBLIC/u_pdf/TparseurCSS.h"
#include "charts/TDessinGraphique.h"
#include "resources/texts/screens/TextesRapport.h"
#include "runtime/text/ecritureAdresse.h"

#include <QBuffer>
#include <QPdfWriter>
#include <QTextLayout>

constexpr int FORMES_GARDEES = 5000;
constexpr int LONGUEUR_DE_LIEN = 4000;

// QPdfWriter copies it into a string of the file as it is: a bracket or a backslash would end that one.
static QString cibleDeLien(const QString &adresse)
{
    const QString cible = adresseDemandee(adresse).replace(u'(', "%28").replace(u')', "%29");
    return cible.size() <= LONGUEUR_DE_LIEN ? cible : QString();
}

const QTextLayout &PeintrePDF::forme(const TronconPDF &troncon)
{
    if (m_formes.size() > FORMES_GARDEES)
        m_formes.clear();
    std::shared_ptr<QTextLayout> &forme = m_formes[{troncon.texte, troncon.lien, troncon.police}];
    if (forme)
        return *forme;

    forme = std::make_shared<QTextLayout>(troncon.texte, troncon.police.fonte());
    QTextOption options(Qt::AlignLeft | Qt::AlignAbsolute);
    options.setUseDesignMetrics(true);
    options.setWrapMode(QTextOption::NoWrap);
    forme->setTextOption(options);
    if (const QString cible = cibleDeLien(troncon.lien); !cible.isEmpty()) {
        QTextCharFormat ancre;
        ancre.setAnchor(true);
        ancre.setAnchorHref(cible);
        forme->setFormats({{0, int(troncon.texte.size()), ancre}});
    }
    forme->setCacheEnabled(true);
    forme->beginLayout();
    forme->createLine();
    forme->endLayout();
    return *forme;
}

void PeintrePDF::peindreTexte(QPainter &peintre, const CellulePDF &cellule, const QRect &rect)
{
    double y = rect.top() + cellule.marges.top() + (cellule.centree ? (rect.height() - cellule.hauteur()) / 2.0 : 0);
    for (const LigneDeTexte &ligne : cellule.lignes) {
        for (const TronconPDF &troncon : ligne.troncons) {
            const QTextLine texte = forme(troncon).lineAt(0);
            peintre.setPen(troncon.couleur);
            const QPointF place(rect.left() + cellule.marges.left() + troncon.x, y + ligne.base - texte.ascent());
            texte.draw(&peintre, place);
            m_signes.peindre(peintre, troncon.texte, texte, place);
        }
        y += ligne.hauteur;
    }
}

void PeintrePDF::peindreMotif(QPainter &peintre, const std::shared_ptr<const MotifPDF> &motif, const QRect &rect)
{
    QImage &fond = m_fonds[{motif, rect.width(), rect.height()}];
    if (fond.isNull())
        fond = TuilerImage(*motif,
                           {TparseurCSS::EchelleInverse(rect.width()), TparseurCSS::EchelleInverse(rect.height())});
    peintre.drawImage(rect, fond);
}

static void peindreFigure(QPainter &peintre, const FigurePDF &figure, int y)
{
    const QRect rect = figure.rect.translated(0, y);
    if (figure.graphique)
        TDessinGraphique::peindreDans(*figure.graphique, figure.pixels, peintre, rect);
    else
        peintre.drawImage(rect, figure.image);
}

void PeintrePDF::peindreBande(QPainter &peintre, const BandePDF &bande)
{
    if (bande.figure)
        peindreFigure(peintre, *bande.figure, bande.y);
    if (bande.cellules.isEmpty())
        return;

    const int hauteur = bande.hauteur() - bande.bordures.top() - bande.bordures.bottom();
    const auto rect = [&](const CellulePDF &cellule) {
        return QRect(cellule.x, bande.y + bande.bordures.top(), cellule.largeur, hauteur);
    };
    if (bande.couleur.isValid()) {
        // Around the cells only: under them a viewer would let it shine through at their edges.
        const QRect dedans = rect(bande.cellules.first()) | rect(bande.cellules.last());
        for (const QRect &bord : QRegion(dedans + bande.bordures) - dedans)
            peintre.fillRect(bord, bande.couleur);
    }
    for (const CellulePDF &cellule : bande.cellules) {
        if (cellule.fond.isValid() && cellule.fond != Qt::white)
            peintre.fillRect(rect(cellule), cellule.fond);
        if (cellule.motif)
            peindreMotif(peintre, cellule.motif, rect(cellule));
    }
    for (const CellulePDF &cellule : bande.cellules) {
        if (cellule.cadre.isValid()) {
            peintre.setPen(QPen(cellule.cadre, cellule.epaisseurCadre, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
            peintre.drawRect(QRectF(rect(cellule)));
        }
    }
    for (const CellulePDF &cellule : bande.cellules)
        peindreTexte(peintre, cellule, rect(cellule));
}

void PeintrePDF::peindre(QPainter &peintre, const PagePDF &page)
{
    peintre.save();
    peintre.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform | QPainter::LosslessImageRendering);
    peintre.setBrush(Qt::NoBrush);
    for (const BandePDF &bande : page)
        peindreBande(peintre, bande);
    peintre.restore();
}

QByteArray fichierPDF(const QList<PagePDF> &pages, const QString &titre)
{
    // Into memory: on a full disk QPdfWriter would report success.
    QBuffer octets;
    octets.open(QIODevice::WriteOnly);
    QPdfWriter document(&octets);
    document.setTitle(titre);
    document.setResolution(254);
    document.setPageLayout(QPageLayout(QPageSize(QPageSize::A4), QPageLayout::Portrait, {}));

    QPainter peintre;
    PeintrePDF peintreDePages;
    bool reussi = peintre.begin(&document);
    for (qsizetype i = 0; reussi && i < pages.size(); ++i) {
        reussi = i == 0 || document.newPage();
        peintreDePages.peindre(peintre, pages[i]);
    }
    if (!reussi || !peintre.end())
        throw Erreur(TextesRapport::pdfImpossible());
    return octets.data();
}
