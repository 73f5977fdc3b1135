#include "modules/ranktracker/list/TableauPositions.h"

#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "controls/ouvrirAdresse.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/tables/ValeursTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/list/TpopUpGraphEvoResultat2.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/sousTitres.h"
#include "moduleshell/views/bandeCopie.h"
#include "platform/Textes.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "results/positions/TGestionnaireTraficEstime.h"
#include "runtime/reglageMachine.h"

#include <QCheckBox>
#include <QScrollBar>
#include <QSet>

#include <QRegularExpression>
#include <cmath>

namespace {
enum Colonne {
    Position,
    Precedente,
    Variation,
    Site,
    Moteur,
    MotCle,
    Meilleure,
    DateMeilleure,
    Propre,
    Supplement // searches and traffic, or visits, conversions and revenue
};

Cellule decrire(const Grille &grille, int colonne, int ligne)
{
    const QString texte = grille.texte(colonne, ligne);
    int entier;
    switch (colonne) {
    case Position:
        return CustomCellDraw(texte, lireEntier(texte, entier) ? CellulePosition : CelluleTexte);
    case Precedente:
        return CustomCellDraw(texte, lireEntier(texte, entier) ? CelluleRang : CelluleTexte);
    case Variation:
        return CustomCellDraw(texte, texte.isEmpty() ? CelluleTexte : CelluleVariation);
    case Site:
        return CustomCellDraw(texte, CelluleTexte, grille.texte(Propre, ligne) == "1" ? "GR" : "G");
    case Moteur:
    case MotCle:
        return CustomCellDraw(texte, CelluleTexte, "G");
    case Meilleure:
        return CustomCellDrawEvolution(texte, grille.texte(DateMeilleure, ligne), EvolutionRang, 50);
    default:
        return CustomCellDraw(texte, CelluleNombre);
    }
}
} // namespace

TableauPositions::TableauPositions(TFrameTABPosit &ecran, std::function<int()> profondeur)
    : PartiePositions(ecran, "TableauPositions"), m_profondeur(std::move(profondeur))
{
    adv_evolution = new Grille;
    m_tableau = ecran.zone().ajouterTableau(adv_evolution, 1, true);
    m_tableau->SetBulle(&ecran.bulle());
    adv_evolution->setCellule([grille = adv_evolution](int c, int l) { return decrire(*grille, c, l); });
    connect(adv_evolution, &Grille::clic, this, [this](int, int ligne) { ouvrirPosition(ligne); });

    QWidget *bande = bandeCopie(adv_evolution);
    TZeltoBandeauMessage *bandeau = nullptr;
    if (const QString aide = reglageMachine("aide_evolution"); !aide.isEmpty()) {
        bandeau = new TZeltoBandeauMessage;
        bandeau->SetText(aide);
        connect(bandeau, &TZeltoBandeauMessage::onAnchorClick, this, &ouvrirAdresse);
    }
    ajouterContenu()
        ->ajouterVueTableau(new QWidget, adv_evolution, bande, bandeau)
        ->setMessage(VariableText::Libelles::aucuneValeur());

    const auto refiltrer = [this] { afficherListePositions(false); };
    cb_ListePosTab_URL2 = filtres().ajouterListe(TextesPositions::sites(), FiltresPartie::Tous, refiltrer);
    cb_ListePosTab_OR2 = filtres().ajouterListe(TextesPositions::moteurs(), FiltresPartie::Tous, refiltrer);
    cb_ListePosTab_MC2 = filtres().ajouterListe(TextesPositions::motsCles(), FiltresPartie::Tous, refiltrer);
    cb_ListePosTab_Date2 = filtres().ajouterListe(TextesPositions::rapportPrecedent(), FiltresPartie::Tous);
    cb_ListePosTab_Cumul2 = ajouterCumul(FiltresPartie::Tous);
    cb_ListePosTab_Masq = filtres().ajouterCase(TextesPositions::masquer(), true, refiltrer);
}

