#include "workbench/maintenance/TFormNettoyagePonctuelAnalyse.h"

#include "charts/couleurs.h"
#include "controls/TZeltoTitreGraphique.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/apparenceAnalyse.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/travailler.h"
#include "maintenance/TGestionNettoyage.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesEntretien.h"
#include "resources/texts/variableTexteParametrage.h"
#include "workbench/options/champs.h"
#include "workbench/setup/elements.h"

using Fenetre = TFormNettoyagePonctuelAnalyse;
enum Colonne { CHOIX, DATE, COLONNES };

Fenetre::TFormNettoyagePonctuelAnalyse(std::shared_ptr<SourceRequetes> base, const TInfoProfil &profil, Genre genre)
    : PopupOperation(TexteParamNettoyage::supprimerReleves(), ii_icone_suppr_analyse, {620, 470}, {},
                     TextesEntretien::supprimerReleves()),
      adv_releves(new Grille), lb_nbrelevesselectionnes(new QLabel), m_base(std::move(base)), m_profil(profil),
      m_tableau(new TGestionnaireTableau(nullptr, adv_releves, 0, true, this))
{
    auto *tg_analyse = new TZeltoTitreGraphique(profil.nom, ttg_manuel);
    tg_analyse->SetImage(FormG().getImage(apparenceAnalyse(genre).icone));
    corps->setContentsMargins(30, 0, 30, 8);
    corps->addWidget(tg_analyse);
    corps->addLayout(creerSelections());
    corps->addWidget(adv_releves, 1);
    corps->addWidget(lb_nbrelevesselectionnes);
    ChargerReleves();

    OnDemandeFermeture = [this](bool &autoriser) { autoriser = etat() != EN_COURS; };
    connect(adv_releves, &Grille::redimensionnement, m_tableau, &TGestionnaireTableau::AjusterColonneExtensible);
    connect(adv_releves, &Grille::caseCliquee, this, &Fenetre::MajSelection);
    connect(bt_annuler, &TZeltoButton::clicked, this, [this] { cocher([](int) { return false; }); });
    connect(bt_valider, &TZeltoButton::clicked, this, &Fenetre::bt_supprimerClick);
}

QLayout *Fenetre::creerSelections()
{
    auto *bande = new QHBoxLayout;
    bande->setSpacing(7);
    const auto lien = [&](const QString &texte, const std::function<bool(int)> &choisi) {
        auto *libelle = new LibelleLien(texte);
        StylerLabel(libelle, 1, Couleur::Lien);
        colorer(libelle, Couleur::Lien);
        connect(libelle, &LibelleLien::clic, this, [=, this] { cocher(choisi); });
        bande->addWidget(libelle);
    };
    const auto regle = [this](int numero) {
        return [=, this](int rang) { return tombeSous(REGLES_NETTOYAGE[numero], rang); };
    };
    bande->addWidget(new QLabel(TextesEntretien::selectionner()));
    lien(TextesEntretien::doublons(), [this](int rang) { return estDoublon(rang); });
    lien(TextesEntretien::plus6Mois(), regle(0));
    lien(TextesEntretien::plusUnAn(), regle(1));
    bande->addStretch();
    bande->addWidget(new QLabel(TextesEntretien::conserver()));
    for (int numero : {2, 3})
        lien(remplir(TextesEntretien::derniers(), {{"NOMBRE", REGLES_NETTOYAGE[numero].gardes}}), regle(numero));
    return bande;
}

