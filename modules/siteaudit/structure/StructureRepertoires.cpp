/*
 * Shows one directory of a site at a time, with ways up through the path in the title and down
 * through the table or the pie. Each move goes through lire, which loads the level and then has
 * afficher refresh title, pie, pager and table. The list is cut twice: m_elements holds the level
 * without its root entry, m_lignes the page of it that is on screen, and the copy takes only the
 * latter. The code counts on paths that end with a slash.
 */
#include "modules/siteaudit/structure/StructureRepertoires.h"

#include "controls/TLabelHTML.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/tables/HtmlGrille.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/PagesCourbes.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"
#include "resources/texts/screens/TextesVues.h"
#include "results/site/graphiques.h"
#include "runtime/text/ecritureAdresse.h"

#include <QHBoxLayout>

using VariableTextAnas::Repertoires;

namespace {
// The pager and the cut in AfficherRepertoires must use the same size, or rows would be skipped or
// shown twice.
constexpr int LignesParPage = 200;

// What has no page id is treated as a directory. This one test picks the icon, the target of a
// click and the type in the copy.
bool estPage(const TGASRUnElement &element)
{
    return element.idPage != 0;
}

QString nomLisible(const TGASRUnElement &element)
{
    return element.nom.isEmpty() ? Repertoires::racine() : element.nom;
}

// Each link holds the length of its path, so that no name has to survive as an attribute.
QString ariane(const QString &site, const QString &chemin)
{
    // For "/blog/2024/" the ends found are 1, 6 and 11: the site with link 1, "blog" with link 6,
    // and "2024" in black because 11 is the whole length. When no slash is left, indexOf gives -1,
    // which becomes 0 and ends the loop.
    QStringList maillons;
    for (qsizetype debut = 0, fin; (fin = chemin.indexOf('/', debut) + 1) > 0; debut = fin) {
        // Escaped after it was made readable, so that a < or & in a directory's name is shown and
        // not taken for markup.
        const QString nom = (debut == 0 ? site : adresseLisible(chemin.mid(debut, fin - debut - 1))).toHtmlEscaped();
        // The shown directory is no link to itself. A double slash gives an empty name, which is
        // left out, but its slash still counts in the lengths that follow.
        if (fin == chemin.size())
            maillons << "<font color=\"#000000\">" + nom + "</font>";
        else if (!nom.isEmpty())
            maillons << QString("<a href=\"%1\"><font color=\"%2\">%3</font></a>")
                            .arg(QString::number(fin), Couleur::Lien.name(), nom);
    }
    return remplir(Repertoires::ariane(), {{"ARIANE", maillons.join(" / ")}});
}
} // namespace

StructureRepertoires::StructureRepertoires(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "StructureRepertoires"), lb_cheminTitre(new TLabelHTML),
      adv_repertoires(&ecran.zone(), TableauSansEntete, false), graph_repertoires(new TGraphiqueEcran)
{
    auto *entete = new QWidget;
    auto *ligneEntete = new QHBoxLayout(entete);
    ligneEntete->setContentsMargins(6, 2, 0, 6);
    ligneEntete->addWidget(lb_cheminTitre);
    lb_cheminTitre->setFont(PoliceArial(13));
    // The link's number cuts the shown path: 6 turns "/blog/2024/" into "/blog/".
    connect(lb_cheminTitre, &TLabelHTML::OnAnchorClick, this,
            [this](const QString &longueur) { OuvrirRepertoire(m_niveau.chemin.left(longueur.toInt())); });

    QWidget *bande = bandeCopie(TextesVues::copierTableau(), [this] { CopierRepertoires(); });
    m_pages = new PagesCourbes(bande, LignesParPage, this, PagesCourbes::ToutesPleines);
    m_pages->ancrer();
    connect(m_pages, &PagesCourbes::change, this, &StructureRepertoires::AfficherRepertoires);

    PreparerGraphCamembert(graph_repertoires->modifier(), false);
    // A slice without a path ignores the click; value() also gives an empty text for an index
    // outside the list.
    connect(graph_repertoires, &TGraphiqueEcran::OnClickSeries, this, [this](int, int part) {
        if (const QString chemin = m_parts.value(part); !chemin.isEmpty())
            OuvrirRepertoire(chemin);
    });

    ajouterContenu()->ajouterVueTableauGraphRep({.bandeau = ecran.creerBandeau(TextesSite::bandeauRepertoires()),
                                                 .entete = entete,
                                                 .grille = adv_repertoires.grille,
                                                 .bandeTableau = bande,
                                                 .graphique = graph_repertoires,
                                                 .bandeGraphique = bandeCopie(graph_repertoires)});
}

