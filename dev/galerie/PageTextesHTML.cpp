/*
 * Shows how TLabelHTML renders markup, first on samples and then on the real interface texts. The
 * sample page sets the source of each case beside its rendering. The other pages are made while
 * the program starts, one for each file named by tousLesTextes, and each builds its labels only
 * when its function is called. Clicks on links are noted in both.
 */
#include "dev/galerie/Galerie.h"

#include "controls/TLabelHTML.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "platform/Textes.h"

#include <QGridLayout>

#include <map>

// Used for the rendered texts only; the labels for sources and names are created directly and note
// nothing.
static TLabelHTML *label(const QString &html)
{
    auto *l = new TLabelHTML(html);
    QObject::connect(l, &TLabelHTML::OnAnchorClick, l,
                     [](const QString &cible) { noter(QStringLiteral("OnAnchorClick : %1").arg(cible)); });
    return l;
}

static const PageGalerie page("TLabelHTML", [] {
    auto *page = new QWidget;
    StylerPanneau(page, FondBlanc);
    auto *grille = new QGridLayout(page);
    grille->setColumnMinimumWidth(0, 320);
    grille->setColumnMinimumWidth(1, 320);
    const char *const cas[] = {
        "<b>bold</b>, <i>italic</i>, <u>underlined</u>, <b><i>both</i></b>, a &lt; b &amp; c &eacute;",
        "<font color=\"#285082\" size=\"8\">8</font> <font size=\"12\">12 points</font> <font name=\"Liberation "
        "Serif\" color=\"red\">another font</font>",
        "<p align=\"center\">Centred on two lines: this text is long enough for that, since few words will do.</p><p "
        "align=\"right\">To the right</p>",
        "A <a href=\"aide\">link</a>, another one <a href=\"http://www.example.com\">that goes on in the next line</a> "
        "and an <a>anchor without target</a>.",
        "<img src=\"aide.bmp\"> A picture, <img src=\"icone_pdfSel.bmp\"align=\"middle\" /> another one and <img "
        "=\"idx:7\" /> the last.",
        "<img src=\"/etc/passwd\"><img src=\"http://www.example.com/a.png\">No other picture is read.",
        "One line<br />another<br><br />after an empty line\r\nnext\n\rend",
        "Never closed: <b>bold to the end, even <font color=\"#0066cc\">here",
        "3 < 4 and 5 > 4 <unknown>unknown tag</unknown> <",
    };
    int ligne = 0;
    for (const char *html : cas) {
        // Escaping turns <b> into &lt;b&gt;, so the left column shows the tags as text while the
        // right one applies them.
        auto *brut = new TLabelHTML(QString::fromUtf8(html).toHtmlEscaped());
        brut->SetCouleurTexte(QColor(0x63, 0x63, 0x63));
        grille->addWidget(brut, ligne, 0, Qt::AlignTop);
        grille->addWidget(label(QString::fromUtf8(html)), ligne++, 1, Qt::AlignTop);
    }
    return page;
});

// One page for each file of the interface texts, as a label shows them.
static const std::vector<std::unique_ptr<PageGalerie>> pages = [] {
    // The map groups the entries by file and sorts the pages by file path; within a file the
    // entries keep the order of tousLesTextes. Only pointers are stored, and the pages keep them,
    // so the entries must live as long as the pages.
    std::map<QString, std::vector<const EntreeTextes *>> fichiers;
    for (const EntreeTextes &entree : tousLesTextes())
        fichiers[QString::fromUtf8(entree.fichier)].push_back(&entree);
    std::vector<std::unique_ptr<PageGalerie>> resultat;
    for (const auto &[fichier, entrees] : fichiers) {
        // Keeps what follows the last slash: a/b/Site gives "Site.textes".
        const QByteArray nom = fichier.section(u'/', -1).toUtf8() + ".textes";
        // The list is copied into the lambda because fichiers is gone once this initializer
        // returns. The unique_ptr keeps each page at a fixed address while the vector grows.
        resultat.push_back(std::make_unique<PageGalerie>(nom.constData(), [entrees = entrees] {
            auto *page = new QWidget;
            StylerPanneau(page, FondBlanc);
            page->setFixedWidth(900);
            auto *grille = new QGridLayout(page);
            grille->setColumnStretch(1, 1);
            grille->setVerticalSpacing(2);
            int ligne = 0;
            for (const EntreeTextes *entree : entrees)
                for (int i = 0; i < entree->textes->taille(); ++i)
                    if (const QString texte = (*entree->textes)[i]; !texte.isEmpty()) {
                        // The label shows the index in the table of texts, not the grid row. Empty
                        // texts are skipped, so the indexes can have gaps while the rows follow
                        // on; ligne moves only after the second widget, which keeps both in one
                        // row.
                        grille->addWidget(
                            new TLabelHTML(QStringLiteral("%1 %2").arg(QLatin1String(entree->nom)).arg(i)), ligne, 0,
                            Qt::AlignTop);
                        grille->addWidget(label(texte), ligne++, 1);
                    }
            return page;
        }));
    }
    return resultat;
}();
