#pragma once

#include <QWidget>

class LibelleLien;
class TZeltoBTMultiple;

// The two tabs above the leaders: the ranking with its switch between table and chart, and the detailed analysis,
// which opens once a site is ticked.
class BandeauLeaders : public QWidget
{
    Q_OBJECT
public:
    enum Vue { Tableau, Graphique, Detail };

    BandeauLeaders();

    void montrer(Vue vue, bool avecCoches);
    QPoint ancreDetail() const; // where a bubble points at the right tab, on the screen

signals:
    void demandee(BandeauLeaders::Vue vue);

protected:
    void paintEvent(QPaintEvent *) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;

private:
    bool surClassement(const QPoint &point) const;

    TZeltoBTMultiple *bt_SitesLeadersSP1;
    LibelleLien *m_versDetail;                   // the right tab while it can be opened
    int m_separation;                            // where the right tab starts
    Vue m_vue = Tableau, m_classement = Tableau; // the second is what the left tab showed last
};
