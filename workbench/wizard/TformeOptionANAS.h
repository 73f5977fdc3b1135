#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "projects/TProfilsAnalyseSite.h"

class TframeANAS;

// What the site audit crawls that the wizard is about to create.
class TformeOptionANAS : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TformeOptionANAS(QWidget *proprietaire = nullptr);

    // Changes the settings when the user saves them. Returns when the popup has closed.
    void Afficher(QWidget *hote, TProfilsAnalyseSite &profil);

private:
    void sauver();

    TframeANAS *frameANAS1;
};
