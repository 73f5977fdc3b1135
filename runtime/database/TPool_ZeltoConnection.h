#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

struct pg_conn;
struct pg_cancel;

// One connection and the thread that may use it. It is free while nothing draws on it. It connects at the
// first statement and stays connected for the next owner.
class TPool_ZeltoConnection
{
public:
    explicit TPool_ZeltoConnection(const ParamsConnexion &params) : m_params(params) {}
    ~TPool_ZeltoConnection();

    enum Etat { Libre, AMoi };
    // Takes the entry for the calling thread and counts one more use, when its state is the wanted one.
    bool prendre(Etat voulu);
    // One more use of an entry that the caller holds already.
    void reprendre();
    void rendre();
    bool estProprietaire() const;

    void ReCreate();
    void deconnecter();
    // Ends the statement that runs there, if any; its thread gets the error.
    void annuler();
    bool EstConnecte() const;
    // Sends one text, which may hold several statements, and returns the last result. Throws ErreurSQL.
    std::shared_ptr<pg_result> envoyer(const QByteArray &sql);

    // The steps of a COPY, for Copie.h. Each throws ErreurSQL.
    void commencerCopie(const QByteArray &sql);
    void ecrireCopie(QByteArrayView octets);
    bool lireCopie(QByteArray &lignes);             // appends one row; false when there is none left
    qint64 finirCopie(const char *refus = nullptr); // the number of rows. A refusal makes a COPY FROM fail

    void commencer(); // a transaction
    void finir(const char *ordre);
    bool enTransaction() const { return m_transaction; }
    // Set by a part that ended early: the transaction can't be kept any more. Only its thread asks.
    bool abandonnee = false;
    const QString &cleNoms() const { return m_params.cleNoms; }

private:
    void SetConnect();
    void nettoyer();
    std::shared_ptr<pg_result> lancer(const QByteArray &sql);
    std::shared_ptr<pg_result> dernierResultat();
    ErreurSQL erreur(const pg_result *resultat = nullptr) const;

    const ParamsConnexion m_params;
    mutable QMutex m_verrouEtat; // owner and count
    Qt::HANDLE m_proprietaire = nullptr;
    int m_usages = 0; // live queries and transactions
    std::atomic<bool> m_transaction = false;

    mutable QRecursiveMutex m_verrouLien; // two threads never mix their answers on one connection
    pg_conn *m_lien = nullptr;
    QMutex m_verrouAnnulation; // the other one is held as long as a statement runs
    pg_cancel *m_annulation = nullptr;
    bool m_copieEntrante = false;
    bool m_reglages = false; // a statement changed settings of the session
};