void TableauPositions::remplirFiltres(bool garder)
{
    const RapportPositions &r = rapport();
    const QString groupes = "--- " + VariableText::Libelles::groupesMotsCles() + " ---";
    const QString motsCles = "--- " + VariableText::Libelles::motsCles() + " ---";
    filtres().remplirEtCompter(cb_ListePosTab_URL2, avecToutes(choixSites(r)), garder, r.dataset.urls.size(), 1);
    filtres().remplirEtCompter(cb_ListePosTab_OR2, avecTous(choixMoteurs(r)), garder, r.dataset.moteurs.size());
    filtres().remplirEtCompter(cb_ListePosTab_MC2,
                               avecTous(groupesPuisElements(groupes, choixGroupesMC(r), motsCles, choixMotsCles(r))),
                               garder, r.dataset.motsCles.size());
    remplirPrecedents(cb_ListePosTab_Date2, garder);
    remplirCumul(garder);
    filtres().montrer(cb_ListePosTab_Masq, r.complet);
    if (!garder || !r.complet)
        filtres().cocher(cb_ListePosTab_Masq, false);
}

PartiePositions::Calcul TableauPositions::calculAuChargement(bool garder)
{
    m_garderVue = garder;
    const int compare = garder ? cb_ListePosTab_Date2->GetValeur() : -1;
    const int semaines = garder ? cb_ListePosTab_Cumul2->GetValeur() : -1;
    return [this, compare, semaines](SourceRequetes &base, const RapportPositions::Ptr &rapport) -> Affichage {
        auto donnees = std::make_shared<Donnees>();
        donnees->evolution = rapport->comparables;
        const QList<TUnRapportEvoPos> &offerts = rapport->comparables.rapports;
        const bool offert = std::any_of(offerts.begin(), offerts.end(), [compare](const TUnRapportEvoPos &precedent) {
            return precedent.id == compare;
        });
        donnees->evolution.Charger(base, rapport->dataset, offert ? compare : offerts.first().id, !rapport->complet);
        donnees->analytics = TGAPInfoAnalytics(base, rapport->ids.projet,
                                               semaines > 0 ? semaines : rapport->comparables.semainesDepuisPrecedent(),
                                               donnees->evolution);
        return [this, donnees] {
            m_donnees = donnees;
            afficherListePositions(m_garderVue);
        };
    };
}

void TableauPositions::rafraichir()
{
    if (m_donnees)
        afficherListePositions(true);
    signalerCharge();
}

void TableauPositions::surAffichage()
{
    adv_evolution->setVisible(!m_lignes.isEmpty());
}

// --- Table

TableauPositions::Variante TableauPositions::variante() const
{
    if (rapport().avecVolumes())
        return Variante::Volumes;
    const int site = cb_ListePosTab_URL2->GetValeur();
    return (site < 1 ? m_donnees->analytics.aDesValeurs : m_donnees->analytics.aDesDonnees(site)) ? Variante::Analytics
                                                                                                  : Variante::Simple;
}

