#include "moduleshell/views/FiltresPartie.h"

#include "controls/GroupeRadio.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoComboBox.h"
#include "controls/TZeltoHint.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/PagesCourbes.h"
#include "moduleshell/weightings/TpopUPonderation2.h"
#include "resources/texts/screens/TextesVues.h"

#include <QCheckBox>
#include <QLineEdit>
#include <QSpinBox>

namespace {
bool contient(const TZeltoComboBox &liste, const QList<Choix> &choix)
{
    bool pareil = liste.count() == choix.size();
    for (int i = 0; pareil && i < choix.size(); ++i) {
        const TZeltoComboBoxItem &item = *liste.GetItem(i);
        pareil = item.Libelle == choix[i].libelle && item.selectionnable() != choix[i].titre &&
                 (choix[i].titre || item.Valeur == choix[i].valeur);
    }
    return pareil;
}

QLabel *imageAide(TZeltoHint &bulle, const QString &aide)
{
    if (aide.isEmpty())
        return nullptr;
    auto *image = new QLabel;
    bulle.Attacher(image, aide);
    return image;
}
} // namespace

FiltresPartie::FiltresPartie(EcranVues &ecran, Action recalculer, std::function<int()> demandes)
    : m_ecran(ecran), m_recalculer(std::move(recalculer)), m_demandes(std::move(demandes))
{
}

TUnPanelFiltre *FiltresPartie::panel()
{
    TGestionZoneFiltre *colonne = m_ecran.zone().zoneFiltre();
    if (m_place < 0) {
        m_place = colonne->nombre();
        colonne->AjouterPanel(new QWidget)->panel()->hide();
    }
    return colonne->panelFiltre(m_place);
}

// --- Building

// What a choice does in the control that was followed last. One that is served without a job is shown at once.
FiltresPartie::Action FiltresPartie::reaction(Action surChoix)
{
    return [this, action = surChoix ? std::move(surChoix) : m_recalculer, suivi = m_suivis.size() - 1] {
        const int demandes = m_demandes();
        action();
        if (m_demandes() == demandes)
            m_suivis[suivi].revenir = m_suivis[suivi].noter();
    };
}

TZeltoComboBox *FiltresPartie::ajouterListe(const QString &titre, Premier premier, Action surChoix)
{
    auto *liste = new TZeltoComboBox;
    QLabel *libelle = titre.isEmpty() ? nullptr : new QLabel(titre);
    m_filtres[liste] = panel()->AjouterFiltre({.titre = libelle, .combo = liste});
    if (premier == Tous)
        m_indiques << liste;
    suivre(liste);
    connect(liste, &TZeltoComboBox::OnSelectionChange, this, [this, liste, suite = reaction(std::move(surChoix))] {
        indiquer(liste, liste->GetIndex() > 0);
        suite();
    });
    return liste;
}

GroupeRadio *FiltresPartie::ajouterChoix(const QString &titre, const QStringList &choix, Action surChoix)
{
    auto *radio = new GroupeRadio(choix);
    radio->SetItemIndex(0);
    m_filtres[radio] = panel()->AjouterFiltre({.titre = new QLabel(titre), .radio = radio});
    suivre(radio);
    connect(radio, &GroupeRadio::OnClick, this, reaction(std::move(surChoix)));
    return radio;
}

QCheckBox *FiltresPartie::ajouterCase(const QString &libelle, bool filtre, Action surChoix, const QString &aide)
{
    auto *coche = new QCheckBox(libelle);
    m_filtres[coche] = panel()->AjouterFiltre({.coche = coche, .aide = imageAide(m_ecran.bulle(), aide)});
    if (filtre)
        m_indiques << coche;
    suivre(coche);
    connect(coche, &QCheckBox::clicked, this, [this, coche, suite = reaction(std::move(surChoix))] {
        indiquer(coche, coche->isChecked());
        suite();
    });
    return coche;
}

LibelleLien *FiltresPartie::ajouterLien(TUnFiltre *filtre, const QString &texte, int icone, Action surClic,
                                        const QString &aide)
{
    auto *lien = new LibelleLien(texte);
    connect(lien, &LibelleLien::clic, this, std::move(surClic));
    QLabel *image = imageAide(m_ecran.bulle(), aide);
    if (m_avecLien.contains(filtre))
        filtre->SetAideCombo2(lien, icone, image);
    else
        filtre->SetAideCombo(lien, icone, image);
    m_avecLien << filtre;
    return lien;
}

LibelleLien *FiltresPartie::ajouterLienGroupes(TUnFiltre *filtre, GenreGroupes groupes, const QString &aide)
{
    const QString texte =
        groupes == GROUPES_MOTS_CLES ? TextesVues::editerGroupesMotsCles() : TextesVues::editerGroupesPages();
    return ajouterLien(
        filtre, texte, ii_icone_filtreGroupe, [this, groupes] { m_ecran.services.OuvrirGroupes(groupes); }, aide);
}

