/*
 * Draws a two-part banner, the ranking on the left and the detailed analysis on the right, and
 * reports what the user asks for. The switch, the link and a click on the left part all end in the
 * signal demandee(). The link and the left part change nothing themselves: the owner answers by
 * calling montrer(), which stores the view and repaints. m_separation, computed once in the
 * constructor, divides the two parts for the layout, the painting and the mouse.
 */
#include "modules/competitors/BandeauLeaders.h"

#include "charts/couleurs.h"
#include "controls/TZeltoBTMultiple.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/libelles.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTextLead.h"
#include "resources/texts/screens/TextesVues.h"

#include <QHBoxLayout>
#include <QMouseEvent>
#include <QPainter>

using namespace VariableTextLead;

// Shared by the constructor, which measures the titles, and paintEvent(), which draws them, so
// that the reserved width fits.
static QFont policeTitre()
{
    return PoliceArial(22, true);
}

BandeauLeaders::BandeauLeaders()
    : bt_SitesLeadersSP1(new TZeltoBTMultiple({TextesVues::tableau(), TextesVues::graphique()}, tbm_normale, this)),
      m_versDetail(new LibelleLien(AnalyseDetaillee::voir(), this))
{
    setFixedHeight(FormG().getHauteurImage(ii_interface_bdpop_BleuC));
    // Without tracking, mouseMoveEvent() would come just while a button is held, and the hand
    // cursor would not appear on hovering.
    setMouseTracking(true);
    bt_SitesLeadersSP1->SetAutoSize(true);
    bt_SitesLeadersSP1->SetItemIndex(Tableau);
    // The wider of the two titles counts, so the separation stays put when the ranking changes.
    // With a title of 200 and a switch of 150 the separation is at 430 and the switch at 248; the
    // title, drawn from 28, ends 20 pixels before it.
    const QFontMetrics mesures(policeTitre());
    const int titre = std::max(mesures.horizontalAdvance(Classement::titre()),
                               mesures.horizontalAdvance(VariableTextLead::Graphique::titre()));
    m_separation = titre + bt_SitesLeadersSP1->width() + 80;
    bt_SitesLeadersSP1->move(m_separation - 32 - bt_SitesLeadersSP1->width(), 12);
    // The index is cast straight to Vue, so the entries of the switch have to keep the order of
    // Tableau and Graphique.
    connect(bt_SitesLeadersSP1, &TZeltoBTMultiple::onchange, this,
            [this] { emit demandee(Vue(bt_SitesLeadersSP1->ItemIndex())); });

    QFont lien = PoliceArial(18, true);
    lien.setUnderline(true);
    m_versDetail->setFont(lien);
    colorer(m_versDetail, Couleur::MarqueSombre);
    m_versDetail->setCursor(Qt::PointingHandCursor);
    m_versDetail->setContentsMargins(8, 0, 8, 0);
    m_versDetail->hide();
    auto *droite = new QHBoxLayout(this);
    droite->setContentsMargins(m_separation, 0, 0, 0);
    droite->addWidget(m_versDetail);
    connect(m_versDetail, &LibelleLien::clic, this, [this] { emit demandee(Detail); });
}

// `avecCoches` decides whether the link to the detail is offered; without it the right part shows
// an instruction instead.
void BandeauLeaders::montrer(Vue vue, bool avecCoches)
{
    m_vue = vue;
    m_versDetail->setVisible(vue != Detail && avecCoches);
    // The detail leaves m_classement alone, so the way back leads to the ranking last shown.
    if (vue != Detail)
        m_classement = vue;
    // In the detail no entry is selected, as neither ranking is on display.
    bt_SitesLeadersSP1->SetItemIndex(vue == Detail ? -1 : vue);
    // Otherwise the hand set over the left part could remain after leaving the detail, until the
    // mouse moves.
    unsetCursor();
    update();
}

// In screen coordinates, so it has to be asked for again once the window has moved.
QPoint BandeauLeaders::ancreDetail() const
{
    return mapToGlobal(QPoint(m_separation + 135, 0));
}

void BandeauLeaders::paintEvent(QPaintEvent *)
{
    QPainter peintre(this);
    const QRect gauche(0, 0, m_separation, height()), droite(m_separation, 0, width() - m_separation, height());
    const auto ecrire = [&](const QRect &place, const QFont &police, const QColor &couleur, const QString &texte) {
        peintre.setFont(police);
        peintre.setPen(couleur);
        peintre.drawText(place, Qt::AlignVCenter,
                         peintre.fontMetrics().elidedText(texte, Qt::ElideRight, place.width()));
    };
    const QRect texteDroite = droite.adjusted(8, 0, -8, 0);

    if (m_vue == Detail) {
        FormG().dessinerImage3H(ii_interface_bdpop_GrisG, ii_interface_bdpop_GrisC, ii_interface_bdpop_FlechGris,
                                peintre, gauche);
        FormG().dessinerImage3H(0, ii_interface_bdpop_BleuC, ii_interface_bdpop_BleuD, peintre, droite);
        ecrire(texteDroite, policeTitre(), Qt::white, AnalyseDetaillee::titre());
    } else if (!m_versDetail->isHidden()) {
        // Just the background is painted on the right here, because the visible link draws its own
        // text over it.
        FormG().dessinerImage3H(ii_interface_bdpop_BleuG, ii_interface_bdpop_BleuC, ii_interface_bdpop_FlechJaune,
                                peintre, gauche);
        FormG().dessinerImage3H(0, ii_interface_bdpop_JauneC, ii_interface_bdpop_JauneD, peintre, droite);
    } else {
        FormG().dessinerImage3H(ii_interface_bdpop_BleuG, ii_interface_bdpop_BleuC, ii_interface_bdpop_FlechBleu,
                                peintre, gauche);
        FormG().dessinerImage3H(0, ii_interface_bdpop_GrisC, ii_interface_bdpop_GrisD, peintre, droite);
        ecrire({texteDroite.x(), 6, texteDroite.width(), 16}, PoliceArial(14), Couleur::TexteDiscret,
               AnalyseDetaillee::titre());
        FormG().dessinerImage(ii_icone_filtreAide, peintre, m_separation + 6, 24);
        ecrire({m_separation + 23, 23, texteDroite.width() - 15, 16}, PoliceArial(11), Couleur::TexteSecondaire,
               AnalyseDetaillee::consigne());
    }
    FormG().dessinerImage(ii_icone_flechOrangeCONC, peintre, 14, 18);
    // Uses m_classement rather than m_vue, so in the detail the left part still names the ranking
    // to which a click returns.
    ecrire(gauche.adjusted(28, 0, 0, 0), policeTitre(), m_vue == Detail ? Couleur::TexteSecondaire : QColor(Qt::white),
           m_classement == Graphique ? VariableTextLead::Graphique::titre() : Classement::titre());
}

// The way back; by keyboard the switch leads there.
bool BandeauLeaders::surClassement(const QPoint &point) const
{
    return m_vue == Detail && rect().contains(point) && point.x() < m_separation;
}

void BandeauLeaders::mouseMoveEvent(QMouseEvent *evenement)
{
    setCursor(surClassement(evenement->pos()) ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void BandeauLeaders::mouseReleaseEvent(QMouseEvent *evenement)
{
    // Acts on release, and on the left button alone; surClassement() also rejects a release
    // outside the banner after a drag.
    if (evenement->button() == Qt::LeftButton && surClassement(evenement->pos()))
        emit demandee(m_classement);
}
