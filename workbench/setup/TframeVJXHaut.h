#pragma once

#include "projects/TGestionVJX.h"
#include "runtime/database/SourceRequetes.h"

#include <QWidget>

class BoutonImage;
class QLabel;

// The banner that warns when credits run short. Closed by the user, it stays away until the program ends. Its layout
// gives it no room while it is hidden.
class TframeVJXHaut : public QWidget
{
    Q_OBJECT
public:
    TframeVJXHaut(TGestionVJX &vjx, std::shared_ptr<SourceRequetes> base, QWidget *parent = nullptr);
    void Actualiser();

signals:
    void visibiliteChangee(); // for hosts that place it themselves

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const TGestionVJX &m_vjx;
    QLabel *lb_vjx1, *lb_vjx2;
    QColor m_fond, m_bord;
    bool m_ferme = false;
};
