#pragma once

#include "modules/siteaudit/lists/ListePaginee.h"
#include "modules/siteaudit/lists/PopupSite.h"

// A paged list in a popup.
class PopupListe : public PopupSite
{
public:
    PopupListe(EcranDe<RapportSite> &ecran, int taille, PagesCourbes::Pas pas);

    // The title is HTML. The order stays from one list to the next, as long as they are of one report.
    void Afficher(const QString &titre, ListePaginee::Lecteur lecteur);

    ListePaginee *const liste;

protected:
    void lectureEchouee() override { liste->restaurer(); }
    QWidget *premierFocus() const override;

private:
    IdsRapport m_ids;
};
