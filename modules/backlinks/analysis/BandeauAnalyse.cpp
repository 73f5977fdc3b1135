/*
 * Draws the banner over the link analysis and swaps its middle between two widgets: a two-line
 * announcement for the synthesis, or a name with the site choice for the detail. montrer()
 * switches between them, and the constructor calls it last to set the first state. The click
 * handler and paintEvent() read that state back from whether m_detail is hidden, so no separate
 * flag has to be kept in step.
 */
#include "modules/backlinks/analysis/BandeauAnalyse.h"

#include "charts/couleurs.h"
#include "controls/LibelleCoupe.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/libelles.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTextNoto.h"
#include "resources/texts/screens/TextesBacklinks.h"

#include <QHBoxLayout>
#include <QPainter>

namespace {
constexpr int Hauteur = 46, Pointe = 16;
constexpr int PoliceDetail = 15; // both titles and the site fit into the smallest window

void ecrire(QLabel *libelle, const QString &texte, int taille, const QColor &couleur)
{
    libelle->setFont(PoliceArial(taille));
    colorer(libelle, couleur);
    libelle->setText(texte);
}
} // namespace

BandeauAnalyse::BandeauAnalyse()
    : bt_analyseTypeTGP(
          new TZeltoBTMultiple({TextesBacklinks::total(), TextesBacklinks::gagnes(), TextesBacklinks::perdus()})),
      cb_AnalyseNotoHaut_ChoixSite(new TZeltoComboBox), m_annonce(new LibelleCoupe(this)),
      m_precision(new LibelleCoupe(this)), m_nomDetail(new LibelleCoupe(this)), m_synthese(new QWidget),
      m_detail(new QWidget)
{
    auto *titre = new LibelleLien;
    m_titre = titre;
    titre->setContentsMargins(20, 0, 12, 0);
    // The title stays connected in both states; in the synthesis there is nothing to return to, so
    // a click does nothing.
    connect(titre, &LibelleLien::clic, this, [this] {
        if (!m_detail->isHidden())
            emit retour();
    });
    bt_analyseTypeTGP->SetItemIndex(0);
    bt_analyseTypeTGP->setFixedSize(220, bt_analyseTypeTGP->sizeHint().height());
    cb_AnalyseNotoHaut_ChoixSite->setMinimumWidth(190);

    auto *annonces = new QVBoxLayout(m_synthese);
    annonces->setContentsMargins(0, 5, 0, 7);
    annonces->setSpacing(0);
    annonces->addWidget(m_annonce);
    annonces->addWidget(m_precision);
    auto *choix = new QHBoxLayout(m_detail);
    choix->setContentsMargins(0, 0, 0, 0);
    choix->addWidget(m_nomDetail);
    choix->addWidget(cb_AnalyseNotoHaut_ChoixSite);
    choix->addStretch();

    auto *ligne = new QHBoxLayout(this);
    ligne->setContentsMargins(0, 0, 15, 0);
    ligne->setSpacing(0);
    ligne->addWidget(titre);
    ligne->addSpacing(Pointe + 10);
    ligne->addWidget(m_synthese, 1);
    ligne->addWidget(m_detail, 1);
    ligne->addSpacing(25);
    ligne->addWidget(bt_analyseTypeTGP);
    setFixedHeight(Hauteur);
    montrer(ModeLiens::Tous, std::nullopt);
}

// Sets texts and visibility but neither the switch nor the site box: `mode` just picks the title,
// so the caller has to keep both controls in step with it.
void BandeauAnalyse::montrer(ModeLiens mode, std::optional<AxeLiens> detail)
{
    using T = struct TextesEcranNoto;
    // Indexed by the value of AxeLiens, so the order has to follow that enumeration.
    static const TexteNoto details[] = {T::bandeauSites, T::bandeauPages, T::bandeauAncres, T::bandeauPageRank};
    ecrire(m_titre, TexteParMode{T::synthese, T::syntheseG, T::syntheseP}(mode), detail ? PoliceDetail : 18,
           detail ? Couleur::TexteSecondaire : QColor(Qt::white));
    m_titre->setCursor(detail ? Qt::PointingHandCursor : Qt::ArrowCursor);
    m_titre->setFocusPolicy(detail ? Qt::TabFocus : Qt::NoFocus);
    if (detail)
        ecrire(m_nomDetail, details[int(*detail)](), PoliceDetail, Qt::white);
    m_synthese->setVisible(!detail);
    m_detail->setVisible(detail.has_value());
    // Puts the general hint back, so that a measure announced earlier does not survive a change of
    // mode or level.
    annoncer(nullptr);
    update();
}

void BandeauAnalyse::annoncer(const MesureLiens *mesure, const QString &site)
{
    using T = struct TextesEcranNoto;
    if (mesure) {
        ecrire(m_annonce, T::analyseDetaillee() + " > " + mesure->nomLong(), 14, Couleur::MarqueSombre);
        ecrire(m_precision, T::duSite() + ' ' + site, 11, Couleur::MarqueSombre);
    } else {
        ecrire(m_annonce, T::analyseDetaillee(), 14, Couleur::TexteDiscret);
        ecrire(m_precision, T::cliquezCellule(), 11, Couleur::TexteSecondaire);
    }
}

// Lasts until the next annoncer() or montrer(), which write both lines again.
void BandeauAnalyse::taire()
{
    m_annonce->clear();
    m_precision->clear();
}

// The part that is shown is the blue one.
void BandeauAnalyse::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    const TFormG &images = FormG();
    // Both edges come from the layout, so the painted parts follow the title, whose width changes
    // with its text and font. With a title ending at 200 and the switch at 600, the middle runs
    // from 200 to 585.
    const int pointe = m_titre->geometry().right(), modes = bt_analyseTypeTGP->x() - 15;
    const QRect titre(0, 0, pointe, Hauteur), milieu(pointe, 0, modes - pointe, Hauteur);
    // The grey strip covers the whole banner first; the blue part and the arrow are painted over
    // it, so the order matters.
    images.dessinerImage3H(ii_interface_bdpop_GrisG, ii_interface_bdpop_GrisC, ii_interface_bdpop_GrisD, toile, rect());
    if (m_detail->isHidden()) {
        images.dessinerImage3H(ii_interface_bdpop_BleuG, ii_interface_bdpop_BleuC, ii_interface_bdpop_BleuC, toile,
                               titre);
        images.dessinerImage(ii_interface_bdpop_FlechBleu, toile, pointe, 0);
    } else {
        images.dessinerImage3H(ii_interface_bdpop_BleuC, ii_interface_bdpop_BleuC, ii_interface_bdpop_BleuD, toile,
                               milieu);
        images.dessinerImage(ii_interface_bdpop_FlechGris, toile, pointe, 0);
    }
}
