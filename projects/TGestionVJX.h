#pragma once

#include <QList>
#include <QString>

#include <algorithm>
#include <functional>

struct TgestionVJXAutreMachine
{
    QString id, nom;
    int nbProgrammes = 0;
};

// The query credits: what the credit service granted, what is left and what planned runs will use.
// The task server fills it and passes it on; without a credit service it stays inactive.
class TGestionVJX
{
public:
    bool actif = false;
    bool suspendu = false; // until the task server restarts
    int solde = 0;
    int forfait = 0;
    int programmesPoste = 0;
    int programmesAutres = 0;
    QString textePeriode;
    QString finPeriode; // "yyyy-mm-dd hh:nn:ss"
    QList<TgestionVJXAutreMachine> autresPostes;

    // The balance at the end of the period, should `montant` be spent too.
    int SoldeFinPeriode(int montant) const { return solde - programmesPoste - programmesAutres - montant; }
    // True when a run that needs `credits` may start.
    bool SoldeSuffisant(int credits) const { return !actif || credits <= std::max(solde, 0); }

    // The text in which the task server sends this state (message 28).
    QString VersMessage() const;
    void LireMessage(const QString &texte);

    void AjouterFonctionRefresh(std::function<void()> fonction) { m_fonctions.append(std::move(fonction)); }
    void DeclencherRefresh() const;

private:
    QList<std::function<void()>> m_fonctions;
};
