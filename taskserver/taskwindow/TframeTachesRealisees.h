/*
 * Declares the table of past tasks, whose rows come from a stored list that each montrer() call
 * replaces whole.
 */
#pragma once

#include "taskserver/queue/UgestionListeTache.h"
#include "taskserver/taskwindow/TableauTaches.h"

class TframeTachesRealisees : public TableauTaches
{
    Q_OBJECT
public:
    explicit TframeTachesRealisees(QWidget *parent = nullptr);
    void montrer(const QList<TTacheRealisees> &taches);

protected:
    void remplir() override;

private:
    QList<TTacheRealisees> m_taches;
};
