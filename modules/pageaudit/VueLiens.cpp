#include "modules/pageaudit/VueLiens.h"

#include "modules/pageaudit/elements.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"
#include "runtime/text/ecritureAdresse.h"

static constexpr struct
{
    FiltreLiens filtre;
    QString (*titre)();
} COMPTES[] = {{FiltreLiens::Tous, textesSynthese::tousLiens},
               {FiltreLiens::MemeSite, textesSynthese::memeSite},
               {FiltreLiens::AutresSites, textesSynthese::autresSites},
               {FiltreLiens::Nofollow, textesSynthese::nofollow}};

VueLiens::VueLiens(EcranVues &ecran)
    : VueListe(ecran, "VueLiens",
               {.titre = TextesPage::repartitionLiens(),
                .titreListe = TextesPage::ongletLiens(),
                .listeVide = textesChoixURL::aucuneValeur()})
{
}

void VueLiens::remplirSansTravail()
{
    QList<ComptePages> comptes;
    for (const auto &[filtre, titre] : COMPTES)
        comptes.append({titre(), {int(page().listeLiens(filtre).size())}});

    struct Lien
    {
        int position;
        QString destination, ancre;
        bool nofollow;
    };
    QList<Lien> liens;
    for (const int position : page().listeLiens(COMPTES[compteChoisi()].filtre)) {
        const LienPage &lien = page().liens()[position];
        liens.append(
            {position + 1, abreger(adresseLisible(page().destination(lien))), abreger(lien.ancre), lien.nofollow});
    }
    const auto court = [](const QString &texte) { return CustomCellDraw(texte, CelluleTexteCourt); };
    remplir(comptes,
            {{.titre = textesLiens::position(),
              .cellule = [=](int i) { return celluleNombre(liens[i].position); },
              .largeur = 70,
              .alignement = AlignerCentre},
             {.titre = textesLiens::destination(),
              .cellule = [=](int i) { return court(liens[i].destination); },
              .largeur = ColonneTableau::Partagee},
             {.titre = textesLiens::ancre(),
              .cellule = [=](int i) { return court(liens[i].ancre); },
              .largeur = ColonneTableau::Partagee},
             {.titre = textesSynthese::nofollow(),
              .cellule = [=](int i) { return court(liens[i].nofollow ? textesSynthese::nofollow() : "-"); },
              .largeur = 80}},
            liens.size());
}
