#include "modules/competitors/TpopUpRegroupementDomaine2.h"

#include "displaykit/groups/EditeurMembres.h"
#include "displaykit/groups/GroupesStockes.h"
#include "pictures/TIndexImages.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesConcurrence.h"
#include "results/leaders/UlisteDom.h"
#include "runtime/text/ecritureAdresse.h"

#include <QVBoxLayout>

static PanneauGroupes::Textes textesRegroupements()
{
    return {TextesConcurrence::vosRegroupements(),
            TexteGroupes::aideRegroupements(),
            TextesConcurrence::premierRegroupement(),
            {TexteGroupes::titreRegroupements(), TexteGroupes::afficherRegroupement(),
             TexteGroupes::nomDuRegroupement(), TexteGroupes::regroupementVide(), TexteGroupes::regroupementPris(),
             TexteGroupes::supprimerRegroupement(), TextesConcurrence::creerRegroupement()}};
}

class EditeurDomaines : public EditeurMembres
{
public:
    EditeurDomaines(std::shared_ptr<SourceRequetes> base, const TListeDom &domaines, const GroupesDomaines &groupes,
                    int idGroupe)
        : EditeurMembres({TextesConcurrence::gererSites(), TextesConcurrence::filtrer(), TextesConcurrence::ajouter(),
                          TextesConcurrence::ajouterTout(), TextesConcurrence::retirer(),
                          TextesConcurrence::retirerTout()},
                         textesRegroupements(), Qt::CaseSensitive, nullptr),
          m_stockes(std::move(base), this, panneau(), [this](int id) { selectionner(id); })
    {
        connect(panneau(), &PanneauGroupes::enregistrer, this, [this] { m_stockes.enregistrer(membres()); });
        QList<Element> elements;
        for (const TDetailDom &domaine : domaines)
            elements.append({domaine.id, adresseLisible(domaine.nom)});
        setElements(elements);
        m_stockes.charger(groupes, idGroupe);
    }

private:
    void selectionner(int id)
    {
        const QList<TGroupeDomaines> &groupes = m_stockes.gestion().groupes();
        const auto groupe = std::ranges::find(groupes, id, &TGroupeDomaines::id);
        montrerGroupe(groupe == groupes.end() ? QList<int>() : groupe->domaines.keys());
    }

    GroupesStockes<GroupesDomaines> m_stockes;
};

TpopUpRegroupementDomaine2::TpopUpRegroupementDomaine2(QWidget *proprietaire) : TpopUpModelGenerique(proprietaire)
{
    setIcone(ii_icone_filtreGroupe);
    setTitre(TexteGroupes::titreRegroupements());
    setTypeFond(tpf_blanc);
    auto *Panel_contenu = new QWidget;
    new QVBoxLayout(Panel_contenu);
    setPanelContenu(Panel_contenu);
    LargeurMin = 720;
    HauteurMin = 540;
    // Not while a change is being stored: the ranking that follows would miss it.
    OnDemandeFermeture = [this](bool &autoriser) {
        autoriser = m_editeur->isEnabledTo(this) && m_editeur->confirmerAbandon();
    };
}

bool TpopUpRegroupementDomaine2::aEnregistrer() const
{
    return !m_editeur->isEnabledTo(this) || m_editeur->aEnregistrer();
}

void TpopUpRegroupementDomaine2::Afficher(QWidget *hote, std::shared_ptr<SourceRequetes> base, const IdsRapport &ids,
                                          int idGroupe)
{
    if (EstAffiche() || m_lecture.enCours())
        return;
    using Lu = std::pair<TListeDom, GroupesDomaines>;
    m_lecture.lancer<Lu>([=] { return Lu(chargerDomaines(*base, ids), GroupesDomaines(*base, ids)); },
                         [=, this](const Lu &lu) {
                             delete m_editeur;
                             m_editeur = new EditeurDomaines(base, lu.first, lu.second, idGroupe);
                             panelContenu()->layout()->addWidget(m_editeur);
                             surEcranNet(this, [=, this] { AfficherCentre(hote); });
                         },
                         [=](const QString &erreur) { montrerEchec(hote, erreur); });
}
