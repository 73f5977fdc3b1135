#include "results/site/TGSMSiteMap.h"

#include "results/site/requetes.h"
#include "runtime/text/AdressesWeb.h"

// "//a.fr/x": a line without any scheme is no page's address, but a part of several.
static QString sansSchema(const QString &adresse)
{
    return adresse.mid(SchemaURL(adresse).isEmpty() ? 0 : adresse.indexOf("://") + 1);
}

void ChoixSitemap::Enregistrer(SourceRequetes &base, const IdsRapport &ids) const
{
    Transaction t(base);
    t.ExecSQL(SQL_analyseSite::ecrire_choix_sitemap,
              valeursAudit(ids)
                  .booleen("NI", sansNoindex)
                  .booleen("CA", sansNonCanoniques)
                  .booleen("GR", sansGroupes)
                  .booleen("UR", sansFiltres)
                  .entiers("GROUPES", QList<qint64>(groupes.begin(), groupes.end()))
                  .textes("FILTRES", filtres));
    t.valider();
}

TGSMSiteMap::TGSMSiteMap(SourceRequetes &base, const RapportSite &rapport) : m_site(adresseSaisie(rapport.profil.url))
{
    m_candidats =
        lireLignes(base, SQL_analyseSite::candidats_sitemap, valeursAudit(rapport.ids), [](const TZeltoQuery &q) {
            return TGSMPage{q.texte("urlD"), q.reel("lr"), entier(q, "prof"), q.booleen("noindex"),
                            q.booleen("noncanonique")};
        });
    for (const TGestionUnGroupeURL &groupe : rapport.groupes())
        m_groupes.insert(groupe.id, QBitArray(m_candidats.size()));
    for (int i = 0; i < m_candidats.size(); ++i) {
        const QString adresse = rapport.adresse(m_candidats[i].url);
        m_majuscules << adresseLisible(adresse).toUpper();   // "É" and "é" differ in every escape
        for (const QString &site : rapport.adressesDuSite()) // it may have moved since the line was written
            m_places.insert(sansSchema(adresseSaisie(site) + m_candidats[i].url), i);
        for (int groupe : rapport.placesDesGroupes(m_candidats[i].url))
            m_groupes[rapport.groupes()[groupe].id].setBit(i);
    }
    lireChoix(base, rapport);
}

void TGSMSiteMap::lireChoix(SourceRequetes &base, const RapportSite &rapport)
{
    const Valeurs valeurs = valeursAudit(rapport.ids);
    Transaction t(base); // a save waits until all three tables are read
    if (TZeltoQuery q = t.Open(SQL_analyseSite::choix_sitemap, valeurs); q.suivante())
        m_choix = {q.booleen("noindex"), q.booleen("canonique"), q.booleen("groupe"), q.booleen("url")};
    m_choix.groupes = lireLignes(t, SQL_analyseSite::groupes_sitemap, valeurs,
                                 [](const TZeltoQuery &q) { return entier(q, "idgroupe"); });
    m_choix.groupes.removeIf([&](int id) { return !rapport.groupe(id); });
    for (TZeltoQuery q = t.Open(SQL_analyseSite::filtres_sitemap, valeurs); q.suivante();) {
        m_choix.filtres << q.texte("filtre");
        if (q.booleen("page"))
            m_pagesNommees += m_choix.filtres.last();
    }
    t.valider();
}

int TGSMSiteMap::NbPagesNoindex() const
{
    return int(std::ranges::count(m_candidats, true, &TGSMPage::noindex));
}

int TGSMSiteMap::NbPagesNonCanoniques() const
{
    return int(std::ranges::count(m_candidats, true, &TGSMPage::nonCanonique));
}

static bool contientDansLOrdre(const QString &adresse, const QStringList &morceaux)
{
    qsizetype place = 0;
    for (const QString &morceau : morceaux) {
        place = adresse.indexOf(morceau, place);
        if (place < 0)
            return false;
        place += morceau.size();
    }
    return true;
}

void TGSMSiteMap::exclure(const QString &filtre, QBitArray &exclues) const
{
    const QString compare = adresseComparee(filtre);
    if (compare.isEmpty())
        return;
    if (const auto page = m_places.constFind(sansSchema(compare)); page != m_places.cend()) {
        exclues.setBit(*page);
        return;
    }
    if (m_pagesNommees.contains(filtre))
        return;
    const QStringList morceaux = adresseLisible(compare).toUpper().split('*', Qt::SkipEmptyParts);
    for (int i = 0; i < m_majuscules.size(); ++i)
        if (contientDansLOrdre(m_majuscules[i], morceaux))
            exclues.setBit(i);
}

QList<int> TGSMSiteMap::Selectionner(const ChoixSitemap &choix) const
{
    QBitArray exclues(m_candidats.size());
    if (choix.sansGroupes)
        for (int id : choix.groupes)
            exclues |= m_groupes.value(id);
    if (choix.sansFiltres)
        for (const QString &filtre : choix.filtres)
            exclure(filtre, exclues);
    QList<int> selection;
    for (int i = 0; i < m_candidats.size(); ++i) {
        const TGSMPage &page = m_candidats[i];
        if (!exclues.testBit(i) && !(choix.sansNoindex && page.noindex) &&
            !(choix.sansNonCanoniques && page.nonCanonique))
            selection << i;
    }
    return selection;
}

QByteArray TGSMSiteMap::xml(const QList<int> &selection) const
{
    QByteArray texte = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\r\n"
                       "<urlset xmlns=\"http://www.sitemaps.org/schemas/sitemap/0.9\">\r\n";
    for (int place : selection.mid(0, PagesAuPlus)) {
        const QString adresse =
            QString(m_site + cheminStrict(m_candidats[place].url)).toHtmlEscaped().replace('\'', "&apos;");
        texte += "  <url>\r\n    <loc>" + adresse.toUtf8() + "</loc>\r\n  </url>\r\n";
    }
    return texte + "</urlset>\r\n";
}
