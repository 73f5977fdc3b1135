#pragma once

#include <QWidget>

// A painted row of choices, such as tabs. Tab reaches the row as one control; there the arrows move the focus frame
// from choice to choice, and Space or Return does what a click on the framed one does.
class RangeeChoix : public QWidget
{
    Q_OBJECT

public:
    explicit RangeeChoix(QWidget *parent = nullptr);

protected:
    struct Choix
    {
        QRect place; // null while it can't be seen
        QString nom; // what a screen reader says
        bool surFonce = false;
    };
    virtual QList<Choix> choix() const = 0;
    virtual int rangChoisi() const = 0; // -1: none
    virtual void choisirRang(int rang) = 0;
    // The frame comes to this one, which may have to be scrolled into view.
    virtual void amener(int /*rang*/) {}
    virtual void dessiner(QPainter &toile) = 0;

    void paintEvent(QPaintEvent *event) final;
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;

private:
    int rangVise() const;
    void viser(int rang);

    int m_vise = 0;
    int m_choisiAlors = -1; // another choice takes the frame along
};
