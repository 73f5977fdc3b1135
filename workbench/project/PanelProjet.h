#pragma once

#include <QWidget>

struct Atelier;
class QLabel;
class QScrollArea;
class TFrameProjetProfil;

// The dashboard of the open project: its name over its analyses, and the credits.
class PanelProjet : public QWidget
{
    Q_OBJECT
public:
    explicit PanelProjet(Atelier &atelier, QWidget *parent = nullptr);

    void SetNom(const QString &nom);
    void remonter(); // to the first analyses

    TFrameProjetProfil *FrameProjetProfil1;

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QLabel *lb_nomProjet;
    QScrollArea *ScrollBox1;
};
