#include "reporting/dialog/TFrameNouveauModelExport.h"

#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/travailler.h"
#include "reporting/outilsEcran.h"
#include "resources/texts/VariableTextModelExport.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesExport.h"

#include <QBoxLayout>
#include <QLabel>
#include <QLineEdit>

static constexpr int ICONE_VERROU = 2, ICONE_FAVORI = 3; // in PngCombo

static void ajouterChamp(QVBoxLayout *colonne, const QString &libelle, QWidget *champ)
{
    colonne->addSpacing(12);
    colonne->addWidget(creerLibelle(libelle));
    colonne->addWidget(champ);
}

TFrameNouveauModelExport::TFrameNouveauModelExport(const ContexteExport &contexte)
    : ed_nom(new QLineEdit), cb_apartirde2(new TZeltoComboBox), cb_projet2(new TZeltoComboBox),
      cb_model2(new TZeltoComboBox), bt_Validation(creerBouton(TextesExport::bt_Validation())),
      bt_annuler(creerBouton(TexteBoutons::annuler())), m_contexte(contexte), m_existant(new QWidget)
{
    setFrameShape(StyledPanel);
    colorerFond(this, QColor("#F8F8FA"));
    cb_apartirde2->SetPngImageCollection(PngCombo);

    auto *colonne = new QVBoxLayout(this);
    colonne->setContentsMargins(12, 12, 12, 12);
    colonne->setSpacing(5);
    const QString module = TexteModules[indiceModele(contexte.genre)];
    colonne->addWidget(creerLibelle(remplir(TexteNouveauModele::titre(), {{"NOM", module}}), 13, true));
    ajouterChamp(colonne, TextesExport::lb_nom(), ed_nom);
    ajouterChamp(colonne, TextesExport::lb_APartir(), cb_apartirde2);
    auto *existant = new QVBoxLayout(m_existant);
    existant->setContentsMargins(0, 0, 0, 0);
    ajouterChamp(existant, TextesExport::lb_projet(), cb_projet2);
    ajouterChamp(existant, TextesExport::lb_modele(), cb_model2);
    colonne->addWidget(m_existant);
    colonne->addSpacing(12);
    auto *boutons = new QHBoxLayout;
    colonne->addLayout(boutons);
    boutons->addWidget(bt_Validation);
    boutons->addStretch();
    boutons->addWidget(bt_annuler);
    colonne->addStretch();

    connect(cb_apartirde2, &TZeltoComboBox::OnSelectionChange, this, &TFrameNouveauModelExport::choisirSource);
    connect(cb_projet2, &TZeltoComboBox::OnSelectionChange, this, [this] { chargerProjet(-1); });
    connect(ed_nom, &QLineEdit::returnPressed, this, &TFrameNouveauModelExport::creer);
    connect(bt_Validation, &TZeltoButton::clicked, this, &TFrameNouveauModelExport::creer);
    connect(bt_annuler, &TZeltoButton::clicked, this, &TFrameNouveauModelExport::ferme);
}

void TFrameNouveauModelExport::initialiser(const QString &nom, const TUnModelExportation &source)
{
    ed_nom->setText(nom);
    patienter<TgestionModelExportation>(
        this, TextesExport::enCours(),
        [c = m_contexte] {
            TgestionModelExportation lue;
            lue.idProjet = c.ids.projet;
            lue.genre = c.genre;
            lue.Charger(*c.base);
            lue.ChargerTous(*c.base);
            return lue;
        },
        [=, this](const TgestionModelExportation *lue) {
            if (!lue)
                return emit ferme();
            m_gestion = *lue;
            proposer(source);
            ed_nom->selectAll();
            ed_nom->setFocus();
        });
}

