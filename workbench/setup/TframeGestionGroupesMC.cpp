#include "workbench/setup/TframeGestionGroupesMC.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesGroupes.h"
#include "workbench/setup/elements.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>

static QListWidget *creerListe(QWidget *parent)
{
    auto *liste = new QListWidget(parent);
    liste->setSelectionMode(QAbstractItemView::ExtendedSelection);
    liste->setUniformItemSizes(true);
    liste->setFont(PoliceArial(13));
    liste->setStyleSheet(QString("QListWidget::item { height: 24px; color: %1 } "
                                 "QListWidget::item:selected { background: %2 } "
                                 "QListWidget::item:disabled { color: #bbbbbb }")
                             .arg(Couleur::Texte.name(), Couleur::FondSurligne.name()));
    return liste;
}

TframeGestionGroupesMC::TframeGestionGroupesMC(std::shared_ptr<SourceRequetes> base, QWidget *parent)
    : QWidget(parent), Panel_MCLibre(creerLibres()), panel_btTransfert(creerTransfert()), lb_mcA(creerListe(this)),
      Panel_MCGroupe(new PanneauGroupes(
          {TextesGroupes::vosGroupesMC(), TexteGroupes::aideMotsCles(), TexteGroupes::creerGroupeMotsCles()}, lb_mcA,
          this)),
      m_stockes(std::move(base), this, Panel_MCGroupe, [this](int id) { selectionner(id); })
{
    for (QListWidget *liste : {lb_mcNA, lb_mcA})
        connect(liste, &QListWidget::itemSelectionChanged, this, &TframeGestionGroupesMC::montrerBoutons);
    connect(Panel_MCGroupe, &PanneauGroupes::enregistrer, this, [this] {
        m_stockes.changer(
            [id = Panel_MCGroupe->courant(), membres = m_membres](SourceRequetes &base, TGestionMC &gestion) {
                gestion.EnregistrerGroupe(base, id, membres);
                return id;
            });
    });

    auto *page = new QHBoxLayout(this);
    page->setContentsMargins({});
    page->setSpacing(6);
    page->addWidget(Panel_MCLibre, 1);
    page->addWidget(panel_btTransfert);
    page->addWidget(Panel_MCGroupe, 1);
}

QWidget *TframeGestionGroupesMC::creerLibres()
{
    auto *panneau = new QWidget(this);
    StylerPanneau(panneau, FondGris);
    ed_filtre = new QLineEdit(panneau);
    ed_filtre->setClearButtonEnabled(true);
    ed_filtre->setPlaceholderText(TextesGroupes::filtrer());
    lb_mcNA = creerListe(panneau);
    cb_sansgroupe = new QCheckBox(TextesGroupes::sansGroupe(), panneau);
    connect(ed_filtre, &QLineEdit::textChanged, this, &TframeGestionGroupesMC::remplir);
    connect(cb_sansgroupe, &QCheckBox::toggled, this, &TframeGestionGroupesMC::remplir);

    auto *choix = new QHBoxLayout;
    choix->setSpacing(12);
    const auto lien = [&](const QString &texte, auto action) {
        QLabel *label =
            creerLabel("<a href=\"x\" style=\"color:" + Couleur::Marque.name() + "\">" + texte + "</a>", panneau);
        connect(label, &QLabel::linkActivated, lb_mcNA, action);
        choix->addWidget(label);
    };
    lien(TextesGroupes::tout(), [this] { lb_mcNA->selectAll(); });
    lien(TextesGroupes::aucun(), [this] { lb_mcNA->clearSelection(); });
    lien(TextesGroupes::inverse(), [this] {
        const QAbstractItemModel *modele = lb_mcNA->model();
        lb_mcNA->selectionModel()->select({modele->index(0, 0), modele->index(modele->rowCount() - 1, 0)},
                                          QItemSelectionModel::Toggle);
    });
    choix->addStretch();
    choix->addWidget(cb_sansgroupe);

    auto *page = new QVBoxLayout(panneau);
    page->setContentsMargins(16, 10, 10, 10);
    page->addWidget(creerLabel(TextesGroupes::gererMotsCles(), panneau, 14, true));
    page->addWidget(ed_filtre);
    page->addLayout(choix);
    page->addWidget(lb_mcNA, 1);
    return panneau;
}

