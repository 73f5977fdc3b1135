#pragma once

#include <QWidget>

class TLabelHTML;

// The balloon of a chart: a text in a frame of the curve's colour.
class TInfoBulleGraphique : public QWidget
{
    Q_OBJECT
public:
    explicit TInfoBulleGraphique(QWidget *graphique);

    void afficher(const QString &html, const QColor &couleur, const QPoint &place);

    // Above the point, or under it where the chart ends; never past its sides.
    static QRect placer(const QSize &taille, const QPoint &place, int largeurGraphique);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    TLabelHTML *m_label;
    QColor m_couleur;
};
