#pragma once

#include "projects/constantes.h"

#include <QWidget>

class LibelleLien;

// A bar that shows a percentage, in the look of one module.
class BarreProgression : public QWidget
{
public:
    enum Style { Concurrence = 1, Indexation, Positions, Popularite, PopularitePetite, Site };

    BarreProgression(Style style, const QColor &fond, QWidget *parent = nullptr);

    int pourcent() const { return m_pourcent; }
    void setPourcent(int pourcent);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const Style m_style;
    const QColor m_fond;
    int m_pourcent = 0;
};

// Stands for a report that is being collected: the bar of the whole run, and a link to the report before. A module
// that tells more derives from it and adds its own controls under the bar.
class PanneauProgression : public QWidget
{
    Q_OBJECT
public:
    explicit PanneauProgression(BarreProgression::Style style, QWidget *parent = nullptr);

    // The screen calls these: the first for each load, the others after it and with each message of the run.
    virtual void ouvrir(const IdsRapport &ids, bool avecPrecedent);
    virtual void progression(int pourcent);
    virtual void etape(const QString &) {}

    int pourcent() const { return prog_ProgPrinc->pourcent(); }

signals:
    void precedentDemande();

protected:
    // Over the whole width, under what is there.
    void ajouterDetail(QWidget *detail);

private:
    BarreProgression *prog_ProgPrinc;
    LibelleLien *bt_ProgPrinc_prec;
    QLabel *img_ProgPrinc_prec;
};
