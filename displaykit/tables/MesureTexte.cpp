#include "displaykit/tables/MesureTexte.h"

#include "charts/couleurs.h"
#include "controls/TexteHTML.h"
#include "controls/UZeltoCommun.h"
#include "runtime/arrondis.h"

#include <QPainter>

namespace {

constexpr qsizetype textesGardes = 100000;

} // namespace

void StyleTexte::appliquerCodes(const QString &codes)
{
    // A later colour wins, whatever the order of the letters.
    if (codes.isEmpty())
        return;
    gras = gras || codes.contains(u'G');
    souligne = souligne || codes.contains(u'S');
    italique = italique || codes.contains(u'I');
    if (codes.contains(u'B'))
        couleur = Couleur::Lien;
    if (codes.contains(u'R'))
        couleur = Couleur::Perte;
    if (codes.contains(u'V'))
        couleur = QColor(104, 193, 0);
    if (codes.contains(u'T'))
        hauteur = 18;
    if (codes.contains(u'A'))
        couleur = Couleur::TexteSecondaire;
}

MesureTexte::Police &MesureTexte::police(const StyleTexte &style)
{
    const auto place = size_t(style.hauteur * 8 + style.gras * 4 + style.italique * 2 + style.souligne);
    if (place >= m_polices.size())
        m_polices.resize(place + 1);
    std::unique_ptr<Police> &police = m_polices[place];
    if (!police) {
        QFont f = PoliceArial(style.hauteur, style.gras);
        f.setItalic(style.italique);
        f.setUnderline(style.souligne);
        police = std::make_unique<Police>(f);
    }
    return *police;
}

int MesureTexte::largeur(const StyleTexte &style, const QString &texte)
{
    if (texte.isEmpty())
        return 0;
    Police &p = police(style);
    const auto connue = p.largeurs.constFind(texte);
    if (connue != p.largeurs.constEnd())
        return *connue;
    if (p.largeurs.size() > textesGardes)
        p.largeurs.clear();
    const int largeur = p.metriques.horizontalAdvance(texte);
    p.largeurs.insert(texte, largeur);
    return largeur;
}

void MesureTexte::ecrire(QPainter &toile, const StyleTexte &style, int x, int y, const QString &texte)
{
    if (texte.isEmpty())
        return;
    Police &p = police(style);
    toile.setFont(p.police);
    toile.setPen(style.couleur);
    toile.drawText(x, y + p.metriques.ascent(), texte);
}

QString MesureTexte::tronquer(const StyleTexte &style, const QString &texte, int largeur)
{
    if (this->largeur(style, texte) <= largeur)
        return texte;
    const QString points = QStringLiteral("...");
    Police &p = police(style);
    qsizetype tient = 0;
    for (qsizetype trop = texte.size(); trop - tient > 1;) {
        const qsizetype milieu = (tient + trop) / 2;
        (p.metriques.horizontalAdvance(texte.left(milieu) + points) <= largeur ? tient : trop) = milieu;
    }
    if (tient > 0 && texte[tient - 1].isHighSurrogate())
        --tient;
    return texte.left(tient) + points;
}

int MesureTexte::largeurBalises(const StyleTexte &style, const QString &html)
{
    if (!html.contains(u'<') && !html.contains(u'&'))
        return largeur(style, html);
    TexteHTML texte;
    texte.definir(html, police(style).police, style.couleur);
    return texte.largeurNaturelle();
}

void MesureTexte::ecrireBalises(QPainter &toile, const StyleTexte &style, const QRect &place, const QString &html,
                                int hauteurMax)
{
    TexteHTML texte;
    texte.definir(html, police(style).police, style.couleur);
    texte.abreger({place.width(), hauteurMax});
    // A single line stands where a plain text would, although its own height is rounded up.
    const int mesuree = texte.hauteur(place.width());
    const int libre = place.height() - (mesuree <= hauteur(style) + 1 ? hauteur(style) : mesuree);
    texte.dessiner(toile, {place.left(), place.top() + std::max(arrondirEntier(libre / 2.0), 0)}, place.width());
}
