#pragma once

#include <QEventLoop>
#include <QThread>

// Runs what blocks, while the test world goes on answering.
inline void aCote(const std::function<void()> &action)
{
    const std::unique_ptr<QThread> fil(QThread::create(action));
    QEventLoop boucle;
    QObject::connect(fil.get(), &QThread::finished, &boucle, &QEventLoop::quit);
    fil->start();
    boucle.exec();
    fil->wait();
}
