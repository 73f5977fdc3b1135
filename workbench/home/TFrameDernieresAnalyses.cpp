#include "workbench/home/TFrameDernieresAnalyses.h"

#include "charts/TGraphique.h"
#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/TZeltoButton.h"
#include "displaykit/apparenceAnalyse.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesAccueil.h"
#include "workbench/Atelier.h"

#include <QPainter>

enum Colonne { DATE, ANALYSE, VARIATION, RETIRER, NOMBRE };
static constexpr int ENTETE = 40;
static constexpr int MARGE = 6;
static const QString ETAT = "ETATAFFDERNANALYSE";

static bool estIncident(const TUnDernierRapport &rapport)
{
    return rapport.idligne < 0;
}

// The reports have the code of the profile, the incidents that of the task.
static int icone(const QString &code)
{
    for (const Genre genre : {Genre::POS, Genre::LEAD, Genre::NOT, Genre::PRES, Genre::ANS})
        if (code == codeProfil(genre) || code == codeTache(genre))
            return apparenceAnalyse(genre).icone;
    return 0;
}

TFrameDernieresAnalyses::TFrameDernieresAnalyses(Atelier &atelier, QWidget *page, QWidget *parent)
    : QWidget(parent), bt_GestionTach(new TZeltoButton(TextesAccueil::bt_GestionTach(), ztb_normale, this)),
      m_atelier(atelier), m_page(page), adv_ListeAna(new Grille(this)),
      m_tableau(new TGestionnaireTableau(nullptr, adv_ListeAna, TableauSansEntete, false, this)),
      lb_Reduire(new QPushButton(this)), img_Reduire(new BoutonImage({}, this))
{
    hide();
    bt_GestionTach->SetAutoSize(true);
    connect(bt_GestionTach, &TZeltoButton::clicked, this, &TFrameDernieresAnalyses::gestionnaireTaches);

    lb_Reduire->setFlat(true);
    lb_Reduire->setCursor(Qt::PointingHandCursor);
    lb_Reduire->setStyleSheet("border: none; text-decoration: underline; color: " + Couleur::Texte.name());
    lb_Reduire->setFont(PoliceArial(12));
    connect(lb_Reduire, &QPushButton::clicked, this, &TFrameDernieresAnalyses::basculer);
    connect(img_Reduire, &BoutonImage::clicked, this, &TFrameDernieresAnalyses::basculer);
    m_deplie = m_atelier.params.GetParamDefaut(ETAT, "true", false) == "true";
    montrerEtat();

    adv_ListeAna->setFrameShape(QFrame::NoFrame);
    adv_ListeAna->setTaille(NOMBRE, 0);
    adv_ListeAna->setCellule([this](int colonne, int ligne) {
        const TUnDernierRapport rapport = m_lignes.value(ligne);
        const QString texte = adv_ListeAna->texte(colonne, ligne);
        switch (colonne) {
        case DATE:
            return CustomCellDraw(texte, CelluleDateRelative);
        case ANALYSE:
            return CustomCellDrawURL(icone(rapport.typeana), 0, texte, rapport.nomProjet);
        case VARIATION:
            return CustomCellDraw(texte, estIncident(rapport) ? CelluleIncident
                                         : texte.isEmpty()    ? CelluleTexte
                                                              : CelluleTendance);
        default:
            return CustomCellDraw({}, estIncident(rapport) ? CelluleTexte : CelluleSupprimer);
        }
    });
    m_tableau->AjouterColonneLargeurFixe(DATE, 150);
    m_tableau->SetColonneExtensible(ANALYSE);
    m_tableau->SetColonnesMarquees(DATE, RETIRER);
    connect(adv_ListeAna, &Grille::clic, this, &TFrameDernieresAnalyses::cliquer);
}

void TFrameDernieresAnalyses::SetRapports(const TGestionDernierRapport &rapports)
{
    m_lignes = rapports.incidents() + rapports.rapports();
    m_rapports = rapports;
    remplir();
}

