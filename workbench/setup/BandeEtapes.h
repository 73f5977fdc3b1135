#pragma once

#include "controls/RangeeChoix.h"

#include <functional>

// The steps of a wizard in a row: those reached are blue, and one that can be gone to is clicked.
class BandeEtapes : public RangeeChoix
{
    Q_OBJECT
public:
    struct Etape
    {
        int page; // pages are reached in the order of their numbers
        QString libelle;
    };

    explicit BandeEtapes(bool numerotee, QWidget *parent = nullptr);
    void Montrer(const QList<Etape> &etapes, int courante);
    // Says whether a click on the step would lead there.
    std::function<bool(int page)> accessible;
    QRect place(int page) const;

    QSize sizeHint() const override { return {400, 36}; }

signals:
    void choisie(int page);

protected:
    QList<Choix> choix() const override;
    int rangChoisi() const override;
    void choisirRang(int rang) override;
    void dessiner(QPainter &toile) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;

private:
    int pageSous(int x) const;

    const bool m_numerotee;
    QList<Etape> m_etapes;
    int m_courante = 0;
};
