#include "modules/siteaudit/factors/GrilleBalises.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "resources/texts/VariableTextAnas.h"

using VariableTextAnas::FacteursBloquants;

GrilleBalises::GrilleBalises(const QList<EtatBalise> &defauts) : m_defauts(defauts)
{
    setTaille(int(std::size(Balises)) + 1, int(defauts.size()) + 1);
    setCellule([this](int colonne, int ligne) { return decrire(colonne, ligne); });
}

void GrilleBalises::equiper(TGestionnaireTableau *tableau)
{
    m_tableau = tableau;
    tableau->AjouterAlignement(0, AlignerDroite);
    for (Balise balise : Balises)
        tableau->AjouterColonneLargeurFixe(colonneDe(balise), LargeurCompte);
}

void GrilleBalises::remplir(const SyntheseBalises &comptes)
{
    m_tableau->DebutRemplissage();
    m_comptes = comptes;
    for (Balise balise : Balises)
        setTexte(colonneDe(balise), 0, nomBalise(balise));
    for (int ligne = 1; ligne < nombreLignes(); ++ligne) {
        const bool manquante = defautDe(ligne) == EtatBalise::Manquante;
        setTexte(0, ligne, manquante ? FacteursBloquants::manquantes() : FacteursBloquants::dupliquees());
        for (Balise balise : Balises)
            setTexte(colonneDe(balise), ligne,
                     QString::number(manquante ? comptes[balise].manquantes : comptes[balise].dupliquees));
    }
    m_tableau->FinRemplissage();
}

Cellule GrilleBalises::decrire(int colonne, int ligne) const
{
    if (colonne == 0)
        return CustomCellDraw(texte(colonne, ligne), CelluleTexte, "G");
    if (ligne == 0)
        return CustomCellDraw(texte(colonne, ligne), CelluleNombre);
    const SyntheseBalise &compte = m_comptes[baliseDe(colonne)];
    const double part = defautDe(ligne) == EtatBalise::Manquante ? compte.partManquantes : compte.partDupliquees;
    return CustomCellDrawEvolution(texte(colonne, ligne), QString::number(part) + '%', EvolutionSigne, 35, "BS");
}
