#pragma once

#include <QStringList>
#include <QWidget>

// A list of choices of which one holds, each with its round mark.
class GroupeRadio : public QWidget
{
    Q_OBJECT

public:
    explicit GroupeRadio(const QStringList &items = {}, QWidget *parent = nullptr);

    QStringList Items() const { return m_items; }
    void SetItems(const QStringList &items);
    int ItemIndex() const { return m_index; }
    // -1: none. Raises no signal.
    void SetItemIndex(int index);

    QSize sizeHint() const override;

signals:
    void OnClick();

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    void choisir(int index);

    QStringList m_items;
    int m_index = -1;
};
