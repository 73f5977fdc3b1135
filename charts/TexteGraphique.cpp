/*
 * Measures text line by line in the chart font, rounding up to whole pixels.
 */
#include "charts/TexteGraphique.h"

#include <QStringList>

#include <cmath>

QFont policeGraphique()
{
    QFont police("Arial");
    police.setPixelSize(11);
    return police;
}

const QFontMetricsF &mesuresGraphique()
{
    // Each thread builds its own at the first call, so none is shared between threads.
    static thread_local const QFontMetricsF mesures{policeGraphique()};
    return mesures;
}

double largeurTexte(const QString &texte)
{
    double largeur = 0;
    for (const QString &ligne : texte.split('\n'))
        largeur = std::max(largeur, mesuresGraphique().horizontalAdvance(ligne));
    return std::ceil(largeur);
}

QSizeF tailleTexte(const QString &texte)
{
    return {largeurTexte(texte), std::ceil(mesuresGraphique().height()) * double(texte.count('\n') + 1)};
}

QString enLignes(QString texte)
{
    // Pairs go first, or "\r\n" would become two breaks.
    return texte.replace("\r\n", "\n").replace('\r', '\n');
}
