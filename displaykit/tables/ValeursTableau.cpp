#include "displaykit/tables/ValeursTableau.h"

#include "platform/Textes.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/dateHeure.h"
#include "runtime/text/ordinaux.h"

#include <cmath>

TexteVariation GetTexteVariation(int variation)
{
    if (variation < -dernierePosition)
        return {TexteMarquesTableau::disparu(), couleurDisparu};
    if (variation > dernierePosition)
        return {TexteMarquesTableau::nouveau(), couleurNouveau};
    if (variation < 0)
        return {QString::number(variation), couleurBaisse};
    if (variation > 0)
        return {u'+' + QString::number(variation), couleurHausse};
    return {TexteMarquesTableau::egal(), couleurEgal};
}

TexteVariation GetTexteVariationReelle(const QString &texte)
{
    bool lu = false;
    const double valeur = texte.toDouble(&lu); // a decimal comma stays as it is, in grey
    if (!lu)
        return {texte, couleurNeutre};
    if (valeur < 0)
        return {texte, couleurBaisse};
    if (valeur > 0)
        return {u'+' + texte, couleurHausse};
    return {TexteMarquesTableau::egal(), couleurEgal};
}

TexteVariation GetTexteVariationReelleInverse(const QString &texte)
{
    TexteVariation variation = GetTexteVariationReelle(texte);
    if (variation.couleur == couleurBaisse)
        variation.couleur = couleurHausse;
    else if (variation.couleur == couleurHausse)
        variation.couleur = couleurBaisse;
    return variation;
}

QColor couleurSigne(const QString &codes)
{
    if (codes.contains(u'='))
        return couleurEgal;
    if (codes.contains(u'+'))
        return couleurHausse;
    if (codes.contains(u'-'))
        return couleurBaisse;
    return {};
}

bool EstNombre(const QString &texte)
{
    bool lu = false;
    QString(texte).replace(u',', u'.').toDouble(&lu);
    return lu;
}

bool lireEntier(const QString &texte, int &valeur)
{
    if (texte.startsWith(u'+'))
        return false;
    bool lu = false;
    valeur = texte.toInt(&lu);
    return lu;
}

QString GetSuffixeOrdinal(int nombre)
{
    return suffixeOrdinal(nombre, TexteMarquesTableau::suffixePremier(), TexteMarquesTableau::suffixeAutre());
}

QDateTime dateDepuisNombre(double jours)
{
    constexpr int parJour = 86400;
    if (!(std::abs(jours) < 3'000'000))
        return {};
    // Cells hold some decimals only: 14:07 must not read as 14:06:59.
    const qint64 secondes = qRound64(jours * parJour);
    const qint64 jour = qint64(std::floor(double(secondes) / parJour));
    return dateHeure(QDate(1899, 12, 30).addDays(jour), QTime(0, 0).addSecs(int(secondes - jour * parJour)));
}
