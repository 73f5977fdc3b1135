#include "controls/TextesAffichage.h"

#include "charts/couleurs.h"
#include "platform/Textes.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesAccueil.h"
#include "resources/texts/screens/TextesPonctuation.h"

namespace {

struct Ecart
{
    explicit Ecart(const QDateTime &a, const QDateTime &b)
    {
        const qint64 ms = qAbs(a.msecsTo(b));
        const double enJours = ms / 86400000.0;
        annees = int(enJours / 365.25);
        mois = int(enJours / 30.4375);
        jours = enJours < 1 ? 0 : int(qAbs(a.date().daysTo(b.date()))); // on Monday, Wednesday is in 2 days
        heures = int(ms / 3600000);
        minutes = int(ms / 60000);
    }
    int annees, mois, jours, heures, minutes;
};

QString colorer(QString html, const QString &couleur)
{
    html.replace(QLatin1String("<b>"), QLatin1String("<b><font color=\"") + couleur + QLatin1String("\">"),
                 Qt::CaseInsensitive);
    return html.replace(QLatin1String("</b>"), QLatin1String("</font></b>"), Qt::CaseInsensitive);
}

QString proteger(QString html)
{
    return html.replace(QLatin1String("< "), QLatin1String("&lt; "));
}

} // namespace

QString TexteDepuis(const QDateTime &moment, const QDateTime &maintenant)
{
    const Ecart e(moment, maintenant);
    const int nombres[] = {e.annees, e.mois, e.jours, e.heures, e.minutes};
    const QString textes[] = {TexteListeProjets::depuisAnnees(), TexteListeProjets::depuisMois(),
                              TexteListeProjets::depuisJours(), TexteListeProjets::depuisHeures(),
                              TexteListeProjets::depuisMinutes()};
    for (int i = 0; i < 5; ++i)
        if (nombres[i] > 0)
            return remplir(textes[i], {{"NB", nombres[i]}});
    return TexteListeProjets::depuisUneMinute();
}

QString TexteDateRelative(const QDateTime &moment, const QDateTime &maintenant)
{
    const Ecart e(moment, maintenant);
    const bool passe = moment <= maintenant;
    const auto nombre = [passe](int n, const QString &passeUn, const QString &passePlusieurs, const QString &futurUn,
                                const QString &futurPlusieurs) {
        const QString &texte = passe ? (n == 1 ? passeUn : passePlusieurs) : (n == 1 ? futurUn : futurPlusieurs);
        return remplir(texte, {{"NB", n}});
    };
    if (e.annees > 0)
        return nombre(e.annees, TexteListeProjets::ilYAUneAnnee(), TexteListeProjets::ilYAAnnees(),
                      TexteListeProjets::dansUneAnnee(), TexteListeProjets::dansAnnees());
    if (e.mois > 0)
        return nombre(e.mois, TextesAccueil::ilYAUnMois(), TexteListeProjets::ilYAMois(), TextesAccueil::dansUnMois(),
                      TexteListeProjets::dansMois());
    if (e.jours > 0)
        return nombre(e.jours, TexteListeProjets::ilYAUnJour(), TexteListeProjets::ilYAJours(),
                      TexteListeProjets::dansUnJour(), TexteListeProjets::dansJours());

    const qint64 jour = maintenant.date().daysTo(moment.date());
    const QString texte = jour > 0   ? TexteListeProjets::demain()
                          : jour < 0 ? TexteListeProjets::hier()
                                     : TexteListeProjets::aujourdhui();
    const QString minutes = QString::number(moment.time().minute()).rightJustified(2, u'0');
    const QString heure = remplir(TexteListeProjets::heure(), {{"H", moment.time().hour()}, {"MIN", minutes}});
    return remplir(texte, {{"HEURE", heure}});
}

QString TexteNoteSur10(const QString &note)
{
    if (note == u"-2")
        return TexteEtatValeur::attente();
    if (note.isEmpty() || note == u"-1")
        return TexteEtatValeur::nonDisponible();
    return note + QLatin1String("/10");
}

QString GrouperParTrois(const QString &texte)
{
    int debut = 0;
    while (debut < texte.size() && !texte[debut].isDigit())
        ++debut;
    int fin = debut;
    while (fin < texte.size() && texte[fin].isDigit())
        ++fin;
    QString resultat = texte;
    for (int i = fin - 3; i > debut; i -= 3)
        resultat.insert(i, TextesPonctuation::milliers());
    return resultat;
}

int ValeurChiffre(QChar c)
{
    return c >= u'0' && c <= u'9' ? c.unicode() - u'0' : 0;
}

double LireNombre(const QString &texte)
{
    const auto chiffre = [&texte](int i) { return i < texte.size() && texte[i] >= u'0' && texte[i] <= u'9'; };
    const bool negatif = texte.startsWith(u'-');
    int i = negatif;
    double nombre = 0, rang = 1;
    for (; chiffre(i); ++i)
        nombre = nombre * 10 + ValeurChiffre(texte[i]);
    // Whatever stands behind the digits is the decimal separator.
    for (++i; chiffre(i); ++i)
        nombre += ValeurChiffre(texte[i]) / (rang *= 10);
    return negatif ? -nombre : nombre;
}

QString ColorerGras1(const QString &html)
{
    return colorer(html, Couleur::Choix.name());
}

QString ColorerGras2(const QString &html)
{
    return colorer(html, Couleur::Lien.name());
}

// Darker than the squares and bars of the two pages: a figure in their colours can't be read on white.
QString ColorerGrasURL1(const QString &html)
{
    return colorer(proteger(html), "#128562");
}

QString ColorerGrasURL2(const QString &html)
{
    return colorer(proteger(html), "#b35f00");
}
