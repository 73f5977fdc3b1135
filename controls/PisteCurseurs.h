#pragma once

#include <QWidget>

// What the sliders share: a track with ticks and legends over a range of whole numbers, and the cursors on it.
class PisteCurseurs : public QWidget
{
    Q_OBJECT

public:
    int min() const { return m_min; }
    int max() const { return m_max; }
    // Not below the minimum.
    void Setmax(int max);
    void SetnbInterval(int nombre);
    void SetnbLegend(int nombre);
    void Setcolor(const QColor &fond);

    // Where a value lies on the track.
    double abscisse(int valeur) const { return marge() + (valeur - m_min) * echelle(); }
    QSize sizeHint() const override { return {300, 50}; }

signals:
    // The user has moved a cursor, or tried to.
    void onchange();

protected:
    // The values in ascending order; they stay so.
    PisteCurseurs(QList<int> valeurs, QWidget *parent);

    int curseur(int numero) const { return m_valeurs[numero]; }
    void setCurseur(int numero, int valeur);
    void setBornes(int min, int max);

    void paintEvent(QPaintEvent *) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *) override;

private:
    int marge() const;
    double echelle() const; // pixels for one unit
    int pas(double pixels) const;
    QRect rectCurseur(int numero) const;
    void dessinerLegendes(QPainter &toile) const;

    QList<int> m_valeurs;
    int m_min = 0, m_max = 100;
    int m_nbInterval = 10, m_nbLegend = 3;
    QColor m_fond = Qt::white;
    int m_tenu = -1; // the cursor that is being dragged, with where that began
    int m_xDepart = 0, m_valeurDepart = 0;
};
