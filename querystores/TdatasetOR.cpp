#include "querystores/TdatasetOR.h"

template<typename Element>
static int indice(const QList<Element> &liste, int id)
{
    for (int i = 0; i < liste.size(); ++i)
        if (liste[i].id == id)
            return i;
    return -1;
}

void TdatasetOR::Vider()
{
    moteurs.clear();
    urls.clear();
    motsCles.clear();
    positions.clear();
}

QString TdatasetOR::NomOR(int id) const
{
    const int i = IndiceOR(id);
    return i < 0 ? QString() : moteurs[i].nom;
}

QString TdatasetOR::NomURL(int id) const
{
    const int i = IndiceURL(id);
    return i < 0 ? QString() : urls[i].url;
}

int TdatasetOR::IndiceOR(int id) const
{
    return indice(moteurs, id);
}

int TdatasetOR::IndiceURL(int id) const
{
    return indice(urls, id);
}
