#include "displaykit/groups/PanneauGroupes.h"

#include "controls/BoutonImage.h"
#include "controls/LibelleCoupe.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/libelles.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesGroupes.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>

PanneauGroupes::Mots PanneauGroupes::motsGroupes()
{
    return {TexteGroupes::titre(),          TexteGroupes::afficherGroupe(), TexteGroupes::nomDuGroupe(),
            TexteGroupes::nomVide(),        TexteGroupes::nomPris(),        TexteGroupes::confirmerSuppression(),
            TextesGroupes::bt_popupGroupe()};
}

PanneauGroupes::PanneauGroupes(const Textes &textes, QWidget *contenu, QWidget *parent)
    : QWidget(parent), m_mots(textes.mots), cb_afficherListeGroupe2(new TZeltoComboBox(this)),
      lb_textAide(new TLabelHTML(textes.aide, this)), pn_groupe(new QWidget(this)),
      lb_nameGroupe(new LibelleCoupe(pn_groupe)), pn_popupGroupe(new QWidget(this)),
      ed_popupGroupe(new QLineEdit(pn_popupGroupe)),
      bt_valider(new TZeltoButton(TextesGroupes::bt_valider(), ztb_normale, this))
{
    StylerPanneau(this, FondGris);
    lb_textAide->setFont(PoliceArial(12));
    lb_nameGroupe->setFont(PoliceArial(14, true));
    colorer(lb_nameGroupe, CouleurTitreCadre);
    cb_afficherListeGroupe2->SetPngImageCollection(PngCombo);
    for (QWidget *nom : {static_cast<QWidget *>(lb_nameGroupe), static_cast<QWidget *>(cb_afficherListeGroupe2)})
        nom->setSizePolicy(QSizePolicy::Ignored, nom->sizePolicy().verticalPolicy()); // a long one takes no more room

    auto *liste = new QHBoxLayout;
    liste->setSpacing(6);
    liste->addWidget(cb_afficherListeGroupe2, 1);
    liste->addWidget(
        creerBoutonImage(ii_icone_plus, TextesGroupes::bt_AjouterGroupe(), this, [this] { demanderCreation(); }));

    auto *entete = new QHBoxLayout;
    entete->setSpacing(6);
    entete->addWidget(lb_nameGroupe, 1);
    entete->addWidget(
        creerBoutonImage(ii_icone_editer, TextesGroupes::bt_modiffier(), pn_groupe, [this] { demanderNom(); }));
    entete->addWidget(creerBoutonImage(ii_icone_moins, TextesGroupes::bt_supprimer(), pn_groupe,
                                       [this] { demanderSuppression(courant()); }));
    auto *groupe = new QVBoxLayout(pn_groupe);
    groupe->setContentsMargins({});
    groupe->addLayout(entete);
    groupe->addWidget(contenu, 1);

    auto *bt_popupGroupe = new TZeltoButton(m_mots.boutonCreer, ztb_normale, pn_popupGroupe);
    bt_popupGroupe->SetAutoSize(true);
    const auto creerSaisi = [this] {
        QString nom = ed_popupGroupe->text();
        if (accepter(nom, -1))
            emit creer(nom);
    };
    connect(bt_popupGroupe, &TZeltoButton::clicked, this, creerSaisi);
    connect(ed_popupGroupe, &QLineEdit::returnPressed, this, creerSaisi);
    QLabel *invitation = creerLabel(textes.creer, pn_popupGroupe, 14, true, CouleurTitreCadre);
    invitation->setWordWrap(true);
    auto *creation = new QVBoxLayout(pn_popupGroupe);
    creation->setContentsMargins(0, 12, 0, 0);
    creation->addWidget(invitation);
    creation->addWidget(ed_popupGroupe);
    creation->addWidget(bt_popupGroupe, 0, Qt::AlignRight);

    bt_valider->SetAutoSize(true);
    connect(bt_valider, &TZeltoButton::clicked, this, &PanneauGroupes::enregistrer);
    connect(cb_afficherListeGroupe2, &TZeltoComboBox::OnSelectionChange, this, &PanneauGroupes::selectionner);
    connect(cb_afficherListeGroupe2, &TZeltoComboBox::OnClickIcone, this, [this](const TZeltoComboBoxItem *item) {
        const int id = item->Valeur;
        cb_afficherListeGroupe2->fermerListe();
        demanderSuppression(id);
    });

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(16, 10, 10, 10);
    page->addWidget(creerLabel(textes.titre, this, 14, true));
    page->addLayout(liste);
    page->addWidget(lb_textAide);
    page->addWidget(pn_popupGroupe);
    page->addWidget(pn_groupe, 1000);
    page->addStretch(1);
    page->addWidget(bt_valider, 0, Qt::AlignHCenter);
    Remplir({}, -1);
}

