#pragma once

#include "controls/PisteCurseurs.h"

// A slider that picks one whole number. Its setters raise no signal.
class TZeltoTrackBar : public PisteCurseurs
{
    Q_OBJECT

public:
    explicit TZeltoTrackBar(QWidget *parent = nullptr) : PisteCurseurs({20}, parent) {}

    int valeur() const { return curseur(0); }
    void Setvaleur(int valeur) { setCurseur(0, valeur); }
    // Ignored above the maximum.
    void Setmin(int min)
    {
        if (min <= max())
            setBornes(min, max());
    }
};
