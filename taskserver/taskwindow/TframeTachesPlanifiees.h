/*
 * Declares the table of tasks still to come, which keeps its own list so that remplir() can narrow
 * it again.
 */
#pragma once

#include "taskserver/queue/UgestionListeTache.h"
#include "taskserver/taskwindow/TableauTaches.h"

class TframeTachesPlanifiees : public TableauTaches
{
    Q_OBJECT
public:
    explicit TframeTachesPlanifiees(QWidget *parent = nullptr);
    void montrer(const QList<TTachePlanifiees> &taches);

protected:
    void remplir() override;

private:
    QList<TTachePlanifiees> m_taches;
};
