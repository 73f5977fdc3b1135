/*
 * Writes the summary of the pages as one HTML text per row, and joins all rows into a table that
 * can be copied. `sectionsDuResume` gives the rows their titles and order, and `valeursDuResume`
 * strings together the values from one helper per section. `copieDuResume` pairs the two by a
 * running number alone, so a row added, moved or removed in one must be changed in the other as
 * well.
 */
#include "modules/pageaudit/resumePage.h"

#include "charts/couleurs.h"
#include "controls/TextesAffichage.h"
#include "displaykit/tables/HtmlGrille.h"
#include "modules/pageaudit/elements.h"
#include "resources/texts/VariableTextAnap.h"
#include "resources/texts/screens/TextesPage.h"
#include "runtime/text/ecritureAdresse.h"

static constexpr int MOTS_DE_L_EXTRAIT = 50;

QList<SectionResume> sectionsDuResume()
{
    using namespace TextesPage;
    // The 4, 4, 3 and 2 rows here must match the 13 values of a page that answers, in the same
    // order.
    return {
        {resumeTechnique(),
         {{reponseHTTP()}, {tailleFichier()}, {tempsChargement()}, {robots(), textesAide::robots()}}},
        {resumeContenu(), {{contenuTotal(), textesAide::motsInsignifiants()}, {titre()}, {rendu()}, {premiersMots()}}},
        {resumeLiens(), {{nombreLiens()}, {destination()}, {nofollow()}}},
        {resumeImages(), {{nombreImages()}, {attributAlt()}}}};
}

static QString enHTML(const QString &texte)
{
    // Shortening comes before escaping, so the cut cannot fall inside an entity such as `&amp;`.
    return abreger(texte).toHtmlEscaped();
}

static QString enGras(int nombre)
{
    return QString("<b>%1</b>").arg(nombre);
}

// Gives three values for a section of four rows; the answer code before them comes from
// `valeursDuResume`.
static QStringList valeursTechniques(const TGestionRecuperationUnePage &page)
{
    // With both directives set the text is "NoIndex, Nofollow", with none it is a dash.
    QStringList consignes;
    if (page.analyse().noindex())
        consignes += "NoIndex";
    if (page.analyse().nofollow())
        consignes += "Nofollow";
    return {page.getPoids(), page.getTempsChargement(), consignes.isEmpty() ? "-" : consignes.join(", ")};
}

static QStringList valeursDuContenu(const TGestionRecuperationUnePage &page)
{
    // The total is the sum of both kinds: 300 significant and 200 ignored words are shown as 500.
    const int signifiants = page.analyse().Get_MOTCLESIGNIFICATIF(), ignores = page.analyse().Get_MOTCLESIGNORE();
    return {
        remplir(textesSynthese::mots(), {{"NBMOTS", signifiants + ignores},
                                         {"NBSIG", signifiants},
                                         {"NBINS", ignores},
                                         {"NBDIF", page.getNbMotsDifferents()}}),
        enHTML(page.getTitre()) + "<br />" +
            remplir(textesSynthese::longueurTitre(), {{"NBM", page.getNbMotsTitre()}, {"NBC", page.getTitre().size()}}),
        enHTML(page.getTitreCourt()), enHTML(page.getExtrait(MOTS_DE_L_EXTRAIT))};
}

static QStringList valeursDesLiens(const TGestionRecuperationUnePage &page)
{
    // Each link figure is the size of a filtered list, so the list is built again for every
    // filter.
    const auto nombre = [&](FiltreLiens filtre) { return int(page.listeLiens(filtre).size()); };
    return {enGras(nombre(FiltreLiens::Tous)),
            remplir(textesSynthese::destinations(),
                    {{"NBMEME", nombre(FiltreLiens::MemeSite)}, {"NBAUTRE", nombre(FiltreLiens::AutresSites)}}),
            enGras(nombre(FiltreLiens::Nofollow))};
}

