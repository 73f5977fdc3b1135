#include "runtime/Valeurs.h"

const Valeurs::Valeur *Valeurs::chercher(QStringView nom) const
{
    for (const auto &[cle, valeur] : m_valeurs)
        if (cle == nom)
            return &valeur;
    return nullptr;
}
