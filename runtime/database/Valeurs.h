#pragma once

#include "runtime/database/Enonce.h"

#include <QDateTime>
#include <QList>
#include <QString>
#include <QStringList>

#include <memory>
#include <variant>

// The values of a statement's placeholders, by name: Valeurs().entier("IDPROJ", 3).texte("NOM", nom).
// A value keeps its type until it enters the statement, so no caller writes a quote or a backslash.
class Valeurs
{
public:
    Valeurs &entier(const char *nom, qint64 valeur) { return ajouter(nom, valeur); }
    Valeurs &reel(const char *nom, double valeur) { return ajouter(nom, valeur); }
    Valeurs &texte(const char *nom, const QString &valeur) { return ajouter(nom, valeur); }
    Valeurs &booleen(const char *nom, bool valeur) { return ajouter(nom, valeur); }
    // Date and time without time zone; an invalid one is NULL.
    Valeurs &date(const char *nom, const QDateTime &valeur) { return ajouter(nom, valeur); }
    Valeurs &octets(const char *nom, const QByteArray &valeur) { return ajouter(nom, valeur); } // bytea
    Valeurs &nul(const char *nom) { return ajouter(nom, std::monostate()); }
    // Arrays, for statements that write many rows at once with unnest().
    Valeurs &entiers(const char *nom, const QList<qint64> &valeur) { return ajouter(nom, valeur); }
    Valeurs &textes(const char *nom, const QStringList &valeur) { return ajouter(nom, valeur); }

    // SQL that the code itself wrote: identifiers and fragments. It may hold placeholders of its own, filled
    // from the values around it. Text of a user never goes in here.
    Valeurs &brut(const char *nom, const QString &sql) { return fragment(nom, sql); }
    // A fragment with values of its own, a user's text for one. Called again with the same name, it appends:
    // so a condition grows piece by piece.
    Valeurs &fragment(const char *nom, const QString &sql, const Valeurs &valeurs = {});
    Valeurs &fragment(const char *nom, const Enonce &enonce, const Valeurs &valeurs = {})
    {
        return fragment(nom, enonce.sql, valeurs);
    }

    struct Morceau
    {
        QString sql;
        std::shared_ptr<const Valeurs> valeurs;
    };
    using Fragment = QList<Morceau>;
    using Valeur = std::variant<std::monostate, qint64, double, QString, bool, QByteArray, QDateTime, QList<qint64>,
                                QStringList, Fragment>;
    const Valeur *chercher(QStringView nom) const;
    auto begin() const { return m_valeurs.begin(); }
    auto end() const { return m_valeurs.end(); }

private:
    Valeurs &ajouter(const char *nom, Valeur valeur)
    {
        m_valeurs.append({QString::fromLatin1(nom), std::move(valeur)});
        return *this;
    }
    QList<std::pair<QString, Valeur>> m_valeurs;
};
