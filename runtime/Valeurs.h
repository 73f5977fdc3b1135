#pragma once

#include <QDateTime>
#include <QList>
#include <QString>
#include <QStringList>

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
    Valeurs &nul(const char *nom) { return ajouter(nom, std::monostate()); }
    // Arrays, for statements that write many rows at once with unnest().
    Valeurs &entiers(const char *nom, const QList<qint64> &valeur) { return ajouter(nom, valeur); }
    Valeurs &textes(const char *nom, const QStringList &valeur) { return ajouter(nom, valeur); }
    // SQL that the code itself wrote: identifiers and fragments. It may hold placeholders of its own.
    Valeurs &brut(const char *nom, const QString &sql) { return ajouter(nom, Brut{sql}); }

    struct Brut
    {
        QString sql;
    };
    using Valeur =
        std::variant<std::monostate, qint64, double, QString, bool, QDateTime, QList<qint64>, QStringList, Brut>;
    const Valeur *chercher(QStringView nom) const;

private:
    Valeurs &ajouter(const char *nom, Valeur valeur)
    {
        m_valeurs.append({QString::fromLatin1(nom), std::move(valeur)});
        return *this;
    }
    QList<std::pair<QString, Valeur>> m_valeurs;
};
