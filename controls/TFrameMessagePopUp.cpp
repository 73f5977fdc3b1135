#include "controls/TFrameMessagePopUp.h"

#include "controls/TLabelHTML.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"
#include "runtime/arrondis.h"

#include <QPainter>

TFrameMessagePopUp::TFrameMessagePopUp(QWidget *parent)
    : QWidget(parent), img_bull(FormG().getImageNommee("BULLE_MESSAGE")), lb_message(new TLabelHTML(this))
{
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setFixedSize(tailleImage(img_bull));
    lb_message->setFont(PoliceArial(11));
    lb_message->setGeometry(13, 8, 233, 44);
    TimerFin.setSingleShot(true);
    connect(&TimerFin, &QTimer::timeout, this, &TFrameMessagePopUp::Masquer);
    hide();
}

void TFrameMessagePopUp::Afficher(const QString &html, const QPoint &point, int millisecondes)
{
    const QPoint pointe = parentWidget()->mapFromGlobal(point);
    move(pointe.x() - arrondirEntier(width() / 2.0), pointe.y() - height() + 6);
    lb_message->SetHTMLText(html);
    TimerFin.start(millisecondes);
    raise();
    show();
}

void TFrameMessagePopUp::Masquer()
{
    TimerFin.stop();
    hide();
}

void TFrameMessagePopUp::paintEvent(QPaintEvent *)
{
    QPainter(this).drawImage(0, 0, img_bull);
}
