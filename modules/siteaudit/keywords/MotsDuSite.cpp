#include "modules/siteaudit/keywords/MotsDuSite.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/barreRecherche.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/PagesCourbes.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"

#include <QLabel>
#include <QLineEdit>

using namespace VariableTextAnas;

namespace {
using Colonne = TriMots::Cle; // the columns stand in the order of the sort keys
enum Vue { Liste, NonReleve };
const QLatin1String SansValeur("-");

QStringList titres()
{
    return {{},
            MotsCles::mot(),
            MotsCles::poids(),
            MotsCles::densitePonderee(),
            MotsCles::occurrences(),
            MotsCles::densite(),
            MotsCles::nbPages(),
            MotsCles::partPages()};
}

QStringList textes(const MotDuSite &mot)
{
    const auto densite = [](int valeur) { return valeur < 0 ? SansValeur : QString::number(valeur); };
    return {QString::number(mot.rang),        mot.mot,
            QString::number(mot.poids),       densite(mot.densitePonderee),
            QString::number(mot.occurrences), densite(mot.densite),
            QString::number(mot.pages),       mot.partDesPages > 0 ? QString::number(mot.partDesPages) : SansValeur};
}
} // namespace

MotsDuSite::MotsDuSite(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "MotsDuSite"), adv_ContenuPrincMC(new Grille),
      m_tableau(ajouterTableau(adv_ContenuPrincMC, TableauSimple, true, Colonne::Mot)),
      ed_contenuPrincMCFiltreMC(new QLineEdit)
{
    construireTableau();
    QWidget *bande = bandeCopie(adv_ContenuPrincMC);
    m_pages = new PagesCourbes(bande, TailleMotsCles, this);
    filtres().suivre(m_pages);
    connect(m_pages, &PagesCourbes::change, this, [this] { demander(lire({m_pages->premier(), m_recherche})); });

    TUnPanelContenu *contenu = ajouterContenu();
    TUneVueTableau *vue = contenu->ajouterVueTableau(new QWidget, adv_ContenuPrincMC, bande,
                                                     ecran.creerBandeau(TextesSite::bandeauMotsCles()));
    vue->setPanneauIntermediaire(
        barreRecherche(TextesSite::rechercherMotCle(), ed_contenuPrincMCFiltreMC, [this] { changerFiltre(); }));
    vue->setMessage(Libelles::aucunResultat());
    contenu->ajouterVueVide(panneauNonReleve(TextesSite::contenuNonAnalyse()));
    ajouterFiltreGroupes(TextesSite::filtrerPages(), Libelles::tous());
}

void MotsDuSite::construireTableau()
{
    adv_ContenuPrincMC->setCellule([this](int colonne, int ligne) { return cellule(colonne, ligne); });
    adv_ContenuPrincMC->setTaille(int(titres().size()), 1);
    m_tableau->AjouterAlignement(Colonne::Rang, AlignerCentre);
    m_tableau->AjouterColonneValeurNulle(Colonne::Pages);
    int colonneAidee = Colonne::Poids;
    for (const QString &aide : {Aides::poids(), Aides::densitePonderee(), Aides::occurrences(), Aides::densite(),
                                Aides::nbPages(), Aides::partPages()})
        m_tableau->AjouterMessageAide(colonneAidee++, 0, aide);

    filtres().suivreValeur(m_tri);
    adv_ContenuPrincMC->setPeutTrier([this](int colonne) {
        m_tri = {Colonne(colonne), m_tri.cle == colonne && !m_tri.decroissant};
        demander(lire({0, m_recherche}));
        return false; // the grid would sort only the rows that it holds
    });
    connect(adv_ContenuPrincMC, &Grille::clic, this, [this](int colonne, int ligne) {
        if (colonne == Colonne::Pages && ligne > 0)
            ouvrirPagesDuMot(ecran(), m_mots.at(ligne - 1), m_groupe);
    });
}

PartieSite::Calcul MotsDuSite::calcul()
{
    const bool analyse = rapport().profil.analyselexical;
    choisirVueZone(analyse ? Liste : NonReleve);
    return analyse ? lire({0, ed_contenuPrincMCFiltreMC->text()}) : Calcul();
}

void MotsDuSite::surAffichage()
{
    if (!rapport().profil.analyselexical)
        ecran().zone().afficherFiltre(-1);
}

PartieSite::Calcul MotsDuSite::lire(const Fenetre &fenetre)
{
    return [=, this, groupe = groupeChoisi(), tri = m_tri](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [=, this, mots = ChargerMotsClesSite(base, *rapport, groupe, fenetre, tri)] {
            AfficherMotsCles(mots, fenetre, groupe, tri);
        };
    };
}

void MotsDuSite::AfficherMotsCles(const Extrait<MotDuSite> &mots, const Fenetre &fenetre, int groupe, TriMots tri)
{
    m_mots = mots.lignes;
    m_recherche = fenetre.recherche;
    m_groupe = groupe;
    m_pages->setTotal(mots.total, true);
    m_pages->setPremier(fenetre.debut);

    adv_ContenuPrincMC->marquerTri(tri.cle, tri.decroissant);
    m_tableau->Remplir(titres(), m_mots.size(), [this](int i) { return textes(m_mots.at(i)); });
    adv_ContenuPrincMC->setPremiereLigne(1);
}

Cellule MotsDuSite::cellule(int colonne, int ligne) const
{
    QString texte = adv_ContenuPrincMC->texte(colonne, ligne);
    if (colonne == Colonne::Mot)
        return CustomCellDraw(texte, CelluleTexteCourt);
    if (ligne > 0 && (colonne == Colonne::DensitePonderee || colonne == Colonne::Densite))
        texte += " ‰";
    else if (ligne > 0 && colonne == Colonne::PartDesPages)
        texte += " %";
    return CustomCellDraw(texte, CelluleNombre);
}