LibelleLien *FiltresPartie::ajouterLienPoids(TUnFiltre *filtre, const QString &texte,
                                             ServicesModule::Ponderation ponderation,
                                             std::function<TdatasetOR()> dataset, const QString &aide)
{
    const auto ouvrir = [this, ponderation, dataset = std::move(dataset)] {
        if (!m_ponderation)
            m_ponderation = new TpopUPonderation2(m_ecran.services, &m_ecran);
        m_ponderation->afficherPonderation(m_ecran.hote(), ponderation, m_ecran.ids(), dataset());
    };
    return ajouterLien(filtre, texte, ii_icone_filtrePonderation, ouvrir, aide);
}

// --- Filling

void FiltresPartie::montrer(TUnFiltre *filtre, bool visible) const
{
    if (filtre->panel()->isHidden() == visible) {
        filtre->panel()->setVisible(visible);
        m_ecran.zone().placer();
    }
}

void FiltresPartie::indiquer(const QWidget *controle, bool actif) const
{
    if (m_indiques.contains(controle))
        de(controle)->AfficherIndicateur(actif);
}

void FiltresPartie::remplir(TZeltoComboBox *liste, const QList<Choix> &choix, bool garder, int defaut) const
{
    const TZeltoComboBoxItem *avant = garder ? liste->GetItemSelectionne() : nullptr;
    const std::optional<int> valeur = avant ? std::optional(avant->Valeur) : std::nullopt;
    if (valeur && contient(*liste, choix))
        return; // the user may have it open
    liste->Vider();
    for (const Choix &element : choix) {
        if (element.titre)
            liste->AjouterTitre(element.libelle);
        else
            liste->AjouterItem(element.libelle, element.valeur);
    }
    if (valeur)
        return choisirValeur(liste, *valeur, defaut);
    liste->SetIndex(std::min(defaut, liste->count() - 1));
    indiquer(liste, liste->GetIndex() > 0);
}

void FiltresPartie::remplirEtCompter(TZeltoComboBox *liste, const QList<Choix> &choix, bool garder, qsizetype nombre,
                                     int defaut) const
{
    remplir(liste, choix, garder, defaut);
    de(liste)->SetIconeEtat(int(nombre));
}

void FiltresPartie::choisirValeur(TZeltoComboBox *liste, int valeur, int defaut) const
{
    // A heading may carry the same number as an item.
    int index = 0;
    while (index < liste->count() &&
           !(liste->GetItem(index)->selectionnable() && liste->GetItem(index)->Valeur == valeur))
        ++index;
    liste->SetIndex(index < liste->count() ? index : std::min(defaut, liste->count() - 1));
    indiquer(liste, liste->GetIndex() > 0);
}

void FiltresPartie::cocher(QCheckBox *caseACocher, bool coche) const
{
    const QSignalBlocker silence(caseACocher);
    caseACocher->setChecked(coche);
    indiquer(caseACocher, coche);
}

// --- Going back

void FiltresPartie::retenir(std::function<Action()> noter)
{
    m_suivis.append({noter, noter()});
}

void FiltresPartie::suivre(TZeltoComboBox *liste)
{
    retenir([=, this] { return Action([=, this, valeur = liste->GetValeur()] { choisirValeur(liste, valeur); }); });
}

void FiltresPartie::suivre(GroupeRadio *radio)
{
    retenir([=] { return Action([=, index = radio->ItemIndex()] { radio->SetItemIndex(index); }); });
}

void FiltresPartie::suivre(QCheckBox *caseACocher)
{
    retenir([=, this] { return Action([=, this, coche = caseACocher->isChecked()] { cocher(caseACocher, coche); }); });
}

void FiltresPartie::suivre(TZeltoBTMultiple *bascule)
{
    retenir([=] { return Action([=, index = bascule->ItemIndex()] { bascule->SetItemIndex(index); }); });
}

void FiltresPartie::suivre(QLineEdit *texte)
{
    retenir([=] {
        return Action([=, contenu = texte->text()] {
            const QSignalBlocker silence(texte);
            texte->setText(contenu);
        });
    });
}

void FiltresPartie::suivre(QSpinBox *nombre)
{
    retenir([=] {
        return Action([=, valeur = nombre->value()] {
            const QSignalBlocker silence(nombre);
            nombre->setValue(valeur);
        });
    });
}

void FiltresPartie::suivre(PagesCourbes *pages)
{
    retenir([=] { return Action([=, premier = pages->premier()] { pages->setPremier(premier); }); });
}

void FiltresPartie::memoriser()
{
    for (Suivi &suivi : m_suivis)
        suivi.revenir = suivi.noter();
}

void FiltresPartie::restaurer() const
{
    for (const Suivi &suivi : m_suivis)
        suivi.revenir();
}
