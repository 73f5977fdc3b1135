#include "displaykit/zones/TGestionZoneFiltre.h"

#include "charts/couleurs.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesVocaux.h"

#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>

namespace {
constexpr int HauteurEntete = 24;
constexpr int LargeurBande = 22;
} // namespace

TGestionZoneFiltre::TGestionZoneFiltre(QWidget *panel) : m_panel(panel)
{
    StylerPanneau(panel, FondBlanc);
    panel->installEventFilter(this);
    for (auto *piece : {&m_entete, &m_bandeGauche, &m_bandeReduite}) {
        *piece = new QWidget(panel);
        (*piece)->installEventFilter(this);
        (*piece)->setMouseTracking(true);
    }
    for (QWidget *bande : {m_bandeGauche.data(), m_bandeReduite.data()}) {
        bande->setCursor(Qt::PointingHandCursor);
        bande->setFocusPolicy(Qt::TabFocus);
    }
    m_bandeGauche->setAccessibleName(TextesVocaux::masquerFiltres());
    m_bandeReduite->setAccessibleName(TexteFiltres::afficher());
    m_bandeReduite->hide();
}

TGestionZoneFiltre::~TGestionZoneFiltre()
{
    m_panels.clear();
    delete m_entete;
    delete m_bandeGauche;
    delete m_bandeReduite;
}

TUnPanelFiltre *TGestionZoneFiltre::AjouterPanel(QWidget *panel)
{
    adopter(panel, m_panel);
    m_panels.push_back(std::make_unique<TUnPanelFiltre>(panel, this));
    return m_panels.back().get();
}

TUnPanelFiltre *TGestionZoneFiltre::panelFiltre(int index) const
{
    return index >= 0 && index < nombre() ? m_panels[index].get() : nullptr;
}

void TGestionZoneFiltre::SetTitre(const QString &titre, int nombre1, int nombre2)
{
    m_titre = titre;
    m_nombre1 = nombre1;
    m_nombre2 = nombre2;
    Disposer();
}

void TGestionZoneFiltre::Reduire(bool reduire)
{
    m_reduite = reduire;
    m_panel->show();
    m_panel->resize(largeur(), m_panel->height());
    Disposer();
    emit largeurChangee();
}

void TGestionZoneFiltre::Disposer()
{
    const int hauteur = m_panel->height();
    m_entete->setVisible(!m_reduite);
    m_bandeGauche->setVisible(!m_reduite);
    m_bandeReduite->setVisible(m_reduite);
    m_entete->setGeometry(0, 0, Largeur, HauteurEntete);
    m_bandeGauche->setGeometry(0, HauteurEntete, LargeurBande, std::max(0, hauteur - HauteurEntete));
    m_bandeReduite->setGeometry(0, 0, LargeurReduite, hauteur);
    m_bandeReduite->raise();
    for (const auto &panel : m_panels) {
        if (!panel->panel() || panel->panel()->isHidden())
            continue;
        panel->panel()->setGeometry(LargeurBande, HauteurEntete, LargeurPanel, std::max(0, hauteur - HauteurEntete));
        panel->Disposer();
    }
    signalerChangement();
}

void TGestionZoneFiltre::signalerChangement()
{
    m_entete->update();
    m_bandeReduite->update();
}

bool TGestionZoneFiltre::filtreActif() const
{
    return std::any_of(m_panels.begin(), m_panels.end(), [](const auto &panel) {
        return panel->panel() && !panel->panel()->isHidden() && panel->FiltreActif();
    });
}

bool TGestionZoneFiltre::eventFilter(QObject *objet, QEvent *evenement)
{
    if (objet == m_panel) {
        if (evenement->type() == QEvent::Resize && m_entete)
            Disposer();
        if (evenement->type() == QEvent::Wheel)
            for (const auto &panel : m_panels)
                if (panel->panel() && !panel->panel()->isHidden())
                    return QCoreApplication::sendEvent(panel->barre(), evenement);
        return false;
    }
    auto *piece = static_cast<QWidget *>(objet);
    if (evenement->type() == QEvent::Paint) {
        QPainter peintre(piece);
        if (piece == m_entete)
            dessinerEntete(peintre);
        else if (piece == m_bandeGauche)
            dessinerBandeGauche(peintre);
        else
            dessinerReduit(peintre);
        dessinerCadreClavier(peintre, piece, piece->rect().adjusted(2, 2, -2, -2));
        return true;
    }
    if (evenement->type() == QEvent::KeyPress) {
        const auto *clavier = static_cast<QKeyEvent *>(evenement);
        const int touche = clavier->key();
        if (touche != Qt::Key_Space && touche != Qt::Key_Return && touche != Qt::Key_Enter)
            return false;
        if (clavier->isAutoRepeat())
            return true;
        Reduire(piece != m_bandeReduite);
        (m_reduite ? m_bandeReduite : m_bandeGauche)->setFocus(Qt::TabFocusReason);
        return true;
    }
    if (evenement->type() == QEvent::MouseMove && piece == m_entete) {
        const int x = static_cast<QMouseEvent *>(evenement)->pos().x();
        piece->setCursor(x < LargeurBande ? Qt::PointingHandCursor : Qt::ArrowCursor);
    } else if (evenement->type() == QEvent::MouseButtonRelease) {
        const auto *souris = static_cast<QMouseEvent *>(evenement);
        if (souris->button() == Qt::LeftButton && (piece != m_entete || souris->pos().x() < LargeurBande))
            Reduire(piece != m_bandeReduite);
        return true;
    }
    return false;
}

