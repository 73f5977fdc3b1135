#pragma once

#include <QDeadlineTimer>
#include <QList>
#include <QString>

// Keeps texts for a limited time. Not for two threads at once.
class TCacheChaine
{
public:
    void ajouterValeur(const QString &cle, const QString &valeur, qint64 dureeMs);
    // Gives the oldest value of the key that is still valid.
    bool getValeur(const QString &cle, QString &valeur);

private:
    struct Entree
    {
        QString cle, valeur;
        QDeadlineTimer fin;
    };
    QList<Entree> m_entrees;
};
