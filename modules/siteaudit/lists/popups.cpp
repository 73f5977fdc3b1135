#include "modules/siteaudit/lists/popups.h"

#include "modules/siteaudit/colonnes.h"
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

using LirePages = std::function<TAnalyseListePages(SourceRequetes &, const RapportSite &, TriPages, const Fenetre &)>;

void ouvrirPages(Ecran &ecran, const QString &titre, const LirePages &lire)
{
    PopupListe &popup = Popups::de(ecran).listePages();
    popup.liste->adressesCroissantes = true;
    popup.liste->viderRecherche();
    popup.Afficher(titre, [lire](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre,
                                 TriPages tri) {
        namespace T = TextesListesSite;
        const TAnalyseListePages extrait = lire(base, rapport, tri, fenetre);
        const auto pages = extrait.lignes;
        return ListePaginee::Contenu(
            extrait,
            {{.titre = T::url(),
              .cellule = [=](int i) { return celluleAdresse(pages[i].url, pages[i].etat); },
              .largeur = ColonneTableau::Reste,
              .largeurMinimale = LargeurMinimale,
              .cle = TriPages::Adresse},
             colonneNombre(T::distance(), pages, &TAnalysePage::profondeur, TriPages::Profondeur),
             {.titre = T::linkRank(),
              .cellule = [=](int i) { return celluleLinkRank(pages[i].linkRank); },
              .cle = TriPages::LinkRank},
             {.titre = T::pageRank(),
              .cellule = [=](int i) { return CustomCellDraw(QString::number(pages[i].pageRank), CellulePageRank); },
              .visible = rapport.profil.releverpr,
              .alignement = AlignerDroite,
              .cle = TriPages::PageRank},
             colonneNombre(T::facteursBloquants(), pages, &TAnalysePage::facteursBloquants,
                           TriPages::FacteursBloquants),
             colonneNombre(T::entrants(), pages, &TAnalysePage::entrants, TriPages::Entrants),
             colonneNombre(T::sortants(), pages, &TAnalysePage::sortants, TriPages::Sortants),
             colonneNombre(T::sortantsExternes(), pages, &TAnalysePage::sortantsExternes, TriPages::SortantsExternes)});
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
        const Extrait<PageDuMot> extrait = ChargerPagesMotCle(base, rapport, mot.id, idGroupe, fenetre);
        const QList<PageDuMot> pages = extrait.lignes;
        const auto densite = [=](int i) {
            const std::optional<double> densite = pages[i].densitePonderee;
            return CustomCellDraw(densite ? QString(texteCentiemes(*densite) + " %") : QString(), CelluleNombre);
        };
        return ListePaginee::Contenu(
            extrait, {{.titre = MotsCles::rang(),
                       .cellule = [debut = fenetre.debut](int i) { return celluleNombre(debut + i + 1); },
                       .alignement = AlignerCentre},
                      colonneNombre(MotsCles::poids(), pages, &PageDuMot::poids),
                      {.titre = MotsCles::densitePonderee(), .cellule = densite, .alignement = AlignerDroite},
                      {.titre = MotsCles::url(),
                       .cellule = [=](int i) { return celluleAdresse(pages[i].url); },
                       .largeur = ColonneTableau::Reste,
                       .largeurMinimale = LargeurMinimale},
                      colonneNombre(MotsCles::linkRank(), pages, &PageDuMot::linkRank),
                      colonneNombre(MotsCles::distance(), pages, &PageDuMot::profondeur)});
    };
    Popups::de(ecran).contenu().Afficher(remplirHTML(PagesMotCle::titre(), {{"MC", mot.mot}}), lire);
}

void ouvrirPagesAncre(Ecran &ecran, const QString &ancre, bool liees)
{
    const auto lire = [=](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre, TriPages) {
        const Extrait<PageDeLAncre> extrait = ChargerPagesAncre(base, rapport, ancre, liees, fenetre);
        const QList<PageDeLAncre> pages = extrait.lignes;
        return ListePaginee::Contenu(
            extrait,
            {{.titre = liees ? Ancres::pageLiee() : Ancres::pageLiante(),
              .cellule = [=](int i) { return celluleAdresse(pages[i].url, pages[i].etat); },
              .largeur = ColonneTableau::Reste,
              .largeurMinimale = LargeurMinimale},
             {.titre = liees ? Ancres::juiceRecu() : Ancres::juiceEnvoye(),
              .cellule = [=](int i) { return CustomCellDraw(texteCentiemes(pages[i].linkJuice), CelluleNombre); },
              .visible = rapport.profil.releverpr,
              .alignement = AlignerDroite}});
    };
    Popups::de(ecran).ancres().Afficher(
        remplirHTML(liees ? Ancres::titreLiees() : Ancres::titreLiantes(), {{"ANCRE", citerDansUnTitre(ancre)}}), lire);
}

void ouvrirLiensNofollow(Ecran &ecran, int idPage, const QString &url, bool nofollow)
{
    const auto lire = [=](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre, TriPages) {
        const Extrait<LienRecu> extrait = ChargerLiensNofollow(base, rapport, idPage, nofollow, fenetre);
        const QList<LienRecu> liens = extrait.lignes;
        return ListePaginee::Contenu(extrait,
                                     {{.titre = Nofollow::pageLiante(),
                                       .cellule = [=](int i) { return celluleAdresse(liens[i].url, liens[i].etat); },
                                       .largeur = ColonneTableau::Partagee,
                                       .largeurMinimale = LargeurMinimale},
                                      {.titre = Nofollow::ancre(),
                                       .cellule = [=](int i) { return celluleAncre(liens[i].ancre, liens[i].nombre); },
                                       .largeur = ColonneTableau::Partagee,
                                       .largeurMinimale = LargeurMinimale}});
    };
    Popups::de(ecran).nofollow().Afficher(
        remplirHTML(nofollow ? Nofollow::avec() : Nofollow::sans(), {{"LIEN", citerDansUnTitre(adresseLisible(url))}}),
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
