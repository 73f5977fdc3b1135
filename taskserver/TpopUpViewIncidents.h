#pragma once

#include "displaykit/TpopUpModelGenerique.h"

class Grille;
class QLabel;
class TGestionnaireTableau;

// The engines of a running report: how far each is, and what failed.
class TpopUpViewIncidents : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    struct Moteur
    {
        QString nom;
        int idor;
        int pourcent, erreurs, finies;
    };
    struct Comptes
    {
        int total, finis, enErreur;
    };

    explicit TpopUpViewIncidents(QWidget *proprietaire = nullptr);

    void Remplir(const QList<Moteur> &liste, const Comptes &moteurs, const Comptes &motsCles);

private:
    Grille *m_grille;
    TGestionnaireTableau *m_tableau;
    QLabel *m_moteurs, *m_motsCles;
};
