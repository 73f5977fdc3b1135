#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "results/positions/IntervalleSynthese.h"

class QButtonGroup;
class QHBoxLayout;
class QSpinBox;
class TZeltoButton;

// Asks for a new column of counts: one rank, the first ranks, or a range.
class TFormConfigSynthesePos2 : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TFormConfigSynthesePos2(QWidget *proprietaire);

    // Above a point of the host; returns when it has closed. A column that exists already can't be made.
    std::optional<IntervalleSynthese> Afficher(QWidget *hote, const QPoint &point,
                                               const IntervallesSynthese &existantes);

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    QHBoxLayout *creerChoix(IntervalleSynthese::Genre genre, const QString &html);
    QSpinBox *creerRang(IntervalleSynthese::Genre genre, int minimum, int valeur);
    std::optional<IntervalleSynthese> ChoixCourant() const; // none that could be made
    void verifier();

    QButtonGroup *m_choix;
    QSpinBox *SpinPos1, *SpinPos2, *SpinMin, *SpinPos3;
    TZeltoButton *BouttonAjouter;
    IntervallesSynthese m_existantes;
};
