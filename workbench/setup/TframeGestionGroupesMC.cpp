#include "workbench/setup/TframeGestionGroupesMC.h"

#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesGroupes.h"

#include <QCheckBox>

TframeGestionGroupesMC::TframeGestionGroupesMC(std::shared_ptr<SourceRequetes> base, QWidget *parent)
    : EditeurMembres({TextesGroupes::gererMotsCles(), TextesGroupes::filtrer(), TextesGroupes::ajouter(),
                      TextesGroupes::ajouterTout(), TextesGroupes::retirer(), TextesGroupes::retirerTout()},
                     {TextesGroupes::vosGroupesMC(), TexteGroupes::aideMotsCles(), TexteGroupes::creerGroupeMotsCles()},
                     Qt::CaseInsensitive, parent),
      cb_sansgroupe(new QCheckBox(TextesGroupes::sansGroupe())),
      m_stockes(std::move(base), this, panneau(), [this](int id) { selectionner(id); })
{
    ajouterOption(cb_sansgroupe);
    connect(cb_sansgroupe, &QCheckBox::toggled, this, [this] { montrer(membres()); });
    connect(panneau(), &PanneauGroupes::enregistrer, this, [this] { m_stockes.enregistrer(membres()); });
}

void TframeGestionGroupesMC::Charger(const TGestionMC &gestion)
{
    QList<Element> motsCles;
    for (const auto &motCle : gestion.tous().motsCles)
        motsCles.append({motCle->id, motCle->mc});
    setElements(motsCles);
    m_stockes.charger(gestion);
}

void TframeGestionGroupesMC::selectionner(int id)
{
    QList<int> membres;
    m_dansUnAutre.clear();
    for (const TListeMC &groupe : m_stockes.gestion().groupes())
        for (const auto &motCle : groupe.motsCles) {
            if (groupe.id == id)
                membres << motCle->id;
            else
                m_dansUnAutre << motCle->id;
        }
    montrer(membres);
}

void TframeGestionGroupesMC::montrer(const QList<int> &membres)
{
    montrerGroupe(membres, cb_sansgroupe->isChecked() ? m_dansUnAutre : QSet<int>());
}
