#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/LecturePartagee.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/facteursBloquants.h"

// One fault of the three tags: its counts, and under them the list behind the count that is chosen.
class DetailBalise : public PartieSite
{
public:
    // For the next time that it is shown.
    void choisirBalise(Balise balise);

protected:
    struct Liste
    {
        QList<ColonneTableau> colonnes;
        qsizetype lignes;
        std::function<void(int ligne)> ouvrir;
    };
    using Lecture = std::function<Liste(SourceRequetes &, const RapportSite &)>;

    // `titre` heads the list, and names the tag in [*BALISE*].
    DetailBalise(EcranDe<RapportSite> &ecran, const char *nom, const LecturePartagee<SyntheseBalises> &comptes,
                 EtatBalise defaut, const QString &titre);

    // What it gives runs on a worker.
    virtual Lecture lireListe(Balise balise) = 0;

private:
    Calcul calcul() final;
    void remplirResume(const SyntheseBalises &comptes, Balise choisie);

    const LecturePartagee<SyntheseBalises> m_comptes;
    const EtatBalise m_defaut;
    const QString m_modeleTitre;
    TableauResultats m_resume, m_liste;
    TLabelHTML *m_titre;
    Balise m_choisie = Balise::Title;
};
