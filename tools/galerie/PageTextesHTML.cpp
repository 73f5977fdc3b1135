#include "tools/galerie/Galerie.h"

#include "controls/TLabelHTML.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "runtime/Textes.h"

#include <QGridLayout>

#include <map>

static TLabelHTML *label(const QString &html)
{
    auto *l = new TLabelHTML(html);
    QObject::connect(l, &TLabelHTML::OnAnchorClick, l,
                     [](const QString &cible) { noter(QStringLiteral("OnAnchorClick : %1").arg(cible)); });
    return l;
}

static const PageGalerie page("Label HTML", [] {
    auto *page = new QWidget;
    StylerPanneau(page, 0);
    auto *grille = new QGridLayout(page);
    grille->setColumnMinimumWidth(0, 320);
    grille->setColumnMinimumWidth(1, 320);
    const char *const cas[] = {
        "<b>gras</b>, <i>italique</i>, <u>souligné</u>, <b><i>les deux</i></b>, a &lt; b &amp; c &eacute;",
        "<font color=\"#285082\" size=\"8\">8</font> <font size=\"12\">12 points</font> <font name=\"Liberation "
        "Serif\" color=\"red\">autre police</font>",
        "<p align=\"center\">Centré sur deux lignes : ce texte est assez long pour cela, il en faut peu.</p><p "
        "align=\"right\">À droite</p>",
        "Un <a href=\"aide\">lien</a>, un autre, <a href=\"http://www.example.com\">qui passe à la ligne parce qu'il "
        "est long</a> et une <a>ancre sans cible</a>.",
        "<img src=\"aide.bmp\"> Une image, <img src=\"icone_pdfSel.bmp\"align=\"middle\" /> une autre et <img "
        "=\"idx:7\" /> la dernière.",
        "<img src=\"/etc/passwd\"><img src=\"http://www.example.com/a.png\">Aucune autre image n'est lue.",
        "Une ligne<br />une autre<br><br />après une ligne vide\r\nsuite\n\rfin",
        "Jamais fermé : <b>gras jusqu'à la fin, même <font color=\"#0066cc\">ici",
        "3 < 4 et 5 > 4 <inconnu>balise inconnue</inconnu> <",
    };
    int ligne = 0;
    for (const char *html : cas) {
        auto *brut = new TLabelHTML(EchapperHTML(QString::fromUtf8(html)));
        brut->SetCouleurTexte(QColor(0x63, 0x63, 0x63));
        grille->addWidget(brut, ligne, 0, Qt::AlignTop);
        grille->addWidget(label(QString::fromUtf8(html)), ligne++, 1, Qt::AlignTop);
    }
    return page;
});

// One page for each file of the interface texts, as a label shows them.
static const std::vector<std::unique_ptr<PageGalerie>> pages = [] {
    std::map<QString, std::vector<const EntreeTextes *>> fichiers;
    for (const EntreeTextes &entree : tousLesTextes())
        fichiers[QString::fromUtf8(entree.fichier)].push_back(&entree);
    std::vector<std::unique_ptr<PageGalerie>> resultat;
    for (const auto &[fichier, entrees] : fichiers) {
        const QByteArray nom = "Textes " + fichier.section(u'/', -1).toUtf8();
        resultat.push_back(std::make_unique<PageGalerie>(nom.constData(), [entrees = entrees] {
            auto *page = new QWidget;
            StylerPanneau(page, 0);
            page->setFixedWidth(900);
            auto *grille = new QGridLayout(page);
            grille->setColumnStretch(1, 1);
            grille->setVerticalSpacing(2);
            int ligne = 0;
            for (const EntreeTextes *entree : entrees)
                for (int i = 0; i < entree->textes->taille(); ++i)
                    if (const QString texte = (*entree->textes)[i]; !texte.isEmpty()) {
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
