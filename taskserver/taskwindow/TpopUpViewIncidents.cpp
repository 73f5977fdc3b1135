#include "taskserver/taskwindow/TpopUpViewIncidents.h"

#include "controls/UZeltoCommun.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesIncidents.h"

#include <QLabel>
#include <QPainter>
#include <QVBoxLayout>

enum Colonne { NOM, POURCENT, ID, ERREURS, FINIES, NOMBRE };

static Cellule barre(int pourcent)
{
    return celluleDessinee(110, [pourcent](QPainter &p, const QRect &cellule) {
        const QRect cadre = cellule.adjusted(6, 0, -6, 0);
        const QRect barre(cadre.left(), cadre.center().y() - 6, cadre.width(), 13);
        p.fillRect(barre, Qt::white);
        p.fillRect(barre.x(), barre.y(), barre.width() * pourcent / 100, barre.height(), QColor(0x8CC63F));
        p.setPen(QColor(0x6B9C2B));
        p.drawRect(barre);
        p.setPen(Qt::black);
        p.setFont(PoliceArial(10));
        p.drawText(barre, Qt::AlignCenter, QString("%1 %").arg(pourcent));
    });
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
    m_grille = new Grille;
    m_grille->setTaille(NOMBRE, 1);
    m_tableau = new TGestionnaireTableau(nullptr, m_grille, TableauSimple, true, this);
    m_grille->setCellule([this](int colonne, int ligne) {
        if (colonne == POURCENT && ligne > 0)
            return barre(m_grille->entier(colonne, ligne));
        return CustomCellDraw(m_grille->texte(colonne, ligne), CelluleTexte);
    });
    const auto ligne = [] {
        auto *label = new QLabel;
        label->setTextFormat(Qt::PlainText);
        label->setFont(PoliceArial(12));
        return label;
    };
    m_moteurs = ligne();
    m_motsCles = ligne();
    auto *disposition = new QVBoxLayout(panneau);
    disposition->addWidget(m_grille, 1);
    disposition->addWidget(m_moteurs);
    disposition->addWidget(m_motsCles);
    setPanelContenu(panneau);
    OnAffichage = [this] { m_tableau->AjusterLargeurColonnes(); };
}

static QString compter(const QString &texte, const char *prefixe, int finis, int total, int enErreur)
{
    const QString p = prefixe;
    return remplir(texte, {{p + "_TERM", finis}, {p + "_TOTAL", total}, {p + "_ERROR", enErreur}});
}

void TpopUpViewIncidents::Remplir(const Incidents &incidents)
{
    m_tableau->DebutRemplissage();
    m_grille->vider();
    m_grille->setTaille(NOMBRE, int(incidents.moteurs.size()) + 1);
    m_grille->setLigne(0, {TextesIncidents::moteur(),
                           TextesIncidents::progression(),
                           {},
                           TextesIncidents::erreurs(),
                           TextesIncidents::finies()});
    int ligne = 0;
    for (const Incidents::Moteur &m : incidents.moteurs)
        m_grille->setLigne(++ligne, {m.nom, QString::number(m.pourcent), QString::number(m.idor),
                                     QString::number(m.erreurs), QString::number(m.finies)});
    m_grille->masquerColonne(ID);
    m_tableau->SetColonneExtensible(NOM);
    m_tableau->FinRemplissage();
    m_moteurs->setText(compter(TexteTaches::bilanMoteurs(), "OR", incidents.moteursFinis, incidents.nbMoteurs,
                               incidents.moteursEnErreur));
    m_motsCles->setText(compter(TexteTaches::bilanMotsCles(), "MC", incidents.motsClesFinis, incidents.motsCles,
                                incidents.motsClesEnErreur));
}
