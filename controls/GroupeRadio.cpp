#include "controls/GroupeRadio.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"

#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>

namespace {
constexpr int haut = 10; // the room of a caption that no group has
constexpr int hauteurItem = 18;
constexpr int marge = 4;
} // namespace

GroupeRadio::GroupeRadio(const QStringList &items, QWidget *parent) : QWidget(parent), m_items(items)
{
    setFont(PoliceArial(11));
    setFocusPolicy(Qt::StrongFocus);
}

void GroupeRadio::SetItems(const QStringList &items)
{
    m_items = items;
    m_index = qMin(m_index, int(items.size()) - 1);
    updateGeometry();
    update();
}

void GroupeRadio::SetItemIndex(int index)
{
    m_index = index >= 0 && index < m_items.size() ? index : -1;
    update();
}

QSize GroupeRadio::sizeHint() const
{
    int largeur = 0;
    for (const QString &item : m_items)
        largeur = qMax(largeur, fontMetrics().horizontalAdvance(item));
    return {largeur + 30, int(m_items.size()) * hauteurItem + 17};
}

void GroupeRadio::choisir(int index)
{
    if (index < 0 || index >= m_items.size())
        return;
    m_index = index;
    update();
    emit OnClick();
}

void GroupeRadio::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.setPen(isEnabled() ? Qt::black : Qt::gray);
    for (int i = 0; i < m_items.size(); ++i) {
        const QRect ligne(marge, haut + i * hauteurItem, width() - marge, hauteurItem);
        FormG().dessinerImage(i == m_index ? ii_interface_radio_cocher : ii_interface_radio_nonCocher, p, ligne.x(),
                              ligne.y() + 2);
        const QRect texte = ligne.adjusted(19, 0, 0, 0);
        p.drawText(texte, Qt::AlignLeft | Qt::AlignVCenter,
                   fontMetrics().elidedText(m_items[i], Qt::ElideRight, texte.width()));
        if (i == qMax(0, m_index)) {
            const int largeur = qMin(texte.width() - 1, fontMetrics().horizontalAdvance(m_items[i]) + 4);
            dessinerCadreClavier(p, this, {texte.x() - 2, texte.y() + 1, largeur, hauteurItem - 2});
        }
    }
}

void GroupeRadio::mousePressEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton && event->pos().y() >= haut)
        choisir((event->pos().y() - haut) / hauteurItem);
}

void GroupeRadio::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Down)
        choisir(m_index + 1);
    else if (event->key() == Qt::Key_Up)
        choisir(m_index - 1);
    else if (event->key() == Qt::Key_Space && m_index < 0)
        choisir(0);
    else
        QWidget::keyPressEvent(event);
}
