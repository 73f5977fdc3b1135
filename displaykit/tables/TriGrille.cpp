#include "displaykit/tables/TriGrille.h"

#include "displaykit/tables/ValeursTableau.h"

#include <QCollator>
#include <QHash>

#include <algorithm>
#include <cmath>

namespace {

// A number, with its decimal point or comma, and with " %" behind it or not.
bool lireNombre(QStringView texte, double &valeur)
{
    if (texte.endsWith(u'%'))
        texte = texte.chopped(1);
    texte = texte.trimmed();
    if (texte.isEmpty())
        return false;
    const QChar premier = texte.front();
    if (!premier.isDigit() && premier != u'-' && premier != u'+' && premier != u'.')
        return false;
    if (texte.size() <= 9) { // most cells hold a short integer
        const bool signe = !premier.isDigit();
        int entier = 0;
        qsizetype i = signe;
        for (; i < texte.size() && texte[i] >= u'0' && texte[i] <= u'9'; ++i)
            entier = entier * 10 + (texte[i].unicode() - u'0');
        if (i == texte.size() && i > qsizetype(signe)) {
            valeur = premier == u'-' ? -entier : entier;
            return premier != u'.';
        }
    }
    bool lu = false;
    valeur = texte.toDouble(&lu);
    if (!lu && texte.contains(u','))
        valeur = texte.toString().replace(u',', u'.').toDouble(&lu);
    return lu && std::isfinite(valeur);
}

} // namespace

std::vector<CleTri> clesTri(const std::vector<QString> &textes, const std::function<bool(size_t)> &estCode)
{
    std::vector<CleTri> cles(textes.size());
    QHash<QString, int> numeros; // each different text once: columns repeat theirs
    std::vector<QCollatorSortKey> ordres;
    std::vector<int> numeroDe(textes.size(), -1);
    QCollator collation(QLocale(QLocale::French, QLocale::France));
    collation.setCaseSensitivity(Qt::CaseInsensitive);

    for (size_t i = 0; i < textes.size(); ++i) {
        const QStringView texte = QStringView(textes[i]).trimmed();
        if (texte.isEmpty() || texte == u"-")
            continue;
        CleTri &cle = cles[i];
        if (lireNombre(texte, cle.valeur)) {
            const bool code = std::abs(cle.valeur) > dernierePosition && estCode && estCode(i);
            cle.classe = code ? CleTri::SansValeur : CleTri::Nombre;
            continue;
        }
        cle.classe = CleTri::Texte;
        const auto connu = numeros.constFind(textes[i]);
        if (connu != numeros.constEnd()) {
            numeroDe[i] = *connu;
            continue;
        }
        numeroDe[i] = int(ordres.size());
        numeros.insert(textes[i], numeroDe[i]);
        ordres.push_back(collation.sortKey(textes[i]));
    }
    if (ordres.empty())
        return cles;

    std::vector<int> rangs(ordres.size());
    for (size_t i = 0; i < rangs.size(); ++i)
        rangs[i] = int(i);
    std::sort(rangs.begin(), rangs.end(),
              [&](int a, int b) { return ordres[size_t(a)].compare(ordres[size_t(b)]) < 0; });
    std::vector<int> valeurs(ordres.size());
    int valeur = 0;
    for (size_t i = 0; i < rangs.size(); ++i) {
        if (i > 0 && ordres[size_t(rangs[i - 1])].compare(ordres[size_t(rangs[i])]) != 0)
            ++valeur;
        valeurs[size_t(rangs[i])] = valeur;
    }
    for (size_t i = 0; i < textes.size(); ++i)
        if (numeroDe[i] >= 0)
            cles[i].valeur = valeurs[size_t(numeroDe[i])];
    return cles;
}

void trierLignes(std::vector<int> &lignes, int premiere, const std::vector<CritereTri> &criteres,
                 const std::vector<std::vector<CleTri>> &cles)
{
    std::stable_sort(lignes.begin(), lignes.end(), [&](int a, int b) {
        for (size_t i = 0; i < criteres.size(); ++i) {
            const CleTri &x = cles[i][size_t(a - premiere)];
            const CleTri &y = cles[i][size_t(b - premiere)];
            if (x.classe == CleTri::SansValeur || y.classe == CleTri::SansValeur) {
                if (x.classe != y.classe)
                    return y.classe == CleTri::SansValeur;
                continue;
            }
            const bool descendant = criteres[i].descendant;
            if (x.classe != y.classe)
                return (x.classe < y.classe) != descendant;
            if (x.valeur != y.valeur)
                return (x.valeur < y.valeur) != descendant;
        }
        return false;
    });
}
