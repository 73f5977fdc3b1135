#include "modules/siteaudit/factors/AdressesEnErreur.h"

#include "controls/GroupeRadio.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesExportSite.h"
#include "resources/texts/screens/TextesSite.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

namespace {
enum Colonne { Adresse, Liens };
enum Vue { Liste, NonReleve };
enum TypeLien { Interne, Externe };
} // namespace

AdressesEnErreur::AdressesEnErreur(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "AdressesEnErreur"), adv_fbLienCasses(new GrilleEntiere),
      m_tableau(ajouterTableau(adv_fbLienCasses, TableauSimple, true))
{
    adv_fbLienCasses->setCellule([this](int colonne, int ligne) {
        return CustomCellDraw(adv_fbLienCasses->texte(colonne, ligne),
                              colonne == Adresse ? CelluleTexte : CelluleNombre);
    });
    adv_fbLienCasses->classer({Liens, true});
    m_tableau->AjouterColonneLargeurFixe(Liens, 230);
    m_tableau->AjouterColonneValeurNulle(Liens);
    m_tableau->ActiverRecherche(Adresse);
    connect(adv_fbLienCasses, &Grille::clic, this, [this, &ecran](int colonne, int ligne) {
        if (colonne == Liens && ligne > 0)
            ouvrirLienCasse(ecran, !m_externes, m_adresses.at(ligne - 1));
    });

    QWidget *bande = bandeCopie(TextesSite::copierLiensCasses(), [this] { CopierTableau(*adv_fbLienCasses); });
    TUnPanelContenu *contenu = ajouterContenu();
    contenu->ajouterVueTableau(new QWidget, adv_fbLienCasses, bande, nullptr)->setMessage(Libelles::aucuneValeur());
    contenu->ajouterVueVide(panneauNonReleve(TextesExportSite::sortantsNonRecuperes()));
    rb_fbLienCassesType =
        filtres().ajouterChoix(TextesSite::typeDeLiens(), {TextesSite::lienInterne(), TextesSite::lienExterne()});
}

void AdressesEnErreur::choisirInternes()
{
    if (rb_fbLienCassesType->ItemIndex() == Interne)
        return;
    rb_fbLienCassesType->SetItemIndex(Interne);
    oublier();
}

PartieSite::Calcul AdressesEnErreur::calcul()
{
    const bool externes = rb_fbLienCassesType->ItemIndex() == Externe;
    if (externes && !rapport().profil.verifierliensortant)
        return {};
    return [this, externes](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const QList<AdresseEnErreur> adresses = FBListeURL(base, *rapport, externes);
        const auto liste = ListeEntiere::de({LiensCasses::adresses(), LiensCasses::nombreDeLiens()}, adresses,
                                            [](const AdresseEnErreur &a) {
                                                return QStringList{adresseLisible(a.url), QString::number(a.liens)};
                                            });
        return [=, this] { AfficherLiensCasses(adresses, liste, externes); };
    };
}

void AdressesEnErreur::remplirSansTravail()
{
    setSousTitre({});
    choisirVueZone(NonReleve);
}

void AdressesEnErreur::AfficherLiensCasses(const QList<AdresseEnErreur> &adresses, const ListeEntiere::Ptr &liste,
                                           bool externes)
{
    m_adresses = adresses;
    m_externes = externes;
    m_tableau->DebutRemplissage();
    adv_fbLienCasses->remplir(liste);
    adv_fbLienCasses->setVisible(!adresses.isEmpty());
    m_tableau->FinRemplissage();
    setSousTitre(FacteursBloquants::aideLiensCasses());
    choisirVueZone(Liste);
}
