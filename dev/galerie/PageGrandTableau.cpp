#include "Galerie.h"

#include "displaykit/tables/TGestionnaireTableau.h"

#include <QVBoxLayout>

// A table as large as a big report, and one whose rows stand in groups.

namespace {

// 500 keywords on 10 engines for 5 sites.
void remplirRapport(Grille *grille)
{
    static const QStringList mots{"chaussure", "sac",  "montre",  "voyage", "hôtel",
                                  "train",     "velo", "cuisine", "jardin", "lampe"};
    static const QStringList precisions{"pas cher", "rouge",    "femme",     "homme", "paris",
                                        "lyon",     "occasion", "livraison", "promo", "avis"};
    grille->setTaille(12, 500 * 10 * 5 + 1);
    grille->setLigne(0, {"Position", "Précédente", "Variation", "Site", "Moteur", "Mot Clé", "Meilleure", "Date",
                         "Recherches", "Trafic", "Page", "Titre"});
    quint32 hasard = 1;
    const auto tirer = [&hasard](int limite) {
        hasard = hasard * 1664525 + 1013904223;
        return int(hasard >> 8) % limite;
    };
    int ligne = 1;
    for (int mot = 0; mot < 500; ++mot) {
        const QString motCle = mots[mot % 10] + u' ' + precisions[mot / 10 % 10] +
                               (mot < 100 ? QString() : u' ' + QString::number(mot / 100));
        for (int moteur = 0; moteur < 10; ++moteur) {
            for (int site = 0; site < 5; ++site, ++ligne) {
                const int position = tirer(5) == 0 ? 10000 : tirer(100) + 1;
                const int avant = tirer(5) == 0 ? 10000 : tirer(100) + 1;
                const int variation = position == 10000 ? (avant == 10000 ? 0 : -10001)
                                      : avant == 10000  ? 10001
                                                        : avant - position;
                grille->setLigne(ligne, {QString::number(position), QString::number(avant), QString::number(variation),
                                         QStringLiteral("www.site%1.fr").arg(site + 1),
                                         QStringLiteral("Moteur %1").arg(moteur + 1), motCle,
                                         QString::number(std::min(position, avant)), QStringLiteral("(12/05/2024)"),
                                         QString::number(tirer(90000)), QString::number(tirer(4000)),
                                         QStringLiteral("/page%1.html").arg(tirer(300)),
                                         QStringLiteral("Titre %1").arg(tirer(300))});
            }
        }
    }
}

const PageGalerie pageGrand("Tableaux - 25 000 lignes", [] {
    auto *page = new QWidget;
    page->setMinimumSize(900, 500);
    auto *disposition = new QVBoxLayout(page);
    auto *grille = new Grille(page);
    disposition->addWidget(grille);
    auto *tableau = new TGestionnaireTableau(nullptr, grille, TableauPremiereFixe, true, grille);
    grille->setCellule([grille](int colonne, int ligne) {
        static constexpr int genres[] = {3, 4, 6, 1, 1, 1, 3, 1, 5, 5, 2, 2};
        return CustomCellDraw(grille->texte(colonne, ligne), genres[colonne], colonne >= 3 && colonne <= 5 ? "G" : "");
    });
    tableau->SetColonneExtensible(5);
    tableau->SetColonnesMarquees(0, 11);
    tableau->ActiverRecherche(5);
    tableau->AjouterMessageAide(6, 0, QStringLiteral("Meilleure position obtenue au cours des 12 derniers mois."));
    QObject::connect(grille, &Grille::clic, grille, [grille](int colonne, int ligne) {
        noter(QStringLiteral("clic sur la colonne %1 de la ligne %2 : %3, %4, %5")
                  .arg(colonne)
                  .arg(ligne)
                  .arg(grille->texte(5, ligne), grille->texte(4, ligne), grille->texte(3, ligne)));
    });
    tableau->DebutRemplissage();
    remplirRapport(grille);
    grille->masquerColonne(7);
    tableau->FinRemplissage();
    return page;
});

const PageGalerie pageGroupes("Tableaux - groupes", [] {
    auto *page = new QWidget;
    page->setMinimumSize(700, 400);
    auto *disposition = new QVBoxLayout(page);
    auto *grille = new Grille(page);
    disposition->addWidget(grille);
    auto *tableau = new TGestionnaireTableau(nullptr, grille, TableauPremiereFixe, false, grille);
    constexpr int colonnes = 5, niveau = colonnes, groupes = 8, lignes = 14;
    tableau->SetColonneNiveau(niveau);
    tableau->SetColonneExtensible(0);
    tableau->DebutRemplissage();
    grille->setTaille(colonnes + 1, 2 + groupes * (lignes + 1) + 1);
    grille->setLignesFixes(2);
    grille->masquerColonne(niveau);
    grille->setLigne(0, {"Mot clé", "site1.fr", "site2.fr", "site3.fr", "site4.fr"});
    grille->fusionner(0, 1, colonnes);
    grille->fusionner(0, grille->nombreLignes() - 1, colonnes);
    int ligne = 2;
    for (int groupe = 1; groupe <= groupes; ++groupe) {
        grille->setTexte(0, ligne, QStringLiteral("Moteur %1").arg(groupe));
        grille->setTexte(niveau, ligne, QStringLiteral("0"));
        grille->fusionner(0, ligne++, colonnes);
        for (int l = 1; l <= lignes; ++l, ++ligne) {
            grille->setTexte(0, ligne, QStringLiteral("mot clé %1").arg(l));
            for (int c = 1; c < colonnes; ++c)
                grille->setTexte(c, ligne, QString::number(l * c * groupe % 97 + 1));
        }
    }
    grille->setCellule([grille](int colonne, int ligne) {
        return colonne == 0
                   ? CustomCellDraw(grille->texte(colonne, ligne), 1)
                   : CustomCellDrawEvolution(grille->texte(colonne, ligne), QString::number(ligne % 7 - 3), 1, 20);
    });
    tableau->FinRemplissage();
    QObject::connect(grille, &Grille::clic, grille, [grille](int, int ligne) {
        noter(QStringLiteral("clic sur la ligne %1 : %2").arg(ligne).arg(grille->texte(0, ligne)));
    });
    return page;
});

} // namespace
