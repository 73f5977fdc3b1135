#include "modules/ranktracker/performance/TableauPerformance.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/sousTitres.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"

namespace {
enum Colonne { Nom, Score, Potentiel, Visites, Taux, ChiffreAffaires };

Case decrire(const LignePerformance &ligne, int colonne, bool comparee)
{
    switch (colonne) {
    case Nom:
        return Case::texte(ligne.nom, CelluleTexteCourt);
    case Score:
        return Case::chiffre(ligne.score, comparee);
    case Potentiel: {
        Case note = Case::texte(ligne.note ? QString("%1/4").arg(ligne.note) : "0", CelluleNombre);
        note.tri = QString::number(ligne.potentiel);
        return note;
    }
    case Visites:
        return Case::chiffre(ligne.visites, comparee);
    case Taux:
        return Case::chiffre(ligne.tauxConversion, comparee, " %");
    default:
        return Case::chiffre(ligne.chiffreAffaires, comparee);
    }
}
} // namespace

TableauPerformance::TableauPerformance(TFrameTABPosit &ecran, const char *nom, const Textes &textes)
    : PartiePositions(ecran, nom), m_tableau(&ecran.zone(), TableauSimple, true, this), m_titre(textes.titre)
{
    m_tableau->SetBulle(&ecran.bulle());
    m_tableau->ActiverRecherche(Nom, 1);
    int colonne = Nom;
    for (const QString &aide : QStringList(VariableText::Aides::score()) + textes.aides)
        m_tableau->AjouterMessageAide(++colonne, 0, aide);
    for (colonne = Nom; colonne <= ChiffreAffaires; ++colonne)
        m_tableau->AjouterMain(colonne, 0, true, true);
    ajouterContenu()
        ->ajouterVueTableau(new QWidget, m_tableau.grille(), m_tableau.creerBande(), ecran.creerBandeau(textes.bandeau))
        ->setMessage(VariableText::Libelles::aucunResultat());
    connect(m_tableau.grille(), &Grille::clic, this, [this](int, int ligne) {
        // Not while other rows are on their way: the detail would take the place of their job.
        if (const int indice = m_tableau.indice(ligne); indice >= 0 && !occupee())
            ouvrir(m_lignes[indice]);
    });

    m_cumul = ajouterCumul(FiltresPartie::Ordinaire);
    m_site = filtres().ajouterListe(TextesPositions::site(), FiltresPartie::Ordinaire);
    m_precedent = filtres().ajouterListe(TextesPositions::rapportPrecedent(), FiltresPartie::Ordinaire);
}

void TableauPerformance::remplirFiltres(bool garder)
{
    remplirCumul(garder);
    filtres().remplirEtCompter(m_site, choixSites(rapport()), garder, rapport().dataset.urls.size());
    remplirPrecedents(m_precedent, garder);
}

ChoixPerformance TableauPerformance::choix() const
{
    return {m_site->GetValeur(), m_cumul->GetValeur(), rapportCompare(m_precedent)};
}

void TableauPerformance::remplirTableau(const QList<LignePerformance> &lignes, bool comparee,
                                        const std::optional<PeriodeTrafic> &periode, const QString &avis)
{
    using VariableText::Analytics;
    m_lignes = lignes;
    QStringList titres{m_titre, Analytics::scoreVisibilite()};
    if (periode)
        titres << Analytics::potentiel() << Analytics::visites() << Analytics::tauxConversion()
               << Analytics::chiffreAffaires();
    m_tableau->SetColonnesMarquees(Nom, titres.size() - 1);
    m_tableau.remplir({TableauCases::Contenu::titres(titres), int(lignes.size()),
                       [=](int colonne, int ligne) { return decrire(lignes[ligne], colonne, comparee); }});
    QStringList phrases{periode ? periodeTrafic(periode->debut, periode->fin) : QString(), avis};
    phrases.removeAll(QString());
    setSousTitre(finirSousTitre(phrases.join(". ")));
}
