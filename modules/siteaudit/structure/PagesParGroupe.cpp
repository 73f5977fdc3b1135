#include "modules/siteaudit/structure/PagesParGroupe.h"

#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"
#include "results/site/graphiques.h"

PagesParGroupe::PagesParGroupe(EcranDe<RapportSite> &ecran, const LecturePartagee<TInfoDPAGroupes> &lecture)
    : PartieSite(ecran, "PagesParGroupe"), m_lecture(lecture), char_GPages(new TGraphiqueEcran)
{
    PreparerGraphHisto(char_GPages->modifier());
    connect(char_GPages, &TGraphiqueEcran::OnClickSeries, this,
            [this, &ecran](int, int barre) { ouvrirListePages(ecran, {.idGroupe = m_barres.at(barre)}); });
    ajouterContenu()
        ->ajouterVueGraph({.graphique = char_GPages,
                           .bande = bandeCopie(char_GPages),
                           .bandeau = ecran.creerBandeau(TextesSite::bandeauGroupes())})
        ->setMessage(VariableTextAnas::Groupes::aucun());
}

PartieSite::Calcul PagesParGroupe::calcul()
{
    return [this, lecture = m_lecture](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, distances = lecture(base, rapport)] {
            m_barres = RemplirGraphGroupes(char_GPages->modifier(), distances);
            char_GPages->setVisible(!m_barres.isEmpty());
            ecran().zone().placer();
        };
    };
}
