#include "modules/siteaudit/factors/BalisesDupliquees.h"

#include "modules/siteaudit/lists/popups.h"
#include "resources/texts/VariableTextAnas.h"

using VariableTextAnas::FacteursBloquants;

BalisesDupliquees::BalisesDupliquees(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes)
    : DetailBalise(ecran, "BalisesDupliquees", comptes, EtatBalise::Dupliquee, FacteursBloquants::aideDupliquees())
{
}

PartieSite::Calcul BalisesDupliquees::lireListe(Balise balise)
{
    return [this, balise](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const QList<TexteRepete> repetes = FBRegroupementsBalise(base, *rapport, balise);
        const QStringList titres{remplir(FacteursBloquants::balisesDupliquees(), {{"BALISE", nomBalise(balise)}}),
                                 FacteursBloquants::nombreDePages()};
        const auto textes = [](const TexteRepete &r) { return QStringList{r.texte, QString::number(r.pages)}; };
        return [this, repetes, liste = ListeEntiere::de(titres, repetes, textes)] {
            m_textes = repetes;
            remplirListe(liste);
        };
    };
}

void BalisesDupliquees::ouvrir(Balise balise, int ligne)
{
    ouvrirBaliseIdentique(ecran(), balise, m_textes.at(ligne).texte);
}
