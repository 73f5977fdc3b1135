#pragma once

#include "projects/constantes.h"

#include <QWidget>

struct Atelier;
class CaseVJX;
class QLabel;
class TFrameORMCVJX;

// Third page of the wizard: keywords and engines, and whether queries use credits.
class PageMoteurs : public QWidget
{
    Q_OBJECT
public:
    explicit PageMoteurs(Atelier &atelier, QWidget *parent = nullptr);

    // Whether rank tracking (POS) or competitor watch (LEAD) uses credits.
    bool AvecVJX(Genre genre) const;
    void SetVJX(Genre genre, bool avecVJX);

    CaseVJX *cb_vjx;
    TFrameORMCVJX *FrameORMCVJX1;

private:
    QLabel *lb_profondeurVJX;
};
