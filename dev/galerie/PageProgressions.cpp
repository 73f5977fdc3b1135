/*
 * Compares two ways of drawing progress bars in one grid, at 3, 50, 97 and 100 percent. The first
 * six rows show images that FormG fills for each kind; the next rows show bars painted directly,
 * one row for each module code. Both loops advance the same row counter.
 */
#include "dev/galerie/Galerie.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QGridLayout>
#include <QLabel>
#include <QPainter>

static QLabel *image(const QPixmap &image)
{
    auto *label = new QLabel;
    label->setPixmap(image);
    return label;
}

static const PageGalerie page("Progress bars", [] {
    auto *page = new QWidget;
    auto *grille = new QGridLayout(page);
    int ligne = 0;
    for (int genre = 1; genre <= 6; ++genre, ++ligne) {
        int colonne = 0;
        for (const int pourcent : {3, 50, 97, 100})
            grille->addWidget(
                image(QPixmap::fromImage(FormG().remplirImage(160, pourcent, genre, QColor(0x5e, 0x88, 0xbd)))), ligne,
                colonne++);
    }
    // The empty code at the end shows the bar drawn with no module named.
    for (const QString &code : {CodeModulePerf(), CodeModuleConc(), CodeModulePop(), CodeModuleSite(), CodeModuleInd(),
                                CodeModulePage(), CodeErreur(), QString()}) {
        int colonne = 0;
        for (const int pourcent : {3, 50, 97, 100}) {
            QPixmap barre(160, 18);
            barre.fill(Qt::white);
            QPainter toile(&barre);
            toile.setFont(page->font());
            DessinerBarreProgression(toile, barre.rect(), pourcent, true, true, code);
            // The painter must let go of the pixmap before it is handed to the label.
            toile.end();
            grille->addWidget(image(barre), ligne, colonne++);
        }
        ++ligne;
    }
    return page;
});
