/*
 * Shows past tasks in a table with two columns of its own, the trend against the run before and
 * the state of the mail. montrer() replaces the stored list, and remplir() builds the rows from
 * the part that falls in the period. A refill therefore needs no new data.
 */
#include "taskserver/taskwindow/TframeTachesRealisees.h"

#include "pictures/TFormG.h"
#include "projects/TGestionDernierRapport.h"
#include "runtime/text/TexteOutils.h"

#include <QPainter>

TframeTachesRealisees::TframeTachesRealisees(QWidget *parent) : TableauTaches(PASSEES, parent)
{
    remplir();
}

void TframeTachesRealisees::montrer(const QList<TTacheRealisees> &taches)
{
    m_taches = taches;
    remplir();
}

static Cellule celluleEnvoi(const TTacheRealisees &tache)
{
    Cellule cellule;
    if (tache.etatmail == MAIL_ENVOYE)
        cellule = TextesTaches::envoiFait();
    else if (tache.etatmail == MAIL_ECHEC)
        cellule = TextesTaches::envoiEchec();
    else if (tache.etatmail == MAIL_A_ENVOYER)
        cellule = TextesTaches::envoiAttente();
    // Set last, so that the assignments above can't overwrite it. A mail state without a branch
    // leaves the cell with this help text alone.
    cellule.aide = sansBalises(tache.erreurEnvoi);
    return cellule;
}

static Cellule celluleVariation(const TTacheRealisees &tache)
{
    // Only these compare a run with the one before.
    if ((tache.genre != Genre::POS && tache.genre != Genre::LEAD && tache.genre != Genre::NOT) ||
        tache.variation == VARIATION_INCONNUE)
        return {};
    // Takes only the number along, as the painting happens later, when the task may be gone.
    return celluleDessinee(60, [variation = tache.variation](QPainter &toile, const QRect &zone) {
        const QImage image = FormG().getImage(FormG().getImageTendance(variation));
        // Centred by height: in a zone with top 0 and height 20, center().y() is 9, so a picture
        // 16 high starts at 1.
        toile.drawImage(zone.left() + 8, zone.center().y() - tailleImage(image).height() / 2, image);
    });
}

void TframeTachesRealisees::remplir()
{
    const QList<TTacheRealisees> taches = deLaPeriode(m_taches);
    poser(colonnes(taches) << ColonneTableau{.titre = TextesTaches::colonneVariation(),
                                             .cellule = [=](int i) { return celluleVariation(taches[i]); },
                                             .largeur = 110}
                           << ColonneTableau{.titre = TextesTaches::colonneEnvoi(),
                                             .cellule = [=](int i) { return celluleEnvoi(taches[i]); },
                                             .largeur = 140},
          taches.size());
}
