#include "workbench/setup/PanneauMotsCles.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoHint.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesCadres.h"
#include "workbench/setup/TCommunicationWebtools.h"
#include "workbench/setup/elements.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPlainTextEdit>

PanneauMotsCles::PanneauMotsCles(QWidget *parent)
    : QWidget(parent), re_mc(creerMemoListe(this, true)), lb_nbMC(creerLabel("0", this, 13, true)),
      pn_blocWebtoolsMC(new QWidget(this))
{
    StylerPanneau(this, FondGris);
    QLabel *aide = creerImage(ii_icone_aide, this);
    (new TZeltoHint(this))
        ->Attacher(aide, TexteListeProjets::aidePonderationMotsCles().remove('\r') + TextesCadres::poidsALaMain());

    auto *titre = new QHBoxLayout;
    titre->setSpacing(6);
    titre->addWidget(lb_nbMC);
    titre->addWidget(creerLabel(TextesCadres::motsClesAnalyses(), this));
    titre->addWidget(creerIndication(TextesCadres::unParLigne(), this), 1);
    titre->addWidget(aide);

    auto *texte = new TLabelHTML(TextesCadres::suggestions(), pn_blocWebtoolsMC);
    texte->setFont(PoliceArial(11));
    connect(texte, &TLabelHTML::OnAnchorClick, this, &PanneauMotsCles::ouvrirOffre);
    auto *bouton = new TZeltoButton(TextesCadres::suggestions_bouton(), ztb_normale, pn_blocWebtoolsMC);
    bouton->SetAutoSize(true);
    bouton->setVisible(TCommunicationWebtools().avecPages());
    connect(bouton, &TZeltoButton::clicked, this, &PanneauMotsCles::ouvrirSuggestions);
    auto *bloc = new QVBoxLayout(pn_blocWebtoolsMC);
    bloc->setContentsMargins({});
    bloc->addWidget(creerLabel(TextesCadres::suggestions_titre(), pn_blocWebtoolsMC, 12, true, CouleurTitreCadre));
    bloc->addWidget(texte);
    bloc->addWidget(bouton, 0, Qt::AlignRight);
    pn_blocWebtoolsMC->hide();

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(10, 8, 10, 10);
    page->addLayout(titre);
    page->addWidget(re_mc, 1);
    page->addWidget(pn_blocWebtoolsMC);

    TimerCalculNbMC.setSingleShot(true);
    TimerCalculNbMC.setInterval(500);
    connect(&TimerCalculNbMC, &QTimer::timeout, this, &PanneauMotsCles::CompterMotsCles);
    connect(re_mc, &QPlainTextEdit::textChanged, this, &PanneauMotsCles::compterBientot);
}

// A new line counts at once, a change within a line after a pause.
void PanneauMotsCles::compterBientot()
{
    emit modifie();
    if (re_mc->blockCount() != m_lignes)
        CompterMotsCles();
    else
        TimerCalculNbMC.start();
}

void PanneauMotsCles::CompterMotsCles()
{
    TimerCalculNbMC.stop();
    m_lignes = re_mc->blockCount();
    m_nombre = int(normaliserMotsCles(lignesSaisies(re_mc)).size());
    lb_nbMC->setText(QString::number(m_nombre));
    emit compte();
}

void PanneauMotsCles::SetMotsCles(const QStringList &lignes)
{
    re_mc->setPlainText(lignes.join('\n'));
    CompterMotsCles();
}

QList<TMotCleAnalyse> PanneauMotsCles::LireMotsCles()
{
    const QList<TMotCleAnalyse> motsCles = normaliserMotsCles(lignesSaisies(re_mc));
    QStringList lignes;
    for (const TMotCleAnalyse &motCle : motsCles) // read again, a typed 0 must still be there
        lignes << (motCle.ponderation == 0 ? motCle.motCle + ";0" : motCle.VersTexte());
    remplacerTexte(re_mc, lignes.join('\n'));
    CompterMotsCles();
    return motsCles;
}

bool PanneauMotsCles::ContientMotCle() const
{
    const QStringList lignes = lignesSaisies(re_mc);
    return std::any_of(lignes.begin(), lignes.end(),
                       [](const QString &ligne) { return !TMotCleAnalyse(ligne).cle.isEmpty(); });
}

void PanneauMotsCles::montrerSuggestions(bool montrer)
{
    pn_blocWebtoolsMC->setVisible(montrer);
}

void PanneauMotsCles::prendreFocus()
{
    re_mc->setFocus();
}
