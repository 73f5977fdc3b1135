#include "modules/backlinks/PopupLiens.h"

#include "controls/LibelleCoupe.h"
#include "controls/TextesAffichage.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/zones/VueResultat.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextNoto.h"
#include "resources/texts/screens/TextesBacklinks.h"
#include "runtime/text/AdressesWeb.h"

#include <QGridLayout>

namespace {
enum ColonneListe { SiteLiant, PageLiante, PR, LinkJuice, Ancre, PageLiee, NombreColonnes };

QString titreDe(const RapportLiens &rapport, const DemandeLiens &demande, const QString &libelle)
{
    using T = struct TextesLiensNoto;
    static const TexteParMode titres[] = {{T::sites, T::sitesG, T::sitesP},
                                          {T::pages, T::pagesG, T::pagesP},
                                          {T::ancres, T::ancresG, T::ancresP},
                                          {T::pageRank, T::pageRankG, T::pageRankP}};
    return remplirHTML(titres[int(demande.axe)](demande.mode),
                       {{"SRC", URLSansProtocole(libelle)},
                        {"PAGE", URLSansProtocole(libelle)},
                        {"ANCRE", libelle.size() > 100 ? libelle.left(100) + "..." : libelle},
                        {"PR", libelle.startsWith(u'-') ? TexteNoteSur10(libelle) : libelle},
                        {"DEST", rapport.nomSite(demande.site)}});
}
} // namespace

ContenuPopupLiens::ContenuPopupLiens(SourceRequetes &base, const RapportLiens &rapport, const DemandeLiens &demande,
                                     const GroupeLiens &groupe, const MesuresLiens &totaux, bool avecPR)
    : titre(titreDe(rapport, demande, groupe.libelle)),
      titreListe(
          TexteParMode{TextesLiensNoto::details, TextesLiensNoto::detailsG, TextesLiensNoto::detailsP}(demande.mode)),
      demande(demande), groupe(groupe), totaux(totaux), avecPR(avecPR),
      liens(chargerLiens(base, rapport, demande, groupe.cle))
{
    for (const MesureLiens &mesure : mesuresLiens())
        if (mesure.utilePour(demande.axe))
            mesures << mesure.id;
}

PopupLiens::PopupLiens(QWidget *proprietaire) : TpopUpModelGenerique(proprietaire)
{
    auto *Panel_contenu = new QWidget, *Paneltitre2 = new QWidget;
    lb_titreDetail = new QLabel(Paneltitre2);
    lb_titreDetail->setFont(PoliceArial(20));
    lb_titreDetail->move(0, 10);
    setTypeFond(tpf_blanc);
    setPanelContenu(Panel_contenu);
    SetVueDoubleTableDetail(Panel_contenu, nullptr, m_resume.grille, bandeCopie(m_resume.grille), Paneltitre2,
                            m_liste.grille, bandeCopie(m_liste.grille), creerInformation());
    static_cast<VueResultat *>(VueAttachee())->setMessage(TextesBacklinks::aucunResultat());

    for (int colonne : {SiteLiant, PageLiante, Ancre, PageLiee})
        m_liste.gestionnaire->AjouterColonneRepartie(colonne);
    m_liste.gestionnaire->SetColonnesMarquees(SiteLiant, PageLiee);
    connect(m_liste.grille, &Grille::survol, this,
            [this](const QPoint &point) { informer(m_liste.grille->celluleA(point).ligne); });
    connect(m_liste.grille, &Grille::sortie, this, [this] { informer(-1); });
}

QWidget *PopupLiens::creerInformation()
{
    pn_AnalyseNotoInfo = new QWidget;
    auto *lignes = new QGridLayout(pn_AnalyseNotoInfo);
    lignes->setContentsMargins(40, 5, 10, 5);
    lignes->setVerticalSpacing(0);
    lignes->setHorizontalSpacing(25);
    lignes->setColumnStretch(1, 1);
    for (int colonne = 0; colonne < NombreColonnes; ++colonne) {
        const auto &[nom, valeur] = m_informations.emplaceBack(new QLabel, new LibelleCoupe(pn_AnalyseNotoInfo));
        QFont grasse = valeur->font();
        grasse.setBold(true);
        valeur->setFont(grasse);
        lignes->addWidget(nom, colonne, 0);
        lignes->addWidget(valeur, colonne, 1);
    }
    return pn_AnalyseNotoInfo;
}

