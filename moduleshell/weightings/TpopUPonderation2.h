#pragma once

#include "displaykit/DernierTravail.h"
#include "displaykit/TpopUpModelGenerique.h"
#include "moduleshell/ServicesModule.h"
#include "moduleshell/weightings/EditeurPonderation.h"
#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"

// The popup of the three editors of weights. It asks the workbench for leave, opens on the weights as they are stored
// just then, and stores the new ones. Every module hears of them as EcranModule::parametreModifie, this one too.
class TpopUPonderation2 : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    TpopUPonderation2(ServicesModule &services, QWidget *proprietaire);

    // Returns at once. The dataset gives the engines or keywords to list.
    void afficherPonderation(QWidget *hote, ServicesModule::Ponderation ponderation, const IdsRapport &ids,
                             const TdatasetOR &dataset);
    bool aPerdre() const override { return false; } // its closing mark asks
    bool aEnregistrer() const override { return m_ecriture.enCours() || (m_editeur && m_editeur->modifie()); }

private:
    void lire(const TdatasetOR &dataset);
    void montrer(EditeurPonderation *editeur);
    void enregistrer(const EditeurPonderation::Ecriture &ecriture);
    void fermerDecide(); // stored, or given up by the editor's button
    void rendreAccord();

    ServicesModule &m_services;
    QPointer<QWidget> m_hoteVoulu;
    ServicesModule::Ponderation m_ponderation = ServicesModule::MOTEURS;
    IdsRapport m_ids;
    QPointer<EditeurPonderation> m_editeur;
    bool m_ouvert = false; // from the request for leave until it is given back
    DernierTravail m_ecriture;
    bool m_dateDue = false; // weights are stored, and their date is not
    bool m_decide = false;
};
