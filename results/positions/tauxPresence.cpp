#include "results/positions/tauxPresence.h"

#include "querystores/SQL_performance.h"

#include <QHash>

#include <algorithm>

namespace {
QString condition(Top top)
{
    return top == Top::Dix ? "<11" : top == Top::Trois ? "<4" : "=1";
}

template<class Element>
QList<int> parElement(TZeltoQuery ligne, const QList<Element> &elements)
{
    QHash<int, int> taux;
    while (ligne.suivante())
        taux.insert(ligne.entier(0), ligne.entier("nb"));
    QList<int> resultat;
    for (const Element &element : elements)
        resultat << taux.value(element.id);
    return resultat;
}

QList<int> calculer(SourceRequetes &base, const RapportPositions &rapport, TauxPar par, const FiltreTaux &filtre)
{
    const TdatasetOR &dataset = rapport.dataset;
    const bool unMoteur = filtre.moteur >= 1, unGroupe = filtre.groupeMC >= 1;
    const QString nbMoteurs = QString::number(unMoteur ? 1 : dataset.moteurs.size());
    const QString nbMots = QString::number(dataset.motsCles.size());

    const auto valeurs = [&](Top top) {
        Valeurs v = Valeurs().entier("IDPROJ", dataset.idProjet).entier("IDRAP", dataset.idRapport);
        v.brut("CONDPOS", condition(top));
        if (par != TauxPar::Sites)
            v.entier("URL", filtre.site);
        if (par != TauxPar::Moteurs) {
            const char *alias = par == TauxPar::GroupesMC ? "AND RESPOS.idor=%1" : "AND R.idor=%1";
            v.brut("CONDOR", unMoteur ? QString(alias).arg(filtre.moteur) : QString());
        }
        if (par == TauxPar::GroupesMC) {
            v.brut("NBOR", nbMoteurs);
            return v;
        }
        // The largest number there can be: engines times keywords.
        if (par != TauxPar::Moteurs)
            v.brut("NBMAX", nbMoteurs + " * ");
        v.entier("IDGMC", filtre.groupeMC);
        if (unGroupe) {
            v.fragment("NBMAX", SQL_performance::mots_cles_du_groupe);
            v.fragment("FROMGMC", SQL_performance::joindre_groupe);
            v.fragment("CONDGMC", SQL_performance::du_groupe);
        } else {
            v.brut("NBMAX", nbMots).brut("FROMGMC", {}).brut("CONDGMC", {});
        }
        return v;
    };

    switch (par) {
    case TauxPar::Tops: {
        QList<int> taux;
        for (Top top : {Top::Premier, Top::Trois, Top::Dix}) {
            TZeltoQuery ligne = base.Open(SQL_performance::taux_global, valeurs(top));
            taux << (ligne.suivante() ? int(ligne.entier("nb")) : 0);
        }
        return taux;
    }
    case TauxPar::Moteurs:
        return parElement(base.Open(SQL_performance::taux_par_moteur, valeurs(filtre.top)), dataset.moteurs);
    case TauxPar::GroupesMC:
        return parElement(base.Open(SQL_performance::taux_par_groupe, valeurs(filtre.top)),
                          rapport.groupesMC.groupes());
    case TauxPar::Sites:
        return parElement(base.Open(SQL_performance::taux_par_site, valeurs(filtre.top)), dataset.urls);
    }
    return {};
}
} // namespace

TauxPresence CalculerTauxCouverture(SourceRequetes &base, const RapportPositions &rapport, TauxPar par,
                                    const FiltreTaux &filtre)
{
    const QList<RequeteMotCle> echecs = rapport.echecs(base, filtre.moteur, filtre.groupeMC);
    TauxPresence presence{calculer(base, rapport, par, filtre), !echecs.isEmpty()};
    if (!presence.incomplets)
        return presence;
    const QList<RequeteMotCle> abouties = rapport.abouties(filtre.moteur, filtre.groupeMC, echecs);
    for (int i = 0; i < presence.taux.size(); ++i) {
        const int moteur = par == TauxPar::Moteurs ? rapport.dataset.moteurs[i].id : -1;
        const QSet<int> duGroupe =
            par == TauxPar::GroupesMC ? rapport.groupesMC.IdsDuGroupe(rapport.groupesMC.groupes()[i].id) : QSet<int>();
        if (std::ranges::none_of(abouties, [&](const RequeteMotCle &requete) {
                return (par != TauxPar::Moteurs || requete.idOr == moteur) &&
                       (par != TauxPar::GroupesMC || duGroupe.contains(requete.idMc));
            }))
            presence.taux[i] = TAUX_INCONNU;
    }
    return presence;
}
