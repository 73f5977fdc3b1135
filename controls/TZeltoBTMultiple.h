#pragma once

#include "controls/RangeeChoix.h"
#include "controls/UZeltoCommun.h"

#include <QImage>

#include <array>

// A row of joined buttons of which one is chosen: the switch between views.
class TZeltoBTMultiple : public RangeeChoix
{
    Q_OBJECT

public:
    explicit TZeltoBTMultiple(QWidget *parent = nullptr);
    explicit TZeltoBTMultiple(const QStringList &items, TZeltoTypeBTMultiple type = tbm_normale,
                              QWidget *parent = nullptr);

    QStringList Items() const { return m_items; }
    void SetItems(const QStringList &items);
    int ItemIndex() const { return m_index; }
    // -1: none. Raises no signal.
    void SetItemIndex(int index);
    void SettypeBoutton(TZeltoTypeBTMultiple type);
    // The icon of one of the first ten items.
    void SetImage(int item, const QImage &image);
    void SetAutoSize(bool automatique);

    QSize sizeHint() const override;

signals:
    // After each click or key, also on the chosen item.
    void onchange();

protected:
    QList<Choix> choix() const override;
    int rangChoisi() const override { return m_index; }
    void choisirRang(int rang) override;
    void dessiner(QPainter &toile) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void leaveEvent(QEvent *event) override;

private:
    int largeurContenu(int item) const;
    int largeurNecessaire() const;
    int largeurSeparateur() const;
    std::vector<int> bords() const;
    int itemSous(int x) const;
    void ajuster();

    QStringList m_items;
    int m_index = -1;
    int m_survole = -1;
    TZeltoTypeBTMultiple m_type = tbm_normale;
    bool m_tailleAuto = false;
    std::array<QImage, 10> m_images;
    QFont m_police;
};