QString TGestionZoneFiltre::nombres() const
{
    const QString premier = QString::number(m_nombre1);
    return m_nombre2 < 0 ? premier : premier + " / " + QString::number(m_nombre2);
}

void TGestionZoneFiltre::dessinerEntete(QPainter &peintre) const
{
    const int largeur = m_entete->width();
    const int gauche = FormG().getLargeurImage(ii_interface_filtre_GaucheTitre);
    FormG().dessinerImage(ii_interface_filtre_GaucheTitre, peintre, 0, 0);
    FormG().dessinerImage3H(ii_interface_filtre_entete_G, ii_interface_filtre_entete_C, ii_interface_filtre_entete_D,
                            peintre, QRect(gauche, 0, largeur - gauche, HauteurEntete));
    peintre.setFont(PoliceArial(16, true));
    peintre.setPen(Couleur::TitreFiltre);
    peintre.drawText(gauche + 26, 3 + peintre.fontMetrics().ascent(), m_titre);
    if (m_nombre1 >= 0) {
        peintre.setFont(PoliceArial(8));
        peintre.setPen(Couleur::Texte);
        const int badge = std::max(peintre.fontMetrics().horizontalAdvance(nombres()) + 10, 45);
        const QRect rect(largeur - 5 - badge, 4, badge, 16);
        if (filtreActif())
            FormG().dessinerImage3H(ii_interface_filtre_etNBA_G, ii_interface_filtre_etNBA_C,
                                    ii_interface_filtre_etNBA_D, peintre, rect);
        else
            FormG().dessinerImage3H(ii_interface_filtre_etNB_G, ii_interface_filtre_etNB_C, ii_interface_filtre_etNB_D,
                                    peintre, rect);
        FormG().dessinerTexteCentre(peintre, rect, nombres());
    }
    FormG().dessinerImage(ii_icone_filtre, peintre, gauche + 6, 5);
}

void TGestionZoneFiltre::dessinerBandeGauche(QPainter &peintre) const
{
    const QRect rect = m_bandeGauche->rect();
    FormG().dessinerImage3V(ii_interface_filtre_GaucheH, ii_interface_filtre_GaucheC, ii_NULL, peintre, rect);
    FormG().dessinerImageCentree(ii_interface_filtre_GaucheFlech, peintre, rect);
}

void TGestionZoneFiltre::dessinerReduit(QPainter &peintre) const
{
    const QRect rect = m_bandeReduite->rect();
    FormG().dessinerImage3V(ii_interface_filtre_ReduitH, ii_interface_filtre_ReduitC, ii_NULL, peintre, rect);
    FormG().dessinerImageCentree(ii_interface_filtre_ReduitFlech, peintre, rect);
    peintre.setFont(PoliceArial(16, true));
    peintre.setPen(Couleur::TitreFiltre);
    FormG().dessinerTexteOriente(TexteFiltres::afficher(), peintre, 45, 57, -90);

    const bool actif = filtreActif();
    const QRect badge(22, 0, 25, (m_nombre1 < 0 ? 25 : 37) + (m_nombre2 >= 0 ? 12 : 0));
    if (actif)
        FormG().dessinerImage3V(ii_interface_filtre_RedNBA_H, ii_interface_filtre_RedNBA_C,
                                ii_interface_filtre_RedNBA_B, peintre, badge);
    else
        FormG().dessinerImage3V(ii_interface_filtre_RedNB_H, ii_interface_filtre_RedNB_C, ii_interface_filtre_RedNB_B,
                                peintre, badge);
    FormG().dessinerImage(ii_icone_filtre, peintre, 28, 5);
    peintre.setFont(PoliceArial(8));
    peintre.setPen(Couleur::Texte);
    if (m_nombre1 >= 0)
        FormG().dessinerTexteCentre(peintre, QRect(22, 24, 25, 10), QString::number(m_nombre1));
    if (m_nombre2 >= 0) {
        peintre.setPen(actif ? Couleur::BordSurligne : QColor(0xC4D4E3));
        peintre.drawLine(25, 34, 44, 34);
        peintre.setPen(Couleur::Texte);
        FormG().dessinerTexteCentre(peintre, QRect(22, 35, 25, 10), QString::number(m_nombre2));
    }
}
