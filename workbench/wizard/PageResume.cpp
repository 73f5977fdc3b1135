#include "workbench/wizard/PageResume.h"

#include "charts/couleurs.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesAssistant.h"
#include "workbench/setup/elements.h"
#include "workbench/wizard/BandeauResume.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>

PageResume::PageResume(QWidget *parent)
    : QWidget(parent), bandeau(new BandeauResume(this)),
      lb_site(creerLabel({}, this, 13, true, CouleurDepuisNombre(13395456))),
      lb_autres(creerLabel(TextesAssistant::autresSites(), this)), re_autres(creerMemo(this)), re_mc(creerMemo(this)),
      ed_etp4_mcFiltre(new QLineEdit(this)), AdvlistORSELECT(new Grille(this)),
      m_tableau(new TGestionnaireTableau(nullptr, AdvlistORSELECT, TableauBalises, false, this))
{
    lb_site->setTextFormat(Qt::PlainText);
    lb_site->setWordWrap(true);
    re_autres->setReadOnly(true);
    re_mc->setReadOnly(true);
    ed_etp4_mcFiltre->setPlaceholderText(TextesAssistant::filtrer());
    ed_etp4_mcFiltre->setClearButtonEnabled(true);
    TimerFiltreMC.setSingleShot(true);
    TimerFiltreMC.setInterval(500);
    connect(ed_etp4_mcFiltre, &QLineEdit::textChanged, this, [this] { TimerFiltreMC.start(); });
    connect(&TimerFiltreMC, &QTimer::timeout, this, &PageResume::RemplirResumeMotsCles);

    Grille *grille = AdvlistORSELECT;
    grille->setFrameShape(QFrame::NoFrame);
    grille->setTaille(4, 1);
    grille->setLignesFixes(1);
    grille->setLigne(0, {TextesAssistant::colonneOutil(), TextesAssistant::colonneType(),
                         TextesAssistant::colonneLangue(), TextesAssistant::colonnePays()});
    grille->setCellule([grille](int colonne, int ligne) {
        static constexpr int genres[] = {CelluleTexteCourt, CelluleTexte, CelluleLangue, CellulePays};
        return CustomCellDraw(grille->texte(colonne, ligne), ligne == 0 ? CelluleTexte : genres[colonne]);
    });
    m_tableau->SetColonneExtensible(0);
    for (int colonne : {1, 2, 3})
        m_tableau->AjouterColonneLargeurFixe(colonne, 60);

    auto *listes = new QHBoxLayout;
    listes->setSpacing(14);
    listes->addWidget(creerColonne(TextesAssistant::sitesAnalyses(), &PageResume::modifierSites,
                                   {creerLabel(TextesAssistant::votreSite(), this), lb_site, lb_autres, re_autres}),
                      1);
    listes->addWidget(
        pn_etp4_mc = creerColonne(TextesAssistant::motsCles(), &PageResume::modifierMoteurs, {ed_etp4_mcFiltre, re_mc}),
        1);
    listes->addWidget(pn_etp4_or = creerColonne(TextesAssistant::moteurs(), &PageResume::modifierMoteurs, {grille}), 1);
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(20, 20, 20, 15);
    page->setSpacing(12);
    page->addWidget(bandeau);
    page->addLayout(listes, 1);
}

QWidget *PageResume::creerColonne(const QString &titre, void (PageResume::*modifier)(), const QList<QWidget *> &contenu)
{
    auto *panneau = new QWidget(this);
    StylerPanneau(panneau, FondGris);
    auto *lien = new LibelleLien(TextesAssistant::modifier(), panneau);
    lien->setCursor(Qt::PointingHandCursor);
    lien->setStyleSheet("color: " + Couleur::Marque.name() + "; text-decoration: underline");
    connect(lien, &LibelleLien::clic, this, modifier);
    auto *entete = new QHBoxLayout;
    entete->addWidget(creerLabel(titre, panneau, 14, true, CouleurTitreCadre), 1);
    entete->addWidget(lien);
    auto *colonne = new QVBoxLayout(panneau);
    colonne->setContentsMargins(12, 8, 12, 12);
    colonne->addLayout(entete);
    for (QWidget *element : contenu)
        colonne->addWidget(element, element == contenu.last() ? 1000 : 0);
    colonne->addStretch(1);
    return panneau;
}

void PageResume::MontrerSites(const QString &principal, const QStringList &autres, bool avecAutres)
{
    lb_site->setText(principal);
    re_autres->setPlainText(autres.join('\n'));
    lb_autres->setVisible(avecAutres);
    re_autres->setVisible(avecAutres);
}

void PageResume::MontrerRecherche(bool visible, const QList<TMotCleAnalyse> &motsCles,
                                  const QList<TOutilDispo> &moteurs)
{
    pn_etp4_mc->setVisible(visible);
    pn_etp4_or->setVisible(visible);
    m_motsCles = motsCles;
    RemplirResumeMotsCles();
    m_tableau->DebutRemplissage();
    AdvlistORSELECT->setNombreLignes(int(moteurs.size()) + 1);
    for (int i = 0; i < moteurs.size(); ++i)
        AdvlistORSELECT->setLigne(i + 1, {moteurs[i].nom, TabTypeMoteur.libelle(moteurs[i].typeOR),
                                          QString::number(moteurs[i].langue), QString::number(moteurs[i].pays)});
    m_tableau->FinRemplissage();
    AdvlistORSELECT->setVisible(!moteurs.isEmpty());
}

// The last one typed comes first.
void PageResume::RemplirResumeMotsCles()
{
    const QString filtre = ed_etp4_mcFiltre->text().trimmed().toLower();
    QStringList lignes;
    for (auto motCle = m_motsCles.rbegin(); motCle != m_motsCles.rend(); ++motCle)
        if (motCle->cle.contains(filtre))
            lignes << motCle->cle + (motCle->ponderation > 0 ? ";" + QString::number(motCle->ponderation) : QString());
    re_mc->setPlainText(lignes.join('\n'));
}
