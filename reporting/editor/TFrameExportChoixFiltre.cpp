#include "reporting/editor/TFrameExportChoixFiltre.h"

#include "charts/couleurs.h"
#include "controls/TZeltoButton.h"
#include "reporting/ApercuHTML.h"
#include "reporting/editor/RapportsApercu.h"
#include "reporting/editor/TPanelUnFiltre.h"
#include "reporting/outilsEcran.h"
#include "resources/texts/screens/TextesExport.h"

#include <QBoxLayout>
#include <QRadioButton>
#include <QScrollArea>

TFrameExportChoixFiltre::TFrameExportChoixFiltre(const TUneExportation &donnee, const TValeurUnBloc &bloc,
                                                 std::shared_ptr<RapportsApercu> rapports, int idCss)
    : WebBrowser(new ApercuHTML), rd_exemple(new QRadioButton(TextesExport::rd_exemple())),
      rd_valeur(new QRadioButton(TextesExport::rd_valeur())),
      bt_enregistrer(creerBouton(TextesExport::enregistrer(), ztb_normaleGrand)), m_donnee(donnee),
      m_type(bloc.typeBloc), m_rapports(std::move(rapports)), m_idCss(idCss)
{
    colorerFond(this, Couleur::FondEntete);
    auto *source = new QHBoxLayout;
    source->addStretch();
    source->addWidget(rd_exemple);
    source->addWidget(rd_valeur);
    source->addStretch();
    auto *grille = new QGridLayout(this);
    grille->setContentsMargins(10, 10, 10, 10);
    grille->setSpacing(10);
    grille->addWidget(WebBrowser, 0, 0);
    grille->addLayout(source, 1, 0);
    grille->addWidget(creerFiltres(bloc), 0, 1);
    grille->addWidget(bt_enregistrer, 1, 1, Qt::AlignHCenter);
    grille->setColumnStretch(0, 1);
    setFocusProxy(bt_enregistrer);

    rd_exemple->setChecked(true);
    connect(rd_valeur, &QRadioButton::toggled, this, &TFrameExportChoixFiltre::afficherApercu);
    appliquer();
}

QWidget *TFrameExportChoixFiltre::creerFiltres(const TValeurUnBloc &bloc)
{
    auto *panel_filtre = new QWidget;
    auto *colonne = new QVBoxLayout(panel_filtre);
    colonne->setContentsMargins(6, 0, 6, 0);
    colonne->setSpacing(0);
    for (const TExportUnFiltre &filtre : m_donnee.filtres) {
        m_panneaux.append(new TPanelUnFiltre(filtre, bloc));
        colonne->addWidget(m_panneaux.last());
        connect(m_panneaux.last(), &TPanelUnFiltre::change, this, &TFrameExportChoixFiltre::appliquer);
    }
    colonne->addStretch(1);
    auto *zone = new QScrollArea;
    zone->setFrameShape(QFrame::NoFrame);
    zone->setFocusPolicy(Qt::NoFocus);
    zone->setWidgetResizable(true);
    // For the widest of them and a scroll bar: the preview stays put while filters come and go.
    zone->setFixedWidth(std::max(249, panel_filtre->sizeHint().width() + 20));
    zone->setWidget(panel_filtre);
    return zone;
}

bool TFrameExportChoixFiltre::estActif(int filtre) const
{
    const TExportUnFiltre &f = m_donnee.filtres[filtre];
    return !f.estDependant() ||
           (estActif(f.indiceDependance) && m_panneaux[f.indiceDependance]->getValeur() == f.valeurDependance);
}

void TFrameExportChoixFiltre::appliquer()
{
    for (int filtre = 0; filtre < m_panneaux.size(); ++filtre)
        m_panneaux[filtre]->setVisible(estActif(filtre));
    afficherApercu();
}

QString TFrameExportChoixFiltre::getFiltresTexte() const
{
    QString texte = QString("t=%1").arg(m_donnee.id);
    for (int filtre = 0; filtre < m_panneaux.size(); ++filtre)
        if (estActif(filtre))
            texte += QString("\r%1=%2").arg(m_donnee.filtres[filtre].lettre).arg(m_panneaux[filtre]->getValeur());
    return texte;
}

void TFrameExportChoixFiltre::afficherApercu()
{
    WebBrowser->demander(
        [rapports = m_rapports, bloc = TValeurUnBloc{m_type, getFiltresTexte()}, reel = rd_valeur->isChecked(),
         idCss = m_idCss](const QString &dossier) { return rapports->ecrire(bloc, reel, idCss, dossier); });
}
