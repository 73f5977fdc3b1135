#include "results/positions/TGestionnaireTraficEstime.h"

#include "runtime/arrondis.h"

#include <cmath>
#include <iterator>

// Percent of a keyword's searches that a rank draws; none from rank 21 on.
static double partDesClics(int position)
{
    static constexpr double Parts[] = {36.8, 12.8, 9.4, 6.7,  5.5,  4.5,  3.8,  3.4,  3.2,  3.2,
                                       2.1,  1.48, 0.5, 0.35, 0.07, 0.01, 0.01, 0.01, 0.01, 0.01};
    return position >= 1 && position <= int(std::size(Parts)) ? Parts[position - 1] : 0;
}

static double poidsMoteur(int idOr)
{
    switch (idOr) {
    case 53:
    case 54:
    case 55:
        return 1;
    case 7:
        return 0.02;
    case 8:
    case 425:
        return 0.04;
    default:
        return -1;
    }
}

static int trafic(int idOr, int volume, double pourcent)
{
    if (volume <= 0)
        return volume < 0 ? -1 : 0;
    if (pourcent == 0)
        return 0;
    const double poids = poidsMoteur(idOr);
    return poids < 0 ? -1 : arrondirEntier(volume * pourcent / 100 * poids);
}

int TGestionnaireTraficEstime::TraficEstime(int idOr, int volume, int position)
{
    return trafic(idOr, volume, partDesClics(position));
}

int TGestionnaireTraficEstime::TraficPotentiel(int idOr, int volume)
{
    return trafic(idOr, volume, 100);
}

static QString texte(int trafic)
{
    return trafic < 0 ? "-" : QString::number(trafic);
}

QString TGestionnaireTraficEstime::TraficEstimeTexte(int idOr, int volume, int position)
{
    return texte(TraficEstime(idOr, volume, position));
}

QString TGestionnaireTraficEstime::TraficPotentielTexte(int idOr, int volume)
{
    return texte(TraficPotentiel(idOr, volume));
}
