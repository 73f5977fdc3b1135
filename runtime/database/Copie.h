#pragma once

#include "runtime/database/SourceRequetes.h"

// Rows that flow into or out of a table, in the text format of COPY, without ever being held whole. While one
// lives and hasn't ended, its transaction takes no other statement; one that is dropped before its end is
// broken off, and the transaction can only roll back. Every failure is an ErreurSQL.
class Copie
{
public:
    Copie(const Copie &) = delete;

protected:
    Copie(Transaction &transaction, const Enonce &enonce, const Valeurs &valeurs);
    ~Copie() = default;
    // Runs one step on the connection; its failure is logged and ends the copy.
    void tenter(const std::function<void()> &etape);

    const std::shared_ptr<TPool_ZeltoConnection> m_connexion;
    bool m_finie = false;

private:
    const QString m_sql;
};

// For a statement "COPY ... FROM STDIN":
//
//     CopieEntrante copie(t, SQL_x::copier_pages, valeurs);
//     copie.ecrire(lignes.octets());
//     copie.finir();
class CopieEntrante : public Copie
{
public:
    CopieEntrante(Transaction &transaction, const Enonce &enonce, const Valeurs &valeurs = {});
    ~CopieEntrante();
    // Pieces of any size; they may end in the middle of a row.
    void ecrire(QByteArrayView octets);
    // Returns the number of rows written. A row that the table refuses shows only here.
    qint64 finir();
};

// For a statement "COPY ... TO STDOUT".
class CopieSortante : public Copie
{
public:
    CopieSortante(Transaction &transaction, const Enonce &enonce, const Valeurs &valeurs = {});
    ~CopieSortante();
    // The next whole rows, some 64 KB of them. Empty once all have come.
    QByteArray lire();
    qint64 lignes() const { return m_lignes; } // read so far

private:
    qint64 m_lignes = 0;
};

// Writes rows for a CopieEntrante: lignes.entier(3).texte(titre).nul().finLigne();
class LignesCopie
{
public:
    LignesCopie &entier(qint64 valeur);
    LignesCopie &reel(float valeur);
    LignesCopie &booleen(bool valeur) { return champ(valeur ? "t" : "f"); }
    LignesCopie &texte(QStringView valeur) { return texteUtf8(valeur.toUtf8()); }
    LignesCopie &texteUtf8(QByteArrayView valeur); // NUL, which no text column takes, is dropped
    LignesCopie &nul() { return champ("\\N"); }
    void finLigne() { m_octets.back() = '\n'; }

    const QByteArray &octets() const { return m_octets; }

private:
    LignesCopie &champ(QByteArrayView valeur);
    QByteArray m_octets;
};

// A whole CopieEntrante of these rows.
qint64 copier(Transaction &transaction, const Enonce &enonce, const Valeurs &valeurs, const LignesCopie &lignes);
