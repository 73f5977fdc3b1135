/*
 * Sets each example chart twice side by side: live in a widget that reacts to the mouse, and as an
 * image drawn at a fixed size. Both come from the same exemple.graphique, so differences between
 * them are due to the way of drawing. Hovering and clicks on series or legend are noted.
 */
#include "ExemplesGraphiques.h"
#include "Galerie.h"

#include "displaykit/TGraphiqueEcran.h"

#include <QGridLayout>
#include <QLabel>

// Each chart as a screen shows it, beside its picture for a report.
static const PageGalerie page("Graphiques", [] {
    auto *page = new QWidget;
    auto *disposition = new QGridLayout(page);
    int ligne = 0;
    for (const ExempleGraphique &exemple : exemplesGraphiques()) {
        auto *ecran = new TGraphiqueEcran;
        ecran->modifier() = exemple.graphique;
        ecran->setMinimumSize(700, 350);
        // Notes the point under the mouse and returns the text of its tip. That text is HTML, so
        // the label is escaped to appear literally.
        ecran->setInfoBulle([](const TGraphiqueEcran::Survol &sous) {
            noter(QString("survol série %1, point %2").arg(sous.indices.serie).arg(sous.indices.point));
            return QString("<b>%1</b><br />%2 %3")
                .arg(sous.serie.titre, sous.point.libelle.toHtmlEscaped(), QString::number(sous.point.y));
        });
        QObject::connect(ecran, &TGraphiqueEcran::OnClickSeries,
                         [](int serie, int point) { noter(QString("clic série %1, point %2").arg(serie).arg(point)); });
        QObject::connect(ecran, &TGraphiqueEcran::OnClickLegende,
                         [](int serie) { noter(QString("légende, série %1").arg(serie)); });
        auto *rapport = new QLabel;
        rapport->setPixmap(QPixmap::fromImage(TDessinGraphique::image(exemple.graphique, {800, 400})));
        disposition->addWidget(new QLabel("<b>" + exemple.nom + "</b>"), ligne, 0);
        disposition->addWidget(new QLabel("800 × 400, pour un rapport"), ligne, 1);
        disposition->addWidget(ecran, ligne + 1, 0);
        disposition->addWidget(rapport, ligne + 1, 1);
        // Each example takes two grid rows, captions above charts: the third one uses rows 4 and
        // 5.
        ligne += 2;
    }
    return page;
});
