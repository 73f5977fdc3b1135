#include "reporting/styles/ApercuPDF.h"

#include "UExport/PUBLIC/u_pdf/PeintrePDF.h"
#include "resources/texts/screens/TextesExport.h"

#include <QPainter>

class ApercuPDF::Pages : public QWidget
{
public:
    void ajuster(int largeur)
    {
        m_page = TAILLE_PAGE_PDF.scaled(std::max(1, largeur - 2 * MARGE), QWIDGETSIZE_MAX, Qt::KeepAspectRatio);
        resize(largeur, MARGE + int(std::max<qsizetype>(1, pages.size())) * (m_page.height() + MARGE));
        update();
    }

    QList<PagePDF> pages;
    QString erreur;

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter toile(this);
        toile.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        toile.drawText(rect().adjusted(MARGE, MARGE, -MARGE, 0), Qt::TextWordWrap, erreur);
        const double echelle = double(m_page.width()) / TAILLE_PAGE_PDF.width();
        PeintrePDF peintre;
        for (int n = 0; n < pages.size(); ++n) {
            toile.save();
            toile.translate(MARGE, MARGE + n * (m_page.height() + MARGE));
            toile.fillRect(QRect({}, m_page), Qt::white);
            toile.scale(echelle, echelle);
            peintre.peindre(toile, pages[n]);
            toile.restore();
        }
    }

private:
    static constexpr int MARGE = 12;
    QSize m_page;
};

ApercuPDF::ApercuPDF() : m_pages(new Pages)
{
    setWidget(m_pages);
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setBackgroundRole(QPalette::Mid);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn); // the pages' height follows their width
}

void ApercuPDF::demander(std::function<QList<PagePDF>()> composer)
{
    m_travail.lancer<QList<PagePDF>>(
        std::move(composer),
        [this](const QList<PagePDF> &pages) {
            m_pages->pages = pages;
            m_pages->erreur.clear();
        },
        [this](const QString &erreur) {
            if (!erreur.isEmpty()) {
                m_pages->pages.clear();
                m_pages->erreur = remplir(TextesExport::apercuImpossible(), {{"CAUSE", erreur}});
            }
            m_pages->ajuster(viewport()->width());
            emit rafraichi();
        });
}

void ApercuPDF::resizeEvent(QResizeEvent *evenement)
{
    m_pages->ajuster(viewport()->width());
    QScrollArea::resizeEvent(evenement);
}
