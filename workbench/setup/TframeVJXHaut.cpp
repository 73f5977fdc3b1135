#include "workbench/setup/TframeVJXHaut.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/UZeltoCommun.h"
#include "controls/dessinerRectangle.h"
#include "displaykit/tables/attendreSouris.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesVocaux.h"
#include "workbench/setup/TpopupVJXResumer.h"
#include "workbench/setup/elements.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPainter>

TframeVJXHaut::TframeVJXHaut(TGestionVJX &vjx, std::shared_ptr<SourceRequetes> base, QWidget *parent)
    : QWidget(parent), m_vjx(vjx), lb_vjx1(creerLabel({}, this)), lb_vjx2(creerLabel({}, this))
{
    setFixedHeight(30);
    auto *img_fermer = new BoutonImage(FormG().getImage(ii_icone_fermerMenu), this);
    img_fermer->setAccessibleName(TextesVocaux::fermer());
    connect(img_fermer, &BoutonImage::clicked, this, [this] {
        m_ferme = true;
        Actualiser();
    });
    auto *barre = new QHBoxLayout(this);
    barre->setContentsMargins(10, 0, 7, 0);
    barre->setSpacing(2);
    barre->addWidget(creerImage(ii_icone_attention, this));
    barre->addSpacing(8);
    barre->addWidget(lb_vjx1);
    barre->addWidget(creerImage(ii_localisable_logoVJX_15hRed, this));
    barre->addWidget(lb_vjx2);
    barre->addSpacing(8);
    barre->addWidget(creerLienVJX(vjx, std::move(base), this));
    barre->addStretch();
    barre->addWidget(img_fermer);
    hide();
    ecouterVJX(vjx, this, [this] { Actualiser(); });
}

void TframeVJXHaut::Actualiser()
{
    const bool vide = m_vjx.solde <= 0;
    const QColor couleur(vide ? Couleur::Erreur : Couleur::Texte);
    m_fond = QColor(vide ? QColor("#FFD2D3") : Couleur::FondSurligne);
    m_bord = QColor(vide ? QColor("#FFA1A3") : Couleur::BordSurligne);
    lb_vjx1->setText(vide ? TexteVJX::plusDeCreditsDebut() : TexteVJX::vaManquerDebut());
    lb_vjx2->setText(vide ? TexteVJX::plusDeCreditsFin() : TexteVJX::vaManquerFin());
    for (QLabel *label : {lb_vjx1, lb_vjx2}) {
        label->setFont(PoliceArial(12, vide));
        colorer(label, couleur);
    }
    update();
    const bool montrer = m_vjx.actif && !m_ferme && (vide || m_vjx.SoldeFinPeriode(0) < 0);
    if (montrer == !isHidden() || attendreSouris(parentWidget(), this, &TframeVJXHaut::Actualiser))
        return;
    setVisible(montrer);
    emit visibiliteChangee();
}

void TframeVJXHaut::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.setPen(m_bord);
    toile.setBrush(m_fond);
    dessinerRectangle(toile, rect());
}
