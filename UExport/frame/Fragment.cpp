#include "UExport/frame/Fragment.h"

#include "resources/texts/VariableTextExportations.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/arrondis.h"
#include "runtime/text/AdressesWeb.h"

#include <cmath>

static Fragment nombre(const QString &avant, double valeur, const QString &apres,
                       Fragment::Nature nature = Fragment::Nombre)
{
    Fragment fragment(avant);
    fragment.nature = nature;
    fragment.valeur = valeur;
    fragment.suite = apres;
    return fragment;
}

Fragment Fragment::entier(qint64 valeur, const QString &unite)
{
    return nombre({}, double(valeur), unite);
}

Fragment Fragment::reel(double valeur, const QString &unite)
{
    return nombre({}, valeur, unite);
}

Fragment Fragment::rang(int rang)
{
    return rang <= 0 ? Fragment(TexteExportVariation::sansRang()) : nombre({}, rang, {}, Rang);
}

Fragment Fragment::evoRang(int actuel, int precedent)
{
    if (actuel == 0 && precedent == 0)
        return {};
    if (precedent == 0)
        return Fragment(u'(' + TexteExportVariation::nouveau() + u')').marque(QStringLiteral("tNew"));
    if (actuel != 0)
        return evoSigne(precedent - actuel);
    const QStringList autour = TexteExportVariation::ancien().split(QStringLiteral("[*NB*]"));
    return nombre(u'(' + autour.first(), precedent, autour.value(1) + u')', Rang).marque(QStringLiteral("tGone"));
}

Fragment Fragment::evoPos(qint64 actuel, qint64 precedent)
{
    return evoSigne(double(actuel - std::max<qint64>(precedent, 0)));
}

static Fragment variation(double difference, bool hausse, const QString &unite)
{
    return hausse ? nombre(QStringLiteral("(+"), difference, unite + u')').marque(QStringLiteral("tWin"))
                  : nombre(QStringLiteral("("), difference, unite + u')').marque(QStringLiteral("tLost"));
}

Fragment Fragment::evoSigne(double difference, const QString &unite)
{
    return difference == 0 ? Fragment(QStringLiteral("(=)")).marque(QStringLiteral("tEqual"))
                           : variation(difference, difference > 0, unite);
}

Fragment Fragment::evoScore(double actuel, double precedent)
{
    const double a = arrondir(actuel * 100), b = arrondir(precedent * 100);
    if (a == b)
        return evoSigne(0);
    if (b == 0)
        return Fragment(TexteExportVariation::nouveau()).marque("tNew");
    return variation(arrondir((a - b) / b * 1000) / 10, a > b, " %");
}

Fragment Fragment::difference(double taille, bool hausse)
{
    return taille == 0 ? Fragment("0").marque("tEqual")
                       : nombre(hausse ? "+" : "-", taille, {}).marque(hausse ? "tWin" : "tLost");
}

Fragment Fragment::noteSur10(int note)
{
    return note >= 0    ? entier(note, "/10")
           : note == -1 ? TexteEtatValeur::nonDisponible()
           : note == -2 ? TexteEtatValeur::attente()
                        : QString();
}

static Fragment enPetit(Fragment fragment)
{
    fragment.petit = true;
    fragment.classe = QStringLiteral("tInfoDate");
    return fragment;
}

Fragment Fragment::remarque(const QString &texte)
{
    return enPetit(QString(u'(' + texte + u')'));
}

Fragment Fragment::remarque(double valeur, const QString &unite)
{
    return enPetit(nombre("(", valeur, unite + u')'));
}

Fragment Fragment::lien(const QString &adresse, const QString &texte)
{
    // Whatever else a foreign page gave as its address, it never becomes a link of another protocol.
    Fragment fragment(texte.isEmpty() ? URLSansProtocole(adresse) : texte);
    if (!adresse.isEmpty() && !URLSansProtocole(adresse).startsWith(u"*.")) // all hosts of a domain: no page to open
        fragment.adresse = estAdresseWeb(adresse) ? adresse : "http://" + adresse;
    return fragment;
}

Fragment Fragment::sautDeLigne()
{
    return nombre({}, 0, {}, Saut);
}

Fragment Fragment::enGras() const
{
    Fragment fragment = *this;
    fragment.gras = true;
    return fragment;
}

Fragment Fragment::marque(const QString &nom) const
{
    Fragment fragment = *this;
    fragment.classe = nom;
    return fragment;
}

Fragment Fragment::avecBulle(const QString &aide) const
{
    Fragment fragment = *this;
    fragment.bulle = aide;
    return fragment;
}

QString ClasseRang(int position)
{
    return position <= 0    ? QString()
           : position == 1  ? QStringLiteral("tRank1")
           : position <= 3  ? QStringLiteral("tRank2")
           : position <= 10 ? QStringLiteral("tRank3")
           : position <= 20 ? QStringLiteral("tRank4")
           : position <= 30 ? QStringLiteral("tRank5")
                            : QStringLiteral("tRank6");
}

QString ClasseRangNote(int note)
{
    return "tRank" + QString::number(note == 0 ? 12 : int(std::ceil((101 - note) / 10.0)));
}

QString ClasseImageEvo(int actuel, int precedent)
{
    return actuel == precedent  ? QStringLiteral("tImgEqual")
           : precedent == 0     ? QStringLiteral("tImgNew")
           : actuel == 0        ? QStringLiteral("tImgGone")
           : actuel < precedent ? QStringLiteral("tImgWin")
                                : QStringLiteral("timgLost"); // as style sheets spell it
}

QString DateCourteExport(const QDateTime &date)
{
    return DateCourteExport(date.date());
}

QString DateCourteExport(QDate date)
{
    return date.toString(TexteExportFormatDate::court().replace(u'm', u'M'));
}

QString texteReel(double valeur, const QString &separateurDecimal)
{
    if (!std::isfinite(valeur))
        return QStringLiteral("-");
    if (std::abs(valeur) < 1e15 && valeur == std::trunc(valeur))
        return QString::number(qint64(valeur));
    return QString::number(valeur, 'g', 15).replace(u'.', separateurDecimal);
}
