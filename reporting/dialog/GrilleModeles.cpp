#include "reporting/dialog/GrilleModeles.h"

#include "UExport/models/TgestionModelExportation.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/travailler.h"

GrilleModeles::GrilleModeles(const ContexteExport &contexte, int colonnes)
    : tableau(new TGestionnaireTableau(nullptr, this, TableauSansEntete, false, this)), m_contexte(contexte)
{
    setTaille(colonnes, 0);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    tableau->SetColonneExtensible(NOM);
    tableau->SetColonnesMarquees(0, colonnes - 1);
    for (int colonne = 0; colonne < colonnes; ++colonne)
        if (colonne != NOM)
            tableau->AjouterColonneLargeurFixe(colonne, 30);
    connect(this, &Grille::redimensionnement, tableau, &TGestionnaireTableau::AjusterColonneExtensible);
}

void GrilleModeles::charger()
{
    m_lecture.lancer<TgestionModelExportation>(
        [c = m_contexte] { return TgestionModelExportation(*c.base, c.ids.projet, c.genre); },
        [this](const TgestionModelExportation &lus) {
            modeles = lus.modelesProjet + lus.modelesCommuns;
            remplirLignes();
            emit chargee();
        },
        [this](const QString &erreur) { montrerEchec(parentWidget(), erreur); });
}

void GrilleModeles::remplirLignes()
{
    tableau->DebutRemplissage();
    setNombreLignes(int(modeles.size()));
    for (int ligne = 0; ligne < modeles.size(); ++ligne)
        setTexte(NOM, ligne, modeles[ligne].nomModele);
    tableau->FinRemplissage();
}

Cellule GrilleModeles::celluleNom(int ligne, const QString &codes) const
{
    const TUnModelExportation modele = modeles.value(ligne);
    return modele.idProjet == PROJET_SERVEUR ? CustomCellDraw(modele.nomModele, CelluleVerrou, codes + "I")
                                             : CustomCellDraw(modele.nomModele, CelluleTexte, codes);
}
