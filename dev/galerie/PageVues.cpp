#include "dev/galerie/Galerie.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/tables/TGestionnaireTableau.h"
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
    Pages(EcranVues &ecran, bool avecFiltre) : PartieDe(ecran, "Pages")
    {
        m_tableau = ecran.zone().ajouterTableau(m_grille, 0, true);
        m_tableau->SetColonneExtensible(0);
        ajouterContenu()->ajouterVueTableau(new QWidget, m_grille, bandeCopie(m_grille), nullptr);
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
        QList<QStringList> lignes{{"Page", "Profondeur"}};
        for (const auto &[adresse, profondeur] : rapport().pages)
            if (voulue == -1 || profondeur == voulue)
                lignes.append({adresse, QString::number(profondeur)});
        m_tableau->DebutRemplissage();
        m_grille->setTaille(2, lignes.size());
        for (int ligne = 0; ligne < lignes.size(); ++ligne)
            m_grille->setLigne(ligne, lignes[ligne]);
        m_tableau->FinRemplissage();
        setNombre(lignes.size() - 1, rapport().pages.size());
        setSousTitre(QString("<b>%1</b> pages").arg(lignes.size() - 1));
    }

private:
    Grille *m_grille = new Grille;
    TGestionnaireTableau *m_tableau;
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
