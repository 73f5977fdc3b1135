// dessiner-images TIndexImages.h OUTPUT TABLE...: draws every picture of the tables and packs them for the program.
// dessiner-images --png NAME OUTPUT TABLE...: draws one of them into a file.

#include "resources/images/TableImages.h"

#include <QBuffer>
#include <QFile>
#include <QRegularExpression>

#include <cstdio>
#include <stdexcept>

namespace {

// Reads the header as plain text and picks out entries of the form "ii_name = 12". Those numbered
// 0 are left out, so they need no picture.
QMap<QString, int> lireNumeros(const QString &entete)
{
    QFile f(entete);
    if (!f.open(QIODevice::ReadOnly))
        throw std::runtime_error((entete + " : " + f.errorString()).toStdString());
    QMap<QString, int> numeros;
    static const QRegularExpression valeur("\\b(ii_\\w+) = (\\d+)");
    for (auto it = valeur.globalMatch(QString::fromUtf8(f.readAll())); it.hasNext();) {
        const auto m = it.next();
        if (m.captured(2) != "0")
            numeros[m.captured(1)] = m.captured(2).toInt();
    }
    return numeros;
}

QByteArray enPNG(const QImage &image)
{
    QByteArray octets;
    QBuffer tampon(&octets);
    tampon.open(QIODevice::WriteOnly);
    // The drawings are premultiplied, whereas PNG stores colours independent of their opacity.
    image.convertToFormat(QImage::Format_ARGB32).save(&tampon, "PNG");
    return octets;
}

void ecrire(const QString &chemin, const QByteArray &octets)
{
    QFile sortie(chemin);
    // QFile buffers what is written, so a full disk may show only at the flush.
    if (!sortie.open(QIODevice::WriteOnly) || sortie.write(octets) != octets.size() || !sortie.flush())
        throw std::runtime_error((chemin + " : " + sortie.errorString()).toStdString());
}

void dessinerUne(const QStringList &arguments)
{
    TableImages table;
    // The tables are read completely before the search, so a mistake in one of them stops even the
    // drawing of an unrelated picture. Only the simple size is written.
    for (const QString &fichier : arguments.mid(4))
        table.lire(fichier);
    for (const auto &image : table.getImages())
        if (image.nom == arguments[2])
            return ecrire(arguments[3], enPNG(table.dessiner(image).simple));
    throw std::runtime_error(("image inconnue : " + arguments[2]).toStdString());
}

void dessinerTout(const QStringList &arguments)
{
    // Also serves as a checklist: each picture takes its number out, and whatever is left at the
    // end has no picture.
    QMap<QString, int> numeros = lireNumeros(arguments[1]);
    TableImages table;
    for (const QString &fichier : arguments.mid(3))
        table.lire(fichier);

    QByteArray donnees, index;
    qsizetype debut = 0;
    for (const auto &image : table.getImages()) {
        const bool numerotee = numeros.contains(image.nom);
        if (image.nom.startsWith("ii_") && !numerotee)
            throw std::runtime_error((image.origine + ": numéro inconnu : " + image.nom).toStdString());
        const ImageDessinee dessinee = table.dessiner(image);
        // take gives 0 for a picture without a number, which the check above allows only if its
        // name doesn't start with "ii_".
        index += "    {\"" + image.nom.toUtf8() + "\", " + QByteArray::number(numeros.take(image.nom));
        for (const QImage &version : {dessinee.simple, dessinee.double_}) {
            const QByteArray octets = enPNG(version);
            // Position and length count bytes of the data, not characters of the source text. If
            // the two versions take 100 and 250 bytes, the entry holds {0, 100} and {100, 250},
            // and the next picture starts at 350.
            index += ", {" + QByteArray::number(debut) + ", " + QByteArray::number(octets.size()) + "}";
            for (unsigned char octet : octets)
                donnees += QByteArray::number(octet) + ',';
            donnees += '\n';
            debut += octets.size();
        }
        index += "},\n";
    }
    if (!numeros.isEmpty())
        throw std::runtime_error((arguments[1] + ": sans image : " + numeros.keys().join(", ")).toStdString());

    // Written last, so a mistake in a table or a missing picture leaves an existing output file as
    // it was.
    ecrire(arguments[2],
           "const unsigned char DONNEES[] = {\n" + donnees + "};\n\nconst ImageRangee INDEX[] = {\n" + index + "};\n");
}

} // namespace

int main(int argc, char **argv)
{
    QStringList arguments;
    for (int i = 0; i < argc; ++i)
        arguments << QString::fromLocal8Bit(argv[i]);
    try {
        // Four entries, the program's name included, cover the fixed positions that both modes
        // index.
        if (argc < 4)
            throw std::runtime_error("usage : dessiner-images TIndexImages.h SORTIE TABLE...");
        if (arguments[1] == "--png")
            dessinerUne(arguments);
        else
            dessinerTout(arguments);
    } catch (const std::exception &e) {
        fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
