#include "displaykit/TInfoBulleGraphique.h"

#include "controls/TLabelHTML.h"
#include "controls/UZeltoCommun.h"
#include "controls/dessinerRectangle.h"

#include <QPainter>

TInfoBulleGraphique::TInfoBulleGraphique(QWidget *graphique) : QWidget(graphique), m_label(new TLabelHTML(this))
{
    m_label->setFont(PoliceArial(13));
    setAttribute(Qt::WA_TransparentForMouseEvents); // or it would flicker under the mouse
    hide();
}

void TInfoBulleGraphique::afficher(const QString &html, const QColor &couleur, const QPoint &place)
{
    m_couleur = couleur;
    m_label->SetHTMLText(html);
    const int sauts = html.count("<br", Qt::CaseInsensitive);
    m_label->setGeometry(5, 7, m_label->sizeHint().width(), 17 * sauts + 22);
    setGeometry(placer({m_label->width() + 10, 17 * sauts + 29}, place, parentWidget()->width()));
    show();
    raise();
    update();
}

QRect TInfoBulleGraphique::placer(const QSize &taille, const QPoint &place, int largeurGraphique)
{
    const int dessus = place.y() - taille.height() - 5;
    int gauche = place.x() - taille.width() / 2;
    if (gauche < 0)
        gauche = 10;
    if (gauche + taille.width() > largeurGraphique)
        gauche = largeurGraphique - taille.width() - 10;
    return {QPoint(gauche, dessus < 0 ? place.y() + 10 : dessus), taille};
}

void TInfoBulleGraphique::paintEvent(QPaintEvent *)
{
    QPainter peintre(this);
    peintre.setPen(m_couleur);
    peintre.setBrush(Qt::white);
    dessinerRectangle(peintre, rect());
}
