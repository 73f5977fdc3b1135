/*
 * Runs one piece of work on its own thread and stops it by raising the flag in m_avancement and
 * cancelling the statements of m_base.
 */
#include "maintenance/MoteurEntretien.h"

#include <QThread>

MoteurEntretien::MoteurEntretien(const ParamsConnexion &params) : m_base(params) {}

MoteurEntretien::~MoteurEntretien()
{
    // A cancel that comes just before its statement is lost: ask again.
    while (m_fil && !m_fil->wait(m_avancement.arrete() ? 200 : 0))
        Arreter();
}

void MoteurEntretien::Arreter()
{
    // The flag goes first, so that work whose statement is cancelled already finds itself stopped.
    m_avancement.arreter();
    m_base.AnnulerTout();
}

bool MoteurEntretien::lancer(const std::function<Resultat()> &travail, const Fin &fin)
{
    // m_fil is kept after the work ends, which is what refuses a second start.
    if (m_fil)
        return false;
    m_fil.reset(QThread::create([travail, fin] { fin(travail()); }));
    m_fil->setObjectName("entretien");
    m_fil->start();
    return true;
}
