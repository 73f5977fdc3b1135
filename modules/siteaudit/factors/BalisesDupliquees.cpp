#include "modules/siteaudit/factors/BalisesDupliquees.h"

#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/lists/popups.h"
#include "resources/texts/VariableTextAnas.h"

using VariableTextAnas::FacteursBloquants;

BalisesDupliquees::BalisesDupliquees(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes)
    : DetailBalise(ecran, "BalisesDupliquees", comptes, EtatBalise::Dupliquee, FacteursBloquants::aideDupliquees())
{
}

DetailBalise::Lecture BalisesDupliquees::lireListe(Balise balise)
{
    return [this, balise](SourceRequetes &base, const RapportSite &rapport) -> Liste {
        const QList<TexteRepete> repetes = FBRegroupementsBalise(base, rapport, balise);
        return {{{.titre = remplir(FacteursBloquants::balisesDupliquees(), {{"BALISE", nomBalise(balise)}}),
                  .cellule = [=](int i) -> Cellule { return repetes[i].texte; },
                  .largeur = ColonneTableau::Reste,
                  .largeurMinimale = LargeurMinimale,
                  .recherche = RechercheTableau::ApresTitre},
                 {.titre = FacteursBloquants::nombreDePages(),
                  .cellule = [=](int i) { return celluleNombre(repetes[i].pages); },
                  .largeur = 130}},
                repetes.size(),
                [=, this](int i) { ouvrirBaliseIdentique(ecran(), balise, repetes[i].texte); }};
    };
}
