/*
 * Shows the updates on offer and, on a second page, how far a download is. The frame decides
 * nothing itself: its buttons only emit valider and pasMAJ, and the owner calls AfficherListe(),
 * AfficherAttente() or Telecharger() to choose the page. During a download, a worker writes its
 * progress into a shared object that a timer reads twice a second.
 */
#include "workbench/start/TFrameUpdate.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/tables/Grille.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesInstallation.h"
#include "resources/texts/screens/TextesLancement.h"
#include "workbench/start/telechargerMAJ.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QProgressBar>
#include <QStackedLayout>

// The bar counts in thousandths, not bytes: its range is an int, which a large installer could
// exceed.
static const int JAUGE_PLEINE = 1000;

TFrameUpdate::TFrameUpdate(QWidget *parent) : QWidget(parent)
{
    // Without a filled background, what the parent paints would show through.
    setAutoFillBackground(true);
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Window, Qt::white);
    setPalette(couleurs);

    m_pages = new QStackedLayout(this);
    m_pages->addWidget(PanelListe = creerListe());
    m_pages->addWidget(PanellTelechargement = creerPanelTelechargement());
    TimerProgress.setInterval(500);
    connect(&TimerProgress, &QTimer::timeout, this, &TFrameUpdate::TimerProgressTimer);
}

QWidget *TFrameUpdate::creerListe()
{
    auto *titre = new TLabelHTML("<b>" + TextesLancement::majDisponibles() + "</b>");
    AdvStringMAJ = new Grille;
    AdvStringMAJ->setBalises(true);
    AdvStringMAJ->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    AdvStringMAJ->setFocusPolicy(Qt::NoFocus); // it would keep Enter from the buttons
    AdvStringMAJ->setTaille(2, 1);
    // The viewport's size changes reach eventFilter(), which fits the columns again.
    AdvStringMAJ->viewport()->installEventFilter(this);
    AdvStringMAJ->setLigne(0, {TextesLancement::module(), TextesLancement::descriptif()});
    LabelMajeure = new TLabelHTML;
    BouttonValider = new TZeltoButton(TextesLancement::mettreAJour(), ztb_normale);
    BouttonValider->setDefault(true);
    connect(BouttonValider, &TZeltoButton::clicked, this, &TFrameUpdate::valider);
    BouttonPasMAJ = new TZeltoButton(TextesLancement::pasMAJ(), ztb_normale);
    connect(BouttonPasMAJ, &TZeltoButton::clicked, this, &TFrameUpdate::pasMAJ);

    auto *boutons = new QHBoxLayout;
    boutons->addWidget(LabelMajeure, 1);
    boutons->addStretch();
    boutons->addWidget(BouttonPasMAJ);
    boutons->addWidget(BouttonValider);
    auto *panneau = new QWidget;
    auto *colonne = new QVBoxLayout(panneau);
    colonne->addWidget(titre);
    colonne->addWidget(AdvStringMAJ, 1);
    colonne->addLayout(boutons);
    return panneau;
}

QWidget *TFrameUpdate::creerPanelTelechargement()
{
    auto *Label4 = new QLabel(TextesInstallation::telechargement());
    Label4->setFont(PoliceArial(14, true));
    Label5 = new QLabel;
    Label5->setFont(PoliceArial(12));
    ProgressBar1 = new QProgressBar;
    ProgressBar1->setFixedHeight(22);

    auto *panneau = new QWidget;
    auto *colonne = new QVBoxLayout(panneau);
    colonne->setContentsMargins(40, 0, 40, 0);
    colonne->setSpacing(12);
    colonne->addStretch();
    colonne->addWidget(Label4);
    colonne->addWidget(Label5);
    colonne->addWidget(ProgressBar1);
    colonne->addStretch();
    return panneau;
}

