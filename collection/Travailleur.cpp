#include "collection/Travailleur.h"

#include <QTime>

static constexpr int LIGNES_MAX = 5000; // that nobody has taken

IdsRapport idsDeLaTache(const TZeltoQuery &tache)
{
    return {int(tache.entier("idpr")), int(tache.entier("idpro")), int(tache.entier("idr"))};
}

void Travailleur::definirProxy(const ParametresProxy &proxy)
{
    const QMutexLocker garde(&m_verrou);
    m_proxy = proxy;
}

ParametresProxy Travailleur::proxy() const
{
    const QMutexLocker garde(&m_verrou);
    return m_proxy;
}

void Travailleur::journaliser(const QString &texte)
{
    ajouterAuJournal(QTime::currentTime().toString("HH:mm:ss ") + texte);
}

void Travailleur::ajouterAuJournal(const QString &ligne)
{
    const QMutexLocker garde(&m_verrou);
    m_journal.append(ligne);
    if (m_journal.size() > LIGNES_MAX)
        m_journal.removeFirst();
}

QStringList Travailleur::prendreJournal()
{
    const QMutexLocker garde(&m_verrou);
    return std::exchange(m_journal, {});
}
