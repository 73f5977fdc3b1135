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

using namespace VariableTextAnas;

namespace {
enum Colonne { Adresse, Liens };
enum Vue { Liste, NonReleve };
enum TypeLien { Interne, Externe };
} // namespace

AdressesEnErreur::AdressesEnErreur(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "AdressesEnErreur"), adv_fbLienCasses(new Grille),
      m_tableau(ajouterTableau(adv_fbLienCasses, TableauSimple, true))
{
    adv_fbLienCasses->setTaille(2, 1);
    adv_fbLienCasses->setCellule([this](int colonne, int ligne) {
        return CustomCellDraw(adv_fbLienCasses->texte(colonne, ligne),
                              colonne == Adresse ? CelluleTexte : CelluleNombre);
    });
    adv_fbLienCasses->trier(Liens, true);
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
        return [=, this, adresses = FBListeURL(base, *rapport, externes)] { AfficherLiensCasses(adresses, externes); };
    };
}

void AdressesEnErreur::remplirSansTravail()
{
    setSousTitre({});
    choisirVueZone(NonReleve);
}

void AdressesEnErreur::AfficherLiensCasses(const QList<AdresseEnErreur> &adresses, bool externes)
{
    m_adresses = adresses;
    m_externes = externes;
    m_tableau->Remplir({LiensCasses::adresses(), LiensCasses::nombreDeLiens()}, adresses.size(), [&](int i) {
        return QStringList{adresses[i].url, QString::number(adresses[i].liens)};
    });
    setSousTitre(FacteursBloquants::aideLiensCasses());
    choisirVueZone(Liste);
}