// A row for each program, with all its versions.
void TFrameUpdate::AfficherListe(const QList<MajEnAttente> &maj, Choix choix)
{
    m_pages->setCurrentWidget(PanelListe);
    // Only the header row is kept, so that nothing remains of a list shown before.
    AdvStringMAJ->setNombreLignes(1);
    QString code, versions;
    int ligne = 0;
    for (const MajEnAttente &m : maj) {
        // Versions of one program must be neighbours: codes 1, 1, 2 give two rows, 1, 2, 1 would
        // give three. The test for row 0 opens the first row even if its code is empty like the
        // initial one.
        if (ligne == 0 || m.code != code) {
            AdvStringMAJ->setNombreLignes(++ligne + 1);
            AdvStringMAJ->setTexte(0, ligne, m.titre.toHtmlEscaped());
            versions.clear();
        }
        code = m.code;
        versions += (versions.isEmpty() ? "<b>V " : "<br><b>V ") + m.version.toHtmlEscaped() +
                    "</b> :" + m.description.toHtmlEscaped();
        // The cell is written anew with each version, holding those gathered so far. The texts
        // were escaped because the grid interprets tags.
        AdvStringMAJ->setTexte(1, ligne, versions);
    }
    ajusterListe();

    // Its second line asks for a click on "Mettre à jour".
    const QString majeures = TextesLancement::majMajeures().section("\r\n", 0, choix == SansMAJ ? 0 : -1);
    LabelMajeure->SetHTMLText(majeures.toHtmlEscaped().replace("\r\n", "<br>"));
    // The notice follows the list, the buttons follow the choice: SansMAJ disables updating and
    // Obligatoire hides the refusal, so one button can be used in each case.
    LabelMajeure->setVisible(contientMajeure(maj));
    BouttonValider->setEnabled(choix != SansMAJ);
    BouttonPasMAJ->setVisible(choix != Obligatoire);
    (choix == SansMAJ ? BouttonPasMAJ : BouttonValider)->setFocus();
}

void TFrameUpdate::AfficherAttente(const QString &etape)
{
    m_pages->setCurrentWidget(PanellTelechargement);
    Label5->setText(etape);
    // An empty range makes the bar a busy indicator without a value.
    ProgressBar1->setRange(0, 0);
}

void TFrameUpdate::Telecharger(const MajEnAttente &maj, int numero, const QString &fichierCible,
                               std::function<void()> reussi, TravailReseau::Echec echec)
{
    AfficherAttente(remplir(TexteDemarrage::numeroMAJ(), {{"N", numero}}));
    // Has to follow AfficherAttente(), which has just emptied the range.
    ProgressBar1->setRange(0, JAUGE_PLEINE);
    ProgressBar1->setValue(0);
    // Each download gets its own object, and the worker's lambda holds a share of it. It therefore
    // outlives the frame's pointer if that moves on to another download.
    m_avancement = std::make_shared<AvancementMAJ>();
    TimerProgress.start();
    m_telechargement.lancer<bool>(
        [maj, fichierCible, avancement = m_avancement] {
            telechargerMAJ(maj, fichierCible, *avancement);
            return true;
        },
        [this, reussi](bool) {
            // The timer stops before the callback: that one may start the next download, whose
            // timer would otherwise be stopped here.
            TimerProgress.stop();
            reussi();
        },
        [this, echec](const QString &cause) {
            TimerProgress.stop();
            echec(cause);
        });
}

void TFrameUpdate::TimerProgressTimer()
{
    // With 3 of 12 million bytes the bar stands at 1000 * 3 / 12 = 250. Multiplying first matters,
    // as 3 / 12 in whole numbers is 0. If bytes arrive while the total is unknown, the bar turns
    // into a busy indicator.
    const qint64 recus = m_avancement->octetsRecus, total = m_avancement->total;
    if (total > 0)
        ProgressBar1->setValue(int(JAUGE_PLEINE * recus / total));
    else if (recus > 0)
        ProgressBar1->setRange(0, 0);
}

// Its width is known once it is shown, and a scroll bar changes it.
bool TFrameUpdate::eventFilter(QObject *, QEvent *evenement)
{
    if (evenement->type() == QEvent::Resize)
        ajusterListe();
    // The event goes on to the viewport, which still has to handle its own resizing.
    return false;
}

void TFrameUpdate::ajusterListe()
{
    AdvStringMAJ->setLargeurColonne(0, 120);
    // The description takes what the first column leaves: 400 of a viewport of 520. The rows are
    // fitted last, once both widths are set.
    AdvStringMAJ->setLargeurColonne(1, AdvStringMAJ->viewport()->width() - 120);
    AdvStringMAJ->ajusterLignes();
}
