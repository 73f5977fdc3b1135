#pragma once

#include "projects/TGestionVJX.h"

#include <QWidget>

class QCheckBox;

// "Activer l'" with the logo of the credit service: whether an analysis uses credits. Hidden while there is no service.
class CaseVJX : public QWidget
{
    Q_OBJECT
public:
    explicit CaseVJX(TGestionVJX &vjx, QWidget *parent = nullptr);

    // Without a service it can't be ticked, but a tick stays while the task server restarts.
    bool Cochee() const;
    // The same as a click of the user.
    void Cocher(bool cochee);
    // Ticks it for a new analysis: now, or once the service has answered. After a start the user may be faster.
    void proposer();

signals:
    void change(bool cochee);

private:
    TGestionVJX &m_vjx;
    QCheckBox *cb_vjx;
};

// True when the credits cover a run, or the user goes on without any; `desactiver` then takes them off.
bool SoldeVJXSuffit(QWidget *hote, const TGestionVJX &vjx, int necessaires, const std::function<void()> &desactiver);