void TableauPositions::ecrireEntete(Variante variante)
{
    using Textes = struct VariableText::Graphiques;
    QStringList titres{Textes::colonnePosition(),
                       Textes::colonnePrecedente(),
                       Textes::colonneVariation(),
                       Textes::colonneSite(),
                       Textes::colonneMoteur(),
                       Textes::colonneMotCle(),
                       Textes::colonneMeilleure(),
                       {},
                       {}};
    m_tableau->ViderMessagesAide();
    m_tableau->AjouterMessageAide(Meilleure, 0, VariableText::Aides::meilleurePosition());
    const auto ajouter = [&](const QString &titre, const QString &aide) {
        m_tableau->AjouterMessageAide(titres.size(), 0, aide);
        titres << titre;
    };
    if (variante == Variante::Volumes) {
        ajouter(Textes::colonneRecherches(), VariableText::Aides::nombreRecherches());
        ajouter(Textes::colonneTraficEstime(), VariableText::Aides::traficEstime());
    } else if (variante == Variante::Analytics) {
        ajouter(Textes::colonneVisites(), VariableText::Aides::visitesPosition());
        ajouter(Textes::colonneConversions(), VariableText::Aides::conversionsPosition());
        ajouter(Textes::colonneChiffreAffaires(), VariableText::Aides::chiffreAffairesPosition());
    }
    // Titles have no spare room: in the smallest window the keywords get what is left.
    const QFontMetrics police(PoliceArial(11));
    m_tableau->ViderLargeursFixes();
    for (int colonne : {int(Precedente), int(Variation), int(Supplement), Supplement + 1})
        if (colonne < Supplement || variante == Variante::Volumes)
            m_tableau->AjouterColonneLargeurFixe(colonne, police.horizontalAdvance(titres[colonne]) +
                                                              (colonne < Supplement ? 18 : 30)); // with the help icon
    adv_evolution->setLigne(0, titres);
    if (rapport().complet)
        m_tableau->SetColonnesMarquees(0, titres.size() > Supplement ? titres.size() - 1 : int(Meilleure));
    else
        m_tableau->SetColonnesMarquees(-1, -1);
    m_tableau->ViderMains();
    for (int colonne = 0; rapport().complet && colonne < titres.size(); ++colonne)
        m_tableau->AjouterMain(colonne, 0, true, true); // a click opens the position
}

QStringList TableauPositions::ecrireLigne(int place, Variante variante) const
{
    const TUneEvoPos &l = m_donnees->evolution.lignes[place];
    const auto position = [](int p) { return QString::number(p > 0 ? p : SansPosition); };
    using Textes = struct VariableText::Graphiques;
    const RangCompare rang = l.rang();
    const std::optional<int> variation = rang.variation();
    QStringList textes;
    textes << (!rang.inconnu ? position(l.posact) : l.etat == EtatRequete::ER ? Textes::incident() : Textes::enCours());
    textes << (rang.avant ? position(*rang.avant) : Textes::incident());
    textes << (variation ? QString::number(*variation) : QString());
    textes << l.url << l.moteur << l.motCle << position(l.meilleur);
    textes << (l.dateMeilleur.isValid() ? '(' + l.dateMeilleur.toString("dd/MM/yyyy") + ')' : QString());
    textes << (l.propr ? "1" : "0");
    if (variante == Variante::Volumes) {
        const int volume = rapport().volume(l.idmc);
        textes << TGestionnaireTraficEstime::TraficPotentielTexte(l.idor, volume)
               << (l.etat == EtatRequete::FI ? TGestionnaireTraficEstime::TraficEstimeTexte(l.idor, volume, l.posact)
                                             : "-");
    } else if (variante == Variante::Analytics) {
        if (const auto &valeur = m_donnees->analytics.valeurs[place])
            textes << QString::number(valeur->nbVisites) << QString::number(valeur->nbObjectifs)
                   << QString::number(std::nearbyint(valeur->chiffreAffaires * 100) / 100, 'f', 2);
        else
            textes << "-"
                   << "-"
                   << "-";
    }
    return textes;
}

void TableauPositions::masquerColonnes()
{
    const bool unSite = cb_ListePosTab_URL2->GetValeur() >= 1, unMoteur = cb_ListePosTab_OR2->GetValeur() >= 1,
               unMotCle = cb_ListePosTab_MC2->GetIndex() > 0 && cb_ListePosTab_MC2->GetValeur() >= 1;
    adv_evolution->montrerColonnes();
    const auto masquer = [this](std::initializer_list<int> colonnes) {
        for (int colonne : colonnes)
            adv_evolution->masquerColonne(colonne);
    };
    masquer({DateMeilleure, Propre});
    if (unSite)
        masquer({Site});
    if (unMoteur)
        masquer({Moteur});
    if (unMotCle)
        masquer({MotCle});
    if (m_donnees->evolution.idRapportCompare == m_donnees->evolution.idRapport)
        masquer({Precedente, Variation, Meilleure});
    m_tableau->SetColonneExtensible(!unMotCle ? MotCle : !unSite ? Site : !unMoteur ? Moteur : -1);
}

