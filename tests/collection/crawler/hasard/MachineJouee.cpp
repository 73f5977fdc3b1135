#include "tests/collection/crawler/hasard/SiteJoue.h"

void RequetesJouees::demander(const RequeteJouee &requete, Suite suite)
{
    const qint64 maintenant = HorlogeJouee::temps;
    SiteJoue &site = partie.siteDe(requete.adresse);
    ReponseWeb reponse = site.repondre(QUrl(requete.adresse).path(), *requete.connu);
    if (std::exchange(site.coupe, false))
        for (EnVol &vol : m_enVol)
            if (vol.site == &site) {
                vol.arrivee = std::min(vol.arrivee, maintenant + site.trajet);
                vol.reponse.erreur = "cut";
            }
    if (reponse.attente > DELAI) {
        reponse.attente = DELAI;
        reponse.statut = 0;
        reponse.erreur = "timeout";
    }
    reponse.adresse = requete.adresse;
    m_enVol.push_back({maintenant + reponse.attente, &site, std::move(reponse), std::move(suite)});
}

void RequetesJouees::avancer()
{
    while (!m_enVol.empty()) {
        const auto premier = std::ranges::min_element(m_enVol, {}, &EnVol::arrivee);
        if (premier->arrivee > HorlogeJouee::temps)
            return;
        EnVol vol = std::move(*premier);
        m_enVol.erase(premier);
        partie.dire(vol.reponse.adresse + ' ' + QString::number(vol.reponse.statut) + ' ' + vol.reponse.erreur);
        vol.suite(std::move(vol.reponse));
    }
}

void RequetesJouees::attendre(int millisecondes)
{
    if (!FilsJoues::auRepos()) {
        FilsJoues::waitForDone();
        return;
    }
    qint64 fin = HorlogeJouee::temps + millisecondes;
    for (const EnVol &vol : m_enVol)
        fin = std::min(fin, vol.arrivee);
    HorlogeJouee::temps = std::max(HorlogeJouee::temps, fin);
    if (HorlogeJouee::temps > partie.debut + 24 * 3'600'000)
        throw SansFin();
}
