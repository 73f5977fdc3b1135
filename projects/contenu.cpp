#include "projects/contenu.h"

#include "querystores/SQL_gestionProjets.h"
#include "resources/texts/screens/TextesErreurs.h"

// Reads rows (place from 1, id) into the elements; each must get one.
template<typename Element>
static void reprendreIds(TZeltoQuery lignes, const QList<Element *> &elements, const char *erreur)
{
    while (lignes.suivante())
        elements[lignes.entier("ordre") - 1]->id = lignes.entier("id");
    for (const Element *element : elements)
        if (element->id < 1)
            throw Erreur(erreur);
}

// An index entry holds 2704 bytes at most; the text is enciphered in blocks of 16 and written as digits.
constexpr qsizetype OCTETS_MAX = 1343;

void Projet_EnregistrerMotsCles(SourceRequetes &base, TdatasetOR &dataset)
{
    TdatasetOR copie = dataset; // the caller's stays as it is when the database fails
    QStringList textes;
    QList<qint64> ponderations;
    QList<Tindmc *> nouveaux;
    for (Tindmc &motCle : copie.motsCles) {
        if (motCle.id >= 1)
            continue;
        if (motCle.mc.toUtf8().size() > OCTETS_MAX)
            throw Erreur(remplir(TextesErreurs::motCleTropLong(), {{"DEBUT", motCle.mc.left(60)}}));
        textes << motCle.mc;
        ponderations << motCle.score;
        nouveaux << &motCle;
    }
    if (nouveaux.isEmpty())
        return;
    Transaction t(base);
    t.ExecSQL(SQL_gestionProjets::ajouter_mots_cles,
              Valeurs().entier("IDP", copie.idProjet).textes("MC", textes).entiers("PONDERATION", ponderations));
    reprendreIds(
        t.Open(SQL_gestionProjets::mots_cles_par_texte, Valeurs().entier("IDP", copie.idProjet).textes("MC", textes)),
        nouveaux, "Un mot-clé n'a pas été enregistré.");
    t.valider();
    dataset = copie;
}

void Projet_EnregistrerURLs(SourceRequetes &base, TdatasetOR &dataset)
{
    if (dataset.urls.isEmpty())
        return;
    TdatasetOR copie = dataset;
    QStringList adresses;
    QList<TindUrl *> sites;
    for (TindUrl &site : copie.urls) {
        site.id = -1;
        adresses << site.url;
        sites << &site;
    }
    const Valeurs valeurs = Valeurs().entier("IDPROJET", copie.idProjet).textes("url", adresses);
    Transaction t(base);
    t.ExecSQL(SQL_gestionProjets::ajouter_sites, valeurs);
    reprendreIds(t.Open(SQL_gestionProjets::sites_par_adresse, valeurs), sites, "Un site n'a pas été enregistré.");
    t.valider();
    dataset = copie;
}
