// texte FUNCTION [ARGUMENTS]: calls a routine of the text library and prints its result.
// DecoderCharset reads the page's bytes from standard input.

#include "runtime/text/AdressesWeb.h"
#include "runtime/text/EncodagePourcentages.h"
#include "runtime/text/EntitesHTML.h"
#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/TexteOutils.h"

#include <QFile>
#include <QMap>
#include <QStringList>

#include <cstdio>
#include <functional>

// main compares the number of arguments before it calls, so the functions in the table index their
// list without checking its length.
struct Appel
{
    int arguments;
    std::function<QString(const QStringList &)> appeler;
};

// The overloads bring the results of the routines to text. A routine that returns something else
// needs a wrapper of its own, as lireCharset is for Charset.
static QString enTexte(const QString &resultat)
{
    return resultat;
}
static QString enTexte(bool resultat)
{
    return resultat ? "true" : "false";
}
static QString enTexte(int resultat)
{
    return QString::number(resultat);
}

// Both types are deduced from the function pointer, so the argument may be any type that a QString
// converts to. A lambda does not fit here, as nothing can be deduced from it.
template<typename Resultat, typename Argument>
static Appel un(Resultat (*routine)(Argument))
{
    return {1, [routine](const QStringList &a) { return enTexte(routine(a[0])); }};
}

// Accepts only two parameters of type const QString &. Routines with another signature, such as
// TronquerProfondeur with its number, are written out as lambdas in the table.
template<typename Resultat>
static Appel deux(Resultat (*routine)(const QString &, const QString &))
{
    return {2, [routine](const QStringList &a) { return enTexte(routine(a[0], a[1])); }};
}

// The one argument is the name of the charset. If standard input cannot be opened, an empty page
// is decoded.
static QString lireEntree(const QString &charset)
{
    QFile entree;
    const QByteArray octets = entree.open(stdin, QIODevice::ReadOnly) ? entree.readAll() : QByteArray();
    return DecoderCharset(octets, GetEncodingCharset(charset));
}

static QString lireCharset(const QString &nom)
{
    const Charset charset = GetEncodingCharset(nom);
    return QString("%1 %2").arg(charset.nom).arg(charset.pageDeCode);
}

// To offer another routine, add an entry here; main needs no change. QMap sorts by key, so the
// usage text is alphabetical whatever the order of the entries.
static const QMap<QString, Appel> APPELS = {
    {"ChaineVersOctets",
     {2,
      [](const QStringList &a) {
          // Shows the bytes in hexadecimal with spaces between: 0x41 and 0xE9 become "41 e9".
          return QString::fromLatin1(ChaineVersOctets(a[0], GetEncodingCharset(a[1]).pageDeCode).toHex(' '));
      }}},
    {"CharsetParType", {1, [](const QStringList &a) { return CharsetParType(a[0].toInt()); }}},
    {"CompterCaractere", {2, [](const QStringList &a) { return enTexte(CompterCaractere(a[0], a[1].at(0))); }}},
    {"CompterOccurrences", deux(CompterOccurrences)},
    {"DecoderCaracteresSpeciaux", un(DecoderCaracteresSpeciaux)},
    {"DecoderCharset", un(lireEntree)},
    {"DecoderEntitesHTML", un(DecoderEntitesHTML)},
    {"DecoderEntitesNumeriques", un(DecoderEntitesNumeriques)},
    {"DomaineURL", un(DomaineURL)},
    {"EncoderEntitesHTML", un(EncoderEntitesHTML)},
    {"EncoderPourcentages", un(EncoderPourcentages)},
    {"EncoderURLPlus", un(EncoderURLPlus)},
    {"EstEntier", un(EstEntier)},
    {"EstFormeVerbale", un(EstFormeVerbale)},
    {"EstHebergeurPerso", un(EstHebergeurPerso)},
    {"EstMotVide", un(EstMotVide)},
    {"ExtensionURL", un(ExtensionURL)},
    {"GetEncodingCharset", un(lireCharset)},
    {"NettoyerEspaces", un(NettoyerEspaces)},
    {"NormaliserLien", deux(NormaliserLien)},
    {"PonctuationEnEspaces", un(PonctuationEnEspaces)},
    {"PosSansCasse", deux(PosSansCasse)},
    {"RacineSite", un(RacineSite)},
    {"RacineSitePerso", un(RacineSitePerso)},
    {"RepertoireURL", un(RepertoireURL)},
    {"ResoudrePoints", un(ResoudrePoints)},
    {"ResoudreURLRelative", deux(ResoudreURLRelative)},
    {"SansAccents", un(SansAccents)},
    {"SansAccentsParEntites", un(SansAccentsParEntites)},
    {"SansAncre", un(SansAncre)},
    {"SansParametres", un(SansParametres)},
    {"SchemaURL", un(SchemaURL)},
    {"TronquerProfondeur", {2, [](const QStringList &a) { return TronquerProfondeur(a[0], a[1].toInt()); }}},
    {"URLAbsolue", deux(URLAbsolue)},
    {"ValeurAttribut", deux(ValeurAttribut)},
};

int main(int argc, char **argv)
{
    QStringList arguments;
    // Starts at 1 to leave out the program's name, so the first entry is the function. There is no
    // QCoreApplication to supply the arguments; they are read as UTF-8.
    for (int i = 1; i < argc; ++i)
        arguments += QString::fromUtf8(argv[i]);
    const auto appel = APPELS.constFind(arguments.value(0));
    // The test for the end comes first, because appel must not be dereferenced there. Without
    // arguments the empty name is looked up and not found. "PosSansCasse a b" makes three entries,
    // and 3 - 1 matches the 2 of the table.
    if (appel == APPELS.constEnd() || appel->arguments != arguments.size() - 1) {
        fprintf(stderr, "usage : texte FONCTION [ARGUMENTS]\n");
        for (auto a = APPELS.constBegin(); a != APPELS.constEnd(); ++a)
            fprintf(stderr, "  %s (%d)\n", qPrintable(a.key()), a->arguments);
        return 2;
    }
    // mid(1) drops the function's name, so a[0] is the first real argument.
    puts(appel->appeler(arguments.mid(1)).toUtf8().constData());
}
