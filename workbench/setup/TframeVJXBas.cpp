#include "workbench/setup/TframeVJXBas.h"

#include "charts/couleurs.h"
#include "controls/TLabelHTML.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/tables/attendreSouris.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "workbench/setup/TpopupVJXResumer.h"
#include "workbench/setup/elements.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPainter>

TframeVJXBas::TframeVJXBas(TGestionVJX &vjx, std::shared_ptr<SourceRequetes> base, QWidget *parent)
    : QWidget(parent), m_vjx(vjx), lb_etatActuel(new TLabelHTML(this))
{
    setFixedHeight(45);
    lb_etatActuel->setFont(PoliceArial(14));
    lb_etatActuel->SetCouleurTexte(Couleur::Texte);
    auto *barre = new QHBoxLayout(this);
    barre->setContentsMargins(250, 0, 10, 0);
    barre->setSpacing(12);
    barre->addWidget(creerImage(ii_localisable_logoVJX_17h, this));
    barre->addWidget(creerTraitVertical(this));
    barre->addSpacing(15);
    barre->addWidget(lb_etatActuel);
    barre->addWidget(creerImage(ii_localisable_logoVJX_15hRed, this));
    barre->addWidget(creerLienVJX(vjx, std::move(base), this));
    barre->addStretch();
    hide();
    ecouterVJX(vjx, this, [this] { Actualiser(); });
}

void TframeVJXBas::Actualiser()
{
    QString texte = TexteVJX::soldeVide();
    if (m_vjx.solde > 0)
        texte = remplir(TexteVJX::solde(),
                        {{"NB", m_vjx.solde},
                         {"COLOR", (m_vjx.SoldeFinPeriode(0) < 0 ? Couleur::Avertissement : Couleur::Succes).name()}});
    lb_etatActuel->SetHTMLText(texte);
    lb_etatActuel->setFixedSize(lb_etatActuel->sizeHint());
    if (m_vjx.actif == !isHidden() || attendreSouris(parentWidget(), this, &TframeVJXBas::Actualiser))
        return;
    setVisible(m_vjx.actif);
    emit visibiliteChangee();
}

void TframeVJXBas::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    QLinearGradient fond(0, 0, 0, height());
    fond.setColorAt(0, Qt::white);
    fond.setColorAt(1, CouleurGris);
    toile.fillRect(rect(), fond);
    toile.fillRect(0, 0, width(), 1, CouleurCadre);
}
