#include "workbench/home/TFrameListeProjets.h"

#include "charts/TGraphique.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/TFrameAttendre.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesAccueil.h"
#include "workbench/Atelier.h"
#include "workbench/TGestionActionTab.h"

#include <QLabel>

enum Colonne { NOM, OUVERTURE, NOMBRE };

TFrameListeProjets::TFrameListeProjets(Atelier &atelier, QWidget *page, QWidget *parent)
    : QWidget(parent), m_atelier(atelier), m_page(page), adv_ListeProjets(new Grille(this)),
      m_tableau(new TGestionnaireTableau(nullptr, adv_ListeProjets, TableauProjets, false, this)),
      m_menu(new TGestionActionTab(adv_ListeProjets, page)), lb_vide(new QLabel(TextesAccueil::listeVide(), this))
{
    lb_vide->setFont(PoliceArial(13));
    lb_vide->setAlignment(Qt::AlignCenter);
    lb_vide->hide();

    Grille *grille = adv_ListeProjets;
    grille->hide(); // until the projects are read
    grille->setFrameShape(QFrame::NoFrame);
    grille->setTaille(NOMBRE, 1);
    grille->setCellule([grille](int colonne, int ligne) {
        return CustomCellDraw(grille->texte(colonne, ligne), ligne == 0       ? CelluleTexte
                                                             : colonne == NOM ? CelluleProjet
                                                                              : CelluleDateRelative);
    });
    m_tableau->SetColonneExtensible(NOM);
    m_tableau->SetColonnesMarquees(NOM, NOM);
    m_tableau->SetColonneLienTexte(NOM);
    m_tableau->AjouterColonneLargeurFixe(OUVERTURE, 200);
    m_tableau->AjouterMessageAide(OUVERTURE, 0, TexteOptionsGlobales::aideVariation());
    m_tableau->ActiverRecherche(NOM);

    m_menu->Ajouter(OUVRIR, TexteActionsAnalyse::ouvrirProjet(), ii_icone_ouvrirProjet);
    m_menu->Ajouter(RENOMMER, TexteActionsAnalyse::renommerProjet(), ii_icone_editer);
    m_menu->Ajouter(ARCHIVER, TexteActionsAnalyse::archiverProjet(), ii_icone_archive);
    m_menu->Ajouter(SUPPRIMER, TexteActionsAnalyse::supprimerProjet(), ii_icone_moins);
    connect(m_menu, &TGestionActionTab::choisie, this,
            [this](int code, int ligne) { ExecuterAction(code, idProjet(ligne)); });

    FrameAttendre1 = new TFrameAttendre(this);

    connect(grille, &Grille::clic, this, &TFrameListeProjets::cliquer);
    connect(grille, &Grille::doubleClic, this, [this](int, int ligne) {
        if (const TUnProjet *projet = trouver(idProjet(ligne)))
            emit ouvrir(TUnProjet(*projet), true);
    });
}

void TFrameListeProjets::resizeEvent(QResizeEvent *)
{
    m_menu->Fermer();
    adv_ListeProjets->setGeometry(rect());
    lb_vide->setGeometry(rect());
}

void TFrameListeProjets::SetProjets(const QList<TUnProjet> &projets)
{
    const QList<TUnProjet> avant = std::exchange(m_projets, projets);
    if (TUnProjet *exemple = trouver(PROJET_EXEMPLE))
        exemple->nom = TexteListeProjets::projetExemple(); // in the language of the interface
    // The click that brings the window to the front has the list read again: the menu that it opened stays.
    const auto montre = [](const TUnProjet &p) { return std::tie(p.id, p.nom, p.etat, p.dateouverture); };
    if (m_archives || avant.isEmpty() || !std::ranges::equal(avant, m_projets, {}, montre, montre))
        SetArchives(false);
}

void TFrameListeProjets::SetArchives(bool archives)
{
    m_archives = archives;
    remplir();
}

void TFrameListeProjets::remplir()
{
    m_menu->Fermer();
    m_tableau->DebutRemplissage();
    Grille *grille = adv_ListeProjets;
    grille->vider();
    grille->setNombreLignes(int(m_projets.size()) + 1);
    grille->setTexte(OUVERTURE, 0, TexteListeProjets::derniereOuverture());
    m_montres.clear();
    for (const TUnProjet &projet : m_projets) {
        const bool archive = projet.id != PROJET_EXEMPLE && projet.etat != PROJET_ACTIF;
        if (archive != m_archives)
            continue;
        const QDateTime &ouverture = projet.dateouverture;
        m_montres << projet.id;
        grille->setLigne(int(m_montres.size()),
                         {projet.nom, ouverture.isValid() ? QString::number(jourGraphique(ouverture), 'f', 6) : "-"});
    }
    grille->setNombreLignes(int(m_montres.size()) + 1);
    m_tableau->FinRemplissage();
    grille->setVisible(!m_montres.isEmpty());
    lb_vide->setVisible(m_montres.isEmpty());
}

int TFrameListeProjets::idProjet(int ligne) const
{
    return m_montres.value(ligne - 1, -1);
}

TUnProjet *TFrameListeProjets::trouver(int id)
{
    for (TUnProjet &projet : m_projets)
        if (projet.id == id)
            return &projet;
    return nullptr;
}

