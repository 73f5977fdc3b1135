#include "taskserver/console/TFormConsole.h"

#include "controls/mettreDevant.h"
#include "resources/texts/screens/TextesConsole.h"
#include "taskserver/console/commandes.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QRegularExpression>
#include <QScrollBar>
#include <QThread>
#include <QVBoxLayout>

static const char VERSION_CONSOLE[] = "1.1", INVITE[] = "zelto> ";

TFormConsole::TFormConsole(std::function<ServicesConsole()> services)
    : m_services(std::move(services)), MemoConsoleOutput(new QPlainTextEdit), edConsoleInput(new QLineEdit)
{
    setWindowTitle(TextesConsole::titre() + VERSION_CONSOLE);
    resize(860, 480);
    setStyleSheet("TFormConsole, QPlainTextEdit, QLineEdit { color: white; background: black; border: none }"
                  "QPlainTextEdit { font: 8pt 'Courier New' }"
                  "QLineEdit { font: 8pt Tahoma; padding: 4px; border-top: 1px solid gray }");
    MemoConsoleOutput->setReadOnly(true);
    MemoConsoleOutput->setUndoRedoEnabled(false);
    MemoConsoleOutput->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    MemoConsoleOutput->setPlainText(INVITE + QString("Welcome in Korvel shell"));
    edConsoleInput->installEventFilter(this);
    connect(edConsoleInput, &QLineEdit::returnPressed, this, &TFormConsole::lancer);

    auto *lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(0);
    lignes->addWidget(MemoConsoleOutput);
    lignes->addWidget(edConsoleInput);

    m_peinture.setInterval(100);
    connect(&m_peinture, &QTimer::timeout, this, &TFormConsole::peindre);
}

TFormConsole::~TFormConsole()
{
    // A cancel that comes just before its statement is lost: ask again.
    for (interrompre(); m_fil && !m_fil->wait(200);)
        interrompre();
}

void TFormConsole::interrompre()
{
    if (!m_fil)
        return;
    m_fil->requestInterruption();
    if (m_base)
        m_base->AnnulerTout();
}

void TFormConsole::montrer()
{
    mettreDevant(this);
    edConsoleInput->setFocus();
}

bool TFormConsole::eventFilter(QObject *, QEvent *evenement)
{
    if (evenement->type() != QEvent::KeyPress)
        return false;
    const auto *const frappe = static_cast<QKeyEvent *>(evenement);
    if (frappe->matches(QKeySequence::Copy) && !edConsoleInput->hasSelectedText()) { // as in any other shell
        interrompre();
        return true;
    }
    const int touche = frappe->key();
    if (touche != Qt::Key_Up && touche != Qt::Key_Down)
        return false;
    rappeler(m_position + (touche == Qt::Key_Up ? -1 : 1));
    return true;
}

void TFormConsole::rappeler(int position)
{
    if (position < 0 || position >= m_historique.size())
        return;
    m_position = position;
    edConsoleInput->setText(m_historique[position]);
}

void TFormConsole::lancer()
{
    if (occupee())
        return;
    const QString ligne = edConsoleInput->text().trimmed();
    edConsoleInput->clear();
    if (ligne.isEmpty())
        return;
    m_historique << ligne;
    m_position = m_historique.size();

    ServicesConsole services = m_services();
    if (services.base) // with connections of its own, its statements can be cancelled and nobody else's
        services.base = m_base = std::make_shared<TGestionZeltoConnction>(services.base->params());
    m_fil.reset(QThread::create([this, ligne, services] {
        ContexteConsole contexte(services,
                                 [this](const QString &texte, bool remplacer) { Afficher(texte, remplacer); });
        ExecuterCommande(contexte, ligne);
    }));
    m_fil->setObjectName("console");
    connect(m_fil.get(), &QThread::finished, this, [this] {
        m_fil->wait();
        m_fil.reset();
        m_base.reset();
        m_peinture.stop();
        peindre();
    });
    m_fil->start();
    m_peinture.start();
    MemoConsoleOutput->verticalScrollBar()->triggerAction(QAbstractSlider::SliderToMaximum);
}

void TFormConsole::Afficher(QString texte, bool remplacerDerniere)
{
    static const QRegularExpression sauts("\\R"); // a name may hold one, and a line is replaced as a whole
    const QMutexLocker garde(&m_verrou);
    if (remplacerDerniere && m_aPeindre.isEmpty())
        m_effacerDerniere = true;
    else if (remplacerDerniere)
        m_aPeindre.removeLast();
    m_aPeindre << INVITE + texte.replace(sauts, " ");
}

void TFormConsole::peindre()
{
    QMutexLocker garde(&m_verrou);
    const QStringList lignes = std::exchange(m_aPeindre, {});
    const bool effacer = std::exchange(m_effacerDerniere, false);
    garde.unlock();
    if (lignes.isEmpty())
        return;

    // With a cursor of its own: what the user has selected or scrolled to stays.
    QScrollBar *const barre = MemoConsoleOutput->verticalScrollBar();
    const bool enBas = barre->value() == barre->maximum();
    QTextCursor fin(MemoConsoleOutput->document());
    fin.movePosition(QTextCursor::End);
    if (effacer)
        fin.movePosition(QTextCursor::StartOfBlock, QTextCursor::KeepAnchor);
    fin.insertText((effacer ? "" : "\n") + lignes.join('\n'));
    if (enBas)
        barre->setValue(barre->maximum());
}
