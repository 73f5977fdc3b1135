#pragma once

#include <QWidget>

// A small painted menu over a page. It closes when the mouse leaves it, with a click elsewhere, with Escape or Tab, and
// when another window comes up. The arrows move through it, Return and the space bar choose.
class MenuSurvole : public QWidget
{
public:
    explicit MenuSurvole(QWidget *parent);
    virtual void Fermer() { hide(); }

protected:
    virtual int nombre() const = 0;
    virtual int entreeSous(const QPoint &point) const = 0; // -1: none
    virtual bool active(int /*entree*/) const { return true; }
    virtual void choisir(int entree) = 0; // an active one
    int survolee() const { return m_survolee; }

    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;
    void leaveEvent(QEvent *) override;
    void showEvent(QShowEvent *) override;
    void hideEvent(QHideEvent *) override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void survoler(int entree);
    void cliquer(int entree);

    int m_survolee = -1;
};
