#pragma once

#include "displaykit/Tpopupmessage.h"

#include <QStringList>

#include <functional>

// A message box runs a loop of its own, so a test says beforehand what to do with it:
//
//     GardeBoites boites;
//     boites.attendre(Qt::Key_Escape);
//     bouton->click();
//     QVERIFY(boites.toutesVenues());
//
// Each expected box is answered when it comes; any other fails the test with its text, and is closed. So does, in every
// test with widgets, a box that nobody answers.
class GardeBoites
{
public:
    using Reponse = std::function<void(Tpopupmessage &)>;

    GardeBoites();
    ~GardeBoites();
    Q_DISABLE_COPY_MOVE(GardeBoites)

    // One more box is expected. The answer has to close it.
    void attendre(Reponse reponse = accepter);
    void attendre(Qt::Key touche);
    // Clicks on OK, which Enter doesn't reach in a box that asks before a loss.
    static void accepter(Tpopupmessage &boite);
    // Every box beyond the expected ones is closed without complaint.
    void fermerLesAutres() { m_tolerante = true; }

    // Waits until every expected box has come and gone; false when one doesn't.
    [[nodiscard]] bool toutesVenues(int millisecondes = 30'000) const;

    QStringList textes; // of the boxes so far

private:
    friend struct RondeBoites;
    void recevoir(Tpopupmessage &boite);

    GardeBoites *const m_precedente;
    QList<Reponse> m_attendues;
    bool m_tolerante = false;
};

// The message box that is open, if there is one.
Tpopupmessage *boiteMessage();

// Does something, answers the box that follows with OK and gives its text; empty when none came within `attente` ms.
QString messageApres(const std::function<void()> &action, int attente = 30'000);
