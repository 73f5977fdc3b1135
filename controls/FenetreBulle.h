#pragma once

#include <QWidget>

class TZeltoHint;

// The window of a balloon.
class FenetreBulle : public QWidget
{
    Q_OBJECT

public:
    explicit FenetreBulle(TZeltoHint *bulle);
    ~FenetreBulle() override;

    void lire(const QString &texte, int largeurMax);
    QString cible() const { return m_cible; }
    QString texte() const { return m_texte; }
    QString lien() const { return m_lien; }

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    TZeltoHint *m_bulle;
    QString m_texte, m_lien, m_cible;
    QRect m_zoneTexte;
};

// Where a balloon of that size goes whose anchor is at `point`, on a screen with that work area.
QPoint PlacerBulle(const QPoint &point, const QSize &taille, const QRect &ecran);
