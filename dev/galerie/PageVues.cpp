#include "dev/galerie/Galerie.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/tables/TableauResultats.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/PanneauProgression.h"
#include "moduleshell/views/bandeCopie.h"

#include <QVBoxLayout>

// A small screen on the frame of the modules' views. It has no database: its parts need no job.

namespace {
struct Inventaire
{
    QList<std::pair<QString, int>> pages; // address and depth
};

class Pages : public PartieDe<Inventaire>
{
public:
    Pages(EcranVues &ecran, bool avecFiltre) : PartieDe(ecran, "Pages"), m_tableau(&ecran.zone(), TableauSimple, true)
    {
        ajouterContenu()->ajouterVueTableau({.grille = m_tableau.grille, .bande = bandeCopie(m_tableau.grille)});
        if (avecFiltre)
            m_profondeur = filtres().ajouterListe("Profondeur :", FiltresPartie::Tous);
    }

    void remplirFiltres(bool garder) override
    {
        if (m_profondeur)
            filtres().remplir(m_profondeur, {{"Toutes", -1}, {"1 clic", 1}, {"2 clics", 2}}, garder);
    }

protected:
    void remplirSansTravail() override
    {
        const int voulue = m_profondeur ? m_profondeur->GetValeur() : -1;
        auto pages = rapport().pages;
        pages.removeIf([voulue](const auto &page) { return voulue != -1 && page.second != voulue; });
        m_tableau.remplir(
            {{.titre = "Page", .cellule = [pages](int i) { return pages[i].first; }, .largeur = ColonneTableau::Reste},
             {"Profondeur", [pages](int i) { return QString::number(pages[i].second); }}},
            pages.size());
        setNombre(pages.size(), rapport().pages.size());
        setSousTitre(QString("<b>%1</b> pages").arg(pages.size()));
    }

private:
    TableauResultats m_tableau;
    TZeltoComboBox *m_profondeur = nullptr;
};

class VuePages : public VueModule
{
public:
    explicit VuePages(EcranVues &ecran) : VueModule(ecran, "Pages")
    {
        construireHaut({"Sans filtre", "Avec un filtre"});
        ajouterPartie(new Pages(ecran, false));
        ajouterPartie(new Pages(ecran, true));
    }
};

class EcranInventaire : public EcranDe<Inventaire>
{
public:
    explicit EcranInventaire(ServicesModule &services) : EcranDe(services, "Inventaire", nullptr)
    {
        ajouterVues<VuePages>(*this);
        setPanneauProgression(new PanneauProgression(BarreProgression::Indexation));
        setMinimumSize(900, 300);
    }

    void montrerInventaire()
    {
        remplacer(std::make_shared<Inventaire>(
            Inventaire{{{"/", 0}, {"/velos/", 1}, {"/atelier/", 1}, {"/velos/route/", 2}, {"/velos/ville/", 2}}}));
    }
};

struct ServicesGalerie : ServicesModule
{
    bool PlusieursRapports() const override { return true; }
    void SelectionnerRapportPrecedent() override { noter("SelectionnerRapportPrecedent"); }
};
} // namespace

static const PageGalerie page("EcranVues", [] {
    static ServicesGalerie services;
    auto *fini = new EcranInventaire(services), *enCours = new EcranInventaire(services);
    fini->montrerInventaire();
    enCours->charger({}, false);
    enCours->progression(40);

    auto *page = new QWidget;
    auto *disposition = new QVBoxLayout(page);
    disposition->addWidget(fini, 1);
    disposition->addWidget(enCours);
    return page;
});
