#include "displaykit/suspendre.h"

#include <QPointer>
#include <QWidget>

std::function<void()> suspendre(QWidget *ecran)
{
    QWidget *focus = ecran->window()->focusWidget();
    const QPointer avant(focus && (focus == ecran || ecran->isAncestorOf(focus)) ? focus : nullptr);
    ecran->setEnabled(false);
    return [avant, ecran = QPointer(ecran)] {
        if (!ecran)
            return;
        ecran->setEnabled(true);
        if (avant)
            avant->setFocus(Qt::OtherFocusReason);
    };
}

void garderTouches(QWidget *ecran, QWidget *bouton, const std::function<void()> &permettre)
{
    const QWidget *avant = ecran->window()->focusWidget();
    permettre();
    if (avant && (avant == ecran || !avant->isEnabled()))
        (bouton->isEnabled() ? bouton : ecran)->setFocus();
}
