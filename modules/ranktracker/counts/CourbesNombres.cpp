#include "modules/ranktracker/counts/CourbesNombres.h"

#include "charts/UGraphGenerique.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/sousTitres.h"
#include "moduleshell/views/PagesCourbes.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "results/positions/graphiques.h"

using VariableText::EntetesVues;

CourbesNombres::CourbesNombres(TFrameTABPosit &ecran)
    : PartiePositions(ecran, "CourbesNombres"), graphNbPosition(new TGraphiqueEcran)
{
    initGraphNbPositions(graphNbPosition->modifier());
    graphNbPosition->setInfoBulle([this](const TGraphiqueEcran::Survol &sous) {
        return remplirHTML(EntetesVues::bulleNombre(), {{"COLOR", couleurVersHTML(sous.serie.couleur)},
                                                        {"NB", formaterValeur("0", sous.point.y)},
                                                        {"POS", cb_nbposgraphIndice2->GetTexte()},
                                                        {"URL", sous.serie.titre},
                                                        {"DATE", dateGraphique(sous.point.x).toString("dd/MM/yyyy")}});
    });
    QWidget *bande = bandeCopie(graphNbPosition);
    ajouterContenu()
        ->ajouterVueGraph({.graphique = graphNbPosition,
                           .bande = bande,
                           .bandeau = ecran.creerBandeau(TextesPositions::bandeauNombres())})
        ->setMessage(VariableText::Libelles::choisirUneValeur());
    m_pages = new PagesCourbes(bande, CourbesParPage, this);
    connect(m_pages, &PagesCourbes::change, this, &CourbesNombres::dessiner);

    cb_nbposgraphIndice2 = filtres().ajouterListe(TextesPositions::voir(), FiltresPartie::Ordinaire);
    cb_nbposgraphGMC2 = filtres().ajouterListe(TextesPositions::groupesMotsClesGraphique(), FiltresPartie::Tous);
    cb_nbposgraphOR2 = filtres().ajouterListe(TextesPositions::moteurs(), FiltresPartie::Tous);
    cb_nbposgraphPeriode2 = filtres().ajouterListe(TextesPositions::periode(), FiltresPartie::Ordinaire);
}

void CourbesNombres::remplirFiltres(bool garder)
{
    filtres().remplir(cb_nbposgraphGMC2, avecToutes(choixGroupesMC(rapport())), garder);
    filtres().remplir(cb_nbposgraphOR2, avecTous(choixMoteurs(rapport())), garder);
    filtres().remplir(cb_nbposgraphPeriode2, choixPeriodes(), garder);
    if (!garder)
        offrirColonnes({}, -1);
}

// The last column first.
void CourbesNombres::offrirColonnes(const IntervallesSynthese &colonnes, int choisie)
{
    m_colonnes = colonnes;
    QList<Choix> choix;
    for (int i = 0; i < colonnes.size(); ++i)
        choix.prepend({colonnes[i].entete(), i});
    filtres().remplir(cb_nbposgraphIndice2, choix, true);
    filtres().choisirValeur(cb_nbposgraphIndice2, choisie);
}

PartiePositions::Calcul CourbesNombres::calcul()
{
    // By its ranks: the column may have been moved or deleted since.
    const int index = cb_nbposgraphIndice2->GetValeur();
    const std::optional<IntervalleSynthese> voulue = index >= 0 ? std::optional(m_colonnes[index]) : std::nullopt;
    return [this, voulue, groupe = cb_nbposgraphGMC2->GetValeur(), moteur = cb_nbposgraphOR2->GetValeur(),
            mois = cb_nbposgraphPeriode2->GetValeur()](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const IntervallesSynthese colonnes = chargerIntervalles(base);
        const int choisie = voulue && colonnes.contains(*voulue) ? colonnes.indexOf(*voulue) : colonnes.size() - 1;
        TNbPosGestionGraph nombres;
        if (choisie >= 0)
            nombres.Charger(base, rapport->dataset, {rapport->ids.projet, rapport->ids.profil},
                            {groupe > 0 ? rapport->groupesMC.TrouverGroupe(groupe) : nullptr, moteur > 0 ? moteur : -1,
                             colonnes[choisie].debut, colonnes[choisie].fin, std::max(0, mois)});
        return [=, this, sites = choisie >= 0 ? int(rapport->dataset.urls.size()) : 0] {
            m_nombres = nombres;
            offrirColonnes(colonnes, choisie);
            m_pages->setTotal(sites, autresChoix());
            graphNbPosition->setVisible(sites > 0);
            dessiner();
            setSousTitre(choisie >= 0 ? texteSousTitre() : QString());
        };
    };
}

void CourbesNombres::dessiner()
{
    remplirGraphNbPositions(graphNbPosition->modifier(), m_nombres, rapport().dataset, m_pages->premier());
    ecran().zone().placer();
}

QString CourbesNombres::texteSousTitre() const
{
    const int mois = cb_nbposgraphPeriode2->GetValeur();
    const QString groupe = cb_nbposgraphGMC2->GetIndex() < 1
                               ? EntetesVues::tousLesMotsCles()
                               : remplirHTML(EntetesVues::leGroupeMotsCles(), {{"GMC", cb_nbposgraphGMC2->GetTexte()}});
    const QString moteur = cb_nbposgraphOR2->GetIndex() < 1
                               ? EntetesVues::tousLesMoteurs()
                               : remplirHTML(EntetesVues::leMoteur(), {{"OR", cb_nbposgraphOR2->GetTexte()}});
    const QString periode = mois < 1    ? EntetesVues::surTouteLaPeriode()
                            : mois == 1 ? EntetesVues::depuisDernierMois()
                                        : remplir(EntetesVues::depuisDerniersMois(), {{"NB", mois}});
    return finirSousTitre(remplir(
        EntetesVues::courbesNombres(),
        {{"POS", cb_nbposgraphIndice2->GetTexte()}, {"CONDGMC", groupe}, {"CONDOR", moteur}, {"PERIODE", periode}}));
}
