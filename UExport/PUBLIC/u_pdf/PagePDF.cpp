#include "UExport/PUBLIC/u_pdf/PagePDF.h"

QFont PolicePDF::fonte() const
{
    QFont fonte(famille);
    fonte.setPixelSize(corps);
    fonte.setBold(gras);
    fonte.setItalic(italique);
    fonte.setUnderline(souligne);
    fonte.setStrikeOut(barre);
    fonte.setHintingPreference(QFont::PreferNoHinting); // the same widths at every scale
    return fonte;
}

int CellulePDF::hauteur() const
{
    int somme = marges.top() + marges.bottom();
    for (const LigneDeTexte &ligne : lignes)
        somme += ligne.hauteur;
    return somme;
}

int BandePDF::hauteur() const
{
    int contenu = figure ? figure->rect.height() : hauteurMinimale;
    for (const CellulePDF &cellule : cellules)
        contenu = std::max(contenu, cellule.hauteur());
    return bordures.top() + contenu + bordures.bottom();
}
