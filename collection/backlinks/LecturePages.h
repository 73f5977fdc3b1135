#pragma once

#include "collection/backlinks/FilePages.h"
#include "collection/backlinks/ReglagesLiens.h"
#include "querystores/TdatasetOR.h"
#include "runtime/web/ControleReseau.h"

// The requests for linking pages that are under way, over all reports.
class PlacesPages
{
public:
    bool libre() const { return m_total < 20; }
    bool libre(const QString &hote) const { return m_parHote.value(hote) < 2; }
    void prendre(const QString &hote);
    void rendre(const QString &hote);

private:
    int m_total = 0;
    QHash<QString, int> m_parHote;
};

// Reads the linking pages of one report, on the worker's thread. A first round asks them all, a second those whose
// failure may pass. Those that stay silent are given up only when the network is seen to work. It may answer in place
// of the pages, from any moment on: so they are written only when the way to them was free after they had come.
class LecturePages
{
public:
    enum Etat { EnCours, Finie, SansReseau };
    struct Moyens
    {
        SourceRequetes &base;
        Travailleur &travailleur;
        RequetesWeb &web;
        PlacesPages &places;
        const ReglagesLiens &reglages;
    };

    // `sites`: the watched ones, the main site first. `publiques`: no private address is asked.
    LecturePages(const Moyens &moyens, const IdsRapport &ids, const QList<TindUrl> &sites, bool publiques);
    // Gives up what is under way.
    ~LecturePages();
    Q_DISABLE_COPY_MOVE(LecturePages)

    // Asks one more page. False when none can go now.
    bool lancer();
    // Writes what is due, and goes on to the next round when this one is over.
    Etat avancer();
    // When avancer() wants to be called at the latest.
    Instant echeance() const;
    // Of what has come, all that is known to be the pages' own.
    void ecrire() { m_file.ecrire(m_prouve, m_reseau.adresses); }
    // Why there is no network.
    QString raison() const { return m_reseau.raison(); }

private:
    using Page = FilePages::Page;

    // Nothing is asked, and no answer believed, before the way is known to be free on this network.
    bool reseauConnu() const { return m_prouve != Instant() && m_prouve >= m.web.dernierReseau(); }
    bool tourFini() const { return m_enVol.empty() && m_file.epuisee(); }
    RequeteWeb requetePour(const QString &adresse) const;
    void demander(RequeteWeb requete, const QString &hote, RequetesWeb::Suite suite);
    bool aRepondu(const ReponseWeb &reponse) const;
    void recevoir(Page page, const ReponseWeb &reponse);
    void rediriger(Page page, const ReponseWeb &reponse, const QString &cible);
    void demanderPreuve();
    Etat controlerReseau();
    QStringList temoins() const;

    const Moyens m;
    const IdsRapport m_ids;
    const bool m_publiques;
    SitesSuivis m_sites;
    QString m_sitePrincipal;

    FilePages m_file;
    bool m_secondTour = false;
    std::map<qint64, std::pair<RequetesWeb::Poignee, QString>> m_enVol; // with its host, by a number of its own
    qint64 m_numero = 0;

    Instant m_derniereReponse, m_prouve, m_prochainePreuve; // what came until m_prouve is the pages' own
    Instant m_prochaineAlerte; // until then no cut connection brings the next proof forward
    bool m_preuveEnCours = false, m_sansReseau = false;
    EtatReseau m_reseau; // by the last proof
    const std::shared_ptr<bool> m_vivante = std::make_shared<bool>();

    QString m_repondant;                  // a page that has answered
    std::optional<QStringList> m_temoins; // home pages that are still to be tried
    bool m_reseauPresent = false;
};
