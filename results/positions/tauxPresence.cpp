#include "results/positions/tauxPresence.h"

#include "querystores/SQL_performance.h"
#include "results/positions/RequetesEchouees.h"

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

// The engines whose requests have all failed.
QSet<int> moteursMuets(SourceRequetes &base, const TdatasetOR &dataset)
{
    QHash<int, qsizetype> echecs;
    QSet<int> muets;
    for (const RequeteEchouee &requete : chargerRequetesEchouees(base, dataset.idProjet, {dataset.idRapport}))
        if (++echecs[requete.idOr] == dataset.motsCles.size())
            muets << requete.idOr;
    return muets;
}

QList<int> calculer(SourceRequetes &base, const TdatasetOR &dataset, const Tgroupe_ListeMC &groupesMC, TauxPar par,
                    const FiltreTaux &filtre)
{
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
        return parElement(base.Open(SQL_performance::taux_par_groupe, valeurs(filtre.top)), groupesMC);
    case TauxPar::Sites:
        return parElement(base.Open(SQL_performance::taux_par_site, valeurs(filtre.top)), dataset.urls);
    }
    return {};
}
} // namespace

QList<int> CalculerTauxCouverture(SourceRequetes &base, const TdatasetOR &dataset, const Tgroupe_ListeMC &groupesMC,
                                  TauxPar par, const FiltreTaux &filtre)
{
    QList<int> taux = calculer(base, dataset, groupesMC, par, filtre);
    const QSet<int> muets = moteursMuets(base, dataset);
    if (muets.isEmpty())
        return taux;
    const auto muet = [&](const TindOr &moteur) { return muets.contains(moteur.id); };
    if (filtre.moteur >= 1 ? muets.contains(filtre.moteur) : std::ranges::all_of(dataset.moteurs, muet))
        taux.fill(TAUX_INCONNU);
    else if (par == TauxPar::Moteurs)
        for (int i = 0; i < taux.size(); ++i)
            if (muet(dataset.moteurs[i]))
                taux[i] = TAUX_INCONNU;
    return taux;
}
