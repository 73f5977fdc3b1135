#pragma once

class QWidget;

// One view of a result zone: a table, a chart, both...
class TUneVue
{
public:
    virtual ~TUneVue() = default;
    virtual void Placer() = 0;
    virtual void Afficher(bool visible) = 0;

    QWidget *zone = nullptr;        // the panel that holds the view
    QWidget *controleBas = nullptr; // what stands under its table, such as the paging
    bool avecMarge = false;         // 15 pixels stay free on both sides
};