void TableauPositions::afficherListePositions(bool garderVue)
{
    if (!m_donnees)
        return;
    const int site = cb_ListePosTab_URL2->GetValeur(), moteur = cb_ListePosTab_OR2->GetValeur();
    const int motCle = cb_ListePosTab_MC2->GetIndex() > 0 ? cb_ListePosTab_MC2->GetValeur() : 0;
    const bool masquer = cb_ListePosTab_Masq->isChecked();
    const QSet<int> groupe = rapport().groupesMC.IdsDuGroupe(-motCle);

    m_lignes = {-1}; // the header
    const QList<TUneEvoPos> &lignes = m_donnees->evolution.lignes;
    for (int i = 0; i < lignes.size(); ++i) {
        const TUneEvoPos &l = lignes[i];
        if ((moteur < 1 || l.idor == moteur) && (site < 1 || l.idurl == site) && (motCle < 1 || l.idmc == motCle) &&
            (motCle >= 0 || groupe.contains(l.idmc)) && (!masquer || l.posact > 0 || l.posprec > 0))
            m_lignes << i;
    }

    const Variante variante = this->variante();
    const int defilement = adv_evolution->verticalScrollBar()->value();
    m_tableau->DebutRemplissage();
    adv_evolution->vider();
    adv_evolution->setTaille(Supplement + (variante == Variante::Volumes     ? 2
                                           : variante == Variante::Analytics ? 3
                                                                             : 0),
                             m_lignes.size());
    ecrireEntete(variante);
    for (int ligne = 1; ligne < m_lignes.size(); ++ligne)
        adv_evolution->setLigne(ligne, ecrireLigne(m_lignes[ligne], variante));
    masquerColonnes();
    if (!garderVue || adv_evolution->colonneTri() < 0)
        adv_evolution->trier(Position);
    m_tableau->FinRemplissage(); // sorts as before
    if (garderVue)               // once the grid has its new height
        QTimer::singleShot(0, this, [this, defilement] { adv_evolution->verticalScrollBar()->setValue(defilement); });

    filtres().montrer(cb_ListePosTab_Cumul2, variante == Variante::Analytics);
    setNombre(m_lignes.size() - 1);
    setSousTitre(texteSousTitre(variante));
    if (m_lignes.size() == 1)
        m_lignes.clear();
    adv_evolution->setVisible(!m_lignes.isEmpty());
    ecran().zone().placer();
}

QString TableauPositions::texteSousTitre(Variante variante) const
{
    const TGAPInfoAnalytics &analytics = m_donnees->analytics;
    const QString trafic =
        variante == Variante::Analytics ? periodeTrafic(analytics.dateDebut, analytics.dateFin) : QString();
    QString modele = VariableText::EntetesVues::tableauPositions();
    if (rapport().comparables.sansPrecedent()) // nothing to compare with
        modele.replace(QRegularExpression(R"((?<=\[\*STMC\*\]).*(?=\[\*TRAFIC\*\]))"), {});
    return finirSousTitre(remplir(modele, {{"STURL", pourSite(*cb_ListePosTab_URL2)},
                                           {"STOR", pourMoteur(*cb_ListePosTab_OR2)},
                                           {"STMC", pourMotsCles(*cb_ListePosTab_MC2)},
                                           {"DATEPREC", cb_ListePosTab_Date2->GetTexte()},
                                           {"TRAFIC", trafic}}));
}

// --- What the user does with it

void TableauPositions::ouvrirPosition(int ligne)
{
    if (!rapport().complet || ligne < 1 || ligne >= m_lignes.size())
        return;
    const TUneEvoPos &position = m_donnees->evolution.lignes[m_lignes[ligne]];
    if (!m_popup)
        m_popup = new TpopUpGraphEvoResultat2(&ecran());
    m_popup->Afficher(ecran().hote(), ecran().base(), rapport().ids, m_profondeur(), position);
}
