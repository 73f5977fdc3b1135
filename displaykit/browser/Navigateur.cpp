#include "displaykit/browser/Navigateur.h"

#include "controls/ouvrirAdresse.h"
#include "displaykit/TCouverture.h"
#include "displaykit/browser/MoteurNavigateur.h"
#include "displaykit/browser/moduleNavigateur.h"
#include "resources/texts/screens/TextesNavigateur.h"

#include <QApplication>
#include <QLabel>

static MoteurNavigateur *chargerMoteur()
{
    const auto creer =
        reinterpret_cast<decltype(&creerMoteurNavigateur)>(fonctionDuNavigateur("creerMoteurNavigateur"));
    return creer ? creer() : nullptr;
}

Navigateur::Navigateur(QWidget *parent) : QWidget(parent), m_message(new QLabel(this))
{
    m_message->setTextFormat(Qt::PlainText);
    m_message->setAlignment(Qt::AlignCenter);
    m_message->setWordWrap(true);
    m_message->setMargin(20);
    m_message->setAutoFillBackground(true);
    m_message->setBackgroundRole(QPalette::Base);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
}

Navigateur::~Navigateur()
{
    qApp->removeEventFilter(this);
    m_moteur.reset(); // before the container, which would delete its window
}

void Navigateur::afficherFichier(const QString &chemin)
{
    m_fichier = chemin;
    if (!m_moteur && !demarrer())
        return afficherMessage(TextesNavigateur::absent());
    m_moteur->charger(chemin);
    afficherMessage({});
}

void Navigateur::afficherMessage(const QString &texte)
{
    m_message->setText(texte);
    montrerPage();
}

QString Navigateur::message() const
{
    return m_message->text();
}

bool Navigateur::demarrer()
{
    m_moteur.reset(chargerMoteur());
    if (!m_moteur)
        return false;
    m_moteur->lienClique = ouvrirAdresse;
    m_moteur->arrete = [this] { afficherMessage(TextesNavigateur::arrete()); };
    // As a child widget the view would replace the X window around it, and a module would leave the workbench.
    m_conteneur = createWindowContainer(m_moteur->fenetre(), this);
    m_conteneur->setFocusPolicy(Qt::NoFocus);
    placer();
    qApp->installEventFilter(this);
    return true;
}

// By a popup or a wait frame. They are children of the window, the topmost last.
bool Navigateur::recouvert() const
{
    const QRect place(mapTo(window(), QPoint()), size());
    const QObjectList &enfants = window()->children();
    for (auto enfant = enfants.rbegin(); enfant != enfants.rend(); ++enfant) {
        const auto *couverture = qobject_cast<TCouverture *>(*enfant);
        if (!couverture || couverture->isWindow() || !couverture->isVisible())
            continue;
        if (couverture->isAncestorOf(this))
            return false;
        if (couverture->geometry().intersects(place))
            return true;
    }
    return false;
}

// The container lies above every widget, whatever their order: it has to step aside for them.
void Navigateur::montrerPage()
{
    if (m_conteneur)
        m_conteneur->setVisible(message().isEmpty() && !recouvert());
}

void Navigateur::placer()
{
    m_message->setGeometry(rect());
    if (!m_conteneur)
        return;
    m_moteur->redimensionner(size());
    m_conteneur->setGeometry(rect());
}

void Navigateur::resizeEvent(QResizeEvent *)
{
    placer();
}

bool Navigateur::eventFilter(QObject *objet, QEvent *evenement)
{
    if ((evenement->type() == QEvent::Show || evenement->type() == QEvent::Hide) && qobject_cast<TCouverture *>(objet))
        QMetaObject::invokeMethod(this, &Navigateur::montrerPage, Qt::QueuedConnection); // once it has its rank
    return false;
}
