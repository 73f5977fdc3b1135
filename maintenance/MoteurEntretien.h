#pragma once

#include "maintenance/SuiviTravail.h"
#include "runtime/database/TGestionZeltoConnction.h"

class QThread;

// One long work on a thread and on connections of its own, so that stopping it disturbs nobody. An object serves once.
class MoteurEntretien
{
public:
    struct Resultat
    {
        int code = 0;
        QString cause;     // plain text
        QString texte;     // HTML, with code and cause; empty after a success
        QString avis = {}; // what the user has to know after a success, in plain text
        bool reussi() const { return texte.isEmpty(); }
    };
    // Called on the engine's thread, as the last thing it does.
    using Fin = std::function<void(const Resultat &)>;

    explicit MoteurEntretien(const ParamsConnexion &params);
    // Stops the work and waits for it.
    virtual ~MoteurEntretien();

    // Returns at once; the end follows within a second. What was begun is undone.
    void Arreter();
    int GetProgression() const { return m_avancement.pourcent(); }
    QString GetMessage() const { return m_avancement.etape(); }

protected:
    // False when it has been started before. `travail` throws nothing, and uses no member of a derived class.
    bool lancer(const std::function<Resultat()> &travail, const Fin &fin);

    TGestionZeltoConnction m_base;
    SuiviTravail m_avancement;

private:
    std::unique_ptr<QThread> m_fil;
};
