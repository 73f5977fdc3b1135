#pragma once

#include <QTimer>

#include <functional>

// Tells each time that what is typed in the open popups has yet to be stored, or no longer has. The workbench asks
// before it closes the module, and can't wait for the answer of a program that is at work.
class GuetSaisie : public QObject
{
public:
    GuetSaisie(std::function<void(bool aEnregistrer)> dire, QObject *parent);

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void regarder();

    const std::function<void(bool)> m_dire;
    QTimer m_pause;
    bool m_dit = false;
};
