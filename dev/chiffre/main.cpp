// chiffre [-d] USE [PHRASE]: enciphers, or with -d deciphers, each line of its input.

#include "platform/Erreur.h"
#include "runtime/chiffrement.h"

#include <QFile>
#include <QMap>

#include <cstdio>

int main(int argc, char **argv)
{
    // The keys are also the list of accepted uses. "module" is there with an empty phrase, so it
    // passes the test on the use but still needs a PHRASE argument.
    const QMap<QString, QString> phrases = {
        {"lien", phrase(Phrase::Lien)},       {"module", {}},
        {"jeton", phrase(Phrase::Jeton)},     {"argument", phrase(Phrase::Argument)},
        {"journal", phrase(Phrase::Journal)}, {"magasins", phrase(Phrase::Magasins)}};
    QStringList arguments;
    for (int i = 1; i < argc; ++i)
        arguments.append(QString::fromLocal8Bit(argv[i]));
    const bool dechiffrer = arguments.value(0) == "-d";
    if (dechiffrer)
        arguments.removeFirst();
    // A second argument takes the place of the built-in phrase for every use, not just "module".
    const QString usage = arguments.value(0), cle = arguments.value(1, phrases.value(usage));
    if (!phrases.contains(usage) || cle.isEmpty() || arguments.size() > 2) {
        std::fputs("chiffre [-d] lien|jeton|argument|journal|magasins\n"
                   "chiffre [-d] module PHRASE\n"
                   "Enciphers each line of the input, or deciphers it with -d.\n",
                   stderr);
        return 2;
    }

    QFile entree;
    if (!entree.open(stdin, QIODevice::ReadOnly))
        return 1;
    int resultat = 0;
    for (QByteArray ligne = entree.readLine(); !ligne.isEmpty(); ligne = entree.readLine()) {
        // A blank line still holds its "\n" here, so it doesn't end the loop. A trailing tab is
        // dropped before deciphering but kept as text to encipher.
        while (!ligne.isEmpty() && strchr(dechiffrer ? "\t\r\n" : "\r\n", ligne.back()))
            ligne.chop(1);
        try {
            if (!dechiffrer)
                ligne = ChiffrerTexte(QString::fromUtf8(ligne), cle).toLatin1();
            else if (!ligne.isEmpty() && ligne != "00000") // the greeting of the links is plain
                ligne = DechiffrerTexte(QString::fromLatin1(ligne), cle).toUtf8();
            std::printf("%s\n", ligne.constData());
            std::fflush(stdout);
        } catch (const Erreur &erreur) {
            // A call that throws leaves the line as it was read, so the message shows the input.
            // The next lines are still handled, and the program ends with 1.
            std::fprintf(stderr, "%s: %s\n", erreur.what(), ligne.constData());
            resultat = 1;
        }
    }
    return resultat;
}
