#include "controls/FenetreBulle.h"

#include "charts/couleurs.h"
#include "controls/TZeltoHint.h"
#include "controls/UZeltoCommun.h"

#include <QMouseEvent>
#include <QPainter>
#include <QPainterPath>
#include <QRegularExpression>

namespace {
constexpr int drapeaux = Qt::TextWordWrap | Qt::TextExpandTabs | Qt::AlignLeft | Qt::AlignTop;
}

FenetreBulle::FenetreBulle(TZeltoHint *bulle)
    : QWidget(nullptr, Qt::ToolTip | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus), m_bulle(bulle)
{
    setAttribute(Qt::WA_ShowWithoutActivating);
    setFont(PoliceArial(12));
}

FenetreBulle::~FenetreBulle() = default;

void FenetreBulle::lire(const QString &texte, int largeurMax)
{
    static const QRegularExpression ancre(QStringLiteral("<a\\b([^>]*)>([^<]*)(</a>)?"),
                                          QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression href(QStringLiteral("href\\s*=\\s*\"([^\"]*)\""),
                                         QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression saut(QStringLiteral("(\r\n|\n\r|\r|\n|<br ?/?>) *"));
    static const QRegularExpression style(QStringLiteral("</?[biu]>"), QRegularExpression::CaseInsensitiveOption);
    m_texte = texte;
    m_lien.clear();
    m_cible.clear();
    if (const QRegularExpressionMatch trouve = ancre.match(texte); trouve.hasMatch()) {
        m_cible = href.match(trouve.captured(1)).captured(1).trimmed();
        m_lien = trouve.captured(2).trimmed();
        m_texte.remove(trouve.capturedStart(), trouve.capturedLength());
    }
    // The text is plain; what a label would show in bold or on a new line keeps its words and its line.
    m_texte.remove(style).replace(saut, QStringLiteral("\n"));
    m_texte.replace(QLatin1String("&lt;"), QLatin1String("<")).replace(QLatin1String("&gt;"), QLatin1String(">"));

    const QFontMetrics mesure(font());
    m_zoneTexte = QRect(
        QPoint(10, 5),
        m_texte.isEmpty() ? QSize() : mesure.boundingRect(QRect(0, 0, largeurMax - 24, 0), drapeaux, m_texte).size());
    int largeur = m_zoneTexte.width(), hauteur = m_zoneTexte.height() + 2 * m_zoneTexte.top();
    if (!m_lien.isEmpty() && !m_cible.isEmpty()) {
        QFont gras = font();
        gras.setBold(true);
        largeur = qMax(largeur, QFontMetrics(gras).horizontalAdvance(m_lien));
        hauteur += 25;
        m_zoneTexte.setWidth(largeur);
        setCursor(Qt::PointingHandCursor);
    } else {
        unsetCursor();
    }
    resize(largeur + 10 + 14, hauteur);
}

void FenetreBulle::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), Couleur::FondBulle);
    toile.setPen(Qt::yellow);
    toile.drawRoundedRect(rect().adjusted(0, 0, -1, -1), 2.5, 2.5);
    toile.setPen(Qt::black);
    toile.drawText(m_zoneTexte, drapeaux, m_texte);
    if (m_lien.isEmpty() || m_cible.isEmpty())
        return;
    QFont police = font();
    police.setBold(true);
    police.setUnderline(true);
    toile.setFont(police);
    toile.setPen(QColor(51, 51, 153));
    toile.drawText(QRect(m_zoneTexte.left(), m_zoneTexte.top() + m_zoneTexte.height() + 5, m_zoneTexte.width(), 25),
                   Qt::AlignHCenter | Qt::AlignTop, m_lien);
}

void FenetreBulle::resizeEvent(QResizeEvent *event)
{
    QPainterPath forme;
    forme.addRoundedRect(rect(), 2.5, 2.5);
    setMask(QRegion(forme.toFillPolygon().toPolygon()));
    QWidget::resizeEvent(event);
}

void FenetreBulle::enterEvent(QEnterEvent *event)
{
    m_bulle->m_minuterie.stop();
    QWidget::enterEvent(event);
}

void FenetreBulle::leaveEvent(QEvent *event)
{
    m_bulle->MasquerApres(100);
    QWidget::leaveEvent(event);
}

void FenetreBulle::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton && rect().contains(event->pos()))
        m_bulle->cliquer();
}

QPoint PlacerBulle(const QPoint &point, const QSize &taille, const QRect &ecran)
{
    // Above the point in the upper half of the screen and below it in the lower half, to its left in the left half:
    // the other way round where the screen ends.
    const QPoint milieu = ecran.center();
    bool gauche = point.x() <= milieu.x();
    bool haut = point.y() <= milieu.y();
    if (gauche && point.x() - taille.width() < ecran.left())
        gauche = false;
    else if (!gauche && point.x() + taille.width() > ecran.right() + 1)
        gauche = true;
    if (haut && point.y() - taille.height() < ecran.top())
        haut = false;
    else if (!haut && point.y() + taille.height() > ecran.bottom() + 1)
        haut = true;
    const int x = gauche ? point.x() - taille.width() : point.x();
    const int y = haut ? point.y() - taille.height() : point.y();
    return {qMax(ecran.left(), qMin(x, ecran.right() + 1 - taille.width())),
            qMax(ecran.top(), qMin(y, ecran.bottom() + 1 - taille.height()))};
}
