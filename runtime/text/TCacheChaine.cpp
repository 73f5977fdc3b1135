#include "runtime/text/TCacheChaine.h"

void TCacheChaine::ajouterValeur(const QString &cle, const QString &valeur, qint64 dureeMs)
{
    m_entrees.append({cle, valeur, QDeadlineTimer(dureeMs)});
}

bool TCacheChaine::getValeur(const QString &cle, QString &valeur)
{
    m_entrees.removeIf([](const Entree &e) { return e.fin.hasExpired(); });
    for (const Entree &e : m_entrees)
        if (e.cle == cle) {
            valeur = e.valeur;
            return true;
        }
    return false;
}
