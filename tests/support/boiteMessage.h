#pragma once

#include "controls/TLabelHTML.h"
#include "displaykit/Tpopupmessage.h"

#include <QApplication>
#include <QTest>
#include <QTimer>

#include <functional>

// The message box that is open, if there is one.
inline Tpopupmessage *boiteMessage()
{
    for (QWidget *widget : QApplication::allWidgets())
        if (auto *boite = qobject_cast<Tpopupmessage *>(widget); boite && boite->isVisible())
            return boite;
    return nullptr;
}

// Does something, answers the box that follows with OK and gives its text; empty when none came within `attente` ms.
inline QString messageApres(const std::function<void()> &action, int attente = 10'000)
{
    QString texte;
    QTimer horloge; // the box runs a loop of its own
    QObject::connect(&horloge, &QTimer::timeout, &horloge, [&texte] {
        Tpopupmessage *const boite = boiteMessage();
        if (!boite)
            return;
        for (const auto *label : boite->findChildren<TLabelHTML *>())
            if (label->isVisible())
                texte += label->HTMLText();
        QTest::keyClick(boite, Qt::Key_Return);
    });
    horloge.start(10);
    action();
    for (int i = 0; i < attente / 20 && (texte.isEmpty() || boiteMessage()); ++i)
        QTest::qWait(20);
    return texte;
}
