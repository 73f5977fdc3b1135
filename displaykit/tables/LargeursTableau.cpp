#include "displaykit/tables/LargeursTableau.h"

#include "runtime/arrondis.h"

#include <QStyle>

namespace {

constexpr int largeurMinimale = 50; // a column that takes the free width gets it from there on

} // namespace

int LargeursTableau::largeurLibre(const std::function<bool(int)> &comptee) const
{
    const Grille &grille = *m_etat.grille;
    int libre = grille.width();
    if (grille.hauteurTotale() > grille.height())
        libre -= grille.style()->pixelMetric(QStyle::PM_ScrollBarExtent, nullptr, &grille) + 2;
    for (int colonne : grille.colonnesAffichees())
        if (comptee(colonne))
            libre -= grille.largeurColonne(colonne);
    return libre;
}

void LargeursTableau::repartir()
{
    Grille &grille = *m_etat.grille;
    QList<int> colonnes = m_etat.colonnesReparties;
    colonnes.removeIf([&](int colonne) { return grille.colonneMasquee(colonne); });
    const int libre = largeurLibre([&](int colonne) { return !colonnes.contains(colonne); });
    const int nombre = int(colonnes.size());
    for (int i = 0; i < nombre; ++i) {
        // Counted from the left edge, so that no pixel is left over at the right one.
        const int part = libre * (i + 1) / nombre - libre * i / nombre;
        // A fixed width is the least that such a column gets: the table scrolls then.
        const int minimum = std::max(m_etat.largeursFixes.value(colonnes[i]), largeurMinimale);
        grille.setLargeurColonne(colonnes[i], std::max(part, minimum));
    }
}

void LargeursTableau::ajuster()
{
    Grille &grille = *m_etat.grille;
    if (m_etat.type != TableauColonnesEgales) {
        for (int colonne : grille.colonnesAffichees()) {
            if (m_etat.colonnesReparties.contains(colonne))
                continue;
            const int connue = m_etat.largeursFixes.value(colonne, m_etat.largeursMesurees.value(colonne, -1));
            grille.setLargeurColonne(colonne, connue >= 0 ? connue : std::max(grille.largeurContenu(colonne), 10));
        }
    }
    suivreLargeur();
}

void LargeursTableau::suivreLargeur()
{
    Grille &grille = *m_etat.grille;
    if (m_etat.type == TableauColonnesEgales) {
        partager();
        return;
    }
    repartir();

    const int extensible = m_etat.colonneExtensible;
    if (grille.colonneMasquee(extensible))
        return;
    for (int colonne : m_etat.colonnesCedantes) // what they need, which a narrower window may have taken
        grille.setLargeurColonne(colonne, m_etat.largeursMesurees.value(colonne, grille.largeurColonne(colonne)));
    int libre = largeurLibre([extensible](int c) { return c != extensible; });
    int minimum = (m_etat.extensibleEntiere ? m_etat.largeursMesurees : m_etat.largeursFixes).value(extensible);
    if (m_etat.type == TableauPremiereFixe && extensible == 0) // the others scroll beside it
        minimum = std::min(minimum, grille.width() / 2);
    if (libre < minimum && (m_etat.extensibleEntiere || !m_etat.colonnesCedantes.isEmpty())) {
        ceder(minimum - libre, minimum);
        libre = minimum; // where that isn't enough the table scrolls
    }
    if (libre >= largeurMinimale)
        grille.setLargeurColonne(extensible, libre);
    else if (m_etat.largeursFixes.contains(extensible)) // not what it had in a wider window
        grille.setLargeurColonne(extensible, m_etat.largeursFixes[extensible]);
}

// The widest first, none below `minimum`.
void LargeursTableau::ceder(int manque, int minimum)
{
    QList<int> colonnes = m_etat.colonnesCedantes;
    const auto largeur = [this](int colonne) { return m_etat.grille->largeurColonne(colonne); };
    std::ranges::sort(colonnes, std::greater(), largeur);
    for (int colonne : std::as_const(colonnes)) {
        const int part = std::clamp(largeur(colonne) - minimum, 0, manque);
        m_etat.grille->setLargeurColonne(colonne, largeur(colonne) - part);
        manque -= part;
    }
}

void LargeursTableau::partager()
{
    Grille &grille = *m_etat.grille;
    const QList<int> colonnes = grille.colonnesAffichees();
    int reste = largeurLibre([](int) { return false; });
    for (qsizetype i = 0; i < colonnes.size(); ++i) {
        const int largeur = arrondirEntier(double(reste) / double(colonnes.size() - i));
        grille.setLargeurColonne(colonnes[i], largeur);
        reste -= largeur;
    }
}
