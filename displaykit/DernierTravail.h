#pragma once

#include <QObject>

#include <functional>
#include <memory>
#include <optional>

// A screen's jobs on the database of which only the newest counts: nothing is heard of one that a newer one has
// overtaken. Keep it as a member, so that nothing follows once the screen is gone.
class DernierTravail
{
public:
    enum Ordre {
        ToutDeSuite, // a new one starts at once, whatever still runs
        UnParUn,     // it starts when the running one has ended, in place of any that waits: for writes, and for what
                     // every key asks for anew
    };
    using Fin = std::function<void(const QString &erreur)>;

    explicit DernierTravail(Ordre ordre = ToutDeSuite) : m_ordre(ordre) {}
    Q_DISABLE_COPY_MOVE(DernierTravail)

    // `calcul` runs on a worker and owns its data. The others run on the main thread: `affichage` after success, then
    // in any case `fin`, with what went wrong in one of the two or an empty text.
    void lancer(std::function<void()> calcul, std::function<void()> affichage, Fin fin = {});

    template<class Resultat>
    void lancer(std::function<Resultat()> calcul, std::function<void(const Resultat &)> affichage, Fin fin = {})
    {
        const auto resultat = std::make_shared<std::optional<const Resultat>>();
        lancer([=] { resultat->emplace(calcul()); }, [=] { affichage(**resultat); }, std::move(fin));
    }

    // Nothing more is heard of what was asked for.
    void couper();
    bool enCours() const { return m_enCours; } // until `fin`
    int tour() const { return m_tour; }        // changes with every request

private:
    void demarrer();

    struct Demande
    {
        std::function<void()> calcul, affichage;
        Fin fin;
    };
    const Ordre m_ordre;
    Demande m_enAttente;
    int m_tour = 0;
    int m_actif = 0; // the one that was started last, until it ends
    bool m_enCours = false;
    QObject m_ecran; // what follows goes with it
};
