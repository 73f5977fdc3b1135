#pragma once

#include "UExport/frame/TExportGenerique.h"

#include <QBuffer>
#include <QProcess>

// What the tests of reports share.

inline QByteArray lireFichier(const QString &chemin)
{
    QFile fichier(chemin);
    return fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
}

inline QByteArray imageEssai(const char *format, const QSize &taille = {20, 10})
{
    QImage image(taille, QImage::Format_RGB32);
    image.fill(Qt::red);
    QBuffer octets;
    image.save(&octets, format);
    return octets.data();
}

inline QString sortieDe(const QString &programme, const QStringList &arguments)
{
    QProcess processus;
    processus.start(programme, arguments);
    processus.waitForFinished(120'000);
    return QString::fromUtf8(processus.readAllStandardOutput());
}

// The text of each page, as a reader of the file finds it.
inline QStringList pagesDuPDF(const QString &chemin)
{
    QStringList pages = sortieDe("pdftotext", {"-layout", chemin, "-"}).split(u'\f');
    pages.removeLast();
    for (QString &page : pages)
        page = page.normalized(QString::NormalizationForm_KC).simplified();
    return pages;
}

// An exporter that shows what the test gives it, by catalogue id.
class ExportEssai : public TExportGenerique
{
public:
    IdsRapport ids;
    QHash<int, Description> blocs;

protected:
    void lire(SourceRequetes &, const IdsRapport &charges) override { ids = charges; }
    Description decrire(SourceRequetes &, const BlocDemande &demande) override { return blocs.value(demande.id()); }
    void ecrireCSV(SourceRequetes &, EcrivainCSV &csv) override { csv.texte("rapport").nu(ids.rapport).finDeLigne(); }
};
