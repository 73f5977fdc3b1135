#include "collection/pages/expressions.h"

#include "runtime/text/TexteOutils.h"

#include <QHash>
#include <QSet>

#include <algorithm>

namespace {

constexpr int MOTS_CENTRAUX = 50;
constexpr int VOISINS = 4;
constexpr int LONGUEUR_MAX = 9;

enum class Liaison : char { Ordinaire, Article, Jonction, Bloquant };

Liaison classerMotLiaison(QStringView mot)
{
    static const QSet<QStringView> articles = {u"la", u"le", u"les", u"des", u"un", u"une", u"par", u"se"};
    static const QSet<QStringView> jonctions = {u"de", u"a",   u"et",  u"pour", u"en",   u"du",   u"sur",
                                                u"au", u"aux", u"ses", u"ou",   u"avec", u"dans", u"son"};
    static const QSet<QStringView> bloquants = {u"http", u"and", u"www", u"nos", u"notre", u"vos", u"votre",
                                                u"que",  u"il",  u"est", u"ils", u"je",    u"tu",  u"vous",
                                                u"elle", u"the", u"of",  u"is",  u"l",     u"t",   u"d"};
    if (articles.contains(mot))
        return Liaison::Article;
    if (jonctions.contains(mot))
        return Liaison::Jonction;
    return bloquants.contains(mot) || EstFormeVerbale(mot) ? Liaison::Bloquant : Liaison::Ordinaire;
}

double facteurDeLigne(ZonePage zone)
{
    static constexpr double FACTEURS[] = {0, 5.0, 3.5, 3.0, 1.0, 1.0, 0.2, 0.2, 0.4};
    return FACTEURS[int(zone)];
}

// One place where a central word stands.
struct Centre
{
    const Tpage_FullLigne *ligne;
    int position;
};

class Recherche
{
public:
    explicit Recherche(const ClassementMots &classement);
    std::vector<Tpage_Mot> expressions() &&;

private:
    std::vector<Centre> centres() const;
    void voisinsMot(const Centre &centre, int sens, double poids);
    void etendreExpression(const Centre &centre, int position, int sens, double poids);
    void ajouterExpression(const Centre &centre, int position, bool entiere, double poids);
    Tpage_Mot &expressionDe(std::span<const int> mots);

