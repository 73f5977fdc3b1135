#pragma once

#include "displaykit/DernierTravail.h"
#include "displaykit/TpopUpModelGenerique.h"
#include "projects/constantes.h"

class EditeurDomaines;
class SourceRequetes;

// The editor of an analysis's domain groups, over the domains that one report has found.
class TpopUpRegroupementDomaine2 : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TpopUpRegroupementDomaine2(QWidget *proprietaire);

    // Returns at once; it opens when domains and groups are read, on that group or with -1 on none.
    void Afficher(QWidget *hote, std::shared_ptr<SourceRequetes> base, const IdsRapport &ids, int idGroupe);
    bool aEnregistrer() const override;

private:
    EditeurDomaines *m_editeur = nullptr;
    DernierTravail m_lecture;
};
