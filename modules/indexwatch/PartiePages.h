#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/indexwatch/PartieIndexation.h"

class VueResultat;

// A list of a site's pages for an engine, to sort and search. A click on a page opens it.
class PartiePages : public PartieIndexation
{
public:
    void remplirFiltres(bool garder) override;

protected:
    // With `FiltresPartie::Tous` the engines' list starts with "Au moins un moteur".
    PartiePages(TFramePres &ecran, const char *nom, const QString &titreMoteurs, FiltresPartie::Premier premier);

    int moteur() const; // its place in the report, -1 for none or any
    // The pages by `nom`, then `autres` columns. The notice says that engines don't list all pages.
    void remplirPages(const QList<TGPPage> &pages, const std::function<QString(const TGPPage &)> &nom, bool avecAlerte,
                      const QList<ColonneTableau> &autres = {});

    TZeltoComboBox *m_moteur;

private:
    const bool m_avecTous;
    TableauResultats m_tableau;
    VueResultat *m_vue;
    TUnFiltre *m_alerte;
};

class PagesPresentes : public PartiePages
{
public:
    explicit PagesPresentes(TFramePres &ecran);

protected:
    void remplirSansTravail() override;
};

// Those that another engine lists.
class PagesAbsentes : public PartiePages
{
public:
    explicit PagesAbsentes(TFramePres &ecran);

protected:
    void remplirSansTravail() override;
};
