#include "controls/TextesAffichage.h"

#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/text/Textes.h"

namespace {

struct Ecart
{
    explicit Ecart(const QDateTime &a, const QDateTime &b)
    {
        const qint64 ms = qAbs(a.msecsTo(b));
        const double enJours = ms / 86400000.0;
        annees = int(enJours / 365.25);
        mois = int(enJours / 30.4375);
        jours = int(enJours);
        heures = int(ms / 3600000);
        minutes = int(ms / 60000);
    }
    int annees, mois, jours, heures, minutes;
};

QString colorer(QString html, QLatin1String couleur)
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
    for (int i = 0; i < 5; ++i)
        if (nombres[i] > 0)
            return remplir(TexteListeProjets[23 + i], {{"NB", nombres[i]}});
    return TexteListeProjets[28];
}

QString TexteDateRelative(const QDateTime &moment, const QDateTime &maintenant)
{
    const Ecart e(moment, maintenant);
    const bool passe = moment <= maintenant;
    const auto nombre = [passe](int n, int passeUn, int passePlusieurs, int futurUn, int futurPlusieurs) {
        const int place = passe ? (n == 1 ? passeUn : passePlusieurs) : (n == 1 ? futurUn : futurPlusieurs);
        return remplir(TexteListeProjets[place], {{"NB", n}});
    };
    if (e.annees > 0)
        return nombre(e.annees, 67, 60, 69, 48);
    if (e.mois > 0)
        return nombre(e.mois, 61, 61, 49, 49);
    if (e.jours > 0)
        return nombre(e.jours, 68, 62, 70, 50);

    const qint64 jour = maintenant.date().daysTo(moment.date());
    const int place = jour > 0 ? 52 : jour < 0 ? 71 : 51;
    const QString minutes = QString::number(moment.time().minute()).rightJustified(2, u'0');
    const QString heure = remplir(TexteListeProjets[53], {{"H", moment.time().hour()}, {"MIN", minutes}});
    return remplir(TexteListeProjets[place], {{"HEURE", heure}});
}

QString URLSansProtocole(QString texte)
{
    return texte.remove(QLatin1String("http://")).remove(QLatin1String("https://"));
}

QString TexteNoteSur10(const QString &note)
{
    if (note == u"-2")
        return TexteEtatValeur[1];
    if (note.isEmpty() || note == u"-1")
        return TexteEtatValeur[0];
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
        resultat.insert(i, u' ');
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
    return colorer(html, QLatin1String("#141b55"));
}

QString ColorerGras2(const QString &html)
{
    return colorer(html, QLatin1String("#0066cc"));
}

QString ColorerGrasURL1(const QString &html)
{
    return colorer(proteger(html), QLatin1String("#4be5b7"));
}

QString ColorerGrasURL2(const QString &html)
{
    return colorer(proteger(html), QLatin1String("#fb9d1e"));
}
