#include "displaykit/TravailReseau.h"

#include "runtime/noterException.h"

#include <QCoreApplication>
#include <QScopeGuard>

namespace {
// The parent of the threads that still run, those that were cut off included.
class Fils : public QObject
{
public:
    Fils() : QObject(QCoreApplication::instance())
    {
        connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this, &Fils::terminer);
    }
    ~Fils() override { terminer(); }

    void terminer()
    {
        const QList<QThread *> fils = findChildren<QThread *>();
        for (QThread *fil : fils)
            fil->requestInterruption();
        for (QThread *fil : fils)
            fil->wait();
        qDeleteAll(fils);
    }
};

QPointer<Fils> fils;
} // namespace

void TravailReseau::demarrer(std::function<void()> demande, std::function<void()> reponse, Echec echec)
{
    couper();
    if (!fils)
        fils = new Fils;
    const auto erreur = std::make_shared<std::optional<QString>>();
    QThread *fil = QThread::create([demande = std::move(demande), erreur] {
        try {
            demande();
        } catch (const std::exception &e) {
            *erreur = QString::fromUtf8(e.what());
            noterEchec("TravailReseau", e);
        }
    });
    fil->setParent(fils);
    m_fil = fil;
    m_attente = new QObject(fil);
    QObject::connect(fil, &QThread::finished, m_attente, [=, this] {
        m_fil = nullptr;
        m_attente = nullptr;
        const auto fin = qScopeGuard([fil = QPointer(fil)] {
            if (fil)
                fil->deleteLater();
        }); // not before: an answer may open a message box
        if (!*erreur)
            reponse();
        else if (echec)
            echec(**erreur);
    });
    fil->start();
}

void TravailReseau::couper()
{
    if (!m_fil)
        return;
    delete m_attente;
    m_fil->requestInterruption();
    QObject::connect(m_fil, &QThread::finished, m_fil, &QObject::deleteLater);
    if (m_fil->isFinished())
        m_fil->deleteLater();
    m_fil = nullptr;
}

void TravailReseau::terminer()
{
    if (fils)
        fils->terminer();
}
