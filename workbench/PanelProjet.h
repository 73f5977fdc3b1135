#pragma once

#include <QWidget>

class QLabel;

// The dashboard of the open project: its name over its analyses.
class PanelProjet : public QWidget
{
    Q_OBJECT
public:
    explicit PanelProjet(QWidget *parent);

    void SetNom(const QString &nom);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QLabel *lb_nomProjet;
};
