#include "results/page/ImagesPage.h"

#include "collection/pages/liens.h"
#include "results/page/TGestionRecuperationUnePage.h"

QString TInfoImageRec::adresse() const
{
    return estImageIncluse(url) ? QStringLiteral("data:") : url;
}

QString TInfoImageRec::nomFichier() const
{
    return adresse().section(u'/', -1);
}

ImagesPage::ImagesPage(const TGestionRecuperationUnePage &page, const QHash<QString, ImageRecue> &recues)
{
    const QString base = page.analyse().base(page.adresse());
    for (const Tpage_Image &balise : page.analyse().images()) {
        const bool aResoudre = !balise.source.isEmpty() && !estImageIncluse(balise.source);
        TInfoImageRec image{aResoudre ? resoudreLien(balise.source, base) : balise.source, balise.alt,
                            QSize(balise.largeur, balise.hauteur)};
        if (const auto recue = recues.constFind(image.url); recue != recues.constEnd()) {
            image.poids = recue->octets;
            image.apercu = recue->apercu;
            if (recue->taille.isValid())
                image.taille = recue->taille;
        }
        m_images.push_back(std::move(image));
    }
}

std::vector<TInfoImageRec> ImagesPage::listeImages(FiltreImages filtre) const
{
    if (filtre == FiltreImages::Differentes)
        return differentes();
    std::vector<TInfoImageRec> liste;
    for (const TInfoImageRec &image : m_images)
        if (filtre == FiltreImages::Toutes ||
            filtre == (image.alt.isEmpty() ? FiltreImages::SansAlt : FiltreImages::AvecAlt) ||
            filtre == (image.grande() ? FiltreImages::Grandes : FiltreImages::Petites))
            liste.push_back(image);
    return liste;
}

std::vector<TInfoImageRec> ImagesPage::differentes() const
{
    std::vector<TInfoImageRec> liste;
    QHash<QString, size_t> places;
    for (const TInfoImageRec &image : m_images) {
        const auto place = places.constFind(image.url);
        if (place == places.constEnd()) {
            places.insert(image.url, liste.size());
            liste.push_back(image);
        } else if (!image.alt.isEmpty()) {
            QString &alt = liste[*place].alt;
            alt += alt.isEmpty() ? image.alt : " | " + image.alt;
        }
    }
    return liste;
}
