#pragma once

#include "platform/docking/x11.h"

#include <QAbstractNativeEventFilter>
#include <QPointer>
#include <QTimer>
#include <QWindow>

// The window of this program in which windows of others are docked, one of them shown.
//
// For the desktop there is only this window, so it gets the keys back after minimising, a change of desktop or a closed
// dialog. It hands them on.
class FenetreHote : public QObject, QAbstractNativeEventFilter
{
public:
    explicit FenetreHote(QWindow *fenetre, QObject *parent = nullptr);

    // Who is shown, 0 for nobody. The former one is hidden even if its program no longer answers.
    void montrer(WId ancree);
    WId montree() const { return m_montree; }
    // Not while a popup of this program is open or another program is used.
    void rendreClavier();
    // Keys that this program answers although a docked window has them all, wherever the keyboard's layout puts them.
    void reserver(const QList<x11::Touche> &touches);

private:
    bool nativeEventFilter(const QByteArray &genre, void *message, qintptr *) override;

    const QPointer<QWindow> m_fenetre;
    WId m_montree = 0;
    QList<x11::Touche> m_touches;
    QTimer m_disposition; // one change of it is told many times
};
