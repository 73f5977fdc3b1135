#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

// Counts the statements that go through it.
class SourceComptee : public SourceRequetes
{
public:
    explicit SourceComptee(const ParamsConnexion &params) : m_base(params) {}
    TZeltoQuery getQuery() override
    {
        ++nombre;
        return m_base.getQuery();
    }
    int nombre = 0;

protected:
    std::shared_ptr<TPool_ZeltoConnection> connexion(bool &) override { throw Erreur("no transaction here"); }

private:
    TGestionZeltoConnction m_base;
};
