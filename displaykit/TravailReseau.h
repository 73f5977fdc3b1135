#pragma once

#include <QPointer>
#include <QThread>

#include <functional>
#include <memory>

// A screen's request to a server that may stay silent. It has a thread of its own, so that it never holds up the jobs
// on the database, and it is cut off at once when the next one starts, when its screen goes (keep it as a member) and
// when the program ends. Cutting off is QThread::requestInterruption(), which every client of runtime/web/ obeys.
class TravailReseau
{
public:
    using Echec = std::function<void(const QString &erreur)>;

    TravailReseau() = default;
    ~TravailReseau() { couper(); }
    Q_DISABLE_COPY_MOVE(TravailReseau)

    // `demande` owns its data. Then one of the other two runs on the main thread; none, after a cut.
    template<class Resultat>
    void lancer(std::function<Resultat()> demande, std::function<void(const Resultat &)> reponse, Echec echec = {})
    {
        auto resultat = std::make_shared<std::unique_ptr<const Resultat>>();
        demarrer([=] { *resultat = std::make_unique<const Resultat>(demande()); }, [=] { reponse(**resultat); },
                 std::move(echec));
    }

    void couper();
    bool enCours() const { return m_fil; }

    // At the end of the program: cuts all off and waits for their threads.
    static void terminer();

private:
    void demarrer(std::function<void()> demande, std::function<void()> reponse, Echec echec);

    QPointer<QThread> m_fil;
    QPointer<QObject> m_attente; // hears the thread's end; it goes at a cut, and with it a signal that is on its way
};
