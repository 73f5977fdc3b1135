#include "moduleshell/weightings/TframePonderationMC2.h"

#include "charts/couleurs.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/tables/ConditionFiltre.h"
#include "moduleshell/weightings/ListePoids.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesEditeursPoids.h"

#include <QGridLayout>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QRadioButton>
#include <QStackedWidget>

namespace {
namespace Textes = TextesEditeursPoids;

QVBoxLayout *empiler(QWidget *panneau, int marge, int espace)
{
    auto *disposition = new QVBoxLayout(panneau);
    disposition->setContentsMargins(marge, marge, marge, marge);
    disposition->setSpacing(espace);
    return disposition;
}

// A choice whose text may have markup and several lines.
QRadioButton *ajouterMode(QGridLayout *grille, int ligne, const QString &html, bool possible)
{
    auto *choix = new QRadioButton;
    auto *texte = new LibelleLien(html);
    texte->setTextFormat(Qt::RichText);
    texte->setWordWrap(true);
    texte->accompagner(choix);
    choix->setEnabled(possible);
    texte->setEnabled(possible);
    grille->addWidget(choix, ligne, 0, Qt::AlignTop);
    grille->addWidget(texte, ligne, 1, 1, ligne == 0 ? 2 : 1);
    return choix;
}

// An empty box sets no bound; one without a number lets nothing through.
qint64 borne(const QLineEdit *saisie, qint64 aucune)
{
    const QString texte = saisie->text().trimmed();
    return texte.isEmpty() ? aucune : lirePoidsSaisi(texte).value_or(-aucune);
}
} // namespace

TframePonderationMC2::TframePonderationMC2(PoidsMotsCles donnees)
    : m_donnees(std::move(donnees)),
      AdvMCPonderations(new ListePoids(
          {Textes::motsCles(), Textes::ponderation(), PoidsMotsCles::Maximum, EditeurColonne::Texte, true},
          m_donnees.poids)),
      m_pages(new QStackedWidget), m_barres(new QStackedWidget), fond_noir(panneau(QColor(0x60, 0x60, 0x60, 110)))
{
    for (const Tindmc &motCle : m_donnees.motsCles)
        m_volumes[motCle.id] = motCle.volume;

    auto *liste = new QWidget;
    QVBoxLayout *pile = empiler(liste, 0, 0);
    pile->addWidget(creerFiltres());
    pile->addWidget(AdvMCPonderations, 1);
    pile->addWidget(creerValeur());
    m_pages->addWidget(liste);
    m_pages->addWidget(creerExpert());
    m_barres->addWidget(barreValider([this] { valider(); }, Textes::pourToutLeProjet()));
    m_barres->addWidget(barre(
        Textes::enregistrer(), [this] { enregistrerExpert(); }, [this] { montrerExpert(false); }));

    auto *disposition = new QGridLayout(this);
    disposition->setContentsMargins(0, 0, 0, 0);
    disposition->setSpacing(0);
    disposition->addWidget(creerModes(), 0, 0);
    disposition->addWidget(m_pages, 1, 0);
    disposition->addWidget(fond_noir, 1, 0);
    disposition->addWidget(m_barres, 2, 0);
    disposition->setRowStretch(1, 1);
    suivreMode();
    remplir();
}

// --- Controls

QWidget *TframePonderationMC2::creerModes()
{
    QWidget *haut = panneau(Qt::white);
    auto *grille = new QGridLayout(haut);
    grille->setContentsMargins(8, 12, 8, 8);
    grille->setColumnStretch(1, 1);
    rb_automatique = ajouterMode(grille, 0, Textes::automatique(), m_donnees.avecVolumes);
    QRadioButton *rb_manuelle = ajouterMode(grille, 1, Textes::manuelle(), true);
    (m_donnees.automatique ? rb_automatique : rb_manuelle)->setChecked(true);
    connect(rb_automatique, &QRadioButton::toggled, this, &TframePonderationMC2::suivreMode);

    lb_modeExpert = lien(TextePonderations::modeExpert(), [this] { montrerExpert(m_pages->currentIndex() == 0); });
    grille->addWidget(lb_modeExpert, 1, 2);
    return haut;
}

