#include "dev/illustrer/photos.h"

#include "platform/Erreur.h"
#include "platform/fichiers.h"
#include "tests/support/Affichage.h"
#include "tests/support/desktop/Utilisateur.h"

#include <QBuffer>
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QPixmap>
#include <QScreen>

#include <climits>

static const int CALME = 400; // ms; a caret blinks more slowly
static const int COULEURS = 256;

QImage photographier(const QString &fenetre)
{
    QScreen *ecran = QGuiApplication::primaryScreen();
    // Where the mouse lights nothing up.
    Affichage::demander("xdotool", {"mousemove", QString::number(ecran->size().width() - 1), "0"});
    const QRect place = Affichage::place(fenetre);
    QImage photo;
    QElapsedTimer depuis;
    attendre("a still picture", [&] {
        const QImage vue = ecran->grabWindow(0).toImage().copy(place);
        if (std::exchange(photo, vue) != vue)
            depuis.start();
        return depuis.hasExpired(CALME);
    });
    return photo;
}

QImage premierePage(const QString &pdf)
{
    Affichage::demander("pdftoppm", {"-png", "-singlefile", "-r", "100", pdf, pdf});
    return QImage(pdf + ".png");
}

// Takes, one after the other, the colour that the palette so far serves worst, weighted by its pixels.
static QList<QRgb> palette(const QImage &image)
{
    QMap<QRgb, qint64> pixels;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            ++pixels[image.pixel(x, y)];
    struct Couleur
    {
        QRgb valeur;
        qint64 pixels;
        int ecart = INT_MAX; // squared, from the nearest of the palette
    };
    QList<Couleur> couleurs;
    for (const auto &[valeur, nombre] : pixels.asKeyValueRange())
        couleurs.append({valeur, nombre});

    QList<QRgb> choisies;
    while (choisies.size() < std::min<qsizetype>(COULEURS, couleurs.size())) {
        const QRgb pire = std::ranges::max(couleurs, {}, [](const Couleur &c) { return c.pixels * c.ecart; }).valeur;
        choisies << pire;
        for (Couleur &c : couleurs) {
            const int r = qRed(c.valeur) - qRed(pire), v = qGreen(c.valeur) - qGreen(pire),
                      b = qBlue(c.valeur) - qBlue(pire);
            c.ecart = std::min(c.ecart, r * r + v * v + b * b);
        }
    }
    return choisies;
}

void enregistrerPNG(const QImage &image, const QString &chemin)
{
    QBuffer png;
    if (!image.convertToFormat(QImage::Format_Indexed8, palette(image)).save(&png, "PNG", 0))
        throw Erreur("No picture for " + chemin);
    remplacerFichier(chemin, png.data());
}
