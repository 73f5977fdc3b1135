#pragma once

#include "taskserver/queue/lancement.h"

// The workers of the task server, and what it asks of all of them. They end with it, the last one first.
class Equipe : public QObject
{
public:
    ~Equipe() override;

    // Makes a worker from `arguments`. It gets the tasks with these codes; one that serves no task has none.
    template<class T, class... Arguments>
    T *engager(const QStringList &codes, Arguments &&...arguments)
    {
        auto travailleur = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T *const engage = travailleur.get();
        m_travailleurs.push_back(std::move(travailleur));
        for (const QString &code : codes)
            m_table.insert(code, engage);
        return engage;
    }
    const TableTravailleurs &table() const { return m_table; }

    void demarrer();
    void definirProxy(const ParametresProxy &proxy);
    QStringList prendreJournal();
    qint64 TotalOctetsRecus() const;

private:
    std::vector<std::unique_ptr<Travailleur>> m_travailleurs;
    TableTravailleurs m_table;
};
