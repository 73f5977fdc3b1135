#include "modules/siteaudit/lists/popups.h"

#include "modules/siteaudit/lists/PopupListe.h"
#include "modules/siteaudit/lists/TpopupResumePage2.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesListesSite.h"
#include "results/site/TInfoDPAGroupes.h"
#include "results/site/liensInternes.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

namespace {
using Ecran = EcranDe<RapportSite>;
using Colonne = ListePaginee::Colonne;

// The popups of one screen. Each is made when it is first needed, and keeps its order or its search text from then on.
class Popups : public QObject
{
public:
    static Popups &de(Ecran &ecran)
    {
        for (QObject *enfant : ecran.children())
            if (auto *popups = dynamic_cast<Popups *>(enfant))
                return *popups;
        return *new Popups(ecran);
    }

    PopupListe &listePages() { return liste(m_pages, TAnalyseListePages::Taille, PagesCourbes::DernierePleine); }
    PopupListe &contenu() { return liste(m_contenu, TailleMotsCles, PagesCourbes::ToutesPleines); }
    PopupListe &nofollow() { return liste(m_nofollow, TailleLiensNofollow, PagesCourbes::ToutesPleines); }
    PopupListe &ancres() { return liste(m_ancres, TaillePagesAncre, PagesCourbes::ToutesPleines); }
    TpopupResumePage2 &resume()
    {
        if (!m_resume)
            m_resume = new TpopupResumePage2(m_ecran);
        return *m_resume;
    }
    void MajGroupes()
    {
        if (m_resume && m_resume->EstAffiche())
            m_resume->MajGroupes();
    }

private:
    explicit Popups(Ecran &ecran) : QObject(&ecran), m_ecran(ecran) {}

    PopupListe &liste(QPointer<PopupListe> &popup, int taille, PagesCourbes::Pas pas)
    {
        if (!popup) {
            popup = new PopupListe(m_ecran, taille, pas);
            connect(popup->liste, &ListePaginee::pageChoisie, this,
                    [this](int idPage) { ouvrirResumePage(m_ecran, idPage); });
        }
        return *popup;
    }

    Ecran &m_ecran;
    QPointer<PopupListe> m_pages, m_contenu, m_nofollow, m_ancres;
    QPointer<TpopupResumePage2> m_resume;
};

QStringList textesPage(const TAnalysePage &page)
{
    return {adresseLisible(page.url),       QString::number(page.profondeur),        texteCentiemes(page.linkRank),
            QString::number(page.pageRank), QString::number(page.facteursBloquants), QString::number(page.entrants),
            QString::number(page.sortants), QString::number(page.sortantsExternes)};
}

using LirePages = std::function<TAnalyseListePages(SourceRequetes &, const RapportSite &, TriPages, const Fenetre &)>;

void ouvrirPages(Ecran &ecran, const QString &titre, const LirePages &lire)
{
    namespace T = TextesListesSite;
    const QList<Colonne> colonnes{
        {T::url(), CelluleTexteCourt, Colonne::Reste, TriPages::Adresse, true},
        {.titre = T::distance(), .tri = TriPages::Profondeur},
        {.titre = T::linkRank(), .genre = CellulePourcentageSansSigne, .tri = TriPages::LinkRank},
        {.titre = T::pageRank(),
         .genre = CellulePageRank,
         .tri = TriPages::PageRank,
         .visible = ecran.rapport()->profil.releverpr},
        {.titre = T::facteursBloquants(), .tri = TriPages::FacteursBloquants},
        {.titre = T::entrants(), .tri = TriPages::Entrants},
        {.titre = T::sortants(), .tri = TriPages::Sortants},
        {.titre = T::sortantsExternes(), .tri = TriPages::SortantsExternes}};
    PopupListe &popup = Popups::de(ecran).listePages();
    popup.liste->adressesCroissantes = true;
    popup.liste->viderRecherche();
    popup.Afficher(titre, colonnes,
                   [lire](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre, TriPages tri) {
                       return enLignes<TAnalysePage>(lire(base, rapport, tri, fenetre), textesPage);
                   });
}

QString titreListe(const RapportSite &rapport, const FiltrePages &filtre)
{
    QString duGroupe, dePR, aDistance;
    if (const TGestionUnGroupeURL *groupe = rapport.groupe(filtre.idGroupe))
        duGroupe = remplir(ListePages::duGroupe(), {{"NOMGROUPE", groupe->nom}});
    if (filtre.pageRank)
        dePR = *filtre.pageRank < 0 ? ListePages::sansPR() : remplir(ListePages::dePR(), {{"PR", *filtre.pageRank}});
    if (filtre.distance) {
        const int clics = *filtre.distance + 1;
        aDistance = remplir(ListePages::aDistance(),
                            {{"NBCLIC", clics < NbDistances ? QString::number(clics) : ListePages::plusDeCinq()},
                             {"MOTCLIC", clics == 1 ? ListePages::clic() : ListePages::clics()}});
    }
    return remplirHTML(ListePages::titre(), {{"INFOGP", duGroupe}, {"INFOPR", dePR}, {"INFODPA", aDistance}});
}
} // namespace