void TFrameListeProjets::cliquer(int colonne, int ligne)
{
    const TUnProjet *projet = ligne > 0 && colonne == NOM ? trouver(idProjet(ligne)) : nullptr;
    if (!projet)
        return m_menu->Fermer();
    if (m_tableau->GetSurTexteLien()) {
        m_menu->Fermer();
        emit ouvrir(TUnProjet(*projet), false);
        return;
    }
    m_menu->SetLibelle(ARCHIVER, m_archives ? TexteListeProjets::reactiver() : TexteListeProjets::archiver());
    m_menu->Basculer(colonne, ligne);
}

bool TFrameListeProjets::confirmer(const QString &question) const
{
    return Tpopupmessage::Confirmer(m_page, {}, QString(question).replace("\r\n", "<br>"));
}

void TFrameListeProjets::avertir(const QString &message) const
{
    Tpopupmessage::AfficherMessage(m_page, {}, message);
}

void TFrameListeProjets::ExecuterAction(int action, int idProjet)
{
    const TUnProjet *trouve = trouver(idProjet);
    if (!trouve)
        return;
    const TUnProjet projet = *trouve; // the list may be read anew while a question is open
    if (action == OUVRIR) {
        emit ouvrir(projet, false);
        return;
    }
    if (projet.id == PROJET_EXEMPLE)
        return avertir(TexteListeProjets::refusExemple());
    if (action == RENOMMER)
        renommer(projet);
    else if (action == ARCHIVER)
        archiver(projet);
    else if (action == SUPPRIMER && projet.etat <= PROJET_ARCHIVE)
        supprimer(projet);
}

void TFrameListeProjets::renommer(const TUnProjet &projet)
{
    QString nom;
    if (Tpopupmessage::AfficherSaisie(m_page, {}, TexteListeProjets::renommer(), nom, true, projet.nom) !=
            Tpopupmessage::Valider ||
        nom.trimmed().isEmpty())
        return m_atelier.lien.SignalerChangement(TFormSlave::PROJET, projet.id);
    TUnProjet nouveau = projet;
    nouveau.nom = nom.trimmed();
    travailler(
        m_page, [nouveau, base = m_atelier.base] { nouveau.EnregistrerNom(*base); },
        [this, nouveau](bool reussi) {
            TUnProjet *actuel = trouver(nouveau.id);
            if (reussi && actuel)
                actuel->nom = nouveau.nom;
            remplir();
            if (reussi)
                m_atelier.lien.SENDMSG(MsgServeur::FILE_CHANGEE);
            m_atelier.lien.SignalerChangement(TFormSlave::PROJET, nouveau.id);
            emit modifie(reussi);
        });
}

void TFrameListeProjets::archiver(const TUnProjet &projet)
{
    const bool reactiver = projet.etat != PROJET_ACTIF;
    if (!confirmer(reactiver ? TexteListeProjets::confirmerReactivation() : TexteListeProjets::confirmerArchivage()))
        return m_atelier.lien.SignalerChangement(TFormSlave::PROJET, projet.id);
    const int etat = reactiver ? PROJET_ACTIF : PROJET_ARCHIVE;
    modifier(
        projet, reactiver ? QString() : TexteListeProjets::archivageImpossible(),
        [projet, etat](SourceRequetes &base) { TUnProjet(projet).SetEtat(base, etat); },
        [this, id = projet.id, etat] {
            if (TUnProjet *actuel = trouver(id))
                actuel->etat = etat;
        });
}

void TFrameListeProjets::supprimer(const TUnProjet &projet)
{
    if (!confirmer(remplirHTML(TexteListeProjets::confirmerSuppression(), {{"NOM", projet.nom}})))
        return m_atelier.lien.SignalerChangement(TFormSlave::PROJET, projet.id);
    modifier(
        projet, TexteListeProjets::suppressionImpossible(),
        [id = projet.id](SourceRequetes &base) { SupprimerProjet(base, id); },
        [this, id = projet.id] { m_projets.removeIf([id](const TUnProjet &autre) { return autre.id == id; }); });
}

void TFrameListeProjets::modifier(const TUnProjet &projet, const QString &refus,
                                  std::function<void(SourceRequetes &)> travail, std::function<void()> suite)
{
    Attendre(TexteAttente::rafraichissement());
    travailler<bool>(
        m_page,
        [=, base = m_atelier.base] {
            const bool occupe = !refus.isEmpty() && projet.Tester(*base);
            if (!occupe)
                travail(*base);
            return occupe;
        },
        [=, this](const bool *occupe) {
            FinAttendre();
            if (occupe && !*occupe) {
                suite();
                m_atelier.lien.SENDMSG(MsgServeur::FILE_CHANGEE);
            }
            remplir();
            m_atelier.lien.SignalerChangement(TFormSlave::PROJET, projet.id);
            emit modifie(occupe != nullptr);
            if (occupe && *occupe)
                avertir(remplirHTML(refus, {{"NOM", projet.nom}}));
        });
}

void TFrameListeProjets::Attendre(const QString &titre)
{
    FrameAttendre1->AfficherSiLong(this, titre);
}

void TFrameListeProjets::FinAttendre()
{
    FrameAttendre1->Masquer();
}
