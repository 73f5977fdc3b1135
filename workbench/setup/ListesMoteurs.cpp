#include "workbench/setup/ListesMoteurs.h"

#include "controls/BoutonImage.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesCadres.h"
#include "workbench/setup/elements.h"

#include <QHBoxLayout>

ListesMoteurs::ListesMoteurs(std::shared_ptr<SourceRequetes> base, QWidget *parent)
    : QWidget(parent), m_base(std::move(base)), ListModeleOR2(new TZeltoComboBox(this))
{
    auto *barre = new QHBoxLayout(this);
    barre->setContentsMargins({});
    barre->setSpacing(10);
    barre->addWidget(ListModeleOR2, 1);
    const auto bouton = [&](int image, const QString &aide, void (ListesMoteurs::*action)()) {
        BoutonImage *bouton = creerBoutonImage(image, aide, this, [this, action] { (this->*action)(); });
        barre->addWidget(bouton);
        return bouton;
    };
    bt_listeORRenomer = bouton(ii_icone_editer, TextesCadres::bt_listeORRenomer(), &ListesMoteurs::renommer);
    bt_listeORModifier = bouton(ii_icone_ok, TextesCadres::bt_listeORModifier(), &ListesMoteurs::enregistrer);
    bt_listeORCreer = bouton(ii_icone_plus, TextesCadres::bt_listeORCreer(), &ListesMoteurs::creer);
    bt_listeORSupprimer = bouton(ii_icone_moins, TextesCadres::bt_listeORSupprimer(), &ListesMoteurs::supprimer);
    connect(ListModeleOR2, &TZeltoComboBox::OnSelectionChange, this, &ListesMoteurs::selectionner);
    Charger({});
}

void ListesMoteurs::Charger(const QList<ListeMoteurs> &listes)
{
    m_listes = listes;
    m_modifiee = false;
    remplir(-1);
}

void ListesMoteurs::remplir(int id)
{
    ListModeleOR2->Vider();
    ListModeleOR2->AjouterItem(TexteListesMoteurs::choisir(), -1);
    for (const ListeMoteurs &liste : m_listes)
        ListModeleOR2->AjouterItem(liste.nom, liste.id);
    ListModeleOR2->SetValeur(id);
    m_courante = id;
    montrerBoutons();
}

void ListesMoteurs::SelectionnerPremiereListe()
{
    ListModeleOR2->SetIndex(0);
    m_courante = -1;
    m_modifiee = false;
    montrerBoutons();
}

void ListesMoteurs::montrerBoutons()
{
    for (BoutonImage *bouton : {bt_listeORRenomer, bt_listeORModifier, bt_listeORSupprimer})
        bouton->setVisible(m_courante >= 0);
}

ListeMoteurs *ListesMoteurs::courante()
{
    for (ListeMoteurs &liste : m_listes)
        if (liste.id == m_courante)
            return &liste;
    return nullptr;
}

void ListesMoteurs::selectionner()
{
    const int id = ListModeleOR2->GetValeur();
    if (id < 0)
        return SelectionnerPremiereListe();
    ProposerEnregistrementListe();
    m_courante = id;
    montrerBoutons();
    if (const ListeMoteurs *liste = courante())
        emit choisie(ListeMoteurs(*liste));
}

void ListesMoteurs::ProposerEnregistrementListe()
{
    const ListeMoteurs *liste = courante();
    if (!isVisible() || !liste || !std::exchange(m_modifiee, false))
        return;
    const QString question = remplirHTML(TexteListesMoteurs::confirmerRemplacement(), {{"LISTNAME", liste->nom}});
    if (Tpopupmessage::Confirmer(window(), {}, question))
        enregistrer();
}

void ListesMoteurs::avertir(const QString &texte)
{
    Tpopupmessage::AfficherMessage(window(), TexteListesMoteurs::titre(), texte);
}

bool ListesMoteurs::rienDeSelectionne() const
{
    const QList<TOutilDispo> moteurs = bibliotheque();
    return std::none_of(moteurs.begin(), moteurs.end(), [](const TOutilDispo &m) { return m.selectionne; });
}

