#include "reporting/dialog/TFrameListeModelesExport.h"

#include "controls/TZeltoButton.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/travailler.h"
#include "reporting/dialog/GrilleModeles.h"
#include "reporting/dialog/TFrameNouveauModelExport.h"
#include "reporting/outilsEcran.h"
#include "resources/texts/VariableTextModelExport.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesExport.h"

#include <QBoxLayout>
#include <QStackedLayout>

TFrameListeModelesExport::TFrameListeModelesExport(const ContexteExport &contexte)
    : adv_listeModeles(new GrilleModeles(contexte, NOMBRE)),
      bt_nouveaumodele(creerBouton(TextesExport::bt_nouveaumodele())),
      FrameNouveauModelExport1(new TFrameNouveauModelExport(contexte)), m_contexte(contexte),
      m_vues(new QStackedLayout(this))
{
    auto *pn_liste = new QWidget;
    auto *colonne = new QVBoxLayout(pn_liste);
    colonne->setContentsMargins(0, 0, 0, 0);
    colonne->setSpacing(12);
    colonne->addWidget(adv_listeModeles, 1);
    colonne->addWidget(bt_nouveaumodele, 0, Qt::AlignHCenter);
    setContentsMargins(12, 0, 12, 12);
    m_vues->addWidget(pn_liste);
    m_vues->addWidget(FrameNouveauModelExport1);
    setFocusProxy(bt_nouveaumodele);

    adv_listeModeles->setCellule([this](int colonne, int ligne) { return cellule(colonne, ligne); });
    connect(adv_listeModeles, &Grille::clic, this, &TFrameListeModelesExport::cliquer);
    connect(bt_nouveaumodele, &TZeltoButton::clicked, this, [this] { creer({}, {}); });
    connect(FrameNouveauModelExport1, &TFrameNouveauModelExport::ferme, this, &TFrameListeModelesExport::AfficherListe);
}

void TFrameListeModelesExport::ChargerModeles()
{
    adv_listeModeles->charger();
}

void TFrameListeModelesExport::AfficherListe()
{
    ChargerModeles();
    m_vues->setCurrentIndex(0);
    setFocus();
}

Cellule TFrameListeModelesExport::cellule(int colonne, int ligne) const
{
    const TUnModelExportation modele = adv_listeModeles->modeles.value(ligne);
    const bool commun = modele.idProjet == PROJET_SERVEUR;
    switch (colonne) {
    case FAVORI:
        return CustomCellDraw(modele.favori ? "Y" : "N", CelluleFavori);
    case NOM:
        return adv_listeModeles->celluleNom(ligne, QString(modele.favori ? "G" : "") + (commun ? "" : "BS"));
    case MODIFIER:
        return CustomCellDraw({}, commun ? CelluleTexte : CelluleModifierModele);
    case SUPPRIMER:
        return CustomCellDraw({}, commun ? CelluleTexte : CelluleSupprimerModele);
    default:
        return CustomCellDraw({}, CelluleDupliquerModele);
    }
}

void TFrameListeModelesExport::cliquer(int colonne, int ligne)
{
    if (ligne < 0 || ligne >= adv_listeModeles->modeles.size())
        return;
    const TUnModelExportation modele = adv_listeModeles->modeles[ligne];
    if (colonne == DUPLIQUER)
        return creer(remplir(TexteListeModeles::copieDe(), {{"NOM", modele.nomModele}}), modele);
    if (modele.idProjet == PROJET_SERVEUR)
        return;
    if (colonne == FAVORI)
        return basculerFavori(modele);
    m_contexte.lien.avecAccord(this, LienModeles::Modele, modele.idProjet, modele.idModele, TexteAccesPartage::modele(),
                               [=, this] { colonne == SUPPRIMER ? supprimer(modele) : emit editer(modele); });
}

void TFrameListeModelesExport::basculerFavori(const TUnModelExportation &modele)
{
    travailler(
        this,
        [base = m_contexte.base, modele = modele]() mutable {
            modele.favori ? modele.DemarquerFavori(*base) : modele.MarquerFavori(*base);
        },
        [this](bool reussi) {
            if (reussi)
                m_contexte.lien.SignalerModelesExport(LienModeles::Modele);
            ChargerModeles();
        });
}

void TFrameListeModelesExport::supprimer(const TUnModelExportation &modele)
{
    const auto rendre = [modele, lien = m_contexte.lien] {
        lien.SignalerModification(LienModeles::Modele, modele.idProjet, modele.idModele);
    };
    if (!Tpopupmessage::Confirmer(this, TexteListeModeles::titre(), TexteListeModeles::supprimer()))
        return rendre();
    patienter(
        this, TextesExport::enCours(), [modele, base = m_contexte.base] { modele.Supprimer(*base); },
        [=, this](bool reussi) {
            if (reussi)
                m_contexte.lien.SignalerModelesExport(LienModeles::Modele);
            rendre();
            ChargerModeles();
        });
}

void TFrameListeModelesExport::creer(const QString &nom, const TUnModelExportation &source)
{
    m_vues->setCurrentWidget(FrameNouveauModelExport1);
    FrameNouveauModelExport1->initialiser(nom, source);
}
