#pragma once

#include "modules/pageaudit/comptesPages.h"
#include "moduleshell/views/PartieVue.h"

class TGraphiqueEcran;

// How often each kind of tag stands in the pages and how many words it holds, each as a table or as a chart.
class VueStructure : public PartieDe<Comparaison>
{
public:
    explicit VueStructure(EcranVues &ecran);

protected:
    void remplirSansTravail() override;

private:
    struct Moitie
    {
        TableauResultats tableau;
        TGraphiqueEcran *graphique;

        QWidget *creerPanneau(const QString &titre) const;
        void remplir(const QString &titre, const Comparaison &pages, const QList<ComptePages> &comptes,
                     const QString &axeValeurs, const QString &axeBalises);
    };

    Moitie m_balises, m_mots;
};
