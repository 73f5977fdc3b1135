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
        return [this, balise, textes = FBRegroupementsBalise(base, *rapport, balise)] {
            m_textes = textes;
            const QStringList titres{remplir(FacteursBloquants::balisesDupliquees(), {{"BALISE", nomBalise(balise)}}),
                                     FacteursBloquants::nombreDePages()};
            remplirListe(titres, textes.size(), [&](int ligne) {
                return QStringList{textes[ligne].texte, QString::number(textes[ligne].pages)};
            });
        };
    };
}

void BalisesDupliquees::ouvrir(Balise balise, int ligne)
{
    ouvrirBaliseIdentique(ecran(), balise, m_textes.at(ligne).texte);
}