QString ListesMoteurs::demanderNom(const QString &question, const QString &initial, int idListe)
{
    QString nom;
    if (Tpopupmessage::AfficherSaisie(window(), TexteListesMoteurs::titre(), question, nom, true, initial) !=
        Tpopupmessage::Valider)
        return {};
    nom = nom.remove('\\').trimmed();
    if (nom.size() <= 2) {
        avertir(TexteListesMoteurs::nomTropCourt());
        return {};
    }
    for (int i = 0; i < ListModeleOR2->count(); ++i) {
        const TZeltoComboBoxItem *item = ListModeleOR2->GetItem(i);
        if ((item->Valeur != idListe || idListe < 0) && item->Libelle.toUpper() == nom.toUpper()) {
            avertir(TexteListesMoteurs::nomPris());
            return {};
        }
    }
    return nom;
}

static QList<int> selectionnes(const QList<TOutilDispo> &bibliotheque)
{
    QList<int> ids;
    for (const TOutilDispo &outil : bibliotheque)
        if (outil.selectionne)
            ids << outil.id;
    return ids;
}

void ListesMoteurs::creer()
{
    if (rienDeSelectionne())
        return avertir(TexteListesMoteurs::rienACreer());
    const QString nom = demanderNom(TexteListesMoteurs::demanderNom(), {}, -1);
    if (nom.isEmpty())
        return;
    const QList<TOutilDispo> moteurs = bibliotheque();
    travaillerSansFermer<int>(
        this, [=, base = m_base] { return ListeOR_Creer(*base, nom, moteurs); },
        [=, this](const int *id) {
            if (!id)
                return;
            m_listes.append({*id, nom, selectionnes(moteurs)});
            m_modifiee = false;
            remplir(*id);
        });
}

void ListesMoteurs::enregistrer()
{
    const ListeMoteurs *liste = courante();
    if (!liste)
        return;
    if (rienDeSelectionne())
        return avertir(TexteListesMoteurs::rienAEnregistrer());
    const QList<TOutilDispo> moteurs = bibliotheque();
    const int id = liste->id;
    m_modifiee = false;
    travaillerSansFermer(
        this, [base = m_base, id, moteurs] { ListeOR_Enregistrer(*base, id, moteurs); },
        [this, id, moteurs](bool reussi) {
            for (ListeMoteurs &l : m_listes)
                if (reussi && l.id == id)
                    l.moteurs = selectionnes(moteurs);
            m_modifiee |= !reussi && m_courante == id;
        });
}

void ListesMoteurs::renommer()
{
    const ListeMoteurs *liste = courante();
    if (!liste)
        return;
    const int id = liste->id;
    const QString nom =
        demanderNom(remplirHTML(TexteListesMoteurs::renommer(), {{"LISTNAME", liste->nom}}), liste->nom, id);
    if (nom.isEmpty())
        return;
    travaillerSansFermer(
        this, [base = m_base, id, nom] { ListeOR_Renommer(*base, id, nom); },
        [this, id, nom](bool reussi) {
            if (!reussi)
                return;
            for (ListeMoteurs &l : m_listes)
                if (l.id == id)
                    l.nom = nom;
            remplir(m_courante);
        });
}

void ListesMoteurs::supprimer()
{
    if (ListModeleOR2->count() < 2)
        return avertir(TexteListesMoteurs::derniereListe());
    const int id = m_courante;
    if (!Tpopupmessage::Confirmer(window(), TexteListesMoteurs::titre(), TexteListesMoteurs::confirmerSuppression()))
        return;
    travaillerSansFermer(
        this, [base = m_base, id] { ListeOR_Supprimer(*base, id); },
        [this, id](bool reussi) {
            if (!reussi)
                return;
            m_listes.removeIf([id](const ListeMoteurs &liste) { return liste.id == id; });
            m_modifiee = false;
            remplir(-1);
        });
}
