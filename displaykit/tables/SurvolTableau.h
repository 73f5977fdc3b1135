#pragma once

#include "displaykit/tables/EtatTableau.h"

class TZeltoHint;

// Where the mouse is over a table: the cell, its buttons and its link, the cursor, the help balloon and the lit rows.
// Only rows whose look changes are painted again.
class SurvolTableau
{
public:
    // zones tells where the text and the button of a cell lie, as they are drawn.
    struct Zones
    {
        PlageColonnes texte;
        PlageColonnes bouton;
        PlageColonnes boutonSurvol;
    };
    SurvolTableau(EtatTableau &etat, std::function<Zones(int colonne, int ligne)> zones,
                  std::function<void(const QString &)> surligner)
        : m_etat(etat), m_zones(std::move(zones)), m_surligner(std::move(surligner))
    {
    }

    void deplacer(const QPoint &point, QWidget *controle, TZeltoHint *bulle);
    void quitter(TZeltoHint *bulle);

private:
    void montrerAide(QWidget *controle, TZeltoHint *bulle, const QPoint &point) const;
    bool dependDuSurvol() const;
    bool montreMain(int colonne, int ligne) const;

    EtatTableau &m_etat;
    std::function<Zones(int, int)> m_zones;
    std::function<void(const QString &)> m_surligner;
};
