#include "modules/siteaudit/PartieSite.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/libelles.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "resources/texts/screens/TextesSite.h"

#include <QLabel>
#include <QVBoxLayout>

PartieSite::PartieSite(EcranDe<RapportSite> &ecran, const char *nom) : PartieDe(ecran, nom) {}

void PartieSite::ajouterFiltreGroupes(const QString &titre, const QString &tous, FiltresPartie::Action surChoix)
{
    m_tous = tous;
    m_groupes = filtres().ajouterListe(titre, FiltresPartie::Tous, std::move(surChoix));
    filtres().ajouterLienGroupes(filtres().de(m_groupes), GROUPES_PAGES);
}

int PartieSite::groupeChoisi() const
{
    return m_groupes->GetValeur();
}

void PartieSite::remplirFiltres(bool garder)
{
    if (!m_groupes)
        return;
    filtres().remplir(m_groupes, Choix{m_tous, TousLesGroupes} + lister(rapport().groupes(), &TGestionUnGroupeURL::nom),
                      garder);
}

Changements PartieSite::dependances() const
{
    return m_groupes ? Changement::GroupesURL : Changements();
}

QWidget *PartieSite::centrer(const QList<QWidget *> &controles, int largeur)
{
    auto *panneau = new QWidget;
    auto *pile = new QVBoxLayout(panneau);
    pile->setContentsMargins(0, 0, 0, 0);
    pile->setSpacing(0);
    for (QWidget *controle : controles) {
        controle->setFixedSize(largeur, std::max(controle->minimumHeight(), VueResultat::Bande));
        pile->addWidget(controle, 0, Qt::AlignHCenter);
    }
    pile->addStretch();
    return panneau;
}

QWidget *PartieSite::panneauNonReleve(const QString &constat)
{
    auto *panneau = new QWidget;
    auto *lignes = new QVBoxLayout(panneau);
    lignes->setContentsMargins(50, 30, 10, 0);
    lignes->addWidget(creerLabel(constat, panneau, 18));
    lignes->addWidget(creerLabel(TextesSite::modifierOptions(), panneau, 12, false, Couleur::TexteSecondaire));
    lignes->addStretch();
    return panneau;
}
