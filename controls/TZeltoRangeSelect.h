#pragma once

#include "controls/PisteCurseurs.h"

// A slider that picks an interval: each of its two values stops at the other. Its setters raise no signal.
class TZeltoRangeSelect : public PisteCurseurs
{
    Q_OBJECT

public:
    explicit TZeltoRangeSelect(QWidget *parent = nullptr) : PisteCurseurs({20, 50}, parent) {}

    int valeur1() const { return curseur(0); }
    int valeur2() const { return curseur(1); }
    void Setvaleur1(int valeur) { setCurseur(0, valeur); }
    void Setvaleur2(int valeur) { setCurseur(1, valeur); }
    // Not above the maximum.
    void Setmin(int min) { setBornes(std::min(min, max()), max()); }
};
