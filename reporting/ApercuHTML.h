#pragma once

#include "displaykit/DernierTravail.h"
#include "displaykit/browser/Navigateur.h"

#include <QTimer>

class QTemporaryDir;

// A page that a job writes, in a private folder that goes with it. A failure shows in the page's place.
class ApercuHTML : public Navigateur
{
    Q_OBJECT
public:
    // On a worker: writes the page into the folder and returns its path, or throws.
    using Ecrire = std::function<QString(const QString &dossier)>;

    ApercuHTML();

    void demander(Ecrire ecrire);

signals:
    void rafraichi();

private:
    DernierTravail m_travail{DernierTravail::UnParUn};
    QTimer m_lent;
    std::shared_ptr<QTemporaryDir> m_dossier;
};
