#include "UExport/frame/Description.h"

#include "resources/texts/screens/TextesRapport.h"

QString classeColonne(int numero)
{
    return "tCol" + QString::number(numero);
}

Colonne colonneCentree(CelluleBloc titre, const QString &tri, int largeurPDF, Colonne::Cellules cellule)
{
    return {.titre = std::move(titre),
            .cellule = std::move(cellule),
            .tri = tri,
            .alignement = Qt::AlignHCenter,
            .largeurPDF = largeurPDF};
}

void Tableau::remplir(const QList<Colonne> &toutes, qsizetype nombre)
{
    std::ranges::copy_if(toutes, std::back_inserter(colonnes), &Colonne::visible);
    for (int ligne = 0; ligne < nombre; ++ligne)
        ajouterLigne(ligne);
}

Ligne &Tableau::ajouterLigne(int ligne)
{
    QList<CelluleBloc> cellules;
    cellules.reserve(colonnes.size());
    for (const Colonne &colonne : std::as_const(colonnes))
        cellules << colonne.cellule(ligne);
    return ajouter(std::move(cellules));
}

Ligne &Tableau::ajouterGroupe(QList<CelluleBloc> cellules)
{
    if (cellules.size() == 1 && cellules.first().portee == 1)
        cellules.first().portee = std::max(1, int(colonnes.size()));
    return lignes.emplaceBack(Ligne{.cellules = std::move(cellules), .groupe = true});
}

static void trierParCle(QList<Ligne> &lignes)
{
    lignes.removeIf([](const Ligne &ligne) { return ligne.cle < 0; });
    std::ranges::stable_sort(lignes, {}, [](const Ligne &ligne) { return ligne.cle == 0 ? INT_MAX : ligne.cle; });
}

static void alterner(QList<Ligne> &lignes)
{
    bool paire = true;
    for (Ligne &ligne : lignes) {
        if (ligne.parite == Ligne::Alternee)
            ligne.parite = ligne.groupe ? Ligne::Aucune : paire ? Ligne::Paire : Ligne::Impaire;
        paire = ligne.groupe || !paire;
    }
}

Description &Description::texte(const QString &explication, const QString &avis)
{
    return texte(avis.isEmpty() ? explication : explication + u' ' + avis);
}

Description &Description::tableau(Tableau tableau)
{
    if (tableau.parCle)
        trierParCle(tableau.lignes);
    if (tableau.lignes.isEmpty() && !tableau.colonnes.isEmpty()) {
        tableau.triable = false;
        tableau.ajouter({CelluleBloc(tableau.siVide.isEmpty() ? TextesRapport::tableauVide() : tableau.siVide)
                             .surColonnes(std::max(1, int(tableau.colonnes.size())))
                             .alignee(Qt::AlignHCenter)});
    }
    alterner(tableau.lignes);
    return ajouter(std::move(tableau));
}

Description &Description::graphique(TGraphique graphique, const QString &prefixe)
{
    if (graphique.aDesPoints())
        return ajouter(Graphique{std::move(graphique), prefixe});
    const auto *avant = m_elements.isEmpty() ? nullptr : std::get_if<Texte>(&m_elements.last());
    return avant && avant->role == Texte::Message ? *this : message(TextesRapport::graphiqueVide());
}

Description &Description::ajouter(Element element)
{
    m_elements.append(std::move(element));
    return *this;
}

QString classesDeLigne(const Ligne &ligne)
{
    const QString genre = ligne.groupe                     ? QStringLiteral("tGrouping")
                          : ligne.parite == Ligne::Paire   ? QStringLiteral("tEven")
                          : ligne.parite == Ligne::Impaire ? QStringLiteral("tOdd")
                                                           : QString();
    return ligne.classes.isEmpty() ? genre : genre.isEmpty() ? ligne.classes : ligne.classes + u' ' + genre;
}

AspectCellule::AspectCellule(const Tableau &tableau, const CelluleBloc &cellule, qsizetype colonne)
{
    if (cellule.portee == 1 && colonne < tableau.colonnes.size()) {
        classesColonne = tableau.colonnes[colonne].classes;
        alignement = tableau.colonnes[colonne].alignement;
    }
    if (cellule.alignement)
        alignement = cellule.alignement;
}
