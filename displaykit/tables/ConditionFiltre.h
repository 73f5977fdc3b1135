#pragma once

#include <QString>
#include <QStringList>

// A condition of a table's filter: patterns with "*" for any text, joined by "&"; a text must match them all, in
// any case.
class ConditionFiltre
{
public:
    explicit ConditionFiltre(const QString &condition);

    // The condition for words typed into a search box: the text must hold each of them.
    static ConditionFiltre mots(const QString &saisie);

    bool accepte(const QString &texte) const;

private:
    QList<QStringList> m_motifs; // pieces between the "*" of each pattern
};
