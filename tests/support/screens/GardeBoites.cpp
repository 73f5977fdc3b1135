#include "tests/support/screens/GardeBoites.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"

#include <QApplication>
#include <QTest>

static GardeBoites *garde = nullptr; // the innermost

static QString texteDe(const Tpopupmessage &boite)
{
    QString texte;
    for (const auto *label : boite.findChildren<TLabelHTML *>())
        if (label->isVisible())
            texte += label->HTMLText();
    return texte;
}

static void refuser(Tpopupmessage &boite)
{
    QTest::qFail(qPrintable("Unexpected message box: " + texteDe(boite)), __FILE__, __LINE__);
    boite.Fermer();
}

// Hears of each box that is shown. Without a guard, the test has a while to answer it by its own means.
struct RondeBoites : QObject
{
    using QObject::QObject;

    bool eventFilter(QObject *objet, QEvent *evenement) override
    {
        if (evenement->type() == QEvent::Show)
            if (auto *boite = qobject_cast<Tpopupmessage *>(objet); boite && !boite->property("vue").toBool()) {
                boite->setProperty("vue", true);
                surveiller(boite);
            }
        return false;
    }

    static void surveiller(Tpopupmessage *boite)
    {
        auto *horloge = new QTimer(boite);
        // Rounds are counted, not seconds: a machine that stalls has kept the test from answering too.
        connect(horloge, &QTimer::timeout, boite, [=, rondes = 0]() mutable {
            if (!boite->isVisible() || (!garde && ++rondes < 1500))
                return;
            horloge->stop();
            garde ? garde->recevoir(*boite) : refuser(*boite);
        });
        horloge->start(10);
    }
};

static void commencerRonde()
{
    QCoreApplication::instance()->installEventFilter(new RondeBoites(QCoreApplication::instance()));
}
Q_COREAPP_STARTUP_FUNCTION(commencerRonde)

GardeBoites::GardeBoites() : m_precedente(std::exchange(garde, this)) {}

GardeBoites::~GardeBoites()
{
    garde = m_precedente;
}

void GardeBoites::attendre(Reponse reponse)
{
    m_attendues << std::move(reponse);
}

void GardeBoites::attendre(Qt::Key touche)
{
    attendre([touche](Tpopupmessage &boite) { QTest::keyClick(&boite, touche); });
}

void GardeBoites::accepter(Tpopupmessage &boite)
{
    TZeltoButton *dernier = nullptr;
    for (auto *bouton : boite.findChildren<TZeltoButton *>())
        if (bouton->isVisible())
            dernier = bouton;
    if (dernier)
        dernier->click();
}

bool GardeBoites::toutesVenues(int millisecondes) const
{
    return QTest::qWaitFor([this] { return m_attendues.isEmpty() && !boiteMessage(); }, millisecondes);
}

void GardeBoites::recevoir(Tpopupmessage &boite)
{
    textes << texteDe(boite);
    if (!m_attendues.isEmpty())
        m_attendues.takeFirst()(boite);
    else if (m_tolerante)
        boite.Fermer();
    else
        refuser(boite);
}

Tpopupmessage *boiteMessage()
{
    for (QWidget *widget : QApplication::allWidgets())
        if (auto *boite = qobject_cast<Tpopupmessage *>(widget); boite && boite->isVisible())
            return boite;
    return nullptr;
}

QString messageApres(const std::function<void()> &action, int attente)
{
    GardeBoites boites;
    boites.attendre();
    action();
    return boites.toutesVenues(attente) ? boites.textes.first() : QString();
}
