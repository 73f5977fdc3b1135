#include "UExport/frame/echantillon.h"

#include "UExport/frame/EcrivainHTML.h"
#include "UExport/frame/EcrivainPDF.h"
#include "resources/texts/VariableTextExportations.h"

using Apercu = struct TexteExportApercuCSS;

static QString texteRiche(const QString &debut)
{
    return remplirHTML(R"([*DEBUT*]<br /><b>[*B*]</b><i>[*I*]</i><u>[*U*]</u><br /><a href="[*URL*]">[*A*]</a>)",
                       {{"DEBUT", debut},
                        {"B", Apercu::gras()},
                        {"I", Apercu::italique()},
                        {"U", Apercu::souligne()},
                        {"URL", Apercu::adresse()},
                        {"A", Apercu::lien()}});
}

static Tableau tableau()
{
    Tableau tableau{.classe = "tListPos", .prefixeId = "tListPos_"};
    tableau.colonnes = {
        {.titre = Apercu::colonne1(), .classes = "tCol1"},
        {.titre = Apercu::colonne2() + " / " + Apercu::colonne2(), .classes = "tCol2", .largeurPDF = 155},
        {.titre = Apercu::colonne3(), .classes = "tCol3", .largeurPDF = 190},
        {.titre = Apercu::colonne4(), .classes = "tCol4", .largeurPDF = 170},
        {.titre = Apercu::colonne5(), .classes = "tCol5"}};
    const auto deuxLignes = [&tableau] {
        tableau.ajouter({Apercu::impaire(), "2", "3", "4", "5"}).parite = Ligne::Impaire;
        tableau.ajouter({Apercu::paire(), "2", "3", "4", "5"}).parite = Ligne::Paire;
    };
    deuxLignes();
    tableau.ajouterGroupe({CelluleBloc(Apercu::groupe()).avecClasses("tCol1")});
    deuxLignes();
    return tableau;
}

static void ecrireEchantillon(Ecrivain &ecrivain)
{
    int niveau = 0;
    for (const QString &titre : {Apercu::titre1(), Apercu::titre2(), Apercu::titre3(), Apercu::titre4()})
        ecrivain.titre(++niveau, titre);
    ecrivain.paragraphe(texteRiche(Apercu::paragraphe()));
    ecrivain.citation(texteRiche(Apercu::commentaire()));
    ecrivain.donnees(1, Description(Apercu::tableau(), Apercu::lignes()).tableau(tableau()));
}

QString echantillonHTML(const QString &css, const QString &dossier, const QString &nom)
{
    EcrivainHTML page(nom);
    ecrireEchantillon(page);
    return page.EcrireFichierHTML(dossier, css, EcrivainHTML::SansScript);
}

QList<PagePDF> echantillonPDF(SourceRequetes &base, int idCss, const QString &css)
{
    TparseurCSS feuille(css);
    TGestionImagesCollection images;
    images.Charger(base, idCss, feuille.images());
    TpdfObjet pdf(std::move(feuille), std::move(images));
    EcrivainPDF ecrivain(pdf, {.cheminsComplets = true});
    ecrireEchantillon(ecrivain);
    return pdf.Terminer();
}
