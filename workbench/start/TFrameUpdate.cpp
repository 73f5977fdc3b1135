#include "workbench/start/TFrameUpdate.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "displaykit/tables/Grille.h"
#include "resources/texts/screens/TextesLancement.h"

#include <QHBoxLayout>

TFrameUpdate::TFrameUpdate(QWidget *parent) : QWidget(parent)
{
    setAutoFillBackground(true);
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Window, Qt::white);
    setPalette(couleurs);

    auto *titre = new TLabelHTML("<b>" + TextesLancement::majDisponibles() + "</b>");
    AdvStringMAJ = new Grille;
    AdvStringMAJ->setBalises(true);
    AdvStringMAJ->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    AdvStringMAJ->setTaille(2, 1);
    AdvStringMAJ->viewport()->installEventFilter(this);
    AdvStringMAJ->setLigne(0, {TextesLancement::module(), TextesLancement::descriptif()});
    // Nothing downloads yet: the button is disabled, and the line that asks for a click on it is left out.
    LabelMajeure = new TLabelHTML(TextesLancement::majMajeures().section("\r\n", 0, 0).toHtmlEscaped());
    BouttonValider = new TZeltoButton(TextesLancement::mettreAJour(), ztb_normale);
    BouttonValider->setEnabled(false);
    BouttonPasMAJ = new TZeltoButton(TextesLancement::pasMAJ(), ztb_normale);
    connect(BouttonPasMAJ, &TZeltoButton::clicked, this, &TFrameUpdate::pasMAJ);

    auto *boutons = new QHBoxLayout;
    boutons->addStretch();
    boutons->addWidget(BouttonPasMAJ);
    boutons->addWidget(BouttonValider);
    auto *colonne = new QVBoxLayout(this);
    colonne->addWidget(titre);
    colonne->addWidget(AdvStringMAJ, 1);
    colonne->addWidget(LabelMajeure);
    colonne->addLayout(boutons);
}

// A row for each program, with all its versions.
void TFrameUpdate::AfficherListe(const QList<MajEnAttente> &maj)
{
    AdvStringMAJ->setNombreLignes(1);
    QString code, versions;
    int ligne = 0;
    for (const MajEnAttente &m : maj) {
        if (ligne == 0 || m.code != code) {
            AdvStringMAJ->setNombreLignes(++ligne + 1);
            AdvStringMAJ->setTexte(0, ligne, m.titre.toHtmlEscaped());
            versions.clear();
        }
        code = m.code;
        versions += (versions.isEmpty() ? "<b>V " : "<br><b>V ") + m.version.toHtmlEscaped() +
                    "</b> :" + m.description.toHtmlEscaped();
        AdvStringMAJ->setTexte(1, ligne, versions);
    }
    ajusterListe();
    LabelMajeure->setVisible(contientMajeure(maj));
}

// Its width is known once it is shown, and a scroll bar changes it.
bool TFrameUpdate::eventFilter(QObject *, QEvent *evenement)
{
    if (evenement->type() == QEvent::Resize)
        ajusterListe();
    return false;
}

void TFrameUpdate::ajusterListe()
{
    AdvStringMAJ->setLargeurColonne(0, 120);
    AdvStringMAJ->setLargeurColonne(1, AdvStringMAJ->viewport()->width() - 120);
    AdvStringMAJ->ajusterLignes();
}
