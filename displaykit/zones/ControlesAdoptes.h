#pragma once

#include <QWidget>

// Screens make the controls, the zones place them.

// A control's own flag, whatever its parents do: what lies under a hidden panel still has its place.
inline bool montre(const QWidget *controle)
{
    return controle && !controle->isHidden();
}

// Puts the control into a parent. Only one that the screen has hidden stays hidden.
inline void adopter(QWidget *controle, QWidget *parent)
{
    if (!controle || controle->parentWidget() == parent)
        return;
    const bool cache = controle->isHidden() && controle->testAttribute(Qt::WA_WState_ExplicitShowHide);
    controle->setParent(parent);
    controle->setVisible(!cache);
}

inline void adopter(std::initializer_list<QWidget *> controles, QWidget *parent)
{
    for (QWidget *controle : controles)
        adopter(controle, parent);
}
