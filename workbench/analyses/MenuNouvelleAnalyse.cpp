#include "workbench/analyses/MenuNouvelleAnalyse.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "controls/dessinerRectangle.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesTableauDeBord.h"

#include <QPainter>

static constexpr int HAUT = 28, LIGNE = 35;

struct LigneMenu
{
    const Texte &texte;
    int image;
};
static const LigneMenu LIGNES[] = {{NomModulePerf, ii_localisable_logoPERF_P},
                                   {NomModulePop, ii_localisable_logoPOP_P},
                                   {NomModuleConc, ii_localisable_logoCONC_P},
                                   {NomModuleInd, ii_localisable_logoIND_P},
                                   {NomModuleSite, ii_localisable_logoSITE_P},
                                   {TextesTableauDeBord::motsCles, ii_localisable_logoSB_P},
                                   {TextesTableauDeBord::benchmark, ii_localisable_logoKS_P}};
static_assert(std::size(LIGNES) == MenuNouvelleAnalyse::NOMBRE);

MenuNouvelleAnalyse::MenuNouvelleAnalyse(QWidget *parent) : MenuSurvole(parent)
{
    setFont(PoliceArial(12));
}

void MenuNouvelleAnalyse::Ouvrir(const QRect &bouton)
{
    int largeur = bouton.width();
    for (const LigneMenu &ligne : LIGNES)
        largeur = std::max(largeur, 52 + fontMetrics().horizontalAdvance(ligne.texte()));
    setGeometry(bouton.x(), bouton.y(), largeur, HAUT + m_nombre * LIGNE + 4);
    show();
    raise();
}

void MenuNouvelleAnalyse::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.setPen(CouleurDepuisNombre(10246958));
    toile.setBrush(Qt::white);
    dessinerRectangle(toile, rect());
    toile.fillRect(QRect(1, 1, width() - 2, HAUT - 4), QColor("#DBE4F0"));
    QFont police = PoliceArial(12, true);
    toile.setFont(police);
    toile.setPen(CouleurDepuisNombre(10246958));
    toile.drawText(QRect(10, 0, width() - 12, HAUT - 3), Qt::AlignVCenter, TextesTableauDeBord::nouvelle());
    for (int i = 0; i < m_nombre; ++i) {
        const QRect ligne(0, HAUT + i * LIGNE, width(), LIGNE);
        const QImage image = FormG().getImage(LIGNES[i].image);
        toile.drawImage(10, ligne.center().y() - tailleImage(image).height() / 2, image);
        police = font();
        police.setUnderline(i == survolee());
        toile.setFont(police);
        toile.setPen(CouleurDepuisNombre(3552822));
        toile.drawText(ligne.adjusted(40, 0, 0, 0), Qt::AlignVCenter, LIGNES[i].texte());
    }
}

int MenuNouvelleAnalyse::entreeSous(const QPoint &point) const
{
    const int entree = point.y() < HAUT ? -1 : (point.y() - HAUT) / LIGNE;
    return rect().contains(point) && entree < m_nombre ? entree : -1;
}

void MenuNouvelleAnalyse::choisir(int entree)
{
    hide();
    parentWidget()->repaint(geometry()); // a popup may take a picture of the page
    emit choisie(entree);
}
