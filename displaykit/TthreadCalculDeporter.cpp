#include "displaykit/TthreadCalculDeporter.h"

#include "displaykit/TravailReseau.h"
#include "platform/Erreur.h"
#include "platform/pannes.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "runtime/noterException.h"

#include <QCoreApplication>
#include <QSet>
#include <QThreadPool>

#include <atomic>
#include <mutex>

namespace {
std::atomic_bool arret{false};
std::mutex verrouCalculs;
QSet<QThread *> calculs; // the threads that compute

// Each thread keeps a database connection: four at most, and they stay.
QThreadPool *ouvriers()
{
    static QPointer<QThreadPool> reserve;
    if (!reserve) {
        reserve = new QThreadPool(QCoreApplication::instance());
        reserve->setMaxThreadCount(4);
        reserve->setExpiryTimeout(-1);
        reserve->setThreadPriority(QThread::LowPriority);
        arret = false;
        QObject::connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, reserve,
                         &TthreadCalculDeporter::terminer);
    }
    return reserve;
}

// Runs a step and gives the text of what it threw.
QString executer(const std::function<void()> &etape, const char *nom)
{
    if (!etape)
        return {};
    QString erreur;
    try {
        etape();
        return {};
    } catch (const std::exception &e) {
        erreur = QString::fromUtf8(e.what());
        noterEchec(QString("TthreadCalculDeporter.%1").arg(nom), e);
    } catch (...) {
        noterException(QString("TthreadCalculDeporter.%1 -> Except ?").arg(nom));
    }
    return erreur.isEmpty() ? TextesErreurs::inconnue() : erreur;
}

// Nothing, once the program ends: terminer() stops the threads that it finds here.
QString calculer(const std::function<void()> &calcul)
{
    reserverPile();
    QThread *const fil = QThread::currentThread();
    {
        const std::lock_guard garde(verrouCalculs);
        if (arret)
            return {};
        calculs.insert(fil);
    }
    const QString erreur = executer(calcul, "calcul");
    const std::lock_guard garde(verrouCalculs);
    calculs.remove(fil);
    return erreur;
}

struct Travail
{
    QPointer<QObject> ecran;
    TthreadCalculDeporter::Etapes etapes;

    void finir(const QString &erreur) const
    {
        if (ecran && etapes.fin)
            executer([&] { etapes.fin(erreur); }, "fin");
    }

    bool perime() const { return etapes.perime && etapes.perime(); }

    void afficher(const QString &erreurCalcul) const
    {
        if (!ecran)
            return;
        if (!erreurCalcul.isEmpty() || perime())
            return finir(erreurCalcul);
        finir(executer(etapes.affichage, "affichage"));
    }
};

// A step on the main thread. The queued call is bound to the application, not to the screen, which may
// be gone by then: the step looks itself.
void surFilPrincipal(std::function<void()> etape)
{
    if (!arret && QCoreApplication::instance())
        QMetaObject::invokeMethod(QCoreApplication::instance(), std::move(etape), Qt::QueuedConnection);
}
} // namespace

void TthreadCalculDeporter::lancer(QObject *ecran, Etapes etapes)
{
    auto travail = std::make_shared<Travail>(Travail{ecran, std::move(etapes)});
    ouvriers();
    surFilPrincipal([travail] {
        if (arret || !travail->ecran)
            return;
        if (travail->perime())
            return travail->finir({});
        const QString erreur = executer(travail->etapes.preparation, "preparation");
        if (!erreur.isEmpty())
            return travail->finir(erreur);
        if (!travail->etapes.calcul)
            return travail->afficher({});
        ouvriers()->start([travail]() mutable {
            const QString erreur = calculer(travail->etapes.calcul);
            // Moved, so that what the steps hold is freed on the main thread.
            surFilPrincipal([travail = std::move(travail), erreur] {
                if (!arret)
                    travail->afficher(erreur);
            });
        });
    });
}

bool TthreadCalculDeporter::arretDemande()
{
    return arret;
}

void TthreadCalculDeporter::terminer()
{
    arret = true;
    {
        const std::lock_guard garde(verrouCalculs);
        for (QThread *fil : std::as_const(calculs))
            fil->requestInterruption();
    }
    TravailReseau::terminer();
    ouvriers()->clear();
    ouvriers()->waitForDone();
}