void Fenetre::ChargerReleves()
{
    for (int rang = 0; rang < m_profil.rapports.size(); ++rang)
        if (m_profil.rapports[rang].etat == EtatRapport::FINI)
            m_rangs << rang;
    adv_releves->setCellule([this](int colonne, int ligne) {
        const QString texte = adv_releves->texte(colonne, ligne);
        if (ligne == 0 || colonne == CHOIX)
            return CustomCellDraw(texte, ligne == 0 ? CelluleTexte : CelluleCoche);
        const QDateTime date = m_profil.rapports[m_rangs[ligne - 1]].date;
        return CustomCellDraw(remplir(TexteParamNettoyage::dateReleve(),
                                      {{"JOUR", date.toString("dd/MM/yyyy")}, {"HEURE", date.toString("HH:mm:ss")}}),
                              CelluleTexte);
    });
    adv_releves->setPeutTrier([](int colonne) { return colonne == DATE; });
    m_tableau->DebutRemplissage();
    adv_releves->setTaille(COLONNES, int(m_rangs.size()) + 1);
    adv_releves->setLignesFixes(1);
    adv_releves->setColonnesFixes(0);
    adv_releves->setHauteurDefaut(25);
    adv_releves->setLigne(0, {TextesEntretien::choisir(), TextesEntretien::dateDuReleve()});
    for (int ligne = 1; ligne <= m_rangs.size(); ++ligne) {
        adv_releves->setCaseACocher(CHOIX, ligne);
        adv_releves->setTexte(DATE, ligne,
                              QString::number(m_profil.rapports[m_rangs[ligne - 1]].date.toSecsSinceEpoch()));
    }
    m_tableau->SetColonneExtensible(DATE);
    m_tableau->FinRemplissage();
    adv_releves->trier(DATE, true);
    cocher([](int) { return false; });
}

// The last report of each day stays.
bool Fenetre::estDoublon(int rang) const
{
    const qsizetype place = m_rangs.indexOf(rang);
    return place > 0 && m_profil.rapports[m_rangs[place - 1]].date.date() == m_profil.rapports[rang].date.date();
}

bool Fenetre::tombeSous(const RegleNettoyage &regle, int rang) const
{
    return regle.gardes > 0 ? rang >= regle.gardes
                            : m_profil.rapports[rang].date < QDateTime::currentDateTime().addDays(-regle.jours);
}

void Fenetre::cocher(const std::function<bool(int)> &choisi)
{
    for (int ligne = 1; ligne <= m_rangs.size(); ++ligne)
        adv_releves->cocher(CHOIX, ligne, choisi(m_rangs[ligne - 1]));
    MajSelection();
}

QList<IdsRapport> Fenetre::coches() const
{
    QList<IdsRapport> rapports;
    for (int ligne = 1; ligne <= m_rangs.size(); ++ligne)
        if (adv_releves->estCochee(CHOIX, ligne))
            rapports.append({m_profil.ids.projet, m_profil.ids.profil, m_profil.rapports[m_rangs[ligne - 1]].id});
    return rapports;
}

void Fenetre::MajSelection()
{
    m_tableau->ViderLignesMarquees();
    for (int ligne = 1; ligne <= m_rangs.size(); ++ligne)
        if (adv_releves->estCochee(CHOIX, ligne))
            m_tableau->AjouterLigneMarquee(ligne);
    const int nombre = int(coches().size());
    lb_nbrelevesselectionnes->setText(
        remplir(nombre == 1 ? TextesEntretien::unReleveChoisi() : TexteParamNettoyage::relevesChoisis(),
                {{"NB_RELEVES_SELECTIONNES", nombre}}));
    bt_FermerBas->setVisible(nombre == 0);
    bt_annuler->setVisible(nombre > 0);
    bt_valider->setVisible(nombre > 0);
    adv_releves->repeindre();
}

void Fenetre::bt_supprimerClick()
{
    bt_annuler->hide();
    montrerEtat(EN_COURS, TexteAttente::rafraichissement());
    m_attente.Afficher(adv_releves, TexteAttente::rafraichissement(), true);
    travailler(
        this,
        [base = m_base, rapports = coches()] {
            SuiviTravail avancement;
            supprimerRapports(*base, rapports, avancement);
        },
        [this](bool reussi) {
            m_attente.Masquer();
            montrerEtat(AUCUN);
            if (reussi)
                Fermer();
            else
                MajSelection(); // the same button deletes what stayed
        });
}
