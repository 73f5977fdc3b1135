#pragma once

#include "workbench/start/MajEnAttente.h"

#include <QWidget>

class Grille;
class TLabelHTML;
class TZeltoButton;

// Lists the updates that wait, on the splash.
class TFrameUpdate : public QWidget
{
    Q_OBJECT
public:
    explicit TFrameUpdate(QWidget *parent);

    void AfficherListe(const QList<MajEnAttente> &maj);

signals:
    void pasMAJ(); // "Ne pas mettre à jour"

protected:
    bool eventFilter(QObject *, QEvent *evenement) override;

private:
    void ajusterListe();

    Grille *AdvStringMAJ;
    TLabelHTML *LabelMajeure;
    TZeltoButton *BouttonValider, *BouttonPasMAJ;
};
