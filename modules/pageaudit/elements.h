#pragma once

#include "charts/TGraphique.h"

class QWidget;

// What the views of the page audit share. A page is 0 for URL 1 and 1 for URL 2.

QColor couleurDeLaPage(int page);
QImage carreDeLaPage(int page, int cote);

// An icon and a title, and a control of the view's right behind them.
QWidget *titreDeSection(const QString &titre, int icone, QWidget *controle = nullptr);

// A text of a page as it is shown: a faulty page can make a title or an anchor of all that it holds.
QString abreger(const QString &texte);

struct Barre
{
    QString libelle;
    int valeur;
};
// Lying bars, the first at the top. Those of two pages stand back to back, the first page's to the left.
TGraphique barresParBalise(const QList<QList<Barre>> &pages, const QString &axeValeurs, const QString &axeBalises);
