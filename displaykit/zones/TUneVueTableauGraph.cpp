#include "displaykit/zones/TUneVueTableauGraph.h"

#include "controls/TZeltoBandeauMessage.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "runtime/arrondis.h"

void TUneVueTableauGraph::Placer()
{
    const int W = largeur(), H = hauteur();
    const bool tableau = montre(m_grille), graphique = montre(m_graphique);
    montrerBandes();

    const int bandeau = poserBandeau(m_bandeau, 0);
    const int bandeau2 = poserBandeau(m_bandeau2, 0);
    // The banner counts twice: the table leaves the chart that much more room.
    const int libre =
        H - (bandeau > 0 ? 2 * bandeau + 10 : 0) - (tableau ? Bande : 0) - (graphique ? Bande : 0) - bandeau2;

    int y = bandeau > 0 ? bandeau + 10 : 0;
    poserMessage(!tableau, 10, y + 10);
    if (tableau)
        y += poserGrille(m_grille, QRect(0, y, W, arrondirEntier(libre / 2.0)), 1);
    else if (m_message)
        y += m_message->height() + 20;
    if (montre(m_bandeTableau)) {
        m_bandeTableau->setGeometry(0, y, W, Bande);
        y += Bande;
    }
    if (montre(panneauMilieu)) {
        panneauMilieu->setGeometry(0, y, W, panneauMilieu->height());
        y += panneauMilieu->height();
    }
    if (bandeau2 > 0) {
        m_bandeau2->move(0, y);
        y += bandeau2;
    }
    if (graphique)
        m_graphique->setGeometry(0, y, W, std::max(0, H - y - (montre(m_bandeGraphique) ? Bande : 0)));
    if (montre(m_bandeGraphique))
        m_bandeGraphique->setGeometry(0, H - Bande, W, Bande);
}
