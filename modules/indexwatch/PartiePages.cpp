#include "modules/indexwatch/PartiePages.h"

#include "charts/couleurs.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoComboBox.h"
#include "controls/ouvrirAdresse.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextPres.h"
#include "resources/texts/screens/TextesIndexation.h"

using namespace VariableTextPres;

static TLabelHTML *creerAlerte()
{
    auto *alerte = new TLabelHTML(TextesIndexation::millePages());
    alerte->setFont(PoliceArial(11));
    alerte->SetFond(Couleur::FondSurligne);
    alerte->SetBordure(Couleur::BordSurligne);
    alerte->SetMarges({6, 6, 6, 6});
    alerte->SetAutoSize(true);
    return alerte;
}

PartiePages::PartiePages(TFramePres &ecran, const char *nom, const QString &titreMoteurs,
                         FiltresPartie::Premier premier)
    : PartieIndexation(ecran, nom), m_moteur(filtres().ajouterListe(titreMoteurs, premier)),
      m_avecTous(premier == FiltresPartie::Tous), m_grille(new Grille),
      m_tableau(ecran.zone().ajouterTableau(m_grille, TableauSimple, true)),
      m_alerte(filtres().panel()->AjouterFiltreTexte(new QWidget, creerAlerte()))
{
    ajouterContenu()
        ->ajouterVueTableau(new QWidget, m_grille, bandeCopie(m_grille), nullptr)
        ->setMessage(Messages::aucunResultat());
    m_tableau->SetColonneExtensible(0);
    m_tableau->SetColonnesMarquees(0, 0);
    m_tableau->ActiverRecherche(0, 1);
    m_grille->setCellule([this, listee = ListePages::listee()](int colonne, int ligne) {
        const QString texte = m_grille->texte(colonne, ligne);
        return colonne == 0 ? CustomCellDraw(texte, CelluleTexteCourt, "BS")
                            : CustomCellDraw(texte, CelluleTexte, texte == listee ? "V" : "A");
    });
    connect(m_grille, &Grille::clic, this, [this](int colonne, int ligne) {
        if (colonne == 0 && ligne > 0)
            ouvrirAdresse(m_pages[ligne - 1].url);
    });
}

void PartiePages::remplirFiltres(bool garder)
{
    PartieIndexation::remplirFiltres(garder);
    const QList<Choix> moteurs = lister(rapport().moteurs(), &TindOr::nom);
    filtres().remplirEtCompter(m_moteur, m_avecTous ? Choix{ListePages::auMoinsUn(), -1} + moteurs : moteurs, garder,
                               moteurs.size());
}

int PartiePages::moteur() const
{
    return m_moteur->GetIndex() - m_avecTous;
}

void PartiePages::remplirPages(const QStringList &entetes, QList<TGPPage> pages,
                               const std::function<QStringList(const TGPPage &)> &cellules, bool avecAlerte)
{
    m_pages = std::move(pages);
    for (int colonne = 1; colonne < entetes.size(); ++colonne)
        m_tableau->AjouterAlignement(colonne, AlignerCentre);
    m_tableau->Remplir(entetes, m_pages.size(), [&](int i) { return cellules(m_pages.at(i)); });
    filtres().montrer(m_alerte, avecAlerte);
}

PagesPresentes::PagesPresentes(TFramePres &ecran)
    : PartiePages(ecran, "PagesPresentes", TextesIndexation::presentesDans(), FiltresPartie::Tous)
{
    connect(&ecran, &TFramePres::moteurChoisi, this, [this](int moteur) {
        filtres().choisirValeur(m_moteur, rapport().moteurs().value(moteur).id);
        oublier();
    });
}

void PagesPresentes::remplirSansTravail()
{
    const TGestionPresence &presence = rapport();
    if (site() < 0) {
        setSousTitre({});
        return remplirPages({ListePages::page()}, {}, {}, false);
    }
    QStringList entetes{ListePages::page()}, absences;
    for (int m = 0; m < presence.moteurs().size(); ++m) {
        entetes << presence.moteurs()[m].nom;
        absences << (presence.nombres(site(), m) ? ListePages::nonListee() : Synthese::inconnu());
    }
    const auto cellules = [&, listee = ListePages::listee()](const TGPPage &page) {
        QStringList ligne{presence.sites()[site()].chemin(page)};
        for (int m = 0; m < absences.size(); ++m)
            ligne << (page.listee[m] ? listee : absences[m]);
        return ligne;
    };
    remplirPages(entetes, presence.ListePagesPresentes(site(), moteur()), cellules,
                 presence.PlusDeMillePages(site(), -1));
    const QString ou = moteur() < 0 ? ListePages::dansUnMoteur()
                                    : remplirHTML(ListePages::dansLeMoteur(), {{"OR", m_moteur->GetTexte()}});
    setSousTitre(remplir(ListePages::sousTitre(), {{"STOR", ou}, {"SITE", nomSite().toHtmlEscaped()}}));
}

PagesAbsentes::PagesAbsentes(TFramePres &ecran)
    : PartiePages(ecran, "PagesAbsentes", TextesIndexation::absentesDe(), FiltresPartie::Ordinaire)
{
}

void PagesAbsentes::remplirSansTravail()
{
    if (site() < 0 || moteur() < 0) {
        setSousTitre({});
        return remplirPages({ListePages::page()}, {}, {}, false);
    }
    remplirPages(
        {ListePages::page()}, rapport().ListePagesAbsentes(site(), moteur()),
        [](const TGPPage &page) { return QStringList{page.url}; }, rapport().PlusDeMillePages(site(), moteur()));
    setSousTitre(remplirHTML(PagesNonListees::sousTitre(), {{"SITE", nomSite()}, {"OR", m_moteur->GetTexte()}}));
}