void TFrameDernieresAnalyses::remplir()
{
    static const QStringList avecVariation{"POS", "PRES", "NOT", "LEAD"};
    m_tableau->DebutRemplissage();
    m_tableau->ViderLignesMarquees();
    adv_ListeAna->vider();
    adv_ListeAna->setNombreLignes(int(m_lignes.size()));
    for (int ligne = 0; ligne < m_lignes.size(); ++ligne) {
        const TUnDernierRapport &rapport = m_lignes[ligne];
        QString variation;
        if (estIncident(rapport))
            variation = TexteListeProjets::voirIncident();
        else if (avecVariation.contains(rapport.typeana))
            variation = QString::number(rapport.variation);
        adv_ListeAna->setLigne(
            ligne, {QString::number(jourGraphique(rapport.date), 'f', 6), rapport.nomAnalyse, variation, {}});
        if (estIncident(rapport))
            m_tableau->AjouterLigneMarquee(ligne);
    }
    m_tableau->FinRemplissage();
    setVisible(!m_lignes.isEmpty());
    emit changeHauteur();
}

int TFrameDernieresAnalyses::hauteur() const
{
    if (!m_deplie)
        return ENTETE;
    // Incidents alone still get a row.
    const int lignes = std::clamp(int(std::count_if(m_lignes.begin(), m_lignes.end(), std::not_fn(estIncident))), 1, 4);
    return ENTETE + lignes * adv_ListeAna->hauteurDefaut() + MARGE;
}

void TFrameDernieresAnalyses::cliquer(int colonne, int ligne)
{
    if (ligne < 0 || ligne >= m_lignes.size())
        return;
    const TUnDernierRapport rapport = m_lignes[ligne];
    if (estIncident(rapport))
        emit gestionnaireTaches();
    else if (colonne == RETIRER)
        supprimer(rapport.idligne);
    else
        emit ouvrir(rapport.idprojet, rapport.idana);
}

void TFrameDernieresAnalyses::supprimer(int idLigne)
{
    travailler(
        m_page,
        [idLigne, rapports = m_rapports, base = m_atelier.base]() mutable { rapports.Supprimer(*base, idLigne); },
        [this, idLigne](bool reussi) {
            if (reussi)
                m_lignes.removeIf([idLigne](const TUnDernierRapport &rapport) { return rapport.idligne == idLigne; });
            remplir();
            emit modifie(reussi);
        });
}

void TFrameDernieresAnalyses::basculer()
{
    m_deplie = !m_deplie;
    montrerEtat();
    emit changeHauteur();
    const QString valeur = m_deplie ? "true" : "false";
    travailler(m_page, [valeur, &params = m_atelier.params] { params.SetParam(ETAT, valeur, true); });
}

void TFrameDernieresAnalyses::montrerEtat()
{
    lb_Reduire->setText(m_deplie ? TexteListeProjets::masquer() : TexteListeProjets::afficher());
    lb_Reduire->adjustSize();
    img_Reduire->setImage(FormG().getImage(m_deplie ? ii_icone_tache_replier : ii_icone_tache_deplier));
    img_Reduire->resize(img_Reduire->sizeHint());
    resizeEvent(nullptr);
}

void TFrameDernieresAnalyses::resizeEvent(QResizeEvent *)
{
    const int titre = QFontMetrics(PoliceArial(18, true)).horizontalAdvance(TextesAccueil::dernieresAnalyses());
    bt_GestionTach->move(10 + titre + 15, (ENTETE - bt_GestionTach->height()) / 2);
    img_Reduire->move(width() - 10 - img_Reduire->width(), (ENTETE - img_Reduire->height()) / 2);
    lb_Reduire->move(img_Reduire->x() - 6 - lb_Reduire->width(), (ENTETE - lb_Reduire->height()) / 2);
    adv_ListeAna->setGeometry(0, ENTETE, width(), std::max(0, height() - ENTETE - MARGE));
}

void TFrameDernieresAnalyses::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), Qt::white);
    toile.fillRect(0, 0, width(), ENTETE, Couleur::FondEntete);
    toile.fillRect(0, 0, width(), 1, Couleur::Bordure);
    toile.setFont(PoliceArial(18, true));
    toile.setPen(Couleur::Texte);
    toile.drawText(QRect(10, 0, width(), ENTETE), Qt::AlignVCenter, TextesAccueil::dernieresAnalyses());
}
