#include "displaykit/tables/ModeleGrille.h"

#include "runtime/TGestionnaireLogKRVV4.h"

#include <algorithm>

namespace {

void signaler(const char *operation, int colonne, int ligne)
{
    writeLog(QStringLiteral("Grille.%1 -> indice hors limites (%2, %3)")
                 .arg(QLatin1String(operation))
                 .arg(colonne)
                 .arg(ligne));
}

} // namespace

bool ModeleGrille::existe(int colonne, int ligne, const char *operation) const
{
    if (colonne >= 0 && colonne < m_colonnes && ligne >= 0 && ligne < m_lignes)
        return true;
    signaler(operation, colonne, ligne);
    return false;
}

bool ModeleGrille::colonneExiste(int colonne, const char *operation) const
{
    if (colonne >= 0 && colonne < m_colonnes)
        return true;
    signaler(operation, colonne, -1);
    return false;
}

void ModeleGrille::changerDisposition()
{
    m_aJour = false;
    dispositionModifiee();
}

void ModeleGrille::setTaille(int colonnes, int lignes)
{
    colonnes = std::max(colonnes, 0);
    lignes = std::max(lignes, 0);
    if (colonnes == m_colonnes && lignes == m_lignes)
        return;
    if (colonnes == m_colonnes || m_textes.empty()) {
        m_textes.resize(size_t(colonnes) * size_t(lignes));
    } else {
        std::vector<QString> textes(size_t(colonnes) * size_t(lignes));
        for (int l = 0; l < std::min(lignes, m_lignes); ++l)
            for (int c = 0; c < std::min(colonnes, m_colonnes); ++c)
                textes[size_t(l) * colonnes + c].swap(m_textes[size_t(l) * m_colonnes + c]);
        m_textes.swap(textes);
    }
    m_colonnes = colonnes;
    m_lignes = lignes;
    m_colonnesMasquees.resize(size_t(colonnes));
    m_lignesMasquees.resize(size_t(lignes));
    m_ordre.clear();
    m_noeuds.removeIf([lignes](auto noeud) { return noeud.key() >= lignes; });
    changerDisposition();
}

void ModeleGrille::vider()
{
    std::fill(m_textes.begin(), m_textes.end(), QString());
    m_attributs.clear();
    m_fusionsParLigne.clear();
    m_noeuds.clear();
    m_lignesMasquees.assign(size_t(m_lignes), false);
    m_ordre.clear();
    changerDisposition();
}

void ModeleGrille::setTexte(int colonne, int ligne, const QString &texte)
{
    if (!existe(colonne, ligne, "setTexte"))
        return;
    QString &place = m_textes[size_t(ligne) * m_colonnes + colonne];
    if (place == texte)
        return;
    place = texte;
    ligneModifiee(ligne);
}

QString ModeleGrille::texte(int colonne, int ligne) const
{
    return existe(colonne, ligne, "texte") ? m_textes[size_t(ligne) * m_colonnes + colonne] : QString();
}

int ModeleGrille::entier(int colonne, int ligne, int defaut) const
{
    bool lu = false;
    const int valeur = texte(colonne, ligne).toInt(&lu);
    return lu ? valeur : defaut;
}

void ModeleGrille::setLigne(int ligne, const QStringList &textes)
{
    for (int c = 0; c < textes.size(); ++c)
        setTexte(c, ligne, textes[c]);
}

void ModeleGrille::setLignesFixes(int nombre)
{
    nombre = std::clamp(nombre, 0, 2);
    if (nombre == m_lignesFixes)
        return;
    m_lignesFixes = nombre;
    m_ordre.clear();
    changerDisposition();
}

void ModeleGrille::setColonnesFixes(int nombre)
{
    m_colonnesFixes = std::clamp(nombre, 0, 1);
    changerDisposition();
}

void ModeleGrille::setLignesPied(int nombre)
{
    if (nombre == m_lignesPied)
        return;
    m_lignesPied = nombre;
    changerDisposition();
}

void ModeleGrille::masquerColonne(int colonne, bool masquer)
{
    if (!colonneExiste(colonne, "masquerColonne") || m_colonnesMasquees[size_t(colonne)] == masquer)
        return;
    m_colonnesMasquees[size_t(colonne)] = masquer;
    changerDisposition();
}

bool ModeleGrille::colonneMasquee(int colonne) const
{
    return colonne < 0 || colonne >= m_colonnes || m_colonnesMasquees[size_t(colonne)];
}

void ModeleGrille::masquerLigne(int ligne, bool masquer)
{
    if (!existe(0, ligne, "masquerLigne") || m_lignesMasquees[size_t(ligne)] == masquer)
        return;
    m_lignesMasquees[size_t(ligne)] = masquer;
    changerDisposition();
}

bool ModeleGrille::ligneMasquee(int ligne) const
{
    return ligne < 0 || ligne >= m_lignes || m_lignesMasquees[size_t(ligne)];
}

const ModeleGrille::Attributs *ModeleGrille::attributs(int colonne, int ligne) const
{
    if (m_attributs.isEmpty())
        return nullptr;
    const auto trouve = m_attributs.constFind(cle(colonne, ligne));
    return trouve == m_attributs.constEnd() ? nullptr : &*trouve;
}

