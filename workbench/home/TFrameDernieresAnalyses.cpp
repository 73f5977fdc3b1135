#include "workbench/home/TFrameDernieresAnalyses.h"

#include "charts/TGraphique.h"
#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/TZeltoButton.h"
#include "displaykit/apparenceAnalyse.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesAccueil.h"
#include "resources/texts/screens/TextesTaches.h"
#include "runtime/text/TexteOutils.h"
#include "workbench/Atelier.h"

#include <QPainter>

static constexpr int ENTETE = 40;
static constexpr int MARGE = 6;
static const QString ETAT = "ETATAFFDERNANALYSE";

static bool estIncident(const TUnDernierRapport &rapport)
{
    return rapport.idligne < 0;
}

// Its client may be waiting for it.
static bool estNonLivre(const TUnDernierRapport &rapport)
{
    return rapport.etatmail == MAIL_ECHEC;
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
      m_atelier(atelier), m_page(page), lb_Reduire(new QPushButton(this)), img_Reduire(new BoutonImage({}, this))
{
    hide();
    bt_GestionTach->SetAutoSize(true);
    bt_GestionTach->setFocusPolicy(Qt::TabFocus); // a click leaves the keys where they are
    connect(bt_GestionTach, &TZeltoButton::clicked, this, &TFrameDernieresAnalyses::gestionnaireTaches);

    lb_Reduire->setFocusPolicy(Qt::TabFocus); // a click leaves the keys where they are
    lb_Reduire->setFlat(true);
    lb_Reduire->setCursor(Qt::PointingHandCursor);
    lb_Reduire->setStyleSheet("border: none; text-decoration: underline; color: " + Couleur::Texte.name());
    lb_Reduire->setFont(PoliceArial(12));
    connect(lb_Reduire, &QPushButton::clicked, this, &TFrameDernieresAnalyses::basculer);
    connect(img_Reduire, &BoutonImage::clicked, this, &TFrameDernieresAnalyses::basculer);
    m_deplie = m_atelier.params.GetParamDefaut(ETAT, "true", false) == "true";
    montrerEtat();

    m_tableau.grille->setParent(this);
    m_tableau.grille->setFrameShape(QFrame::NoFrame);
    m_tableau.grille->setAccessibleName(TextesAccueil::dernieresAnalyses());
}

void TFrameDernieresAnalyses::SetRapports(const TGestionDernierRapport &rapports)
{
    m_lignes = rapports.incidents() + rapports.rapports();
    std::ranges::stable_partition(m_lignes, [](const auto &r) { return estIncident(r) || estNonLivre(r); });
    m_rapports = rapports;
    remplir();
}

static Cellule celluleVariation(const TUnDernierRapport &rapport)
{
    static const QStringList avecVariation{"POS", "NOT", "LEAD"};
    if (estIncident(rapport))
        return CustomCellDraw(TexteListeProjets::voirIncident(), CelluleIncident);
    if (estNonLivre(rapport)) {
        Cellule echec = CustomCellDraw(TextesTaches::envoiEchec(), CelluleIncident);
        echec.aide = sansBalises(rapport.erreurEnvoi);
        return echec;
    }
    if (!avecVariation.contains(rapport.typeana) || rapport.variation == VARIATION_INCONNUE)
        return {};
    return CustomCellDraw(QString::number(rapport.variation), CelluleTendance);
}

void TFrameDernieresAnalyses::remplir()
{
    const QList<TUnDernierRapport> lignes = m_lignes;
    const auto date = [=](int i) {
        return CustomCellDraw(QString::number(jourGraphique(lignes[i].date), 'f', 6), CelluleDateRelative);
    };
    const auto analyse = [=](int i) {
        if (lignes[i].idprojet == PROJET_SERVEUR) // no analysis that could be opened
            return CustomCellDraw(TexteTaches::recuperationAnalytics(), CelluleTexte);
        return CustomCellDrawURL(icone(lignes[i].typeana), 0, lignes[i].nomAnalyse, lignes[i].nomProjet);
    };
    // Whatever is clicked of an incident, the task window has more.
    const auto siFini = [=, this](const std::function<void(const TUnDernierRapport &)> &agir) {
        return [=, this](int i) { estIncident(lignes[i]) ? emit gestionnaireTaches() : agir(lignes[i]); };
    };
    m_tableau.remplir(
        {{.cellule = date, .largeur = 150},
         {.cellule = analyse, .largeur = ColonneTableau::Reste},
         {.cellule = [=](int i) { return celluleVariation(lignes[i]); }},
         {.cellule =
              [=](int i) { return CustomCellDraw({}, estIncident(lignes[i]) ? CelluleTexte : CelluleSupprimer); },
          .clic = siFini([this](const TUnDernierRapport &rapport) { supprimer(rapport.idligne); })}},
        lignes.size(),
        {.clic = siFini([this](const TUnDernierRapport &rapport) { emit ouvrir(rapport.idprojet, rapport.idana); }),
         .estMarquee = [=](int i) { return estIncident(lignes[i]) || estNonLivre(lignes[i]); }});
    setVisible(!m_lignes.isEmpty());
    emit changeHauteur();
}

int TFrameDernieresAnalyses::hauteur() const
{
    if (!m_deplie)
        return ENTETE;
    const int lignes = std::clamp(int(m_lignes.size()), 1, 4);
    return ENTETE + lignes * m_tableau.grille->hauteurDefaut() + MARGE;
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
    img_Reduire->setAccessibleName(lb_Reduire->text());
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
    m_tableau.grille->setGeometry(0, ENTETE, width(), std::max(0, height() - ENTETE - MARGE));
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
