#pragma once

#include "projects/constantes.h"
#include "querystores/enregistrements.h"
#include "runtime/database/SourceRequetes.h"

struct TDetailDom
{
    int id;
    QString nom;
};
using TListeDom = QList<TDetailDom>;

// The domains that a report has found, by name.
TListeDom chargerDomaines(SourceRequetes &base, const IdsRapport &ids);

// The domain groups of an analysis, by name.
QList<TGroupeDomaines> chargerRegroupementsDomaines(SourceRequetes &base, const IdsRapport &ids);

// The same for their editor. Each change is one transaction, after which it holds what the database holds. Names are
// stored without backslashes and without blanks around them.
class GroupesDomaines
{
public:
    GroupesDomaines() = default;
    GroupesDomaines(SourceRequetes &base, const IdsRapport &ids);

    const QList<TGroupeDomaines> &groupes() const { return m_groupes; }

    // Returns the id of the new group.
    int AjouterGroupe(SourceRequetes &base, const QString &nom);
    void RenommerGroupe(SourceRequetes &base, int id, const QString &nom);
    void SupprimerGroupe(SourceRequetes &base, int id);
    void EnregistrerGroupe(SourceRequetes &base, int id, const QList<int> &domaines);

private:
    Valeurs groupe(int id) const;
    void conclure(Transaction &transaction);

    IdsRapport m_ids;
    QList<TGroupeDomaines> m_groupes;
};