QWidget *TframePonderationMC2::creerFiltres()
{
    const auto saisie = [this](const QString &indication, int largeur) {
        auto *boite = new QLineEdit;
        boite->setPlaceholderText(indication);
        boite->setFixedWidth(largeur);
        connect(boite, &QLineEdit::returnPressed, this, &TframePonderationMC2::remplir);
        return boite;
    };
    ed_filtre = saisie(TextePonderations::contenant(), 125);
    ed_filtreMin = saisie(TextePonderations::min(), 48);
    ed_filtreMax = saisie(TextePonderations::max(), 48);
    cb_filtreGroupe = new TZeltoComboBox;
    cb_filtreGroupe->SetTransparent(true);
    cb_filtreGroupe->AjouterItem(TextePonderations::tousMotsCles(), -1);
    for (int i = 0; i < m_donnees.groupes.size(); ++i)
        cb_filtreGroupe->AjouterItem(Textes::groupe() + m_donnees.groupes[i].nom, i);
    cb_filtreGroupe->SetIndex(0);
    connect(cb_filtreGroupe, &TZeltoComboBox::OnSelectionChange, this, &TframePonderationMC2::remplir);

    QWidget *filtres = panneau(FondHaut);
    auto *ligne = new QHBoxLayout(filtres);
    ligne->setContentsMargins(8, 8, 8, 8);
    ligne->setSpacing(4);
    ligne->addWidget(ed_filtre);
    ligne->addWidget(cb_filtreGroupe, 1);
    ligne->addWidget(new QLabel(Textes::entre()));
    ligne->addWidget(ed_filtreMin);
    ligne->addWidget(new QLabel(Textes::et()));
    ligne->addWidget(ed_filtreMax);
    ligne->addWidget(bouton(Textes::filtrer(), [this] { remplir(); }));
    return filtres;
}

QWidget *TframePonderationMC2::creerValeur()
{
    auto *lb_valeur = new QLabel(Textes::selectionnes());
    StylerLabel(lb_valeur, 2, Couleur::TexteSecondaire);
    auto *rb_valManuel = new QRadioButton(Textes::attribuer());
    rb_valManuel->setChecked(true);
    ed_valeur2 = new QLineEdit("50");
    ed_valeur2->setFixedWidth(80);
    ed_valeur2->setAlignment(Qt::AlignCenter);
    rb_valBase = new QRadioButton(Textes::attribuerVolume());
    rb_valBase->setEnabled(m_donnees.avecVolumes);
    connect(AdvMCPonderations, &ListePoids::cochesChangees, this, [this] {
        if (const std::optional<qint64> premier = AdvMCPonderations->premierPoidsCoche())
            ed_valeur2->setText(QString::number(*premier));
    });

    auto *ligne = new QHBoxLayout;
    ligne->addWidget(rb_valManuel);
    ligne->addWidget(ed_valeur2);
    ligne->addStretch();
    QWidget *valeur = panneau(Couleur::FondSurligne);
    QVBoxLayout *pile = empiler(valeur, 8, 5);
    pile->addWidget(lb_valeur);
    pile->addLayout(ligne);
    pile->addWidget(rb_valBase);
    pile->addWidget(bouton(Textes::appliquer(), [this] { appliquer(); }), 0, Qt::AlignHCenter);
    return valeur;
}

QWidget *TframePonderationMC2::creerExpert()
{
    re_expert = new QPlainTextEdit;
    QWidget *panel_expert = panneau(FondHaut);
    QVBoxLayout *pile = empiler(panel_expert, 12, 12);
    pile->addWidget(new QLabel(Textes::aideExpert()));
    pile->addWidget(re_expert, 1);
    pile->addWidget(new QLabel(Textes::formatExpert()));
    return panel_expert;
}

// --- What the user does

void TframePonderationMC2::suivreMode()
{
    const bool automatique = rb_automatique->isChecked();
    fond_noir->setVisible(automatique);
    m_pages->setEnabled(!automatique);
    lb_modeExpert->setEnabled(!automatique);
}

