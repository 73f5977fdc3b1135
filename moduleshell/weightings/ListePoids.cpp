#include "moduleshell/weightings/ListePoids.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "resources/texts/screens/TextesEditeursPoids.h"

#include <QLabel>
#include <QRegularExpression>
#include <QVBoxLayout>

std::optional<qint64> lirePoidsSaisi(const QString &texte)
{
    static const QRegularExpression entier(QRegularExpression::anchoredPattern("-?[0-9]+"));
    if (!entier.match(texte).hasMatch())
        return std::nullopt;
    bool tient = false;
    const qint64 valeur = texte.toLongLong(&tient);
    return tient ? valeur : (texte.startsWith('-') ? -1 : 1) * std::numeric_limits<qint64>::max();
}

ListePoids::ListePoids(const Reglage &reglage, QHash<int, qint64> poids)
    : m_reglage(reglage), m_grille(new Grille), m_tableau(new TGestionnaireTableau(nullptr, m_grille, 0, false, this)),
      lb_aucun(new QLabel(TextesEditeursPoids::aucun())), m_poids(std::move(poids))
{
    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins(0, 0, 0, 0);
    disposition->addWidget(m_grille);
    disposition->addWidget(lb_aucun);
    m_grille->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    m_grille->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    lb_aucun->setAlignment(Qt::AlignCenter);

    m_tableau->SetColonneExtensible(Nom);
    m_tableau->AjouterColonneLargeurFixe(Poids, 110);
    m_tableau->SetColonnesMarquees(Case, Poids);
    m_grille->setCellule([this](int colonne, int ligne) {
        const QString texte = m_grille->texte(colonne, ligne);
        if (colonne == Case)
            return CustomCellDraw(texte, CelluleCoche, m_reglage.longue ? "F" : "");
        if (colonne == Nom)
            return CustomCellDraw(texte, CelluleTexteCourt);
        return CustomCellDraw(m_reglage.longue && texte == "0" ? "-" : texte, CelluleNombre);
    });
    m_grille->setTriable(reglage.longue);
    m_grille->setPeutTrier([](int colonne) { return colonne != Case; });
    m_grille->setEditeur(Poids, {reglage.editeur, 0, reglage.maximum, {}});
    m_grille->setValiderEdition([this](int, int ligne, QString &texte) { return saisir(ligne, texte); });
    connect(m_grille, &Grille::editionChangee, this, [this] { m_frappe = true; });
    connect(m_grille, &Grille::editionTerminee, this, [this] { m_frappe = false; });
    connect(m_grille, &Grille::clic, this, &ListePoids::cliquer);
    connect(m_grille, &Grille::caseCliquee, this, &ListePoids::cochesChangees);
    connect(m_grille, &Grille::redimensionnement, m_tableau, &TGestionnaireTableau::AjusterColonneExtensible);
}

void ListePoids::remplir(const QList<Ligne> &lignes)
{
    m_grille->finirEdition();
    m_tableau->DebutRemplissage();
    m_grille->vider();
    m_grille->setTaille(3, lignes.size() + 1);
    m_grille->setLigne(0, {m_reglage.longue ? "N" : "", m_reglage.titreNom, m_reglage.titrePoids});
    m_ids.clear();
    for (const Ligne &ligne : lignes) {
        m_ids << ligne.id;
        m_grille->setLigne(m_ids.size(), {"N", ligne.nom, QString::number(poids(ligne.id))});
        m_grille->setCaseACocher(Case, m_ids.size());
    }
    if (m_reglage.longue)
        trierParPoids();
    m_tableau->FinRemplissage();
    m_grille->remonter(); // a filter has chosen others
    m_grille->setVisible(!lignes.isEmpty());
    lb_aucun->setVisible(lignes.isEmpty());
    emit cochesChangees();
}

// --- Ticks

void ListePoids::cliquer(int colonne, int ligne)
{
    if (ligne == 0 && colonne == Case && m_reglage.longue) {
        const bool tous = m_grille->texte(Case, 0) != "Y";
        m_grille->setTexte(Case, 0, tous ? "Y" : "N");
        cocher([tous](int, bool) { return tous; });
    } else if (ligne > 0 && colonne == Nom) {
        m_grille->cocher(Case, ligne, !m_grille->estCochee(Case, ligne));
        emit cochesChangees();
    }
}

void ListePoids::cocher(const std::function<bool(int, bool)> &etat)
{
    m_grille->finirEdition();
    for (int ligne = 1; ligne <= m_ids.size(); ++ligne)
        m_grille->cocher(Case, ligne, etat(m_ids[ligne - 1], m_grille->estCochee(Case, ligne)));
    emit cochesChangees();
}

std::optional<qint64> ListePoids::premierPoidsCoche() const
{
    for (int ligne : m_grille->lignesAffichees())
        if (m_grille->estCochee(Case, ligne))
            return poids(m_ids[ligne - 1]);
    return std::nullopt;
}

// --- Weights

void ListePoids::setPoids(int id, qint64 poids)
{
    m_poids[id] = m_modifies[id] = poids;
}

void ListePoids::attribuer(const std::function<qint64(int)> &nouveau)
{
    m_grille->finirEdition();
    for (int ligne = 1; ligne <= m_ids.size(); ++ligne) {
        if (!m_grille->estCochee(Case, ligne))
            continue;
        const int id = m_ids[ligne - 1];
        setPoids(id, nouveau(id));
        m_grille->setTexte(Poids, ligne, QString::number(poids(id)));
    }
}

bool ListePoids::saisir(int ligne, QString &texte)
{
    const std::optional<qint64> saisi = lirePoidsSaisi(texte.trimmed());
    if (!saisi || ligne > m_ids.size())
        return false;
    const int id = m_ids[ligne - 1];
    if (*saisi != poids(id)) // a search volume may lie above the maximum
        setPoids(id, std::clamp<qint64>(*saisi, 0, m_reglage.maximum));
    texte = QString::number(poids(id));
    return true;
}

QHash<int, qint64> ListePoids::modifies()
{
    m_grille->finirEdition();
    return m_modifies;
}
