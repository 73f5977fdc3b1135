#include "workbench/TFrameUpdate.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "resources/texts/ecrans/TextesLancement.h"

#include <QHBoxLayout>
#include <QScrollArea>

TFrameUpdate::TFrameUpdate(QWidget *parent) : QWidget(parent)
{
    setAutoFillBackground(true);
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Window, Qt::white);
    setPalette(couleurs);

    auto *titre = new TLabelHTML("<b>" + TextesLancement::majDisponibles() + "</b>");
    m_liste = new TLabelHTML;
    m_liste->SetMarges({8, 8, 8, 8});
    auto *zone = new QScrollArea;
    zone->setWidget(m_liste);
    zone->setWidgetResizable(true);
    LabelMajeure = new TLabelHTML(TextesLancement::majMajeures().toHtmlEscaped().replace("\r\n", "<br>"));
    BouttonValider = new TZeltoButton(TextesLancement::mettreAJour(), ztb_normale);
    BouttonValider->setEnabled(false); // nothing downloads yet
    BouttonPasMAJ = new TZeltoButton(TextesLancement::pasMAJ(), ztb_normale);
    connect(BouttonPasMAJ, &TZeltoButton::clicked, this, &TFrameUpdate::pasMAJ);

    auto *boutons = new QHBoxLayout;
    boutons->addStretch();
    boutons->addWidget(BouttonPasMAJ);
    boutons->addWidget(BouttonValider);
    auto *colonne = new QVBoxLayout(this);
    colonne->addWidget(titre);
    colonne->addWidget(zone, 1);
    colonne->addWidget(LabelMajeure);
    colonne->addLayout(boutons);
}

void TFrameUpdate::AfficherListe(const QList<MajEnAttente> &maj)
{
    QString html, code;
    for (const MajEnAttente &m : maj) {
        if (html.isEmpty() || m.code != code)
            html += (html.isEmpty() ? "<b>" : "<br><b>") + m.titre.toHtmlEscaped() + "</b><br>";
        code = m.code;
        html += "<b>V " + m.version.toHtmlEscaped() + "</b> :" + m.description.toHtmlEscaped() + "<br>";
    }
    m_liste->SetHTMLText(html);
    LabelMajeure->setVisible(contientMajeure(maj));
}
