#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

class TBack_action;
class TGestionTacheNonAnalyse;

// The task server, as a command knows it. The first four are empty until its start has come that far.
struct ServicesConsole
{
    std::shared_ptr<TGestionZeltoConnction> base;
    TBack_action *file = nullptr;
    TGestionTacheNonAnalyse *tachesServeur = nullptr;
    std::function<void()> suspendreCredits;
    std::function<void()> DemanderInfoVJX;
    std::function<void(bool)> taire; // the tray's notifications
    std::function<void()> quitter;   // a moment later, so that the last lines can be read
};

// What one command works with, on its own thread. QThread::requestInterruption() tells it that the server ends.
class ContexteConsole
{
public:
    using Sortie = std::function<void(const QString &texte, bool remplacerDerniere)>;
    ContexteConsole(ServicesConsole services, Sortie sortie);

    void Afficher(const QString &texte);
    // Shows the line that says why a command fails, and throws.
    [[noreturn]] void refuser(const QString &ligne);

    // The progress lines of one loop. The first is appended; a later one takes the place of the last line where that
    // is a progress line, so that no finding is overwritten.
    class Progres
    {
    public:
        explicit Progres(ContexteConsole &contexte) : m_contexte(contexte) {}
        void operator()(const QString &texte);

    private:
        ContexteConsole &m_contexte;
        bool m_commence = false;
    };

    // Both throw while the task server has none.
    TGestionZeltoConnction &base() const;
    TBack_action &file() const;
    // Has the thread of the queue do the work, waits for it, and throws what it throws.
    void surLaFile(const std::function<void()> &travail) const;

    static bool arretDemande();
    // Between two items: throws when the task server ends.
    static void continuer();

    const ServicesConsole services;

private:
    const Sortie m_sortie;
    bool m_apresProgres = false;
};

// Throws where the text is no whole number of 32 bits; the second also below 0.
int argumentEntier(const QString &texte);
int argumentPositif(const QString &texte);

// Rounded, halves to the even neighbour.
int pourcentConsole(qint64 i, qint64 n);
// "project 2 / 8 (25%)"
QString rangDuProjet(int i, int n);
