#pragma once

#include <functional>
#include <memory>
#include <optional>

class QString;
class QWidget;

// Work of a screen on the database. `travail` runs on a worker, `suite` afterwards on the main thread, also after a
// failure, which is then shown over the screen. Nothing follows once the screen is gone. Where a newer job makes an
// older one pointless, take a DernierTravail.
void travailler(QWidget *ecran, std::function<void()> travail, std::function<void(bool reussi)> suite = {});

// The same for a job that hands on what it found; null after a failure.
//
//     travailler<int>(this, [base] { return compter(*base); }, [this](const int *nombre) { … });
template<class Resultat>
void travailler(QWidget *ecran, std::function<Resultat()> travail, std::function<void(const Resultat *resultat)> suite)
{
    const auto resultat = std::make_shared<std::optional<const Resultat>>();
    travailler(
        ecran, [=] { resultat->emplace(travail()); }, [=](bool reussi) { suite(reussi ? &**resultat : nullptr); });
}

// travailler() for what the user has changed: the popup around the screen closes only once it is written, and stays
// open after a failure.
void travaillerSansFermer(QWidget *ecran, std::function<void()> travail, std::function<void(bool reussi)> suite = {});

template<class Resultat>
void travaillerSansFermer(QWidget *ecran, std::function<Resultat()> travail,
                          std::function<void(const Resultat *resultat)> suite)
{
    const auto resultat = std::make_shared<std::optional<const Resultat>>();
    travaillerSansFermer(
        ecran, [=] { resultat->emplace(travail()); }, [=](bool reussi) { suite(reussi ? &**resultat : nullptr); });
}

// What travailler() does after a failure; nothing without an error.
void montrerEchec(QWidget *ecran, const QString &erreur);

// Once the screen is painted again, after a wait frame has gone: a popup shows what it finds there.
void surEcranNet(QWidget *ecran, std::function<void()> suite);
