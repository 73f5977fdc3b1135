#include "displaykit/TGraphiqueEcran.h"

#include "displaykit/TInfoBulleGraphique.h"

#include <QMouseEvent>
#include <QPainter>

TGraphiqueEcran::TGraphiqueEcran(QWidget *parent) : QWidget(parent), m_infoBulle(new TInfoBulleGraphique(this))
{
    setMouseTracking(true);
    setAttribute(Qt::WA_OpaquePaintEvent);
}

TGraphiqueEcran::~TGraphiqueEcran() = default;

TGraphique &TGraphiqueEcran::modifier()
{
    m_dessin.reset();
    m_image = {};
    m_survol = {};
    CacherInfoBulleGraph(); // its point may be gone
    update();
    return m_graphique;
}

const TDessinGraphique &TGraphiqueEcran::dessin() const
{
    if (!m_dessin || m_taille != size()) {
        m_taille = size();
        m_dessin.emplace(m_graphique, m_taille);
    }
    return *m_dessin;
}

QImage TGraphiqueEcran::image() const
{
    TGraphique copie = m_graphique;
    if (copie.legende.cases != TLegende::Aucune) {
        copie.legende.cases = TLegende::Aucune;
        for (TSerie &serie : copie.series)
            serie.dansLegende = serie.dansLegende && serie.visible;
    }
    return TDessinGraphique::image(copie, size());
}

void TGraphiqueEcran::paintEvent(QPaintEvent *)
{
    const QSize pixels = size() * devicePixelRatio();
    if (m_image.size() != pixels) {
        m_image = QPixmap(pixels);
        m_image.setDevicePixelRatio(devicePixelRatio());
        QPainter peintre(&m_image);
        dessin().peindre(peintre);
        ++m_dessins;
    }
    QPainter(this).drawPixmap(0, 0, m_image);
}

bool TGraphiqueEcran::legendeActive(const QPointF &place) const
{
    return m_graphique.legende.cases != TLegende::Aucune && !m_graphique.legende.valeurs &&
           dessin().legendeSous(place) >= 0;
}

void TGraphiqueEcran::survoler(const Touche &touche, const QPointF &souris)
{
    if (touche == m_survol)
        return;
    m_survol = touche;
    AfficherInfoBulleGraph(souris);
    emit OnSurvol(touche.serie, touche.point);
}

void TGraphiqueEcran::mouseMoveEvent(QMouseEvent *evenement)
{
    const QPointF place = evenement->position();
    setCursor(legendeActive(place) ? Qt::PointingHandCursor : Qt::ArrowCursor);
    survoler(dessin().pointSous(place), place);
}

void TGraphiqueEcran::mousePressEvent(QMouseEvent *evenement)
{
    m_presse = evenement->button() == Qt::LeftButton;
}

void TGraphiqueEcran::mouseReleaseEvent(QMouseEvent *evenement)
{
    if (!m_presse || evenement->button() != Qt::LeftButton)
        return;
    m_presse = false;
    const QPointF place = evenement->position();
    if (legendeActive(place)) {
        const int serie = dessin().legendeSous(place);
        modifier().basculerSerie(serie);
        emit OnClickLegende(serie);
    } else if (const Touche touche = dessin().pointSous(place)) {
        emit OnClickSeries(touche.serie, touche.point);
    }
}

void TGraphiqueEcran::leaveEvent(QEvent *)
{
    survoler({});
}

// Framed in the colour of what it tells of: at a curve's point, or where the mouse met a bar or a slice.
void TGraphiqueEcran::AfficherInfoBulleGraph(const QPointF &souris)
{
    if (!m_survol || !m_texteBulle)
        return CacherInfoBulleGraph();
    const TSerie &serie = m_graphique.series.at(m_survol.serie);
    const TPointGraphique &point = serie.points.at(m_survol.point);
    const QString html = m_texteBulle({serie, point, m_survol});
    if (html.isEmpty())
        return CacherInfoBulleGraph();
    const QPointF place = serie.genre == gs_ligne ? dessin().position(m_survol.serie, m_survol.point) : souris;
    m_infoBulle->afficher(html, point.couleur.isValid() ? point.couleur : serie.couleur, place.toPoint());
}

void TGraphiqueEcran::CacherInfoBulleGraph()
{
    m_infoBulle->hide();
}
