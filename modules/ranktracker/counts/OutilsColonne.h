#pragma once

#include <QWidget>

class BoutonImage;
class Grille;

// The buttons that come up over the header of a column under the mouse: to the left, away, to the right.
class OutilsColonne : public QWidget
{
    Q_OBJECT
public:
    // They serve the grid's columns from 1 on, and stand in the same parent.
    explicit OutilsColonne(Grille *grille);

    // A single column has none.
    void setNombreColonnes(int nombre);

signals:
    // Columns count from 0 here.
    void deplacer(int colonne, int vers);
    void supprimer(int colonne);

protected:
    void paintEvent(QPaintEvent *) override;
    void leaveEvent(QEvent *) override { hide(); }

private:
    void suivre(const QPoint &point);

    Grille *m_grille;
    BoutonImage *bt_nbposGauche, *bt_nbposSupp, *bt_nbposDroit;
    int m_nombre = 0, m_colonne = 0;
};
