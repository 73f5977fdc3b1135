#include "moduleshell/weightings/TframePonderationOR.h"

#include "displaykit/LibelleLien.h"
#include "moduleshell/weightings/ListePoids.h"
#include "moduleshell/weightings/PanneauPoids.h"
#include "resources/texts/screens/TextesEditeursPoids.h"
#include "results/positions/ponderations.h"

#include <QBoxLayout>
#include <QLineEdit>

TframePonderationOR::TframePonderationOR(const TdatasetOR &dataset) : m_dataset(dataset)
{
    QHash<int, qint64> poids;
    for (const TindOr &moteur : dataset.moteurs)
        poids[moteur.id] = moteur.ponderation;
    AdvORPonderations =
        new ListePoids({TextesEditeursPoids::moteurs(), TextesEditeursPoids::ponderation(), 100}, poids);

    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins(0, 0, 0, 0);
    disposition->setSpacing(0);
    disposition->addWidget(creerHaut());
    disposition->addWidget(AdvORPonderations, 1);
    disposition->addWidget(new PanneauPoids(*AdvORPonderations));
    disposition->addWidget(barreValider([this] { valider(); }, TextesEditeursPoids::pourTousProjets()));
    remplir({});
}

QWidget *TframePonderationOR::creerHaut()
{
    auto *ed_filtre = new QLineEdit;
    ed_filtre->setFixedWidth(300);
    ed_filtre->setPlaceholderText(TextesEditeursPoids::filtrer());
    connect(ed_filtre, &QLineEdit::textChanged, this, &TframePonderationOR::remplir);

    auto *liens = new QHBoxLayout;
    liens->setSpacing(24);
    const auto ajouter = [&](const QString &texte, bool (*etat)(int, bool)) {
        liens->addWidget(lien(texte, [=, this] { AdvORPonderations->cocher(etat); }));
    };
    ajouter(TextesEditeursPoids::tout(), [](int, bool) { return true; });
    ajouter(TextesEditeursPoids::rien(), [](int, bool) { return false; });
    ajouter(TextesEditeursPoids::inverser(), [](int, bool cochee) { return !cochee; });
    liens->addStretch();

    auto *colonne = new QVBoxLayout;
    colonne->setSpacing(12);
    colonne->addWidget(ed_filtre);
    colonne->addLayout(liens);
    QWidget *haut = panneau(FondHaut);
    auto *centre = new QHBoxLayout(haut);
    centre->setContentsMargins(0, 15, 0, 12);
    centre->addStretch(1);
    centre->addLayout(colonne);
    centre->addStretch(1);
    return haut;
}

void TframePonderationOR::remplir(const QString &filtre)
{
    QList<ListePoids::Ligne> lignes;
    for (const TindOr &moteur : m_dataset.moteurs)
        if (moteur.nom.contains(filtre.simplified()))
            lignes.append({moteur.id, moteur.nom});
    AdvORPonderations->remplir(lignes);
}

bool TframePonderationOR::modifie() const
{
    return AdvORPonderations->modifie();
}

void TframePonderationOR::valider()
{
    const QHash<int, qint64> modifies = AdvORPonderations->modifies();
    if (modifies.isEmpty())
        return emit onClose();
    emit enregistrer([modifies, dataset = m_dataset](SourceRequetes &base) mutable {
        rechargerScoresOR(base, dataset);
        QList<int> poids;
        for (const TindOr &moteur : dataset.moteurs)
            poids << int(modifies.value(moteur.id, moteur.ponderation));
        sauverScoresOR(base, dataset, poids);
    });
}