void ModeleGrille::fusionner(int colonne, int ligne, int nombre)
{
    if (!existe(colonne, ligne, "fusionner"))
        return;
    Attributs &a = creerAttributs(colonne, ligne);
    const bool avant = a.fusion > 1;
    a.fusion = std::clamp(nombre, 1, m_colonnes - colonne);
    m_fusionsParLigne[ligne] += int(a.fusion > 1) - int(avant);
    changerDisposition();
}

int ModeleGrille::fusion(int colonne, int ligne) const
{
    const Attributs *a = attributs(colonne, ligne);
    return a ? a->fusion : 1;
}

int ModeleGrille::origineFusion(int colonne, int ligne) const
{
    if (m_fusionsParLigne.isEmpty() || m_fusionsParLigne.value(ligne) == 0)
        return colonne;
    for (int c = colonne; c >= 0; --c) {
        const int largeur = fusion(c, ligne);
        if (largeur > 1 && c + largeur > colonne)
            return c;
    }
    return colonne;
}

void ModeleGrille::setImage(int colonne, int ligne, const QPixmap &image, int marge)
{
    if (!existe(colonne, ligne, "setImage"))
        return;
    Attributs &a = creerAttributs(colonne, ligne);
    a.image = image;
    a.marge = marge;
    ligneModifiee(ligne);
}

QPixmap ModeleGrille::image(int colonne, int ligne) const
{
    const Attributs *a = attributs(colonne, ligne);
    return a ? a->image : QPixmap();
}

int ModeleGrille::margeImage(int colonne, int ligne) const
{
    const Attributs *a = attributs(colonne, ligne);
    return a ? a->marge : 0;
}

void ModeleGrille::setCaseACocher(int colonne, int ligne, bool presente)
{
    if (!existe(colonne, ligne, "setCaseACocher"))
        return;
    creerAttributs(colonne, ligne).caseACocher = presente;
    ligneModifiee(ligne);
}

bool ModeleGrille::estCaseACocher(int colonne, int ligne) const
{
    const Attributs *a = attributs(colonne, ligne);
    return a && a->caseACocher;
}

bool ModeleGrille::estCochee(int colonne, int ligne) const
{
    return texte(colonne, ligne).compare(QLatin1String("y"), Qt::CaseInsensitive) == 0;
}

void ModeleGrille::cocher(int colonne, int ligne, bool cochee)
{
    setTexte(colonne, ligne, cochee ? QStringLiteral("Y") : QStringLiteral("N"));
}

void ModeleGrille::ajouterNoeud(int ligne, int nombreEnfants)
{
    if (!existe(0, ligne, "ajouterNoeud") || nombreEnfants < 1)
        return;
    m_noeuds[ligne].enfants = nombreEnfants;
    changerDisposition();
}

bool ModeleGrille::noeudReplie(int ligne) const
{
    return m_noeuds.value(ligne).replie;
}

void ModeleGrille::replierNoeud(int ligne, bool replier)
{
    const auto noeud = m_noeuds.find(ligne);
    if (noeud == m_noeuds.end() || noeud->replie == replier)
        return;
    noeud->replie = replier;
    changerDisposition();
}

void ModeleGrille::replierTout(bool replier)
{
    for (Noeud &noeud : m_noeuds)
        noeud.replie = replier;
    changerDisposition();
}

void ModeleGrille::setFiltre(Filtre filtre, std::function<bool(int)> condition)
{
    if (!condition && !m_filtres[filtre])
        return;
    m_filtres[filtre] = std::move(condition);
    changerDisposition();
}

void ModeleGrille::appliquerFiltres()
{
    changerDisposition();
}

void ModeleGrille::setOrdre(std::vector<int> ordre)
{
    m_ordre = std::move(ordre);
    changerDisposition();
}

const std::vector<int> &ModeleGrille::lignesAffichees() const
{
    if (m_aJour)
        return m_affichees;
    const int debut = lignesFixes();
    const int fin = debutPied();

    std::vector<bool> absentes = m_lignesMasquees;
    for (auto noeud = m_noeuds.cbegin(); noeud != m_noeuds.cend(); ++noeud)
        if (noeud->replie)
            for (int l = noeud.key() + 1; l <= std::min(noeud.key() + noeud->enfants, m_lignes - 1); ++l)
                absentes[size_t(l)] = true;

    m_affichees.clear();
    m_affichees.reserve(size_t(std::max(fin - debut, 0)));
    m_rangs.assign(size_t(m_lignes), -1);
    const auto ajouter = [&](int l) {
        if (l < debut || l >= fin || absentes[size_t(l)])
            return;
        for (const auto &filtre : m_filtres)
            if (filtre && !filtre(l))
                return;
        m_rangs[size_t(l)] = int(m_affichees.size());
        m_affichees.push_back(l);
    };
    if (m_ordre.empty()) {
        for (int l = debut; l < fin; ++l)
            ajouter(l);
    } else {
        for (int l : m_ordre)
            ajouter(l);
    }
    m_aJour = true;
    return m_affichees;
}

int ModeleGrille::rangLigne(int ligne) const
{
    lignesAffichees();
    return ligne < 0 || ligne >= m_lignes ? -1 : m_rangs[size_t(ligne)];
}
