#pragma once

#include "querystores/TdatasetOR.h"

#include <QHash>

// Places of a report's engines, sites and keywords by id, for whoever goes through thousands of rows. -1: not in it.
class IndexDataset
{
public:
    IndexDataset() = default;
    explicit IndexDataset(const TdatasetOR &dataset);

    int indiceORParId(int id) const { return m_moteurs.value(id, -1); }
    int indiceURLParId(int id) const { return m_urls.value(id, -1); }
    int indiceMCParId(int id) const { return m_motsCles.value(id, -1); }

private:
    QHash<int, int> m_moteurs, m_urls, m_motsCles;
};

// The project's own site, else the first one; nullptr without sites.
const TindUrl *sitePrincipal(const TdatasetOR &dataset);
