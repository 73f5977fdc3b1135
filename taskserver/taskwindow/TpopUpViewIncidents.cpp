/*
 * Fills a resizable window with a table, one row per engine, above two lines of totals. The
 * constructor builds the layout once, and Remplir() then sets the rows and both texts from one
 * snapshot. Column widths are adjusted when OnAffichage runs, not by Remplir().
 */
#include "taskserver/taskwindow/TpopUpViewIncidents.h"

#include "controls/UZeltoCommun.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesIncidents.h"

#include <QLabel>
#include <QPainter>
#include <QVBoxLayout>

// Expects pourcent between 0 and 100, as the filled width is taken straight from it.
static Cellule barre(int pourcent)
{
    Cellule barre = celluleDessinee(110, [pourcent](QPainter &p, const QRect &cellule) {
        const QRect cadre = cellule.adjusted(6, 0, -6, 0);
        // Thirteen high, six on each side of the middle line, so the bar sits evenly in the row.
        const QRect barre(cadre.left(), cadre.center().y() - 6, cadre.width(), 13);
        p.fillRect(barre, Qt::white);
        // Whole-number division rounds down: a cell 110 wide leaves a bar of 98, and 33 % of that
        // fills 32. The outline is drawn afterwards, so the filling can't cover it.
        p.fillRect(barre.x(), barre.y(), barre.width() * pourcent / 100, barre.height(), QColor(0x8CC63F));
        p.setPen(QColor(0x6B9C2B));
        p.drawRect(barre);
        p.setPen(Qt::black);
        p.setFont(PoliceArial(10));
        p.drawText(barre, Qt::AlignCenter, QString("%1 %").arg(pourcent));
    });
    // The number is only painted, so the cell is given it as text too.
    barre.tri = QString::number(pourcent);
    return barre;
}

TpopUpViewIncidents::TpopUpViewIncidents(QWidget *proprietaire) : TpopUpModelGenerique(proprietaire)
{
    setTitre(TexteTaches::incidents());
    setCanRedimentionner(true);
    resize(560, 380);
    LargeurMin = 420;
    HauteurMin = 240;

    auto *panneau = new QWidget;
    panneau->setAutoFillBackground(true);
    panneau->setPalette(QPalette(Qt::white));
    const auto ligne = [] {
        auto *label = new QLabel;
        // Keeps Qt from reading markup into the text.
        label->setTextFormat(Qt::PlainText);
        label->setFont(PoliceArial(12));
        return label;
    };
    m_moteurs = ligne();
    m_motsCles = ligne();
    auto *disposition = new QVBoxLayout(panneau);
    disposition->addWidget(m_tableau.grille, 1);
    disposition->addWidget(m_moteurs);
    disposition->addWidget(m_motsCles);
    setPanelContenu(panneau);
    OnAffichage = [this] { m_tableau.gestionnaire->AjusterLargeurColonnes(); };
}

// The prefix picks the names to replace in the text: "OR" with 3, 5 and 1 puts 3 for OR_TERM, 5
// for OR_TOTAL and 1 for OR_ERROR.
static QString compter(const QString &texte, const char *prefixe, int finis, int total, int enErreur)
{
    const QString p = prefixe;
    return remplir(texte, {{p + "_TERM", finis}, {p + "_TOTAL", total}, {p + "_ERROR", enErreur}});
}

void TpopUpViewIncidents::Remplir(const Incidents &incidents)
{
    // The cell functions below hold a copy of this, so they don't depend on the caller's object.
    const auto moteurs = incidents.moteurs;
    m_tableau.remplir({{.titre = TextesIncidents::moteur(),
                        .cellule = [=](int i) { return moteurs[i].nom; },
                        .largeur = ColonneTableau::Reste},
                       {TextesIncidents::progression(), [=](int i) { return barre(moteurs[i].pourcent); }},
                       {TextesIncidents::erreurs(), [=](int i) { return QString::number(moteurs[i].erreurs); }},
                       {TextesIncidents::finies(), [=](int i) { return QString::number(moteurs[i].finies); }}},
                      moteurs.size());
    m_tableau.grille->show(); // its titles alone, where no engine has begun
    m_moteurs->setText(compter(TexteTaches::bilanMoteurs(), "OR", incidents.moteursFinis, incidents.nbMoteurs,
                               incidents.moteursEnErreur));
    m_motsCles->setText(compter(TexteTaches::bilanMotsCles(), "MC", incidents.motsClesFinis, incidents.motsCles,
                                incidents.motsClesEnErreur));
}
