#include "displaykit/tables/ConditionFiltre.h"

#include <algorithm>

namespace {

// The pieces stand in the text in this order; the first begins it and the last ends it.
bool correspond(const QStringList &morceaux, const QString &texte)
{
    if (morceaux.size() == 1)
        return texte.compare(morceaux.first(), Qt::CaseInsensitive) == 0;
    if (!texte.startsWith(morceaux.first(), Qt::CaseInsensitive))
        return false;
    qsizetype place = morceaux.first().size();
    for (qsizetype i = 1; i + 1 < morceaux.size(); ++i) {
        const qsizetype trouve = texte.indexOf(morceaux[i], place, Qt::CaseInsensitive);
        if (trouve < 0)
            return false;
        place = trouve + morceaux[i].size();
    }
    return texte.size() - morceaux.last().size() >= place && texte.endsWith(morceaux.last(), Qt::CaseInsensitive);
}

} // namespace

ConditionFiltre::ConditionFiltre(const QString &condition)
{
    for (const QString &motif : condition.split(u'&'))
        m_motifs << motif.split(u'*');
}

ConditionFiltre ConditionFiltre::mots(const QString &saisie)
{
    return ConditionFiltre(u'*' + QString(saisie).replace(u' ', QStringLiteral("*&*")) + u'*');
}

bool ConditionFiltre::accepte(const QString &texte) const
{
    return std::all_of(m_motifs.begin(), m_motifs.end(), [&](const QStringList &m) { return correspond(m, texte); });
}