PartieSite::Calcul StructureRepertoires::lire(const QString &chemin)
{
    // The outer function only loads and the inner one only shows. The level travels between them
    // by value, so the members keep the old level until the new one is displayed.
    return [this, chemin](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, niveau = TGASRRepertoire::Charger(base, *rapport, chemin)] { afficher(niveau); };
    };
}

void StructureRepertoires::afficher(const TGASRRepertoire &niveau)
{
    // Stored before the table is filled, because the cells work out their shares from m_niveau.
    m_niveau = niveau;
    lb_cheminTitre->SetHTMLText(ariane(rapport().profil.url, niveau.chemin));
    m_parts = RemplirGraphRepertoires(graph_repertoires->modifier(), niveau);
    graph_repertoires->setVisible(niveau.aDesRepertoires());
    // Works on a copy, so that m_niveau keeps its root entry.
    m_elements = niveau.repertoires;
    m_elements.removeIf([](const TGASRUnElement &element) { return element.racine; }); // only the pie shows it
    m_elements << niveau.sansPage << niveau.pages;
    // The pager needs the new total before AfficherRepertoires asks it for the first row.
    m_pages->setTotal(int(m_elements.size()), true);
    AfficherRepertoires();
}

void StructureRepertoires::AfficherRepertoires()
{
    // The last page may be shorter: of 450 elements, a first row of 400 leaves 50.
    m_lignes = m_elements.mid(m_pages->premier(), LignesParPage);
    // The table's functions keep their own list of rows, so that an index still means the same
    // element once m_lignes has been replaced.
    const auto ligne = [this, lignes = m_lignes](int i) { return cellule(lignes[i], i == lignes.size() - 1); };
    adv_repertoires.remplir({{.cellule = ligne, .largeur = ColonneTableau::Reste, .largeurMinimale = LargeurMinimale}},
                            m_lignes.size(), {.clic = [this, lignes = m_lignes](int i) { ouvrir(lignes[i]); }});
    // A new page starts at its top, however far the previous one was scrolled.
    adv_repertoires.grille->setPremiereLigne(0);
}

QString StructureRepertoires::information(const TGASRUnElement &element) const
{
    // Tested first, so that a 404 shows its number even when it has a page id.
    if (element.etat > 302) // no page, as the chart counts them; 301 and 302 have an icon
        return QString::number(element.etat);
    // The share is for directories with pages in them; other rows show no text here.
    if (estPage(element) || element.pages == 0)
        return {};
    return texteContenu(QString::number(m_niveau.part(element)), element.pages);
}

Cellule StructureRepertoires::cellule(const TGASRUnElement &element, bool derniere) const
{
    // The last row is that of the page on screen, even if the pager has more rows after it.
    return CustomCellDrawURL(derniere ? ii_interface_tab_repHD : ii_interface_tab_repHBD,
                             estPage(element) ? ii_icone_fichier : ii_icone_repertoir, nomLisible(element),
                             information(element), QString::number(element.etat));
}

void StructureRepertoires::ouvrir(const TGASRUnElement &element)
{
    if (estPage(element))
        ouvrirResumePage(ecran(), element.idPage);
    else
        OuvrirRepertoire(element.chemin);
}

void StructureRepertoires::CopierRepertoires() const
{
    using VariableTextAnas::Distance;
    const QString debutLigne = "\t\t<tr>\r\n\t\t\t\t", finLigne = "</td></tr>";
    // The closing slash is dropped for the heading: "/blog/" is given to adresse as "/blog", and
    // the root as an empty text.
    QString html = "<table>\r\n" + debutLigne + "<td colspan=2>" +
                   adresseLisible(rapport().adresse(m_niveau.chemin.chopped(1))).toHtmlEscaped() + finLigne;
    for (const TGASRUnElement &element : m_lignes) {
        const QString texte = nomLisible(element) + ' ' + information(element);
        // The attributes are worked out from the plain text; only the cell's content is escaped.
        html += debutLigne + "<td>" + (estPage(element) ? Distance::typePage() : Distance::typeDossier()) +
                "</td>\r\n<td" + attributsTexte(texte) + '>' + texte.toHtmlEscaped() + finLigne;
    }
    CopierHTMLFragment(html + "</table>\r\n");
}
