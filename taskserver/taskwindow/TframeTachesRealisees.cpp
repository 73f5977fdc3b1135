#include "taskserver/taskwindow/TframeTachesRealisees.h"

#include "displaykit/apparenceAnalyse.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesTaches.h"

#include <QPainter>

enum Colonne { DATE, ANALYSE, VARIATION, ENVOI };

TframeTachesRealisees::TframeTachesRealisees(QWidget *parent)
    : TableauTaches(PASSEES,
                    {TextesTaches::colonneDate(), TextesTaches::colonneAnalyse(), TextesTaches::colonneVariation(),
                     TextesTaches::colonneEnvoi()},
                    parent)
{
    m_tableau->AjouterColonneLargeurFixe(DATE, 150);
    m_tableau->AjouterColonneLargeurFixe(VARIATION, 110);
    m_tableau->AjouterColonneLargeurFixe(ENVOI, 140);
    m_tableau->SetColonneExtensible(ANALYSE);
}

void TframeTachesRealisees::montrer(const QList<TTacheRealisees> &taches)
{
    m_taches = taches;
    remplir();
}

static QString texteEnvoi(int etat)
{
    switch (etat) {
    case MAIL_ENVOYE:
        return TextesTaches::envoiFait();
    case MAIL_ECHEC:
        return TextesTaches::envoiEchec();
    case MAIL_A_ENVOYER:
        return TextesTaches::envoiAttente();
    default:
        return {};
    }
}

// Only these compare a run with the one before.
static bool avecVariation(Genre genre)
{
    return genre == Genre::POS || genre == Genre::LEAD || genre == Genre::NOT;
}

void TframeTachesRealisees::remplir()
{
    m_montrees.clear();
    QList<QStringList> lignes;
    for (const TTacheRealisees &tache : std::as_const(m_taches)) {
        if (!dansPeriode(tache.date))
            continue;
        m_montrees.append(tache);
        lignes.append({tache.date.toString("dd/MM/yyyy HH:mm"), tache.nomProfil, {}, texteEnvoi(tache.etatmail)});
    }
    poser(lignes);
    m_tableau->ViderMessagesAide();
    for (int i = 0; i < m_montrees.size(); ++i)
        if (QString cause = m_montrees[i].erreurEnvoi; !cause.isEmpty()) // a balloon would take "<a" for a link
            m_tableau->AjouterMessageAide(ENVOI, i + 1, cause.replace('<', u'‹').replace('>', u'›'));
}

Cellule TframeTachesRealisees::cellule(int colonne, int ligne) const
{
    const TTacheRealisees tache = m_montrees.value(ligne);
    if (colonne == ANALYSE)
        return CustomCellDrawURL(apparenceAnalyse(tache.genre).icone, 0, texte(colonne, ligne), tache.nomProjet);
    if (colonne == VARIATION && avecVariation(tache.genre))
        return celluleDessinee(60, [variation = tache.variation](QPainter &toile, const QRect &zone) {
            const QImage image = FormG().getImage(FormG().getImageTendance(variation));
            toile.drawImage(zone.left() + 8, zone.center().y() - tailleImage(image).height() / 2, image);
        });
    return CustomCellDraw(texte(colonne, ligne), CelluleTexte);
}
