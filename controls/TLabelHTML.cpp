#include "controls/TLabelHTML.h"

#include "controls/GardePression.h"
#include "controls/UZeltoCommun.h"
#include "controls/dessinerRectangle.h"

#include <QMouseEvent>
#include <QPainter>

TLabelHTML::TLabelHTML(QWidget *parent) : TLabelHTML(QString(), parent) {}

TLabelHTML::TLabelHTML(const QString &html, QWidget *parent) : QWidget(parent), m_html(html)
{
    QSizePolicy regle(QSizePolicy::Preferred, QSizePolicy::Minimum);
    regle.setHeightForWidth(true);
    setSizePolicy(regle);
    setMouseTracking(true);
    setFont(PoliceArial(11));
    relire();
}

void TLabelHTML::SetHTMLText(const QString &html)
{
    if (html == m_html)
        return;
    m_html = html;
    relire();
}

void TLabelHTML::SetCouleurTexte(const QColor &couleur)
{
    m_couleur = couleur;
    relire();
}

void TLabelHTML::SetCouleurLien(const QColor &couleur)
{
    m_couleurLien = couleur;
    relire();
}

void TLabelHTML::SetInterligne(int pixels)
{
    m_texte.setInterligne(pixels);
    ajuster();
}

void TLabelHTML::SetFond(const QColor &couleur)
{
    m_fond = couleur;
    update();
}

void TLabelHTML::SetBordure(const QColor &couleur)
{
    m_bordure = couleur;
    update();
}

void TLabelHTML::SetMarges(const QMargins &marges)
{
    m_marges = marges;
    ajuster();
}

void TLabelHTML::SetAutoSize(bool automatique)
{
    m_tailleAuto = automatique;
    ajuster();
}

void TLabelHTML::SetLargeur(int largeur)
{
    const int hauteur = heightForWidth(largeur);
    if (m_tailleAuto)
        setFixedHeight(hauteur);
    resize(largeur, hauteur);
}

int TLabelHTML::heightForWidth(int largeur) const
{
    return m_texte.hauteur(largeurTexte(largeur)) + m_marges.top() + m_marges.bottom();
}

QSize TLabelHTML::sizeHint() const
{
    const int largeur = m_texte.largeurNaturelle() + m_marges.left() + m_marges.right();
    return {largeur, heightForWidth(largeur)};
}

QSize TLabelHTML::minimumSizeHint() const
{
    return {0, 0};
}

void TLabelHTML::relire()
{
    ++m_misesEnPage;
    m_texte.definir(m_html, font(), m_couleur, m_couleurLien);
    setFocusPolicy(m_texte.liens().isEmpty() ? Qt::NoFocus : Qt::TabFocus);
    setAccessibleName(m_texte.texteSimple());
    ajuster();
}

void TLabelHTML::ajuster()
{
    if (m_tailleAuto)
        setFixedHeight(heightForWidth(width()));
    updateGeometry();
    update();
}

void TLabelHTML::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    if (m_fond.isValid())
        toile.fillRect(rect(), m_fond);
    if (m_bordure.isValid()) {
        toile.setPen(m_bordure);
        dessinerRectangle(toile, rect());
    }
    toile.setClipRect(rect().marginsRemoved(m_marges));
    m_texte.dessiner(toile, {m_marges.left(), m_marges.top()}, largeurTexte(width()));
    for (const QRect &place : m_texte.liens().value(m_lienVise).places)
        dessinerCadreClavier(toile, this, place.translated(m_marges.left(), m_marges.top()) & rect());
}

void TLabelHTML::resizeEvent(QResizeEvent *event)
{
    if (m_tailleAuto && event->size().width() != event->oldSize().width())
        setFixedHeight(heightForWidth(width()));
    QWidget::resizeEvent(event);
}

void TLabelHTML::changeEvent(QEvent *event)
{
    if (event->type() == QEvent::FontChange)
        relire();
    QWidget::changeEvent(event);
}

void TLabelHTML::mouseMoveEvent(QMouseEvent *event)
{
    if (lienSous(event->pos()).isEmpty())
        unsetCursor();
    else
        setCursor(Qt::PointingHandCursor);
    QWidget::mouseMoveEvent(event);
}

void TLabelHTML::mousePressEvent(QMouseEvent *event)
{
    m_lienPresse = event->button() == Qt::LeftButton ? lienSous(event->pos()) : QString();
    GardePression::agirUneFois(this, !m_lienPresse.isEmpty());
    if (m_lienPresse.isEmpty())
        QWidget::mousePressEvent(event);
}

void TLabelHTML::mouseReleaseEvent(QMouseEvent *event)
{
    const QString cible = std::exchange(m_lienPresse, QString());
    if (cible.isEmpty() || lienSous(event->pos()) != cible)
        return QWidget::mouseReleaseEvent(event);
    m_placeBulle = event->globalPosition().toPoint() + QPoint(0, 20);
    emit OnAnchorClick(cible);
}

void TLabelHTML::keyPressEvent(QKeyEvent *event)
{
    const TexteHTML::Lien lien = m_texte.liens().value(m_lienVise);
    const bool suivre =
        event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter || event->key() == Qt::Key_Space;
    if (!suivre || lien.places.isEmpty())
        return QWidget::keyPressEvent(event);
    if (event->isAutoRepeat())
        return;
    m_placeBulle = mapToGlobal(lien.places.last().bottomLeft() + QPoint(m_marges.left(), m_marges.top()));
    emit OnAnchorClick(lien.cible);
}

void TLabelHTML::focusInEvent(QFocusEvent *event)
{
    if (event->reason() == Qt::TabFocusReason)
        m_lienVise = 0;
    else if (event->reason() == Qt::BacktabFocusReason)
        m_lienVise = int(m_texte.liens().size()) - 1;
    QWidget::focusInEvent(event);
}

bool TLabelHTML::focusNextPrevChild(bool suivant)
{
    const int vise = m_lienVise + (suivant ? 1 : -1);
    if (vise < 0 || vise >= m_texte.liens().size())
        return QWidget::focusNextPrevChild(suivant);
    m_lienVise = vise;
    update();
    return true;
}