    const ClassementMots &m_classement;
    const Tan &m_page;
    std::vector<Liaison> m_liaisons; // by word
    // For each place in the page's text, a bit for each form of expression that was found to start there:
    // what is found from both its ends counts once.
    std::vector<quint16> m_trouvees;
    // A pair is known by the numbers of its two words, a longer one by its text.
    QHash<quint64, int> m_paires;
    QHash<QString, int> m_longues;
    std::vector<Tpage_Mot> m_expressions;
};

Recherche::Recherche(const ClassementMots &classement)
    : m_classement(classement), m_page(classement.page()), m_liaisons(m_page.mots().size())
{
    for (const int numero : classement.ordre())
        m_liaisons[numero] = classerMotLiaison(classement.getMot(numero).texte);
    if (!m_page.lignes().empty())
        m_trouvees.resize(m_page.lignes().back().premierMot + m_page.lignes().back().nbMots);
}

std::vector<Tpage_Mot> Recherche::expressions() &&
{
    for (const Centre &centre : centres()) {
        const int mot = m_page.motsDe(*centre.ligne)[centre.position];
        for (const int sens : {-1, 1})
            voisinsMot(centre, sens, facteurDeLigne(centre.ligne->zone) * m_classement.rarete(mot));
    }
    for (Tpage_Mot &expression : m_expressions)
        if (expression.occurrences == 1)
            expression.poids = 0;
    // Most weigh nothing, and needn't be sorted.
    const auto legeres = std::ranges::stable_partition(m_expressions, [](const Tpage_Mot &e) { return e.poids > 0; });
    std::ranges::stable_sort(m_expressions.begin(), legeres.begin(), std::greater(), &Tpage_Mot::poids);
    return std::move(m_expressions);
}

// By the rank of the word, then in page order.
std::vector<Centre> Recherche::centres() const
{
    std::vector<int> rangs(m_page.mots().size(), -1);
    std::vector<std::vector<Centre>> parRang;
    for (const int numero : m_classement.ordre()) {
        if (m_classement.getMot(numero).ignore)
            continue;
        rangs[numero] = int(parRang.size());
        parRang.emplace_back();
        if (parRang.size() == MOTS_CENTRAUX)
            break;
    }
    for (const Tpage_FullLigne &ligne : m_page.lignes())
        if (m_classement.retient(ligne))
            for (int position = 0; position < ligne.nbMots; ++position)
                if (const int rang = rangs[m_page.motsDe(ligne)[position]]; rang >= 0)
                    parRang[rang].push_back({&ligne, position});
    std::vector<Centre> tous;
    for (const std::vector<Centre> &duMot : parRang)
        tous.insert(tous.end(), duMot.begin(), duMot.end());
    return tous;
}

void Recherche::voisinsMot(const Centre &centre, int sens, double poids)
{
    const std::span<const int> mots = m_page.motsDe(*centre.ligne);
    etendreExpression(centre, centre.position + sens, sens, poids);
    for (int distance = 2; distance <= VOISINS; ++distance) {
        const int position = centre.position + sens * distance;
        if (position < 0 || position >= std::ssize(mots))
            return;
        poids /= 2;
        if (mots[position] != mots[centre.position] && m_liaisons[mots[position]] == Liaison::Ordinaire)
            ajouterExpression(centre, position, false, poids);
    }
}

// All that stands between the centre and the position are articles and joining words.
void Recherche::etendreExpression(const Centre &centre, int position, int sens, double poids)
{
    const std::span<const int> mots = m_page.motsDe(*centre.ligne);
    const int longueur = std::abs(position - centre.position) + 1;
    if (position < 0 || position >= std::ssize(mots) || longueur > LONGUEUR_MAX ||
        mots[position] == mots[centre.position])
        return;
    const Liaison liaison = m_liaisons[mots[position]];
    if (liaison == Liaison::Article || liaison == Liaison::Jonction)
        etendreExpression(centre, position + sens, sens, poids);
    // An expression may start with an article, but "la maison" is none.
    if (liaison == Liaison::Ordinaire || (liaison == Liaison::Article && sens < 0 && longueur > 2))
        ajouterExpression(centre, position, longueur > 2, poids);
}

// From the centre to the position, with the words between them or without.
void Recherche::ajouterExpression(const Centre &centre, int position, bool entiere, double poids)
{
    const std::span<const int> mots = m_page.motsDe(*centre.ligne);
    const int debut = std::min(centre.position, position), ecart = std::abs(position - centre.position);
    const quint16 forme = 1 << (entiere ? VOISINS + ecart : ecart);
    quint16 &trouvees = m_trouvees[centre.ligne->premierMot + debut];
    if (trouvees & forme)
        return;
    trouvees |= forme;

    const int paire[] = {mots[debut], mots[debut + ecart]};
    Tpage_Mot &expression = expressionDe(entiere ? mots.subspan(debut, ecart + 1) : std::span<const int>(paire));
    ++expression.occurrences;
    expression.poids += m_classement.rarete(mots[position]) * poids / 2;
}

Tpage_Mot &Recherche::expressionDe(std::span<const int> mots)
{
    const auto texte = [&] {
        qsizetype longueur = 0;
        for (const int mot : mots)
            longueur += m_page.mots()[mot].texte.size() + 1;
        QString resultat;
        resultat.reserve(longueur);
        for (const int mot : mots)
            resultat.append(m_page.mots()[mot].texte).append(u' ');
        resultat.chop(1);
        return resultat;
    };
    int &rang = mots.size() == 2 ? m_paires[quint64(mots[0]) << 32 | quint32(mots[1])] : m_longues[texte()];
    if (rang == 0) {
        m_expressions.push_back({.texte = texte()});
        rang = int(m_expressions.size());
    }
    return m_expressions[rang - 1];
}

} // namespace

std::vector<Tpage_Mot> chercherExpressions(const ClassementMots &classement)
{
    return Recherche(classement).expressions();
}
