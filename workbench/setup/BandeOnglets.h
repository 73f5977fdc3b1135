#pragma once

#include "controls/RangeeChoix.h"

class TZeltoHint;

// A strip of tabs at the top of a popup, with a help picture where a tab has a help text.
class BandeOnglets : public RangeeChoix
{
    Q_OBJECT
public:
    struct Onglet
    {
        QString titre, aide;
    };
    explicit BandeOnglets(const QList<Onglet> &onglets, QWidget *parent = nullptr);

    int courant() const { return m_courant; }
    void SetCourant(int onglet); // raises no signal

signals:
    void choisi(int onglet);

protected:
    QList<Choix> choix() const override;
    int rangChoisi() const override { return m_courant; }
    void choisirRang(int rang) override;
    void dessiner(QPainter &toile) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;

private:
    int sous(const QPoint &point) const;

    struct Place
    {
        QString titre;
        int gauche, largeur;
        bool avecAide;
    };
    QList<Place> m_places;
    int m_courant = 0;
};
