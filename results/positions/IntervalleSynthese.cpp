/*
 * Names the columns in which positions are counted, and keeps the user's list of them in the
 * database as one text. lireIntervalles and ecrireIntervalles are each other's reverse and must
 * change together. In memory fin is one past the last rank, while texts show the last rank itself,
 * so 1 is added or taken at each crossing.
 */
#include "results/positions/IntervalleSynthese.h"

#include "querystores/SQL_communs.h"
#include "resources/texts/VariableText.h"

#include <QRegularExpression>

using VariableText::Tops;

static constexpr char Parametre[] = "GROUPPOS";

// The ranks alone decide: an interval from 1 to 10 reads as a top 10, and one from 4 to 4 as a
// single position.
QString IntervalleSynthese::entete() const
{
    const int dernier = fin - 1;
    if (debut == 1)
        return dernier == 1 ? Tops::premierePosition() : remplir(Tops::top(), {{"TOP", dernier}});
    return debut == dernier ? remplir(Tops::position(), {{"N", debut}})
                            : remplir(Tops::intervalle(), {{"DEB", debut}, {"FIN", dernier}});
}

QString IntervalleSynthese::aide() const
{
    if (genre == Position)
        return remplir(Tops::aidePosition(), {{"POS", entete()}});
    return genre == Top ? remplir(Tops::aideTop(), {{"TOP", fin - 1}})
                        : remplir(Tops::aideIntervalle(), {{"DEB", debut}, {"FIN", fin - 1}});
}

IntervallesSynthese intervallesParDefaut()
{
    return {IntervalleSynthese::position(1), IntervalleSynthese::top(3), IntervalleSynthese::top(10)};
}

IntervallesSynthese lireIntervalles(const QString &texte)
{
    // Only an empty text means the defaults; one without a readable item gives an empty list.
    if (texte.isEmpty())
        return intervallesParDefaut();
    // An item starts at the beginning or just after a #, so reading resumes behind a bad one:
    // "F1#X#T3#" gives F1 and T3. Nine digits at most keep each number within an int.
    static const QRegularExpression forme(R"((?<=^|#)(?:F(\d{1,9})|T(\d{1,9})|I(\d{1,9})-(\d{1,9}))#)");
    IntervallesSynthese intervalles;
    for (const QRegularExpressionMatch &lu : forme.globalMatch(texte)) {
        const auto nombre = [&lu](int n) { return lu.capturedView(n).toInt(); };
        intervalles << (lu.hasCaptured(1)   ? IntervalleSynthese::position(nombre(1))
                        : lu.hasCaptured(2) ? IntervalleSynthese::top(nombre(2))
                                            : IntervalleSynthese::intervalle(nombre(3), nombre(4)));
    }
    return intervalles;
}

QString ecrireIntervalles(const IntervallesSynthese &intervalles)
{
    QString texte;
    // An empty list gives an empty text, which is read back as the default columns.
    for (const auto &[genre, debut, fin] : intervalles)
        texte += genre == IntervalleSynthese::Position ? QString("F%1#").arg(debut)
                 : genre == IntervalleSynthese::Top    ? QString("T%1#").arg(fin - 1)
                                                       : QString("I%1-%2#").arg(debut).arg(fin - 1);
    return texte;
}

IntervallesSynthese chargerIntervalles(SourceRequetes &base)
{
    TZeltoQuery parametre = base.Open(SQL_communs::lire_parametre, Valeurs().texte("NOM", Parametre));
    if (parametre.suivante())
        return lireIntervalles(parametre.texte("valeur"));
    // The defaults are stored when the parameter has no row yet, so the next reading finds one.
    enregistrerIntervalles(base, intervallesParDefaut());
    return intervallesParDefaut();
}

void enregistrerIntervalles(SourceRequetes &base, const IntervallesSynthese &intervalles)
{
    base.ExecSQL(SQL_communs::ecrire_parametre,
                 Valeurs().texte("NOM", Parametre).texte("VALEUR", ecrireIntervalles(intervalles)));
}

void modifierIntervalles(SourceRequetes &base, const std::function<void(IntervallesSynthese &)> &changer)
{
    // Reading and writing both go through t, not base, to belong to one transaction. If changer
    // throws, valider isn't reached.
    Transaction t(base);
    TZeltoQuery parametre = t.Open(SQL_communs::retenir_parametre, Valeurs().texte("NOM", Parametre));
    IntervallesSynthese intervalles = lireIntervalles(parametre.suivante() ? parametre.texte("valeur") : QString());
    changer(intervalles);
    enregistrerIntervalles(t, intervalles);
    t.valider();
}
