#pragma once

#include <QWidget>

// The kinds of a new analysis and the web tools, dropped from "Nouvelle analyse". It closes when the mouse leaves it.
class MenuNouvelleAnalyse : public QWidget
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
    void paintEvent(QPaintEvent *) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;
    void leaveEvent(QEvent *) override;
    void showEvent(QShowEvent *) override;
    void hideEvent(QHideEvent *) override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void survoler(int entree);
    int entreeSous(const QPoint &point) const;

    int m_nombre = NOMBRE; // the web tools stand last
    int m_survolee = -1;
};
