#include "displaykit/tables/SurvolTableau.h"

#include "controls/TZeltoHint.h"

#include <algorithm>

namespace {

constexpr int delaiBulle = 100;
constexpr int largeurAide = 14;

} // namespace

// Some cells look different under the mouse.
bool SurvolTableau::dependDuSurvol() const
{
    return m_etat.colonnesMarquees.premiere >= 0 || m_etat.colonneLienBouton >= 0 || m_etat.colonneLienIcone >= 0 ||
           !m_etat.colonnesValeurNulle.isEmpty();
}

bool SurvolTableau::montreMain(int colonne, int ligne) const
{
    const Grille &grille = *m_etat.grille;
    const bool inactive = m_etat.aidesColonne.contains(colonne);
    const bool donnee = m_etat.estDonnee(ligne);
    const auto main = std::find_if(m_etat.mains.begin(), m_etat.mains.end(),
                                   [=](const TMainTableau &m) { return m.concerne(colonne, ligne); });
    bool montre = m_etat.surTexteLien || m_etat.surLienTexte || m_etat.surLienIcone;
    montre = montre || (donnee && m_etat.colonnesMarquees.contient(colonne));
    montre = montre || (!inactive && main != m_etat.mains.end());
    montre = montre || (!inactive && donnee && m_etat.estValeurNonNulle(colonne, grille.texte(colonne, ligne)));
    montre = montre || (!inactive && m_etat.colonnesListe.contains(colonne) && !m_etat.page.contient(colonne));
    if (grille.estNoeud(ligne)) {
        if (colonne == grille.premiereColonneAffichee())
            return true;
        if (main != m_etat.mains.end() && main->concerne(main->colonne, 0))
            return false; // the hand is for the rows under the node
    }
    return montre;
}

void SurvolTableau::montrerAide(QWidget *controle, TZeltoHint *bulle, const QPoint &point) const
{
    if (!controle || !bulle)
        return;
    const int colonne = m_etat.colonneSurvolee;
    const int ligne = m_etat.ligneSurvolee;
    Grille *grille = m_etat.grille;
    if (colonne >= 0) {
        const QRect cellule = grille->rectangleCellule(colonne, ligne);
        if (const TMessageAideTableau *message = m_etat.messageAide(colonne, ligne)) {
            const int gauche = cellule.left() + cellule.width() - m_etat.retraitAide(colonne, ligne);
            if (point.x() >= gauche && point.x() <= gauche + largeurAide) {
                const QRect icone(gauche, cellule.top(), largeurAide, cellule.height());
                AfficherAideZone(controle, bulle, grille->viewport(), message->texte, icone);
                return;
            }
        } else if (m_etat.aidesColonne.contains(colonne) && m_etat.estDonnee(ligne)) {
            AfficherAideZone(controle, bulle, grille->viewport(), m_etat.aidesColonne.value(colonne), cellule);
            return;
        }
    }
    bulle->MasquerApres(delaiBulle);
}

void SurvolTableau::deplacer(const QPoint &point, QWidget *controle, TZeltoHint *bulle)
{
    Grille &grille = *m_etat.grille;
    const PositionCellule cellule = grille.celluleA(point);
    const int ancienneLigne = m_etat.ligneSurvolee;
    const bool autreCellule = cellule.colonne != m_etat.colonneSurvolee || cellule.ligne != ancienneLigne;
    m_etat.colonneSurvolee = cellule.colonne;
    m_etat.ligneSurvolee = cellule.ligne;
    montrerAide(controle, bulle, point);

    const bool avant[] = {m_etat.surTexteLien, m_etat.surLienTexte, m_etat.surLienIcone};
    Zones zones;
    if (cellule.ligne >= grille.lignesFixes())
        zones = m_zones(cellule.colonne, cellule.ligne);
    m_etat.surTexteLien = cellule.colonne == m_etat.colonneLienTexte && zones.texte.contient(point.x());
    m_etat.surLienTexte = cellule.colonne == m_etat.colonneLienBouton && zones.boutonSurvol.contient(point.x());
    m_etat.surLienIcone = cellule.colonne == m_etat.colonneLienIcone && zones.bouton.contient(point.x());
    const bool apres[] = {m_etat.surTexteLien, m_etat.surLienTexte, m_etat.surLienIcone};

    const bool main = cellule.ligne >= 0 && montreMain(cellule.colonne, cellule.ligne);
    grille.viewport()->setCursor(main ? Qt::PointingHandCursor : Qt::ArrowCursor);

    if (autreCellule && m_etat.colonneComparee >= 0 && cellule.ligne != ancienneLigne)
        m_surligner(cellule.ligne >= 1 ? grille.texte(m_etat.colonneComparee, cellule.ligne) : QString());
    if ((autreCellule && dependDuSurvol()) || !std::equal(std::begin(avant), std::end(avant), apres)) {
        grille.repeindreLigne(cellule.ligne);
        if (ancienneLigne != cellule.ligne)
            grille.repeindreLigne(ancienneLigne);
    }
}

void SurvolTableau::quitter(TZeltoHint *bulle)
{
    const int ligne = m_etat.ligneSurvolee;
    m_etat.colonneSurvolee = -1;
    m_etat.ligneSurvolee = -1;
    m_etat.surTexteLien = m_etat.surLienTexte = m_etat.surLienIcone = false;
    if (bulle)
        bulle->MasquerApres(delaiBulle);
    m_etat.grille->repeindreLigne(ligne);
    if (m_etat.colonneComparee >= 0)
        m_surligner(QString());
}
