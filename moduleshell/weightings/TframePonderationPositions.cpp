#include "moduleshell/weightings/TframePonderationPositions.h"

#include "controls/TZeltoButton.h"
#include "controls/TZeltoRangeSelect.h"
#include "displaykit/tables/ValeursTableau.h"
#include "moduleshell/weightings/ListePoids.h"
#include "moduleshell/weightings/PanneauPoids.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesEditeursPoids.h"
#include "results/positions/ponderations.h"

#include <QBoxLayout>
#include <QLabel>
#include <QSpinBox>

namespace {
constexpr int Nombre = Tponderation_Positions::Nombre;

QString libelle(int rang)
{
    if (rang == 1)
        return VariableText::Presence::premierePosition();
    if (rang == Nombre)
        return remplir(TextePonderations::plusDe(), {{"NB", Nombre - 1}});
    return remplir(TextePonderations::position(), {{"NB", rang}, {"INDIC", GetSuffixeOrdinal(rang)}});
}

QSpinBox *creerRang(int valeur)
{
    auto *rang = new QSpinBox;
    rang->setRange(1, Nombre);
    rang->setValue(valeur);
    rang->setButtonSymbols(QSpinBox::NoButtons);
    rang->setAlignment(Qt::AlignCenter);
    rang->setFixedWidth(40);
    return rang;
}
} // namespace

TframePonderationPositions::TframePonderationPositions(const Tponderation_Positions &poids)
{
    QHash<int, qint64> parRang;
    QList<ListePoids::Ligne> lignes;
    for (int rang = 1; rang <= Nombre; ++rang) {
        parRang[rang] = poids.ponderation(rang);
        lignes.append({rang, libelle(rang)});
    }
    AdvPosPonderations = new ListePoids({TextesEditeursPoids::position(), TextesEditeursPoids::poids(),
                                         Tponderation_Positions::Maximum, EditeurColonne::Nombre},
                                        parRang);

    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins(0, 0, 0, 0);
    disposition->setSpacing(0);
    disposition->addWidget(creerHaut());
    disposition->addWidget(AdvPosPonderations, 1);
    disposition->addWidget(new PanneauPoids(*AdvPosPonderations));
    disposition->addWidget(barreValider([this] { Valider(); }, TextesEditeursPoids::pourTousProjets()));
    AdvPosPonderations->remplir(lignes);
}

QWidget *TframePonderationPositions::creerHaut()
{
    QSpinBox *ed_val1 = creerRang(1), *ed_val2 = creerRang(10);
    auto *rs_intervalSelect = new TZeltoRangeSelect;
    rs_intervalSelect->Setmin(1);
    rs_intervalSelect->Setmax(Nombre);
    rs_intervalSelect->Setcolor(FondHaut);
    // From both boxes each time: a bound that the other one stopped follows once that one has moved.
    const auto suivreSaisie = [=] {
        rs_intervalSelect->Setvaleur2(Nombre);
        rs_intervalSelect->Setvaleur1(ed_val1->value());
        rs_intervalSelect->Setvaleur2(ed_val2->value());
    };
    const auto cocher = [=, this] {
        const int debut = rs_intervalSelect->valeur1(), fin = rs_intervalSelect->valeur2();
        const QSignalBlocker silence1(ed_val1), silence2(ed_val2);
        ed_val1->setValue(debut);
        ed_val2->setValue(fin);
        AdvPosPonderations->cocher([=](int rang, bool) { return rang >= debut && rang <= fin; });
        AdvPosPonderations->grille()->setPremiereLigne(debut);
    };
    suivreSaisie();
    for (QSpinBox *borne : {ed_val1, ed_val2})
        connect(borne, &QSpinBox::valueChanged, this, suivreSaisie);
    connect(rs_intervalSelect, &TZeltoRangeSelect::onchange, this, cocher);

    auto *ligne = new QHBoxLayout;
    ligne->setSpacing(6);
    ligne->addStretch();
    ligne->addWidget(new QLabel(TextesEditeursPoids::de()));
    ligne->addWidget(ed_val1);
    ligne->addWidget(new QLabel(TextesEditeursPoids::a()));
    ligne->addWidget(ed_val2);
    ligne->addWidget(bouton(TextesEditeursPoids::ok(), cocher));
    ligne->addStretch();
    QWidget *Panel_haut = panneau(FondHaut);
    auto *disposition = new QVBoxLayout(Panel_haut);
    disposition->setContentsMargins(20, 8, 20, 0);
    disposition->setSpacing(4);
    disposition->addLayout(ligne);
    disposition->addWidget(rs_intervalSelect);
    return Panel_haut;
}

bool TframePonderationPositions::modifie() const
{
    return AdvPosPonderations->modifie();
}

void TframePonderationPositions::Valider()
{
    const QHash<int, qint64> poids = AdvPosPonderations->modifies();
    if (poids.isEmpty())
        return emit onClose();
    emit enregistrer([poids](SourceRequetes &base) { sauverPonderationsPositions(base, poids); });
}
