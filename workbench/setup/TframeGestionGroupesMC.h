#pragma once

#include "displaykit/groups/EditeurMembres.h"
#include "displaykit/groups/GroupesStockes.h"
#include "projects/TGestionMC.h"

class QCheckBox;

// The editor of keyword groups. Groups are created, renamed and deleted at once; which keywords a group holds is
// stored with "Valider modification".
class TframeGestionGroupesMC : public EditeurMembres
{
    Q_OBJECT
public:
    explicit TframeGestionGroupesMC(std::shared_ptr<SourceRequetes> base, QWidget *parent = nullptr);

    void Charger(const TGestionMC &gestion);
    bool modifie() const { return m_stockes.modifie(); }

private:
    void selectionner(int id);
    void montrer(const QList<int> &membres);

    QSet<int> m_dansUnAutre; // keywords of the other groups
    QCheckBox *cb_sansgroupe;
    GroupesStockes<TGestionMC> m_stockes;
};
