#include "projects/TGestionnaireParams.h"

#include "querystores/SQL_communs.h"

static bool estJeton(const QString &nom)
{
    return nom == PARAM_MAJESTIC || nom == PARAM_AHREFS;
}

TGestionnaireParams::TGestionnaireParams(SourceRequetes &base) : m_base(base)
{
    Recharger();
}

void TGestionnaireParams::Recharger()
{
    QMutexLocker ecriture(&m_ecriture);
    QMap<QString, QString> lues;
    auto q = m_base.Open(SQL_communs::lire_parametres);
    while (q.suivante())
        lues.insert(q.texte("nom"), q.texte("valeur"));
    QMutexLocker verrou(&m_verrou);
    for (const QString &nom : std::as_const(m_changes)) // still to be written
        lues.insert(nom, m_valeurs.value(nom));
    m_valeurs = lues;
}

QString TGestionnaireParams::GetParam(const QString &nom)
{
    if (estJeton(nom)) {
        auto q = m_base.Open(SQL_communs::lire_parametre, Valeurs().texte("NOM", nom));
        return q.suivante() ? q.texte("valeur") : QString();
    }
    QMutexLocker verrou(&m_verrou);
    return m_valeurs.value(nom);
}

QString TGestionnaireParams::GetParamDefaut(const QString &nom, const QString &defaut, bool enregistrer)
{
    if (estJeton(nom))
        return GetParam(nom);
    {
        QMutexLocker verrou(&m_verrou);
        if (const auto valeur = m_valeurs.constFind(nom); valeur != m_valeurs.constEnd())
            return *valeur;
    }
    SetParam(nom, defaut, enregistrer);
    return defaut;
}

void TGestionnaireParams::SetParam(const QString &nom, const QString &valeur, bool enregistrer)
{
    {
        QMutexLocker verrou(&m_verrou);
        m_valeurs.insert(nom, valeur);
        m_changes.insert(nom);
    }
    if (enregistrer)
        EnregistrerParam(nom);
}

void TGestionnaireParams::EnregistrerParam(const QString &nom)
{
    enregistrer({nom});
}

void TGestionnaireParams::Enregistrer()
{
    QMutexLocker verrou(&m_verrou);
    const QSet<QString> changes = m_changes;
    verrou.unlock();
    enregistrer(changes);
}

// The values are copied under the lock and written outside: a slow database must not stop who merely reads. Writes
// follow one another, each with the values of its moment, so the last one always leaves the newest.
void TGestionnaireParams::enregistrer(const QSet<QString> &noms)
{
    QMutexLocker ecriture(&m_ecriture);
    QMap<QString, QString> valeurs;
    {
        QMutexLocker verrou(&m_verrou);
        for (const QString &nom : noms)
            if (const auto valeur = m_valeurs.constFind(nom); valeur != m_valeurs.constEnd())
                valeurs.insert(nom, *valeur);
    }
    ecrire(valeurs);
    QMutexLocker verrou(&m_verrou);
    for (const auto &[nom, valeur] : valeurs.asKeyValueRange())
        if (m_valeurs.value(nom) == valeur)
            m_changes.remove(nom);
}

void TGestionnaireParams::SetParams(const QMap<QString, QString> &valeurs)
{
    QMutexLocker ecriture(&m_ecriture);
    ecrire(valeurs);
    QMutexLocker verrou(&m_verrou);
    m_valeurs.insert(valeurs);
}

void TGestionnaireParams::ecrire(const QMap<QString, QString> &valeurs)
{
    Transaction t(m_base);
    for (const auto &[nom, valeur] : valeurs.asKeyValueRange())
        t.ExecSQL(SQL_communs::ecrire_parametre, Valeurs().texte("NOM", nom).texte("VALEUR", valeur));
    t.valider();
}

static Valeurs cle(const QString &nom, qint64 idProjet, qint64 idAnalyse, qint64 idRapport)
{
    return Valeurs().texte("NOM", nom).entier("IDP", idProjet).entier("IDA", idAnalyse).entier("IDR", idRapport);
}

void EnregistrerParamRapport(SourceRequetes &base, const QString &nom, qint64 idProjet, qint64 idAnalyse,
                             qint64 idRapport, const QDateTime &date)
{
    base.ExecSQL(SQL_communs::ecrire_parametre_date, cle(nom, idProjet, idAnalyse, idRapport).date("DATE", date));
}

void EnregistrerParamRapportMaintenant(SourceRequetes &base, const QString &nom, qint64 idProjet, qint64 idAnalyse,
                                       qint64 idRapport)
{
    base.ExecSQL(SQL_communs::ecrire_parametre_date, cle(nom, idProjet, idAnalyse, idRapport).brut("DATE", "now()"));
}

QDateTime LireDateParamRapport(SourceRequetes &base, const QString &nom, qint64 idProjet, qint64 idAnalyse,
                               qint64 idRapport)
{
    auto q = base.Open(SQL_communs::lire_parametre_date, cle(nom, idProjet, idAnalyse, idRapport));
    return q.suivante() ? q.date("dateh") : QDateTime();
}
