#pragma once

#include "platform/Erreur.h"
#include "runtime/database/Enonce.h"
#include "runtime/database/Valeurs.h"

#include <QDateTime>
#include <QString>

#include <memory>

class TPool_ZeltoConnection;
struct pg_result;

// A statement that failed twice, or once inside a transaction. Its text says what failed, then `detail`: the server's
// own message.
class ErreurSQL : public Erreur
{
public:
    ErreurSQL(const QString &echec, const QString &detail, const QByteArray &etat);
    QString detail;                                       // the server's words
    QByteArray etat;                                      // SQLSTATE
    QString cause() const { return cause(detail, etat); } // for the user

    bool annulee() const { return etat == "57014"; } // TGestionZeltoConnction::AnnulerTout
    // The server is away, or its disk is full: later the same statement may succeed.
    bool passagere() const;

private:
    static QString cause(const QString &detail, const QByteArray &etat);
};

// A query on one pooled connection. Its rows are read whole, so they stay readable whatever
// happens to the connection afterwards. Draw, use and drop it on one thread.
class TZeltoQuery
{
public:
    // The entry is taken already; the query gives it back.
    explicit TZeltoQuery(std::shared_ptr<TPool_ZeltoConnection> connexion);
    ~TZeltoQuery();
    TZeltoQuery(TZeltoQuery &&) noexcept;
    TZeltoQuery &operator=(TZeltoQuery &&) = delete;

    void Open(const Enonce &enonce, const Valeurs &valeurs = {});
    // Returns the number of rows written.
    qint64 ExecSQL(const Enonce &enonce, const Valeurs &valeurs = {});

    // Goes to the next row, at first to the first one: while (q.suivante()) ...
    bool suivante();
    int nombre() const;
    // Any row, from 0, for who reads a long result in place of copying it.
    const TZeltoQuery &ligne(int place) { return m_ligne = place, *this; }

    // Columns of the current row, by name (without regard to case) or by position from 0.
    // An unknown column is an error. NULL reads as 0, false, an empty text or an invalid date.
    QString texte(const char *colonne) const { return texte(indice(colonne)); }
    qint64 entier(const char *colonne) const { return entier(indice(colonne)); }
    double reel(const char *colonne) const { return reel(indice(colonne)); }
    bool booleen(const char *colonne) const { return booleen(indice(colonne)); }
    QDateTime date(const char *colonne) const { return date(indice(colonne)); }
    QByteArray octets(const char *colonne) const { return octets(indice(colonne)); } // bytea
    bool estNul(const char *colonne) const { return estNul(indice(colonne)); }
    QString texte(int colonne) const;
    qint64 entier(int colonne) const;
    double reel(int colonne) const;
    bool booleen(int colonne) const;
    QDateTime date(int colonne) const;
    QByteArray octets(int colonne) const;
    bool estNul(int colonne) const;

private:
    std::shared_ptr<pg_result> lancer(const char *nom, const char *suite, const char *fin, const QString &texte,
                                      const Enonce &enonce, const Valeurs &valeurs);
    void alerter(const char *ou) const;
    int indice(const char *colonne) const;

    std::shared_ptr<TPool_ZeltoConnection> m_connexion;
    std::shared_ptr<pg_result> m_resultat;
    int m_ligne = -1;
};
