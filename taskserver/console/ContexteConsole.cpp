#include "taskserver/console/ContexteConsole.h"

#include "runtime/arrondis.h"
#include "taskserver/TBack_action.h"

#include <cmath>
#include <future>

ContexteConsole::ContexteConsole(ServicesConsole services, Sortie sortie)
    : services(std::move(services)), m_sortie(std::move(sortie))
{
}

void ContexteConsole::Afficher(const QString &texte)
{
    m_sortie(texte, false);
    m_apresProgres = false;
}

void ContexteConsole::refuser(const QString &ligne)
{
    Afficher(ligne);
    throw Erreur(QString());
}

void ContexteConsole::Progres::operator()(const QString &texte)
{
    m_contexte.m_sortie(texte, m_commence && m_contexte.m_apresProgres);
    m_contexte.m_apresProgres = m_commence = true;
}

TGestionZeltoConnction &ContexteConsole::base() const
{
    if (!services.base)
        throw Erreur("the database is not open");
    return *services.base;
}

TBack_action &ContexteConsole::file() const
{
    if (!services.file)
        throw Erreur("the queue is not started");
    return *services.file;
}

void ContexteConsole::surLaFile(const std::function<void()> &travail) const
{
    auto tache = std::make_shared<std::packaged_task<void()>>(travail);
    std::future<void> fin = tache->get_future();
    file().executer([tache = std::move(tache)](SourceRequetes &) { (*tache)(); }); // dropped, it breaks its promise
    try {
        fin.get();
    } catch (const std::future_error &) { // the queue has ended
        throw Erreur("interrupted");
    }
}

bool ContexteConsole::arretDemande()
{
    return QThread::currentThread()->isInterruptionRequested();
}

void ContexteConsole::continuer()
{
    if (arretDemande())
        throw Erreur("interrupted");
}

int argumentEntier(const QString &texte)
{
    bool lu = false;
    const int nombre = texte.toInt(&lu);
    if (!lu)
        throw Erreur("not a whole number: " + texte);
    return nombre;
}

int argumentPositif(const QString &texte)
{
    const int nombre = argumentEntier(texte);
    if (nombre < 0)
        throw Erreur("negative number: " + texte);
    return nombre;
}

int pourcentConsole(qint64 i, qint64 n)
{
    return i >= n ? 100 : arrondirEntier(100.0 * double(i) / double(n));
}

QString rangDuProjet(int i, int n)
{
    return QString("project %1 / %2 (%3%)").arg(i).arg(n).arg(pourcentConsole(i, n));
}