QWidget *TframeGestionGroupesMC::creerTransfert()
{
    auto *panneau = new QWidget(this);
    panneau->setFixedWidth(24);
    auto *colonne = new QVBoxLayout(panneau);
    colonne->setContentsMargins({});
    colonne->setSpacing(12);
    colonne->addStretch();
    const auto bouton = [&](int image, const QString &aide, auto action) {
        BoutonImage *bouton = creerBoutonFixe(image, aide, panneau, action);
        colonne->addWidget(bouton, 0, Qt::AlignHCenter);
        return bouton;
    };
    bt_ajouterToutMC =
        bouton(ii_icone_ajouterAuGroupeTout, TextesGroupes::ajouterTout(), [this] { deplacer(lb_mcNA, true); });
    bt_ajouterMC = bouton(ii_icone_ajouterAuGroupe, TextesGroupes::ajouter(), [this] { deplacer(lb_mcNA, false); });
    bt_supprimerMC = bouton(ii_icone_supprimerAuGroupe, TextesGroupes::retirer(), [this] { deplacer(lb_mcA, false); });
    bt_supprimerToutMC =
        bouton(ii_icone_supprimerAuGroupeTout, TextesGroupes::retirerTout(), [this] { deplacer(lb_mcA, true); });
    colonne->addStretch();
    return panneau;
}

void TframeGestionGroupesMC::Charger(const TGestionMC &gestion)
{
    ed_filtre->clear();
    m_stockes.charger(gestion);
}

void TframeGestionGroupesMC::selectionner(int id)
{
    m_membres.clear();
    m_dansUnAutre.clear();
    for (const TListeMC &groupe : m_stockes.gestion().groupes())
        for (const auto &motCle : groupe.motsCles) {
            if (groupe.id == id)
                m_membres << motCle->id;
            else
                m_dansUnAutre << motCle->id;
        }
    Panel_MCLibre->setEnabled(id >= 0);
    remplir();
}

static void ajouterLigne(QListWidget *liste, const TMotCle &motCle)
{
    auto *item = new QListWidgetItem(motCle.mc, liste);
    item->setData(Qt::UserRole, motCle.id);
}

void TframeGestionGroupesMC::remplir()
{
    const QSet<int> membres(m_membres.begin(), m_membres.end());
    const QString filtre = ed_filtre->text();
    lb_mcNA->clear();
    lb_mcA->clear();
    QHash<int, const TMotCle *> parId;
    for (const auto &motCle : m_stockes.gestion().tous().motsCles) {
        parId.insert(motCle->id, motCle.get());
        if (!membres.contains(motCle->id) && motCle->mc.contains(filtre, Qt::CaseInsensitive) &&
            !(cb_sansgroupe->isChecked() && m_dansUnAutre.contains(motCle->id)))
            ajouterLigne(lb_mcNA, *motCle);
    }
    for (int id : m_membres)
        if (const TMotCle *motCle = parId.value(id))
            ajouterLigne(lb_mcA, *motCle);
    montrerBoutons();
}

void TframeGestionGroupesMC::deplacer(QListWidget *liste, bool tout)
{
    QList<int> enOrdre;
    for (int i = 0; i < liste->count(); ++i)
        if (tout || liste->item(i)->isSelected())
            enOrdre << liste->item(i)->data(Qt::UserRole).toInt();
    if (liste == lb_mcNA)
        m_membres += enOrdre;
    else
        m_membres.removeIf([ids = QSet<int>(enOrdre.begin(), enOrdre.end())](int id) { return ids.contains(id); });
    Panel_MCGroupe->autoriserEnregistrement(true);
    remplir();
}

void TframeGestionGroupesMC::montrerBoutons()
{
    const bool groupe = Panel_MCGroupe->courant() >= 0;
    bt_ajouterMC->setVisible(groupe && !lb_mcNA->selectedItems().isEmpty());
    bt_ajouterToutMC->setVisible(groupe && lb_mcNA->count() > 0);
    bt_supprimerMC->setVisible(groupe && !lb_mcA->selectedItems().isEmpty());
    bt_supprimerToutMC->setVisible(groupe && lb_mcA->count() > 0);
}
