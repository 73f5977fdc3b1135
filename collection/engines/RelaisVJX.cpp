#include "collection/engines/RelaisVJX.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

static QString champ(const QString &texte)
{
    return QString::fromLatin1(texte.toUtf8().toPercentEncoding());
}

RelaisVJX::RelaisVJX(const QString &adresse) : m_adresse(adresse.trimmed())
{
    if (existe() && !m_adresse.endsWith('/'))
        m_adresse += '/';
}

TGestionVJX RelaisVJX::credits() const
{
    QMutexLocker verrou(&m_verrou);
    return m_credits;
}

void RelaisVJX::suspendre()
{
    QMutexLocker verrou(&m_verrou);
    m_credits.suspendu = true;
}

RequeteWeb RelaisVJX::annoncer(const QString &poste, int programmes)
{
    {
        QMutexLocker verrou(&m_verrou);
        m_poste = poste;
    }
    RequeteWeb requete(m_adresse);
    requete.service().formulaire(("ID=" + champ(poste) + "&PRG=" + QString::number(programmes)).toLatin1());
    return requete;
}

bool RelaisVJX::lireEtat(const ReponseWeb &reponse, int programmes)
{
    const QJsonObject etat = QJsonDocument::fromJson(reponse.corps).object();
    if (!reponse.reussie() || !etat["solde"].isDouble())
        return false;
    QMutexLocker verrou(&m_verrou);
    m_credits.actif = true;
    m_credits.solde = etat["solde"].toInt();
    m_credits.forfait = etat["forfait"].toInt();
    m_credits.programmesPoste = programmes;
    m_credits.programmesAutres = etat["autres"].toInt();
    m_credits.textePeriode = etat["texte"].toString();
    m_credits.finPeriode = etat["fin"].toString();
    m_credits.autresPostes.clear();
    for (const QJsonValue &poste : etat["postes"].toArray())
        m_credits.autresPostes.append({poste["id"].toString(), poste["nom"].toString(), poste["nombre"].toInt()});
    return true;
}

QString RelaisVJX::adresse(const Recherche &r) const
{
    QMutexLocker verrou(&m_verrou);
    return m_adresse + "resultats/" + QString::number(r.idor) + "?mc=" + champ(r.motCle) +
           "&page=" + QString::number(r.page) + "&pays=" + champ(r.pays) + "&lieu=" + champ(r.lieu) +
           "&id=" + champ(m_poste);
}

bool RelaisVJX::lireSolde(const ReponseWeb &reponse)
{
    bool connu = false;
    const int solde = reponse.entete("VJX-Solde").toInt(&connu);
    if (!connu)
        return false;
    QMutexLocker verrou(&m_verrou);
    return std::exchange(m_credits.solde, solde) != solde;
}

int RelaisVJX::lireVolume(const ReponseWeb &reponse)
{
    bool connu = false;
    const int volume = reponse.entete("VJX-Volume").toInt(&connu);
    return connu ? std::max(volume, -1) : -1;
}
