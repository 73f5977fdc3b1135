#pragma once

#include "modules/pageaudit/Comparaison.h"
#include "moduleshell/views/PartieVue.h"

#include <array>

class QGridLayout;
class QScrollArea;
class TLabelHTML;
struct LigneResume;

// The main figures, a column for each page.
class VueSynthese : public PartieDe<Comparaison>
{
public:
    explicit VueSynthese(EcranVues &ecran);

protected:
    void remplirSansTravail() override;

private:
    void ajouterLigne(const LigneResume &ligne);
    void ajouterTrait();

    QScrollArea *m_defilement;
    QGridLayout *m_grille;
    std::array<QList<TLabelHTML *>, 2> m_valeurs; // by page
};
