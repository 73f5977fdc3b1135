#pragma once

#include "displaykit/LibelleLien.h"

// A tab over the columns of the measures that it details.
class OngletDetail : public LibelleLien
{
public:
    OngletDetail(const QString &titre, QWidget *parent);
    void setChoisi(bool choisi);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    bool m_choisi = false;
};
