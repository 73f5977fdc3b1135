#include "modules/ranktracker/best/LegendeColonnes.h"

#include "charts/couleurs.h"
#include "controls/UZeltoCommun.h"
#include "resources/texts/screens/TextesPonctuation.h"

#include <QPainter>

LegendeColonnes::LegendeColonnes()
{
    setLignesFixes(0);
    setHauteurDefaut(18);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setCellule([this](int, int ligne) {
        return celluleDessinee(0, [=, this](QPainter &toile, const QRect &zone) { dessiner(toile, zone, ligne); });
    });
    connect(this, &Grille::redimensionnement, this, [this] { setLargeurColonne(0, viewport()->width()); });
    connect(this, &Grille::survol, this, [this](const QPoint &point) {
        const QString nom = m_entrees.value(celluleA(point).ligne).nom;
        setToolTip(nom.isEmpty() ? QString() : "<nobr>" + nom.toHtmlEscaped() + "</nobr>");
    });
    setTaille(1, 0);
}

void LegendeColonnes::remplir(const QList<Entree> &entrees)
{
    m_entrees = entrees;
    m_surlignee = -1;
    setTaille(1, entrees.size());
    repeindre();
}

void LegendeColonnes::surligner(int entree)
{
    if (entree < 0 || entree >= m_entrees.size() || entree == m_surlignee)
        return;
    m_surlignee = entree;
    montrerLigne(entree);
    repeindre();
}

void LegendeColonnes::dessiner(QPainter &toile, const QRect &zone, int entree) const
{
    if (entree == m_surlignee)
        toile.fillRect(zone, Couleur::FondSurligne);
    QRect place = zone.adjusted(4, 0, -2, 0);
    const auto ecrire = [&](const QString &texte, bool gras) {
        toile.setFont(PoliceArial(11, gras));
        const QString coupe = toile.fontMetrics().elidedText(texte, Qt::ElideRight, place.width());
        toile.drawText(place, Qt::AlignVCenter, coupe);
        place.setLeft(place.left() + toile.fontMetrics().horizontalAdvance(coupe));
    };
    toile.setPen(Qt::black);
    ecrire(m_entrees[entree].court, true);
    ecrire(TextesPonctuation::deuxPoints() + m_entrees[entree].nom, entree == m_surlignee);
}
