#pragma once

#include <QLabel>

class Korvel4;

// The main window, still empty.
class FenetrePrincipale : public QLabel
{
    Q_OBJECT
public:
    explicit FenetrePrincipale(Korvel4 &programme);

protected:
    void closeEvent(QCloseEvent *) override;
};
