#pragma once

#include "runtime/TGestionZeltoConnction.h"

// A fresh database that holds schema commun, for one test; it goes with the object.
//
//     BaseDeTest base;
//     base.Open(get_SQL_communs(5));
class BaseDeTest : public TGestionZeltoConnction
{
public:
    BaseDeTest();
    ~BaseDeTest();
};
