#include "displaykit/zones/LegendeVerticale.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "controls/dessinerRectangle.h"
#include "pictures/TFormG.h"
#include "runtime/arrondis.h"

#include <QEvent>
#include <QPainter>

LegendeVerticale::LegendeVerticale(QWidget *panneau, const QString &titre) : QWidget(panneau), m_titre(titre)
{
    panneau->installEventFilter(this);
    resize(panneau->size());
    lower();
    show();
}

bool LegendeVerticale::eventFilter(QObject *objet, QEvent *evenement)
{
    if (evenement->type() == QEvent::Resize)
        resize(parentWidget()->size());
    return QWidget::eventFilter(objet, evenement);
}

void LegendeVerticale::paintEvent(QPaintEvent *)
{
    QPainter peintre(this);
    peintre.setPen(QColor(0xFAFA9A));
    peintre.setBrush(Couleur::FondSurligne);
    dessinerRectangle(peintre, rect());
    peintre.setFont(PoliceArial(11));
    peintre.setPen(Couleur::TexteSecondaire);
    const int largeur = peintre.fontMetrics().horizontalAdvance(m_titre);
    FormG().dessinerTexteOriente(m_titre, peintre, 7, height() - arrondirEntier((height() - largeur) / 2.0) + 3, 90);
}
