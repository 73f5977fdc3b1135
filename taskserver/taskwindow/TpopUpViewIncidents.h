#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "displaykit/tables/TableauResultats.h"
#include "taskserver/queue/UgestionListeTache.h"

class QLabel;

// The engines of a running report: how far each is, and what failed.
class TpopUpViewIncidents : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TpopUpViewIncidents(QWidget *proprietaire = nullptr);

    void Remplir(const Incidents &incidents);

private:
    TableauResultats m_tableau{nullptr, TableauSimple, true};
    QLabel *m_moteurs, *m_motsCles;
};
