#include "reporting/dialog/TFrameListeModelesExport.h"

#include "controls/TZeltoButton.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/travailler.h"
#include "reporting/dialog/TFrameNouveauModelExport.h"
#include "reporting/dialog/TableauModeles.h"
#include "reporting/outilsEcran.h"
#include "resources/texts/VariableTextModelExport.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesExport.h"

#include <QBoxLayout>
#include <QStackedLayout>

TFrameListeModelesExport::TFrameListeModelesExport(const ContexteExport &contexte)
    : adv_listeModeles(new TableauModeles(contexte, this)),
      bt_nouveaumodele(creerBouton(TextesExport::bt_nouveaumodele())),
      FrameNouveauModelExport1(new TFrameNouveauModelExport(contexte)), m_contexte(contexte),
      m_vues(new QStackedLayout(this))
{
    auto *pn_liste = new QWidget;
    auto *colonne = new QVBoxLayout(pn_liste);
    colonne->setContentsMargins(0, 0, 0, 0);
    colonne->setSpacing(12);
    colonne->addWidget(adv_listeModeles->grille, 1);
    colonne->addWidget(bt_nouveaumodele, 0, Qt::AlignHCenter);
    setContentsMargins(12, 0, 12, 12);
    m_vues->addWidget(pn_liste);
    m_vues->addWidget(FrameNouveauModelExport1);
    setFocusProxy(adv_listeModeles->grille);

    connect(adv_listeModeles->grille, &Grille::survol, this,
            [this, grille = adv_listeModeles->grille](const QPoint &p) {
                const auto [colonne, ligne] = grille->celluleA(p);
                grille->viewport()->setToolTip(bulle(colonne, adv_listeModeles->ligne(ligne)));
            });
    connect(adv_listeModeles, &TableauModeles::charges, this, &TFrameListeModelesExport::montrerModeles);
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

void TFrameListeModelesExport::montrerModeles()
{
    const QList<TUnModelExportation> modeles = adv_listeModeles->modeles;
    const auto commun = [=](int i) { return modeles[i].idProjet == PROJET_SERVEUR; };
    const auto nom = [=](int i) {
        return celluleNom(modeles[i], QString(modeles[i].favori ? "G" : "") + (commun(i) ? "" : "BS"));
    };
    const auto siPropre = [=](GenreCellule icone) {
        return [=](int i) { return CustomCellDraw({}, commun(i) ? CelluleTexte : icone); };
    };
    const auto dupliquer = [=, this](int i) {
        creer(remplir(TexteListeModeles::copieDe(), {{"NOM", modeles[i].nomModele}}), modeles[i]);
    };
    adv_listeModeles->montrer(
        {{.cellule = [=](int i) { return CustomCellDraw(modeles[i].favori ? "Y" : "N", CelluleFavori); },
          .largeur = TableauModeles::Icone,
          .clic =
              [=, this](int i) {
                  if (!commun(i))
                      basculerFavori(modeles[i]);
              }},
         {.cellule = nom, .largeur = ColonneTableau::Reste},
         {.cellule = siPropre(CelluleModifierModele), .largeur = TableauModeles::Icone},
         {.cellule = siPropre(CelluleSupprimerModele),
          .largeur = TableauModeles::Icone,
          .clic = [=, this](int i) { avecAccord(modeles[i], [=, this] { supprimer(modeles[i]); }); }},
         {.cellule = [](int) { return CustomCellDraw({}, CelluleDupliquerModele); },
          .largeur = TableauModeles::Icone,
          .clic = dupliquer}},
        {.clic = [=, this](int i) { avecAccord(modeles[i], [=, this] { emit editer(modeles[i]); }); }});
}

// What the icons of a row do.
QString TFrameListeModelesExport::bulle(int colonne, int ligne) const
{
    const QStringList bulles{TextesExport::aideFavori(),
                             {},
                             TexteEditeurRapport::modifier(),
                             TextesExport::supprimer(),
                             TextesExport::dupliquer()};
    const bool commun = adv_listeModeles->modeles.value(ligne).idProjet == PROJET_SERVEUR;
    return ligne < 0 || (commun && colonne < bulles.size() - 1) ? QString() : bulles.value(colonne);
}

void TFrameListeModelesExport::avecAccord(const TUnModelExportation &modele, const std::function<void()> &suite)
{
    if (modele.idProjet != PROJET_SERVEUR)
        m_contexte.lien.avecAccord(this, LienModeles::Modele, modele.idProjet, modele.idModele,
                                   TexteAccesPartage::modele(), suite);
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
    const auto demander = [=, this](const QStringList &analyses) {
        QString question = TexteListeModeles::supprimer();
        if (!analyses.isEmpty())
            question += "<br />" + remplirHTML(TextesExport::modeleLivre(), {{"ANALYSES", analyses.join(", ")}});
        if (!Tpopupmessage::Confirmer(this, TexteListeModeles::titre(), question))
            return rendre();
        patienter(
            this, TextesExport::enCours(), [modele, base = m_contexte.base] { modele.Supprimer(*base); },
            [=, this](bool reussi) {
                if (reussi)
                    m_contexte.lien.SignalerModelesExport(LienModeles::Modele);
                rendre();
                ChargerModeles();
            });
    };
    patienter<QStringList>(
        this, TextesExport::enCours(), [modele, base = m_contexte.base] { return modele.AnalysesQuiLivrent(*base); },
        [=, this](const QStringList *analyses) {
            if (!analyses)
                return rendre();
            surEcranNet(this, [=, analyses = *analyses] { demander(analyses); });
        });
}

void TFrameListeModelesExport::creer(const QString &nom, const TUnModelExportation &source)
{
    m_vues->setCurrentWidget(FrameNouveauModelExport1);
    FrameNouveauModelExport1->initialiser(nom, source);
}
