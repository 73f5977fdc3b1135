#include "moduleshell/views/PanneauProgression.h"

#include "controls/UZeltoCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/libelles.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesVues.h"

#include <QPainter>
#include <QVBoxLayout>

namespace {
constexpr QColor Bleu(0x5E, 0x88, 0xBD);

class Cartouche : public QWidget
{
    void paintEvent(QPaintEvent *) override
    {
        QPainter toile(this);
        toile.setRenderHint(QPainter::Antialiasing);
        toile.setPen(Qt::NoPen);
        toile.setBrush(Bleu);
        toile.drawRoundedRect(rect(), 6, 6);
    }
};

} // namespace

BarreProgression::BarreProgression(Style style, const QColor &fond, QWidget *parent)
    : QWidget(parent), m_style(style), m_fond(fond)
{
    setFixedHeight(tailleImage(FormG().remplirImage(100, 0, style, fond)).height());
}

void BarreProgression::setPourcent(int pourcent)
{
    m_pourcent = std::clamp(pourcent, 0, 100);
    update();
}

void BarreProgression::paintEvent(QPaintEvent *)
{
    QPainter(this).drawImage(0, 0, FormG().remplirImage(width(), m_pourcent, m_style, m_fond));
}

PanneauProgression::PanneauProgression(BarreProgression::Style style, QWidget *parent)
    : QWidget(parent), prog_ProgPrinc(new BarreProgression(style, Bleu)),
      bt_ProgPrinc_prec(creerLien(TextesVues::rapportPrecedent(), nullptr, 11)),
      img_ProgPrinc_prec(creerImage(ii_icone_calendrier))
{
    auto *lb_ProgPrinc = creerLabel(TextesVues::recuperation(), nullptr, 22, false, Qt::white);
    colorer(bt_ProgPrinc_prec, Qt::white);
    connect(bt_ProgPrinc_prec, &LibelleLien::clic, this, &PanneauProgression::precedentDemande);

    auto *titres = new QHBoxLayout;
    titres->setSpacing(7);
    titres->setContentsMargins(7, 0, 0, 0);
    titres->addWidget(creerImage(ii_icone_horloge));
    titres->addWidget(lb_ProgPrinc, 1);
    titres->addWidget(img_ProgPrinc_prec);
    titres->addWidget(bt_ProgPrinc_prec);
    auto *barre = new QHBoxLayout;
    barre->setContentsMargins(80, 0, 80, 0);
    barre->addWidget(prog_ProgPrinc);
    auto *Panel_ProgPrinc = new Cartouche;
    Panel_ProgPrinc->setFixedHeight(104);
    auto *lignes = new QVBoxLayout(Panel_ProgPrinc);
    lignes->setContentsMargins(10, 10, 10, 10);
    lignes->addLayout(titres);
    lignes->addLayout(barre, 1);

    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins(0, 15, 0, 0);
    disposition->setSpacing(0);
    disposition->addWidget(Panel_ProgPrinc);
    disposition->addStretch(1);
}

void PanneauProgression::ouvrir(const IdsRapport &, bool avecPrecedent)
{
    prog_ProgPrinc->setPourcent(0);
    bt_ProgPrinc_prec->setVisible(avecPrecedent);
    img_ProgPrinc_prec->setVisible(avecPrecedent);
}

void PanneauProgression::progression(int pourcent)
{
    prog_ProgPrinc->setPourcent(pourcent);
}

void PanneauProgression::ajouterDetail(QWidget *detail)
{
    auto *disposition = static_cast<QVBoxLayout *>(layout());
    disposition->insertWidget(disposition->count() - 1, detail);
}