static QStringList valeursDesImages(const ImagesPage &images)
{
    return {remplir(textesSynthese::images(), {{"NBIMG", images.nombre(FiltreImages::Toutes)},
                                               {"NBDIF", images.nombre(FiltreImages::Differentes)}}),
            remplir(textesSynthese::attributsAlt(),
                    {{"NBA", images.nombre(FiltreImages::AvecAlt)}, {"NBS", images.nombre(FiltreImages::SansAlt)}})};
}

QStringList valeursDuResume(const Comparaison &pages, int numero)
{
    const TGestionRecuperationUnePage &page = *pages[numero];
    QString code = QString::number(page.getCodeHTTP());
    if (!page.repond())
        code = QString("<font color=\"%1\">%2</font>").arg(Couleur::Erreur.name(), code);
    QStringList valeurs{"<b>" + code + "</b> - " + enHTML(page.getSensDuCode())};
    // A page in error stops after its answer, so readers of this list must accept one value
    // instead of 13.
    if (page.repond())
        valeurs << valeursTechniques(page) << valeursDuContenu(page) << valeursDesLiens(page)
                << valeursDesImages(ImagesPage(page));
    for (QString &valeur : valeurs)
        valeur = numero == 0 ? ColorerGrasURL1(valeur) : ColorerGrasURL2(valeur);
    return valeurs;
}

// Plain ASCII reaches every word processor unharmed.
static QString EchapperCaracteresEtendus(const QString &html)
{
    // Works on whole code points, so a character beyond the 16-bit range becomes one reference and
    // not two: U+1F600 gives `&#128512;`. A backslash becomes `&#92;`.
    QString resultat;
    for (const char32_t c : html.toUcs4())
        resultat += c == u'\\' || c > 159 ? QString("&#%1;").arg(uint(c)) : QString(QChar(c));
    return resultat;
}

static QString rangee(const QStringList &morceaux)
{
    return "\t\t<tr>\r\n\t\t\t\t" + morceaux.join("\r\n\t\t\t\t") + "\r\n\t\t</tr>\r\n";
}

QString copieDuResume(const Comparaison &pages)
{
    QStringList adresses;
    QList<QStringList> valeurs;
    for (int page = 0; page < pages.size(); ++page) {
        // A page takes two columns, a strip in its colour and its address. That is why each value
        // below spans two.
        adresses += QString("<td style='width:10px;background:%1'></td><td>%2</td>")
                        .arg(couleurDeLaPage(page).name(), adresseLisible(pages[page]->url()).toHtmlEscaped());
        valeurs += valeursDuResume(pages, page);
    }
    // Leaves the corner above the row titles empty. `first()` needs an element, so there must be
    // at least one page.
    adresses.first().prepend("<td></td>");

    static const QRegularExpression deuxPoints("\\s*:$");
    QString html = "<table>\r\n" + rangee(adresses);
    int numero = 0;
    for (const SectionResume &section : sectionsDuResume()) {
        // One column for the titles and two per page: 3 for one page, 5 for two.
        html += rangee({QString("<td colspan=%1>%2</td>").arg(1 + 2 * pages.size()).arg(enHTML(section.titre))});
        // Taken by value, because `remove` below cuts the closing colon from the title in place.
        for (LigneResume ligne : section.lignes) {
            QStringList cellules;
            for (const QStringList &dUnePage : valeurs) {
                // `value` gives an empty text past the end, which leaves the further cells of a
                // page in error blank.
                const QString valeur = dUnePage.value(numero);
                cellules += "<td colspan=2" + attributsTexte(valeur) + '>' + valeur + "</td>";
            }
            cellules.first().prepend("<td>" + enHTML(ligne.titre.remove(deuxPoints)) + "</td>");
            html += rangee(cellules);
            ++numero;
        }
    }
    // Escaping runs last, over titles, values and addresses together; the table's own tags are
    // ASCII without backslashes and pass unchanged.
    return EchapperCaracteresEtendus(html + "</table>");
}
