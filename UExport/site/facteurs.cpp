#include "UExport/site/blocs.h"

#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesExportSite.h"
#include "results/site/facteursBloquants.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

// Paper is narrow.
static QString abreger(QString texte, bool pdf)
{
    for (const QLatin1String protocole : {QLatin1String("http://"), QLatin1String("https://")})
        if (const qsizetype place = texte.indexOf(protocole); pdf && place >= 0)
            texte.remove(place, protocole.size());
    return texte;
}

Description BlocsSite::facteursBloquants() const
{
    const SyntheseBalises synthese = FBSynthese(base, rapport);
    Tableau tableau{.classe = pdf ? "tFactBloqSynt" : "tBlockFactor", .prefixeId = "ST_BF_"};
    tableau.colonnes << Colonne{
        .cellule = [](int i) { return i == 0 ? FacteursBloquants::manquantes() : FacteursBloquants::dupliquees(); },
        .tri = "qxtb_trieNo"};
    for (Balise balise : Balises)
        tableau.colonnes << colonneCentree(nomBalise(balise), "qxtb_trieNo", 432, [&, balise](int i) {
            return i == 0 ? synthese[balise].manquantes : synthese[balise].dupliquees;
        });
    tableau.ajouterLigne(0);
    tableau.ajouterLigne(1);
    tableau.ajouter(
        {FacteursBloquants::liensCasses(),
         CelluleBloc(Fragment::entier(FBLigneCompte(base, rapport))).surColonnes(3).alignee(Qt::AlignHCenter)});
    if (pdf)
        for (Ligne &ligne : tableau.lignes)
            ligne.parite = Ligne::Aucune;
    return Description(TitresBlocs::facteursBloquants(),
                       remplir(DescriptionsBlocs::facteursBloquants(), {{"site", adresseLisible(rapport.profil.url)}}))
        .tableau(std::move(tableau));
}

static QString suffixe(Balise balise)
{
    return QString("_%1").arg(int(balise) + 1);
}

Description BlocsSite::balisesManquantes(const QList<Balise> &balises) const
{
    static const char *const classes[] = {"tb_BloqBalMqTitle", "tb_BloqBalMqMeta", "tb_BloqBalMqH1"};
    Description bloc;
    bloc.titre(TitresBlocs::balisesManquantes());
    for (Balise manquante : balises) {
        Tableau tableau{.classe = classes[int(manquante)],
                        .prefixeId = "ST_BM_",
                        .triable = true,
                        .siVide = Presence::aucunePage()};
        const QList<TFBUnePagesAbsentes> pages = FBPagesAbsentes(base, rapport, manquante, LignesParListe);
        tableau.remplir(
            {{.titre = ListePages::page(), .cellule = [&](int i) { return adresseLisible(pages[i].url); }}});
        for (Balise balise : Balises)
            tableau.colonnes << colonneCentree(
                nomBalise(balise), {}, balise == Balise::Description ? 360 : 210,
                [&, balise](int i) { return pages[i].porte(balise) ? Presence::present() : Presence::absent(); });
        tableau.remplir({}, pages.size());
        bloc.texte(remplir(DescriptionsBlocs::balisesManquantes(), {{"balise", nomBalise(manquante)}}))
            .tableau(std::move(tableau));
    }
    return bloc;
}

Description BlocsSite::balisesDupliquees(const QList<Balise> &balises) const
{
    Description bloc;
    bloc.titre(TitresBlocs::balisesDupliquees());
    for (Balise balise : balises) {
        Tableau tableau{.classe = pdf ? "tBlockingfactor" : "tb_blockingFactors",
                        .prefixeId = "ST_BD_",
                        .suffixeId = suffixe(balise),
                        .triable = true,
                        .siVide = Presence::aucunePage()};
        const QList<TexteRepete> textes = FBRegroupementsBalise(base, rapport, balise, LignesParListe);
        tableau.remplir({{.titre = remplir(FacteursBloquants::balisesDupliquees(), {{"BALISE", nomBalise(balise)}}),
                          .cellule = [&](int i) { return abreger(textes[i].texte, pdf); }},
                         colonneCentree(FacteursBloquants::nombreDePages(), TriInitial, 300,
                                        [&](int i) { return textes[i].pages; })},
                        textes.size());
        bloc.texte(remplir(DescriptionsBlocs::balisesDupliquees(), {{"balise", nomBalise(balise)}}))
            .tableau(std::move(tableau));
    }
    return bloc;
}

Description BlocsSite::liensCasses(bool internes, bool externes) const
{
    const auto liste = [&](bool sortants) {
        Tableau tableau{.classe = "tb_lbroken",
                        .prefixeId = "ST_LB_",
                        .suffixeId = pdf        ? ""
                                     : sortants ? "_2"
                                                : "_1",
                        .triable = true,
                        .siVide = Presence::aucunePage()};
        const QList<AdresseEnErreur> adresses = FBListeURL(base, rapport, sortants, LignesParListe);
        tableau.remplir({{.titre = LiensCasses::adresses(),
                          .cellule = [&](int i) { return abreger(adresseLisible(adresses[i].url), pdf); }},
                         colonneCentree(LiensCasses::nombreDeLiens(), sortants ? "" : TriInitial, 500,
                                        [&](int i) { return adresses[i].liens; })},
                        adresses.size());
        return tableau;
    };
    Description bloc;
    bloc.titre(TitresBlocs::liensCasses()).texte(DescriptionsBlocs::liensCasses());
    if (internes)
        bloc.etiquette(DescriptionsBlocs::internesCasses()).tableau(liste(false));
    if (externes && rapport.sortantsVerifies)
        bloc.etiquette(DescriptionsBlocs::externesCasses()).tableau(liste(true));
    else if (externes)
        bloc.etiquette(DescriptionsBlocs::externesCasses()).message(TextesExportSite::sortantsNonRecuperes());
    return bloc;
}
