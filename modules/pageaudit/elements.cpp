/*
 * Builds the small pieces that the audit's views draw with: the colour and square of a page, a
 * title strip, a shortened text and a bar chart by kind of tag. The square and the chart both take
 * their colours from `couleurDeLaPage`, so a page looks the same wherever it appears.
 */
#include "modules/pageaudit/elements.h"

#include "charts/UGraphGenerique.h"
#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/libelles.h"
#include "pictures/TFormG.h"

#include <QHBoxLayout>
#include <QLabel>

QColor couleurDeLaPage(int page)
{
    return page == 0 ? Couleur::PremierePage : Couleur::SecondePage;
}

QImage carreDeLaPage(int page, int cote)
{
    QImage carre(cote, cote, QImage::Format_RGB32);
    carre.fill(couleurDeLaPage(page).darker(143));
    // The frame is what this leaves uncovered: a side of 10 keeps a darker border of 1 around 8 by
    // 8. The painter is a temporary, so it has finished before the image is returned.
    QPainter(&carre).fillRect(1, 1, cote - 2, cote - 2, couleurDeLaPage(page));
    return carre;
}

QWidget *titreDeSection(const QString &titre, int icone, QWidget *controle)
{
    auto *image = creerImage(icone);
    auto *libelle = new QLabel(titre);
    libelle->setFont(PoliceArial(18));

    // The layout makes the panel the parent of all that is added, `controle` included. The panel
    // itself has no parent yet, so the caller must give it one.
    auto *panneau = new QWidget;
    panneau->setFixedHeight(32);
    auto *rangee = new QHBoxLayout(panneau);
    rangee->setContentsMargins(0, 0, 0, 0);
    rangee->setSpacing(6);
    rangee->addWidget(image);
    rangee->addWidget(libelle);
    if (controle) {
        rangee->addSpacing(6);
        rangee->addWidget(controle, 0, Qt::AlignVCenter);
    }
    rangee->addStretch();
    return panneau;
}

QString abreger(const QString &texte)
{
    constexpr int LONGUEUR = 2000;
    return texte.size() <= LONGUEUR ? texte : texte.left(LONGUEUR) + u'…';
}

TGraphique barresParBalise(const QList<QList<Barre>> &pages, const QString &axeValeurs, const QString &axeBalises)
{
    TGraphique graphique;
    InitialiserGraphique(graphique);
    const bool dosADos = pages.size() > 1;
    // Starting at 1 keeps the value axis from having no length when all bars are empty.
    int maximum = 1;
    for (int page = 0; page < pages.size(); ++page) {
        TSerie *serie = CreerSeries(graphique, 1, gs_barresHorizontales, 2);
        serie->couleur = couleurDeLaPage(page);
        serie->empilement = e_superposees;
        const bool aGauche = dosADos && page == 0;
        // Positions count down because the axis grows upwards: three bars get 2, 1 and 0, the
        // first one on top.
        qsizetype position = pages[page].size();
        for (const Barre &barre : pages[page]) {
            --position;
            maximum = std::max(maximum, barre.valeur);
            // The mark of an empty bar stands on the right, where the second page has its own.
            if (!aGauche || barre.valeur > 0)
                serie->ajouter(double(position), aGauche ? -barre.valeur : barre.valeur, barre.libelle);
        }
    }
    for (TSerie &serie : graphique.series)
        serie.marques.visibles = serie.marques.libelles = true;

    TAxe &valeurs = graphique.axe(c_bas);
    valeurs.titre = axeValeurs;
    valeurs.increment = 1;
    // Leaves a fifth of the longest bar free beyond it. A maximum of 50 gives -60 to 60 for two
    // pages and 0 to 60 for one.
    valeurs.borner(dosADos ? -1.2 * maximum : 0, 1.2 * maximum);
    // The left bars are negative only to point left, so -40 is labelled 40.
    valeurs.surEtiquette = [](double, QString texte) { return texte.remove(u'-'); };
    TAxe &balises = graphique.axe(c_gauche);
    balises.titre = axeBalises;
    balises.etiquettes = balises.grille = false;
    balises.couleurLigne = Couleur::LigneAxe;
    return graphique;
}