void PopupLiens::Afficher(QWidget *hote, const ContenuPopupLiens &contenu)
{
    setTitre(ColorerGras1(contenu.titre));
    lb_titreDetail->setText(contenu.titreListe);
    lb_titreDetail->adjustSize();
    remplirResume(contenu);
    remplirListe(contenu);
    for (int colonne = 0; colonne < NombreColonnes; ++colonne) {
        const auto &[nom, valeur] = m_informations[colonne];
        nom->setText(remplir(TextesBacklinks::libelle(), {{"NOM", m_liste.grille->texte(colonne, 0)}}));
        nom->setVisible(!m_liste.grille->colonneMasquee(colonne));
        valeur->setVisible(!m_liste.grille->colonneMasquee(colonne));
    }
    pn_AnalyseNotoInfo->setFixedHeight(contenu.avecPR ? 126 : 100);
    informer(-1);
    AfficherPleineZone(hote);
}

void PopupLiens::remplirResume(const ContenuPopupLiens &contenu)
{
    QList<TableauLiens::Colonne> colonnes;
    const auto ajouter = [&](const QString &titre, const Cellule &cellule) {
        m_resume.gestionnaire->AjouterAlignement(colonnes.size(), AlignerCentre);
        colonnes.append({titre, [cellule](int) { return cellule; }});
    };
    m_resume.gestionnaire->ViderAlignements();
    if (contenu.avecPR && contenu.demande.axe == AxeLiens::Sites)
        ajouter(TextesEcranNoto::colonnePageRank(),
                CustomCellDraw(QString::number(contenu.groupe.pr), CellulePageRank, "T"));
    for (const MesureLiens::Id id : contenu.mesures)
        if (const MesureLiens &mesure = mesuresLiens()[id]; contenu.avecPR || id != MesureLiens::LinkJuice)
            ajouter(mesure.nom(), celluleGroupe(mesure, contenu.groupe, contenu.totaux, contenu.demande.mode, "T"));
    m_resume.remplir(colonnes, 1);
}

void PopupLiens::remplirListe(const ContenuPopupLiens &contenu)
{
    const TTab_Notoriete_Lien liens = contenu.liens;
    const auto texte = [&](QString TNotoriete_Lien::*champ) {
        return [liens, champ](int i) { return CustomCellDraw(liens[i].*champ, CelluleTexteCourt); };
    };
    const auto linkJuice = [liens, virgule = QLocale::system().decimalPoint()](int i) {
        return CustomCellDraw(QString::number(liens[i].linkJuice, 'f', 4).replace(u'.', virgule), CelluleTexte);
    };
    m_liste.remplir({{TextesBacklinks::siteLiant(), texte(&TNotoriete_Lien::siteLiant)},
                     {TextesBacklinks::pageLiante(), texte(&TNotoriete_Lien::pageLiante)},
                     {TextesPRNoto::pr(), [liens](int i) { return cellulePageRank(liens[i].pr); }, contenu.avecPR},
                     {TextesBacklinks::linkJuice(), linkJuice, contenu.avecPR},
                     {TextesBacklinks::ancre(), texte(&TNotoriete_Lien::ancre)},
                     {TextesBacklinks::pageLiee(), texte(&TNotoriete_Lien::pageLiee)}},
                    liens.size());
}

void PopupLiens::informer(int ligne)
{
    for (int colonne = 0; colonne < NombreColonnes; ++colonne) {
        const QString texte = ligne > 0 ? m_liste.grille->cellule(colonne, ligne).texte : QString();
        m_informations[colonne].second->setText(ligne <= 0      ? "-"
                                                : colonne == PR ? TexteNoteSur10(texte)
                                                                : texte.simplified());
    }
}
