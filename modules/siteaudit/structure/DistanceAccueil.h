#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/LecturePartagee.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/TInfoDPAGroupes.h"

class TGraphiqueEcran;

// How many clicks the pages lie from the home page, as a chart and as a table. While the mouse is on a bar its cell
// blinks, and the other way round.
class DistanceAccueil : public PartieSite
{
public:
    DistanceAccueil(EcranDe<RapportSite> &ecran, const LecturePartagee<TInfoDPAGroupes> &lecture);

    Changements dependances() const override { return Changement::GroupesURL; }

protected:
    Calcul calcul() override;

private:
    // A bar and its cell: the series is the row, the point is the key of the column.
    struct Paire
    {
        int serie = -1, distance = -1;
        bool operator==(const Paire &) const = default;
    };
    enum Clignotant { Barre, Case };

    bool parGroupe() const;
    void AfficherDistance();
    ColonneTableau colonne(int distance);
    void ouvrir(Paire paire);
    void apparier(Paire paire, Clignotant clignotant);
    void allumer(bool allume);

    const LecturePartagee<TInfoDPAGroupes> m_lecture;
    TableauResultats adv_DistancePA;
    TGraphiqueEcran *Chart_DistancePA;
    GroupeRadio *rbg_DPAAfficher;

    TInfoDPAGroupes m_distances;
    QList<TInfoDPAUnGroupe> m_lignes; // the site comes last

    QTimer m_battement;
    std::optional<Paire> m_paire;
    Clignotant m_clignotant = Case;
    bool m_allume = false;
};
