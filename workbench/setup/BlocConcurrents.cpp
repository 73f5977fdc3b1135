#include "workbench/setup/BlocConcurrents.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "resources/texts/screens/TextesParametrage.h"
#include "workbench/setup/TCommunicationWebtools.h"
#include "workbench/setup/elements.h"

#include <QVBoxLayout>

BlocConcurrents::BlocConcurrents(const QString &bouton, QWidget *parent) : QWidget(parent)
{
    StylerPanneau(this, FondGris);
    auto *texte = new TLabelHTML(TextesParametrage::concurrents_texte(), this);
    texte->setFont(PoliceArial(12));
    connect(texte, &TLabelHTML::OnAnchorClick, this, [] { TCommunicationWebtools().OuvrirOffre(); });
    auto *plus = new TZeltoButton(bouton, ztb_normale, this);
    plus->SetAutoSize(true);
    plus->setVisible(TCommunicationWebtools().avecPages());
    connect(plus, &TZeltoButton::clicked, this, &BlocConcurrents::ouvrirBenchmark);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(12, 10, 12, 8);
    page->setSpacing(8);
    page->addWidget(creerLabel(TextesParametrage::concurrents(), this, 13, true, CouleurTitreCadre));
    page->addWidget(texte);
    page->addWidget(plus, 0, Qt::AlignRight);
}
