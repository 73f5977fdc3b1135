#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

// A fresh database that holds schema commun, for one test; it goes with the object.
//
//     BaseDeTest base;
//     base.Open(SQL_communs::lire_poids_positions);
class BaseDeTest : public TGestionZeltoConnction
{
public:
    BaseDeTest();
    ~BaseDeTest();

    // First value of a query's first row, -1 when there is none.
    qint64 nombre(const QString &sql, const Valeurs &valeurs = {});
};
