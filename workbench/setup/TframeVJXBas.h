#pragma once

#include "projects/TGestionVJX.h"
#include "runtime/database/SourceRequetes.h"

#include <QWidget>

class TLabelHTML;

// The strip at the foot of a page that tells how many credits are left. Hidden without a credit service.
class TframeVJXBas : public QWidget
{
    Q_OBJECT
public:
    TframeVJXBas(TGestionVJX &vjx, std::shared_ptr<SourceRequetes> base, QWidget *parent = nullptr);
    void Actualiser();

signals:
    void visibiliteChangee();

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const TGestionVJX &m_vjx;
    TLabelHTML *lb_etatActuel;
};
