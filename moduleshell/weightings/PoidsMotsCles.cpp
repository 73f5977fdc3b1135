#include "moduleshell/weightings/PoidsMotsCles.h"

#include "moduleshell/weightings/ListePoids.h"
#include "projects/ProjetsProfils.h"
#include "projects/TGestionMC.h"
#include "resources/texts/screens/TextesEditeursPoids.h"
#include "results/positions/ponderations.h"

PoidsMotsCles PoidsMotsCles::lire(SourceRequetes &base, const IdsRapport &ids, const TdatasetOR &dataset)
{
    PoidsMotsCles lus;
    lus.ids = ids;
    const TGestionMC projet(base, ids.projet, {});
    for (const auto &motCle : projet.tous().motsCles) {
        lus.poids[motCle->id] = motCle->scoreStocke;
        lus.idParTexte[motCle->mc] = motCle->id;
    }
    for (const Tindmc &motCle : dataset.motsCles) {
        if (lus.poids.contains(motCle.id)) {
            lus.motsCles << motCle;
            lus.idParTexte[motCle.mc] = motCle.id;
        }
    }
    for (const TListeMC &groupe : projet.groupes()) {
        lus.groupes.append({groupe.nom, {}});
        for (const auto &motCle : groupe.motsCles)
            lus.groupes.last().motsCles << motCle->id;
    }
    lus.automatique = lirePonderationMCAuto(base, ids);
    lus.avecVolumes = lireVJXActif(base, ids);
    return lus;
}

void PoidsMotsCles::ecrire(SourceRequetes &base, const IdsRapport &ids, bool automatique, const ParId &poids)
{
    Profil_SetAuto(base, ids, automatique);
    TGestionMC projet(base, ids.projet, {});
    for (const auto &motCle : projet.tous().motsCles)
        motCle->score = poids.value(motCle->id, motCle->scoreStocke);
    projet.SauverScores(base);
    if (automatique)
        Rapport_AppliquerPonderationMCAuto(base, ids);
}

QString PoidsMotsCles::ecrireListe(const std::function<qint64(int)> &poidsDe) const
{
    QStringList lignes;
    for (const Tindmc &motCle : motsCles)
        lignes << motCle.mc + ';' + QString::number(poidsDe(motCle.id));
    lignes.sort(Qt::CaseInsensitive);
    return lignes.join('\n');
}

PoidsMotsCles::Liste PoidsMotsCles::lireListe(const QString &texte) const
{
    using namespace TextesEditeursPoids;
    const Liste autresMots{{}, erreurListe(), autreListe()};
    Liste liste;
    for (const QString &brute : texte.split('\n')) {
        const QString ligne = brute.trimmed();
        if (ligne.isEmpty())
            continue;
        const qsizetype coupure = ligne.lastIndexOf(';'); // a keyword may hold one
        if (coupure < 0)
            return {{}, erreurLigne(), remplirHTML(nonConforme(), {{"LIGNE", ligne}})};
        const auto motCle = idParTexte.constFind(ligne.left(coupure));
        if (motCle == idParTexte.cend())
            return autresMots;
        const QString nombre = ligne.mid(coupure + 1);
        const std::optional<qint64> valeur = lirePoidsSaisi(nombre);
        if (!valeur)
            return {{}, erreurLigne(), remplirHTML(pasEntier(), {{"SCORE", nombre}})};
        if (*valeur < 0 || *valeur > Maximum)
            return {{}, erreurLigne(), tropGrand()};
        liste.poids[*motCle] = *valeur;
    }
    const bool entiere = std::ranges::all_of(motsCles, [&](const Tindmc &mc) { return liste.poids.contains(mc.id); });
    return entiere ? liste : autresMots;
}
