#pragma once

#include <QWidget>

// The ground of a detail panel: yellow, with its title written upwards at its left.
class LegendeVerticale : public QWidget
{
public:
    // Fills the panel, behind its other controls, and follows its size.
    explicit LegendeVerticale(QWidget *panneau, const QString &titre = {});

protected:
    void paintEvent(QPaintEvent *) override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    const QString m_titre;
};