void TframePonderationMC2::remplir()
{
    constexpr qint64 infini = std::numeric_limits<qint64>::max();
    const qint64 min = borne(ed_filtreMin, -infini), max = borne(ed_filtreMax, infini);
    const QString texte = texteFiltre(ed_filtre->text()).simplified();
    const int groupe = cb_filtreGroupe->GetValeur();
    AdvMCPonderations->grille()->finirEdition();
    QList<ListePoids::Ligne> lignes;
    for (const Tindmc &motCle : m_donnees.motsCles) {
        const qint64 poids = AdvMCPonderations->poids(motCle.id);
        if (texteFiltre(motCle.mc).simplified().contains(texte) && poids >= min && poids <= max &&
            (groupe < 0 || m_donnees.groupes[groupe].motsCles.contains(motCle.id)))
            lignes.append({motCle.id, motCle.mc});
    }
    AdvMCPonderations->remplir(lignes);
}

// A volume that isn't known changes nothing.
qint64 TframePonderationMC2::poidsParVolume(int id) const
{
    const int volume = m_volumes.value(id);
    return volume < 0 ? AdvMCPonderations->poids(id) : std::max(1, volume);
}

void TframePonderationMC2::appliquer()
{
    if (rb_valBase->isChecked()) {
        AdvMCPonderations->attribuer([this](int id) { return poidsParVolume(id); });
    } else {
        const qint64 poids =
            std::clamp<qint64>(lirePoidsSaisi(ed_valeur2->text().trimmed()).value_or(1), 0, PoidsMotsCles::Maximum);
        ed_valeur2->setText(QString::number(poids));
        AdvMCPonderations->attribuer([poids](int) { return poids; });
    }
    AdvMCPonderations->trierParPoids();
}

void TframePonderationMC2::montrerExpert(bool expert)
{
    AdvMCPonderations->grille()->finirEdition();
    if (expert)
        re_expert->setPlainText(m_donnees.ecrireListe([this](int id) { return AdvMCPonderations->poids(id); }));
    m_pages->setCurrentIndex(expert);
    m_barres->setCurrentIndex(expert);
    lb_modeExpert->setText(expert ? TextePonderations::modeNormal() : TextePonderations::modeExpert());
    emit titreChange(expert ? TextePonderations::titreExpert() : TextePonderations::titreMotsCles());
}

void TframePonderationMC2::enregistrerExpert()
{
    // The plain text would turn a keyword's no-break spaces into ordinary ones.
    const PoidsMotsCles::Liste liste =
        m_donnees.lireListe(re_expert->document()->toRawText().replace(QChar::ParagraphSeparator, '\n'));
    if (!liste.erreur.isEmpty()) {
        Tpopupmessage::AfficherMessage(this, liste.titreErreur, liste.erreur);
        return;
    }
    for (const auto [id, poids] : liste.poids.asKeyValueRange())
        if (poids != AdvMCPonderations->poids(id))
            AdvMCPonderations->setPoids(id, poids);
    montrerExpert(false);
    remplir();
}

bool TframePonderationMC2::modifie() const
{
    return AdvMCPonderations->modifie() || rb_automatique->isChecked() != m_donnees.automatique ||
           (m_pages->currentIndex() == 1 && re_expert->document()->isModified());
}

void TframePonderationMC2::valider()
{
    const PoidsMotsCles::ParId poids = AdvMCPonderations->modifies();
    const QPointer<QWidget> encoreLa(this);
    const int reponse = Tpopupmessage::AfficherMessageBoutons(
        this, TextePonderations::valider(), TextePonderations::avertissement(), TextePonderations::enregistrer(),
        TextePonderations::annuler(), Tpopupmessage::Question, {});
    if (!encoreLa || reponse != Tpopupmessage::Valider)
        return;
    const bool automatique = rb_automatique->isChecked();
    if (automatique == m_donnees.automatique && poids.isEmpty() && !m_tente)
        return emit onClose();
    m_tente = true;
    emit enregistrer(
        [=, ids = m_donnees.ids](SourceRequetes &base) { PoidsMotsCles::ecrire(base, ids, automatique, poids); });
}
