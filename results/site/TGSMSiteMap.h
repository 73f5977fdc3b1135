#pragma once

#include "results/site/RapportSite.h"

#include <QBitArray>
#include <QHash>

struct TGSMPage
{
    QString url;
    double linkRank = 0;
    int profondeur = 0;
    bool noindex = false, nonCanonique = false;
};

// What the user leaves out of the sitemap.
struct ChoixSitemap
{
    void Enregistrer(SourceRequetes &base, const IdsRapport &ids) const;
    bool operator==(const ChoixSitemap &) const = default;

    bool sansNoindex = false, sansNonCanoniques = false, sansGroupes = false, sansFiltres = false;
    QList<int> groupes = {};
    // The full address of a candidate stands for that page alone, by http or https, and still does when the page is
    // gone. Any other line is parts between stars, which an address must hold in that order, in any case.
    QStringList filtres = {};
};

// The pages that may enter a sitemap, highest LinkRank first. Loading does all the slow work, so that a choice is
// applied at once.
class TGSMSiteMap
{
public:
    static constexpr int PagesAuPlus = 50000; // in one file

    TGSMSiteMap(SourceRequetes &base, const RapportSite &rapport);

    const ChoixSitemap &choixEnregistre() const { return m_choix; }
    const QList<TGSMPage> &candidats() const { return m_candidats; }
    int NbPagesNoindex() const;
    int NbPagesNonCanoniques() const;
    int NbPagesGroupe(int id) const { return int(m_groupes.value(id).count(true)); }

    // Places among the candidates.
    QList<int> Selectionner(const ChoixSitemap &choix) const;
    // The file, with the first PagesAuPlus of a selection.
    QByteArray xml(const QList<int> &selection) const;

private:
    void lireChoix(SourceRequetes &base, const RapportSite &rapport);
    void exclure(const QString &filtre, QBitArray &exclues) const;

    QString m_site;
    ChoixSitemap m_choix;
    QList<TGSMPage> m_candidats;
    QStringList m_majuscules;        // their full addresses
    QHash<QString, int> m_places;    // by full address without its scheme
    QSet<QString> m_pagesNommees;    // the stored lines that stand for one page
    QHash<int, QBitArray> m_groupes; // which of them each group holds
};
