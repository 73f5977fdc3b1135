#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/TGASRRepertoire.h"

class TGraphiqueEcran;

// One directory of the site at a time: what lies in it as a list, its sub-directories as a pie.
class StructureRepertoires : public PartieSite
{
public:
    explicit StructureRepertoires(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override { return lire("/"); }
    Calcul calculAuChargement(bool) override { return calcul(); }

private:
    Calcul lire(const QString &chemin);
    void OuvrirRepertoire(const QString &chemin) { demander(lire(chemin)); }
    void afficher(const TGASRRepertoire &niveau);
    void AfficherRepertoires();
    Cellule cellule(const TGASRUnElement &element, bool derniere) const;
    QString information(const TGASRUnElement &element) const;
    void ouvrir(const TGASRUnElement &element);
    void CopierRepertoires() const;

    TLabelHTML *lb_cheminTitre;
    TableauResultats adv_repertoires;
    TGraphiqueEcran *graph_repertoires;
    PagesCourbes *m_pages;

    TGASRRepertoire m_niveau;
    QList<TGASRUnElement> m_elements; // its directories, then its pages
    QList<TGASRUnElement> m_lignes;   // those of them that the table shows
    QStringList m_parts;              // the path behind each slice
};