void TFrameNouveauModelExport::proposer(const TUnModelExportation &source)
{
    cb_apartirde2->Vider();
    int choisi = 0;
    for (int place = 0; place < m_gestion.modelesPourTous.size(); ++place) {
        const TUnModelExportation &modele = m_gestion.modelesPourTous[place];
        cb_apartirde2->AjouterItem(modele.nomModele, place)->IconeGauche =
            modele.idProjet == PROJET_SERVEUR ? ICONE_VERROU : ICONE_FAVORI;
        if (modele.idProjet == source.idProjet && modele.idModele == source.idModele)
            choisi = place;
    }
    cb_apartirde2->AjouterItem(TexteNouveauModele::pageBlanche(), PAGE_BLANCHE);
    cb_apartirde2->AjouterItem(TexteNouveauModele::modeleExistant(), MODELE_EXISTANT);
    cb_apartirde2->SetIndex(choisi);

    cb_projet2->Vider();
    for (const TUnProjetExportation &projet : std::as_const(m_gestion.projets))
        cb_projet2->AjouterItem(projet.nomProjet, projet.idProjet);
    const bool dUnProjet = source.idModele >= 0 && source.idProjet != PROJET_SERVEUR;
    m_existant->setVisible(dUnProjet);
    if (dUnProjet) {
        cb_apartirde2->SetValeur(MODELE_EXISTANT);
        cb_projet2->SetValeur(source.idProjet);
        chargerProjet(source.idModele);
    }
}

void TFrameNouveauModelExport::choisirSource()
{
    const bool existant = cb_apartirde2->GetValeur() == MODELE_EXISTANT;
    m_existant->setVisible(existant);
    if (existant) {
        cb_projet2->SetIndex(0);
        chargerProjet(-1);
    }
}

// Meanwhile the list is empty: it never offers a model of the project before.
void TFrameNouveauModelExport::chargerProjet(int idModele)
{
    cb_model2->Vider();
    m_lecture.lancer<QList<TUnModelExportation>>(
        [gestion = m_gestion, base = m_contexte.base, projet = cb_projet2->GetValeur()]() mutable {
            gestion.ChargerType(*base, projet);
            return gestion.modelesProjetChoisi;
        },
        [=, this](const QList<TUnModelExportation> &modeles) {
            m_gestion.modelesProjetChoisi = modeles;
            int choisi = 0;
            for (int place = 0; place < modeles.size(); ++place) {
                cb_model2->AjouterItem(modeles[place].nomModele, place);
                if (modeles[place].idModele == idModele)
                    choisi = place;
            }
            if (modeles.isEmpty())
                cb_model2->AjouterItem(TexteNouveauModele::aucunDisponible(), -1);
            cb_model2->SetIndex(choisi);
        },
        [this](const QString &erreur) { montrerEchec(this, erreur); });
}

void TFrameNouveauModelExport::creer()
{
    const QString nom = nomSansAntislash(ed_nom->text()).trimmed();
    ed_nom->setText(nom);
    if (nom.isEmpty())
        return refuser(TexteNouveauModele::nomManquant());
    const int choix = cb_apartirde2->GetValeur();
    const TUnModelExportation source = choix == MODELE_EXISTANT
                                           ? m_gestion.modelesProjetChoisi.value(cb_model2->GetValeur())
                                           : m_gestion.modelesPourTous.value(choix);
    patienter<QString>( // why it was refused
        this, TextesExport::enCours(),
        [=, gestion = m_gestion, base = m_contexte.base]() mutable {
            TUnModelExportation &modele = gestion.Ajouter();
            modele.nomModele = nom;
            if (!gestion.NomLibre(*base, nom))
                return remplirHTML(TexteNouveauModele::nomPris(), {{"NOM", nom}});
            if (choix != PAGE_BLANCHE && source.idModele < 0)
                return TexteNouveauModele::aucunChoisi();
            if (choix == PAGE_BLANCHE)
                modele.Enregistrer(*base);
            else
                source.Copier(*base, modele);
            return QString();
        },
        [=, this](const QString *refus) {
            if (refus && !refus->isEmpty()) {
                surEcranNet(this, [this, refus = *refus] { refuser(refus); });
            } else if (refus) {
                m_contexte.lien.SignalerModelesExport(LienModeles::Modele);
                emit ferme();
            }
        });
}

void TFrameNouveauModelExport::refuser(const QString &message)
{
    ed_nom->setFocus(); // the box gives it back
    Tpopupmessage::AfficherMessage(this, TexteListeModeles::titre(), message);
}
