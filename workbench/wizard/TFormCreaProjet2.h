#pragma once

#include "displaykit/TpopUpModelGenerique.h"

struct Atelier;
struct OffreMoteurs;
class TframeCreaProjet;

// The popup with the project wizard; a new one for each project.
class TFormCreaProjet2 : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    TFormCreaProjet2(Atelier &atelier, const OffreMoteurs &offre, QWidget *proprietaire = nullptr);

    // Returns when the popup has closed: the project to open, id -1 for none.
    int Afficher(QWidget *hote);
    bool aPerdre() const override;

    TframeCreaProjet *frameCreaProjet1;

private:
    bool m_finir = false;
};
