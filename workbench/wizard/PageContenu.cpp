#include "workbench/wizard/PageContenu.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/LibelleLien.h"
#include "pictures/TFormG.h"
#include "workbench/setup/elements.h"
#include "workbench/wizard/TuileAnalyse.h"
#include "workbench/wizard/analysesAssistant.h"

#include <QHBoxLayout>
#include <QLineEdit>

static constexpr int LARGEUR = 750;

static const QList<Genre> TOUTES{Genre::POS, Genre::NOT, Genre::LEAD, Genre::PRES, Genre::ANS};

PageContenu::PageContenu(QWidget *parent)
    : QWidget(parent), ed_etp1_nomProjet(new QLineEdit(this)), m_entete(new QWidget(this)), m_liens(new QWidget(this))
{
    StylerPanneau(m_entete, FondGris);
    ed_etp1_nomProjet->setFont(PoliceArial(14, true));
    ed_etp1_nomProjet->setAccessibleName(TextesAssistant::nomProjet());
    auto *entete = new QHBoxLayout(m_entete);
    entete->setContentsMargins(15, 8, 15, 8);
    entete->addWidget(creerLabel(TextesAssistant::nomProjet(), m_entete, 14, true, CouleurTitreCadre));
    entete->addWidget(ed_etp1_nomProjet, 1);
    connect(ed_etp1_nomProjet, &QLineEdit::textChanged, this, &PageContenu::nomModifie);

    auto *liens = new QHBoxLayout(m_liens);
    liens->setContentsMargins({});
    liens->setSpacing(5);
    liens->addWidget(creerLabel(TextesAssistant::question(), m_liens, 16, true, CouleurTitreCadre), 1);
    const auto lien = [&](const QString &texte, int image, const QList<Genre> &genres) {
        auto *icone = new LibelleLien({}, m_liens);
        icone->setPixmap(QPixmap::fromImage(FormG().getImage(image)));
        icone->setFocusPolicy(Qt::NoFocus); // the keys go to its text
        LibelleLien *label = creerLien(texte, m_liens);
        icone->setCursor(Qt::PointingHandCursor);
        liens->addSpacing(15);
        for (LibelleLien *element : {icone, label}) {
            connect(element, &LibelleLien::clic, this, [this, genres] { Choisir(genres); });
            liens->addWidget(element);
        }
    };
    lien(TextesAssistant::toutes(), ii_interface_checkBox_cocher, TOUTES);
    lien(TextesAssistant::aucune(), ii_interface_checkBox_nonCocher, {});

    for (const AnalyseAssistant &analyse : ANALYSES_ASSISTANT) {
        auto *tuile = new TuileAnalyse(analyse, this);
        tuile->setVisible(analyse.genre != Genre::PRES);
        connect(tuile, &TuileAnalyse::clicked, this, &PageContenu::choixModifie);
        m_tuiles[analyse.genre] = tuile;
    }
}

QString PageContenu::nom() const
{
    return ed_etp1_nomProjet->text().remove('\\').trimmed();
}

bool PageContenu::Choisie(Genre genre) const
{
    return m_tuiles.at(genre)->isChecked();
}

void PageContenu::Choisir(const QList<Genre> &genres)
{
    for (const auto &[genre, tuile] : m_tuiles)
        tuile->setChecked(genres.contains(genre));
    emit choixModifie();
}

void PageContenu::resizeEvent(QResizeEvent *)
{
    const int gauche = (width() - LARGEUR) / 2, droite = gauche + LARGEUR + 12 - m_tuiles[Genre::NOT]->width();
    m_entete->setGeometry(gauche, 20, LARGEUR, 50);
    m_liens->setGeometry(gauche, 95, LARGEUR, 30);
    m_tuiles[Genre::POS]->move(gauche - 12, 135);
    m_tuiles[Genre::LEAD]->move(gauche - 12, 255);
    m_tuiles[Genre::NOT]->move(droite, 135);
    m_tuiles[Genre::ANS]->move(droite, 255);
}
