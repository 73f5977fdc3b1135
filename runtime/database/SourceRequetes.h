#pragma once

#include "runtime/database/TZeltoQuery.h"

// Where a routine gets its queries from: the program's connections (TGestionZeltoConnction), where each
// statement stands alone, or a Transaction. Whatever touches the database takes one as its first
// argument, so that its caller decides what belongs together.
class SourceRequetes
{
public:
    virtual ~SourceRequetes() = default;
    virtual TZeltoQuery getQuery() = 0;

    TZeltoQuery Open(const Enonce &enonce, const Valeurs &valeurs = {})
    {
        TZeltoQuery requete = getQuery();
        requete.Open(enonce, valeurs);
        return requete;
    }
    qint64 ExecSQL(const Enonce &enonce, const Valeurs &valeurs = {}) { return getQuery().ExecSQL(enonce, valeurs); }

protected:
    friend class Transaction;
    // The connection that a transaction on this source works on; `ouverte` tells whether one is open there already.
    virtual std::shared_ptr<TPool_ZeltoConnection> connexion(bool &ouverte) = 0;
};

// Everything done through it is kept together at valider(), or nothing is: leaving the block without it
// rolls back. On a source that is itself a transaction it joins that one, and only the outer valider() counts.
// Nothing is retried inside; a failed statement throws ErreurSQL.
//
//     Transaction t(base);
//     t.ExecSQL(SQL_communs::supprimer_tache, ...);
//     Profil_SetAuto(t, ...);
//     t.valider();
class Transaction : public SourceRequetes
{
public:
    explicit Transaction(SourceRequetes &source);
    explicit Transaction(Transaction &autre) : Transaction(static_cast<SourceRequetes &>(autre)) {} // joins, no copy
    ~Transaction() override;
    TZeltoQuery getQuery() override;
    void valider();

    // Runs `action` so that its failure undoes only itself; rethrows.
    void proteger(const std::function<void()> &action);

protected:
    std::shared_ptr<TPool_ZeltoConnection> connexion(bool &ouverte) override;

private:
    friend class Copie;
    bool m_jointe = false; // set by the source, so it stands before m_connexion
    std::shared_ptr<TPool_ZeltoConnection> m_connexion;
    bool m_finie = false;
};
