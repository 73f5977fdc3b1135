#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

// Counts the statements that go through it, but for those of a transaction.
class SourceComptee : public TGestionZeltoConnction
{
public:
    using TGestionZeltoConnction::TGestionZeltoConnction;
    TZeltoQuery getQuery() override
    {
        ++nombre;
        return TGestionZeltoConnction::getQuery();
    }
    int nombre = 0;
};
