/*
 * Maps ids to places in a report's lists, and picks the site that stands for the project.
 */
#include "results/positions/IndexDataset.h"

template<class Element>
static QHash<int, int> indexer(const QList<Element> &elements)
{
    QHash<int, int> index;
    for (int i = elements.size() - 1; i >= 0; --i) // the first of equal ids stays
        index.insert(elements[i].id, i);
    return index;
}

// The places are right only while the lists keep their order; after a reordering the index must be
// built anew.
IndexDataset::IndexDataset(const TdatasetOR &dataset)
    : m_moteurs(indexer(dataset.moteurs)), m_urls(indexer(dataset.urls)), m_motsCles(indexer(dataset.motsCles))
{
}

const TindUrl *sitePrincipal(const TdatasetOR &dataset)
{
    for (const TindUrl &site : dataset.urls)
        if (site.propr)
            return &site;
    return dataset.urls.isEmpty() ? nullptr : &dataset.urls.first();
}
