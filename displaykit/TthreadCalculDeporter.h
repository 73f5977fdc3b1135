#pragma once

#include <QObject>
#include <QPointer>

#include <functional>
#include <memory>

// A piece of work in three steps: the first and the last on the main thread, the computation on a
// worker. Every job reports its end; nobody waits for it and it frees itself.
class TthreadCalculDeporter
{
public:
    struct Etapes
    {
        std::function<void()> preparation;
        std::function<void()> calcul;
        std::function<void()> affichage;
        // Always called while the screen lives: an empty text after success, else what went wrong.
        std::function<void(const QString &erreur)> fin;
        // Asked on the main thread: true when the screen has loaded anew, so that this result is dropped.
        std::function<bool()> perime;
    };

    // Starts the job and returns at once. All steps but the computation belong to the screen: they are
    // skipped once it is gone. The computation owns its data (capture shared pointers, not the screen).
    static void lancer(QObject *ecran, Etapes etapes);
    static void lancer(QObject *ecran, std::function<void()> calcul,
                       std::function<void(const QString &erreur)> fin = {})
    {
        lancer(ecran, {{}, std::move(calcul), {}, std::move(fin), {}});
    }

    // The same for a computation that hands a finished object over to the display.
    template<class Resultat>
    static void lancer(QObject *ecran, std::function<Resultat()> calcul,
                       std::function<void(const Resultat &)> affichage, std::function<void(const QString &)> fin = {},
                       std::function<bool()> perime = {})
    {
        auto resultat = std::make_shared<std::unique_ptr<const Resultat>>();
        lancer(ecran, {{},
                       [=] { *resultat = std::make_unique<const Resultat>(calcul()); },
                       [=] { affichage(**resultat); },
                       std::move(fin),
                       std::move(perime)});
    }

    // True once the program ends: long computations ask now and then and return. Their thread is interrupted as well,
    // for those that don't know this class.
    static bool arretDemande();

    // Skips what has not started and waits for the rest. Runs by itself when the program quits; whoever
    // ends with exit() calls it before.
    static void terminer();
};
