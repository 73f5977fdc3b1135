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

void TGestionnaireParams::SetParams(const QMap<QString, QString> &valeurs)
{
    QMutexLocker ecriture(&m_ecriture);
    Transaction t(m_base);
    for (const auto &[nom, valeur] : valeurs.asKeyValueRange())
        t.ExecSQL(SQL_communs::ecrire_parametre, Valeurs().texte("NOM", nom).texte("VALEUR", valeur));
    t.valider();
    QMutexLocker verrou(&m_verrou);
    m_valeurs.insert(valeurs);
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
