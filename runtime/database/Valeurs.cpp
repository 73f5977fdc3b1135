#include "runtime/database/Valeurs.h"

const Valeurs::Valeur *Valeurs::chercher(QStringView nom) const
{
    for (const auto &[cle, valeur] : m_valeurs)
        if (cle == nom)
            return &valeur;
    return nullptr;
}

Valeurs &Valeurs::fragment(const char *nom, const QString &sql, const Valeurs &valeurs)
{
    Morceau morceau{sql, valeurs.m_valeurs.isEmpty() ? nullptr : std::make_shared<const Valeurs>(valeurs)};
    for (auto &[cle, valeur] : m_valeurs)
        if (auto *fragment = std::get_if<Fragment>(&valeur); fragment && cle == QLatin1String(nom)) {
            fragment->append(morceau);
            return *this;
        }
    return ajouter(nom, Fragment{morceau});
}
