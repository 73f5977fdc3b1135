#pragma once

#include <QAbstractScrollArea>
#include <QElapsedTimer>

class TZeltoComboBox;

// The open list of a TZeltoComboBox.
class ListeDeroulante : public QAbstractScrollArea
{
    Q_OBJECT

public:
    explicit ListeDeroulante(TZeltoComboBox *boite);

    void ouvrir();

    enum Zone { Texte, Case, IconeDroite };
    // Where a part of an item stands, in the coordinates of the viewport; empty when it has none.
    QRect place(int index, Zone zone) const;

protected:
    bool event(QEvent *event) override;
    bool eventFilter(QObject *objet, QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void hideEvent(QHideEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    int ligneSous(const QPoint &point) const;
    Zone zoneSous(int index, const QPoint &point) const;
    void viser(int index, bool montrer);
    void activer(int index, Zone zone);
    QRect placeBoite() const; // on the screen

    TZeltoComboBox *m_boite;
    int m_vise = -1;            // the item under the mouse or the keyboard
    bool m_pressionIci = false; // the click began in the list, or went over it since it opened
    QPoint m_ouverture;
    QRect m_placeBoite;
};
