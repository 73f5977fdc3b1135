#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "taskserver/queue/UgestionListeTache.h"

class Grille;
class QLabel;
class TGestionnaireTableau;

// The engines of a running report: how far each is, and what failed.
class TpopUpViewIncidents : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TpopUpViewIncidents(QWidget *proprietaire = nullptr);

    void Remplir(const Incidents &incidents);

private:
    Grille *m_grille;
    TGestionnaireTableau *m_tableau;
    QLabel *m_moteurs, *m_motsCles;
};
