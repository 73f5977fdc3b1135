#include "taskserver/taskwindow/TframeTachesEnCours2.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesTaches.h"
#include "taskserver/queue/tachesServeur.h"

#include <QLabel>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QScrollArea>
#include <QTextBlock>
#include <QTextDocument>
#include <QVBoxLayout>

static const int LIGNES_JOURNAL = 500;

TframeTachesEnCours2::TframeTachesEnCours2(EmpilerAction empiler, QWidget *parent)
    : QWidget(parent), m_empiler(std::move(empiler)), m_ecartes(new BandeauEcarts(this)), m_vide(new QLabel(this)),
      m_details(new QPushButton(this)), Memo1(new QPlainTextEdit(this))
{
    auto *contenu = new QWidget;
    m_liste = new QVBoxLayout(contenu);
    m_liste->setContentsMargins(0, 0, 0, 0);
    m_liste->setSpacing(0);
    m_liste->addStretch();
    auto *zone = new QScrollArea(this);
    zone->setFocusPolicy(Qt::ClickFocus); // Tab goes to the tasks
    zone->setFrameShape(QFrame::NoFrame);
    zone->setWidgetResizable(true);
    zone->setWidget(contenu);

    m_vide->setText(TextesTaches::aucuneTache());
    m_vide->setFont(PoliceArial(13));
    m_vide->setAlignment(Qt::AlignCenter);
    m_vide->setMinimumHeight(60);
    m_details->setFocusPolicy(Qt::TabFocus); // a click leaves the keys where they are
    m_details->setFlat(true);
    m_details->setCursor(Qt::PointingHandCursor);
    m_details->setStyleSheet("border: none; text-decoration: underline; color: " + Couleur::Lien.name() +
                             "; padding: 4px 10px");
    m_details->setFont(PoliceArial(12));
    m_details->setText(TexteTaches::voirDetails());
    connect(m_details, &QPushButton::clicked, this, &TframeTachesEnCours2::basculerDetails);
    Memo1->setReadOnly(true);
    Memo1->setUndoRedoEnabled(false);
    Memo1->setFont(PoliceArial(11));
    Memo1->setFixedHeight(110);
    Memo1->setLineWrapMode(QPlainTextEdit::NoWrap);

    auto *lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(0);
    lignes->addWidget(m_ecartes);
    lignes->addWidget(m_details, 0, Qt::AlignRight);
    lignes->addWidget(m_vide);
    lignes->addWidget(zone, 1);
    lignes->addWidget(Memo1);

    // When a task ends, those below move up, and an incident brings other buttons: a click that was on its way would
    // pause or close what it wasn't meant for.
    m_remontee.setSingleShot(true);
    m_remontee.setInterval(500);
    connect(&m_remontee, &QTimer::timeout, contenu,
            [contenu] { contenu->setAttribute(Qt::WA_TransparentForMouseEvents, false); });
    m_horloge.setInterval(1000);
    connect(&m_horloge, &QTimer::timeout, this, [this] {
        if (isVisible())
            for (TUneTacheLigne *ligne : std::as_const(m_lignes))
                ligne->rafraichirTexte();
    });
}

void TframeTachesEnCours2::montrer(const QList<TactionEnCours> &actions)
{
    QList<TUneTacheLigne *> lignes;
    bool bouge = false;
    for (const TactionEnCours &action : actions) {
        if (action.ids.profil == TACHE_GWT)
            continue;
        // A task keeps its line, and with it what is unfolded or under the mouse.
        const auto connue = std::find_if(m_lignes.begin(), m_lignes.end(), [&](const TUneTacheLigne *ligne) {
            return ligne->action().ids.projet == action.ids.projet && ligne->action().ids.profil == action.ids.profil;
        });
        TUneTacheLigne *ligne = nullptr;
        if (connue != m_lignes.end()) {
            ligne = *connue;
            bouge = bouge || ligne->action().attendDecision() != action.attendDecision();
            m_lignes.erase(connue);
        } else {
            ligne = new TUneTacheLigne(m_empiler);
            ligne->montrerDetails(m_toutDeplie);
            connect(ligne, &TUneTacheLigne::voirIncidents, this, &TframeTachesEnCours2::voirIncidents);
        }
        ligne->montrer(action);
        if (m_liste->indexOf(ligne) != lignes.size())
            m_liste->insertWidget(int(lignes.size()), ligne);
        lignes.append(ligne);
    }
    if (bouge || !m_lignes.isEmpty()) {
        m_liste->parentWidget()->setAttribute(Qt::WA_TransparentForMouseEvents);
        m_remontee.start();
    }
    for (TUneTacheLigne *ligne : std::as_const(m_lignes)) {
        if (ligne->isAncestorOf(window()->focusWidget()))
            setFocus(); // else the next task's button would have the keys
        ligne->hide();
        ligne->deleteLater();
    }
    m_lignes = lignes;
    m_vide->setVisible(lignes.isEmpty());
    m_details->setVisible(!lignes.isEmpty());
    if (lignes.isEmpty())
        m_horloge.stop();
    else
        m_horloge.start();
}

void TframeTachesEnCours2::basculerDetails()
{
    m_toutDeplie = !m_toutDeplie;
    m_details->setText(m_toutDeplie ? TexteTaches::masquerDetails() : TexteTaches::voirDetails());
    for (TUneTacheLigne *ligne : std::as_const(m_lignes))
        ligne->montrerDetails(m_toutDeplie);
}

void TframeTachesEnCours2::AjouterLigneJournal(const QString &texte)
{
    QTextCursor curseur(Memo1->document());
    curseur.insertText(texte + '\n');
    if (Memo1->blockCount() > LIGNES_JOURNAL) {
        curseur.setPosition(Memo1->document()->findBlockByNumber(LIGNES_JOURNAL).position());
        curseur.movePosition(QTextCursor::End, QTextCursor::KeepAnchor);
        curseur.removeSelectedText();
    }
    Memo1->moveCursor(QTextCursor::Start);
}