void PanneauGroupes::Remplir(const QList<Groupe> &groupes, int garder)
{
    m_groupes = groupes;
    cb_afficherListeGroupe2->Vider();
    cb_afficherListeGroupe2->AjouterItem(m_mots.aucun, -1);
    for (const Groupe &groupe : groupes)
        cb_afficherListeGroupe2->AjouterItem(groupe.nom, groupe.id)->IconeDroite = 0;
    cb_afficherListeGroupe2->SetIndex(0);
    cb_afficherListeGroupe2->SetValeur(garder);
    ed_popupGroupe->clear();
    montrer();
}

void PanneauGroupes::montrerNom(int id, const QString &nom)
{
    for (Groupe &groupe : m_groupes)
        if (groupe.id == id)
            groupe.nom = nom;
    for (int i = 0; i < cb_afficherListeGroupe2->count(); ++i)
        if (TZeltoComboBoxItem *item = cb_afficherListeGroupe2->GetItem(i); item->Valeur == id)
            item->Libelle = nom;
    cb_afficherListeGroupe2->update();
    lb_nameGroupe->setText(cb_afficherListeGroupe2->GetTexte());
}

int PanneauGroupes::courant() const
{
    return cb_afficherListeGroupe2->GetValeur();
}

void PanneauGroupes::autoriserEnregistrement(bool possible)
{
    bt_valider->setEnabled(possible);
}

bool PanneauGroupes::aEnregistrer() const
{
    return m_montre >= 0 && bt_valider->isEnabledTo(this);
}

bool PanneauGroupes::confirmerAbandon()
{
    return !aEnregistrer() || Tpopupmessage::ConfirmerFermeture(window(), m_mots.titre);
}

bool PanneauGroupes::abandonner()
{
    return !aEnregistrer() || Tpopupmessage::Confirmer(window(), m_mots.titre, TextesGroupes::abandonner());
}

void PanneauGroupes::montrer()
{
    m_montre = courant();
    const bool avecGroupe = m_montre >= 0;
    lb_nameGroupe->setText(cb_afficherListeGroupe2->GetTexte());
    pn_groupe->setVisible(avecGroupe);
    bt_valider->setVisible(avecGroupe);
    bt_valider->setEnabled(false);
    lb_textAide->setVisible(!avecGroupe);
    pn_popupGroupe->setVisible(m_groupes.isEmpty());
}

void PanneauGroupes::selectionner()
{
    const int voulu = courant();
    cb_afficherListeGroupe2->SetValeur(m_montre);
    if (!abandonner())
        return;
    cb_afficherListeGroupe2->SetValeur(voulu);
    montrer();
    emit choisi(courant());
}

// Names are stored without backslashes, so they are compared without them; blanks around a name don't make another.
bool PanneauGroupes::accepter(QString &nom, int idGroupe)
{
    nom = nom.remove('\\').trimmed();
    QString refus = nom.isEmpty() ? m_mots.nomVide : QString();
    for (const Groupe &groupe : m_groupes)
        if (groupe.nom.trimmed() == nom && groupe.id != idGroupe)
            refus = m_mots.nomPris;
    if (!refus.isEmpty())
        Tpopupmessage::AfficherMessage(window(), m_mots.titre, refus);
    return refus.isEmpty();
}

void PanneauGroupes::demanderCreation()
{
    QString nom;
    if (abandonner() &&
        Tpopupmessage::AfficherSaisie(window(), m_mots.titre, TexteGroupes::nomDuGroupe(), nom, true, {}) ==
            Tpopupmessage::Valider &&
        accepter(nom, -1))
        emit creer(nom);
}

void PanneauGroupes::demanderNom()
{
    const int id = courant();
    QString nom;
    if (Tpopupmessage::AfficherSaisie(window(), m_mots.titre, m_mots.autreNom, nom, true, lb_nameGroupe->text()) ==
            Tpopupmessage::Valider &&
        accepter(nom, id))
        emit renommer(id, nom);
}

void PanneauGroupes::demanderSuppression(int id)
{
    for (const Groupe &groupe : QList<Groupe>(m_groupes))
        if (groupe.id == id && (id == m_montre || abandonner()) &&
            Tpopupmessage::Confirmer(window(), m_mots.titre,
                                     remplirHTML(m_mots.confirmerSuppression, {{"NOMGROUPE", groupe.nom}}) +
                                         m_avis(id)))
            emit supprimer(id);
}
