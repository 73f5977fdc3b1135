#pragma once

#include "workbench/MenuSurvole.h"

// The kinds of a new analysis and the web tools, dropped from "Nouvelle analyse".
class MenuNouvelleAnalyse : public MenuSurvole
{
    Q_OBJECT
public:
    enum Entree { PERF, POP, CONC, IND, SITE, MOTS_CLES, BENCHMARK, NOMBRE };
    explicit MenuNouvelleAnalyse(QWidget *parent);

    void Ouvrir(const QRect &bouton); // in the parent's coordinates
    void montrerWebtools(bool montrer) { m_nombre = montrer ? NOMBRE : MOTS_CLES; }

signals:
    void choisie(int entree);

protected:
    int nombre() const override { return m_nombre; }
    int entreeSous(const QPoint &point) const override;
    void choisir(int entree) override;
    void paintEvent(QPaintEvent *) override;

private:
    int m_nombre = NOMBRE; // the web tools stand last
};
