#pragma once

#include <QHash>
#include <QImage>

class TGestionRecuperationUnePage;

// What is kept of a downloaded picture.
struct ImageRecue
{
    qint64 octets = 0; // 0: the download failed
    QSize taille = {}; // invalid, like the preview, when it can't be decoded
    QImage apercu = {};
};

// One picture tag of a page.
struct TInfoImageRec
{
    QString url; // absolute; empty for a tag without a source
    QString alt;
    QSize taille;                     // the real one, else the tag's; invalid when unknown
    std::optional<qint64> poids = {}; // none while it isn't fetched, 0 after a failure
    QImage apercu = {};

    // Both are "data:" for a picture that stands in the page itself.
    QString nomFichier() const;
    QString adresse() const;
    qint64 pixels() const { return qint64(taille.width()) * taille.height(); }
    bool grande() const { return taille.isValid() && pixels() > 5000; }
};

enum class FiltreImages { Toutes, Differentes, AvecAlt, SansAlt, Grandes, Petites };

// The pictures of a page, in page order.
class ImagesPage
{
public:
    explicit ImagesPage(const TGestionRecuperationUnePage &page, const QHash<QString, ImageRecue> &recues = {});

    // Of the different ones each has the alternative texts of all its copies, joined by " | ".
    std::vector<TInfoImageRec> listeImages(FiltreImages filtre) const;
    int nombre(FiltreImages filtre) const { return int(listeImages(filtre).size()); }

    QString echec; // why none could be fetched

private:
    std::vector<TInfoImageRec> differentes() const;

    std::vector<TInfoImageRec> m_images;
};

inline bool estImageIncluse(const QString &url)
{
    return url.startsWith(u"data:", Qt::CaseInsensitive);
}