void ouvrirListePages(Ecran &ecran, const FiltrePages &filtre)
{
    ouvrirPages(ecran, titreListe(*ecran.rapport(), filtre),
                [filtre](SourceRequetes &base, const RapportSite &rapport, TriPages tri, const Fenetre &fenetre) {
                    return TAnalyseListePages::ChargerPage(base, rapport, filtre, tri, fenetre);
                });
}

void ouvrirLienCasse(Ecran &ecran, bool interne, const AdresseEnErreur &cible)
{
    ouvrirPages(ecran, remplirHTML(LiensCasses::titre(), {{"LIEN", citerDansUnTitre(adresseLisible(cible.url))}}),
                [=](SourceRequetes &base, const RapportSite &rapport, TriPages tri, const Fenetre &fenetre) {
                    return TAnalyseListePages::ChargerLiensVers(base, rapport, interne, cible.id, tri, fenetre);
                });
}

void ouvrirBaliseIdentique(Ecran &ecran, Balise balise, const QString &texte)
{
    ouvrirPages(
        ecran, remplirHTML(ListePages::ayantPour(), {{"TYPE", nomBalise(balise)}, {"CHAINE", citerDansUnTitre(texte)}}),
        [=](SourceRequetes &base, const RapportSite &rapport, TriPages tri, const Fenetre &fenetre) {
            return TAnalyseListePages::ChargerBaliseIdentique(base, rapport, balise, texte, tri, fenetre);
        });
}

void ouvrirPagesDuMot(Ecran &ecran, const MotDuSite &mot, int idGroupe)
{
    const auto lire = [=](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre, TriPages) {
        int rang = fenetre.debut;
        return enLignes(ChargerPagesMotCle(base, rapport, mot.id, idGroupe, fenetre), [&](const PageDuMot &page) {
            return QStringList{QString::number(++rang),
                               texteCentiemes(page.poids),
                               page.densitePonderee ? QString(texteCentiemes(*page.densitePonderee) + " %") : QString(),
                               adresseLisible(page.url),
                               texteCentiemes(page.linkRank),
                               QString::number(page.profondeur)};
        });
    };
    PopupListe &popup = Popups::de(ecran).contenu();
    popup.Afficher(remplirHTML(PagesMotCle::titre(), {{"MC", mot.mot}}),
                   {{.titre = MotsCles::rang(), .centree = true},
                    {MotsCles::poids()},
                    {MotsCles::densitePonderee()},
                    {MotsCles::url(), CelluleTexteCourt, Colonne::Reste},
                    {MotsCles::linkRank()},
                    {MotsCles::distance()}},
                   lire);
}

void ouvrirPagesAncre(Ecran &ecran, const QString &ancre, bool liees)
{
    const auto lire = [=](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre, TriPages) {
        return enLignes(ChargerPagesAncre(base, rapport, ancre, liees, fenetre), [](const PageDeLAncre &page) {
            return QStringList{adresseLisible(page.url), texteCentiemes(page.linkJuice)};
        });
    };
    Popups::de(ecran).ancres().Afficher(
        remplirHTML(liees ? Ancres::titreLiees() : Ancres::titreLiantes(), {{"ANCRE", citerDansUnTitre(ancre)}}),
        {{liees ? Ancres::pageLiee() : Ancres::pageLiante(), CelluleTexteCourt, Colonne::Reste, {}, true},
         {.titre = liees ? Ancres::juiceRecu() : Ancres::juiceEnvoye(), .visible = ecran.rapport()->profil.releverpr}},
        lire);
}

void ouvrirLiensNofollow(Ecran &ecran, int idPage, const QString &url, bool nofollow)
{
    const auto lire = [=](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre, TriPages) {
        return enLignes(ChargerLiensNofollow(base, rapport, idPage, nofollow, fenetre), [](const LienRecu &lien) {
            return QStringList{adresseLisible(lien.url), lien.ancre};
        });
    };
    Popups::de(ecran).nofollow().Afficher(
        remplirHTML(nofollow ? Nofollow::avec() : Nofollow::sans(), {{"LIEN", citerDansUnTitre(adresseLisible(url))}}),
        {{Nofollow::pageLiante(), CelluleTexteCourt, Colonne::Partagee, {}, true},
         {Nofollow::ancre(), CelluleTexteCourt, Colonne::Partagee}},
        lire);
}

void ouvrirResumePage(Ecran &ecran, int idPage)
{
    Popups::de(ecran).resume().Afficher(idPage);
}

void signalerGroupesAuxPopups(Ecran &ecran)
{
    Popups::de(ecran).MajGroupes();
}
