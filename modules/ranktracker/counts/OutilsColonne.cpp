#include "modules/ranktracker/counts/OutilsColonne.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "displaykit/tables/Grille.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesVocaux.h"

#include <QKeyEvent>
#include <QPainter>

OutilsColonne::OutilsColonne(Grille *grille)
    : m_grille(grille), bt_nbposGauche(new BoutonImage(FormG().getImageNommee("COLONNE_GAUCHE"), this)),
      bt_nbposSupp(new BoutonImage(FormG().getImage(ii_icone_supprimerLigne), this)),
      bt_nbposDroit(new BoutonImage(FormG().getImageNommee("COLONNE_DROITE"), this))
{
    resize(60, 22);
    hide();
    for (BoutonImage *bouton : {bt_nbposGauche, bt_nbposSupp, bt_nbposDroit}) {
        bouton->resize(bouton->sizeHint());
        connect(bouton, &BoutonImage::clicked, this, &QWidget::hide);
    }
    bt_nbposGauche->setAccessibleName(TextesVocaux::aGauche());
    bt_nbposDroit->setAccessibleName(TextesVocaux::aDroite());
    bt_nbposSupp->setAccessibleName(TextesVocaux::retirerColonne());
    connect(bt_nbposGauche, &BoutonImage::clicked, this, [this] { emit deplacer(m_colonne, m_colonne - 1); });
    connect(bt_nbposDroit, &BoutonImage::clicked, this, [this] { emit deplacer(m_colonne, m_colonne + 1); });
    connect(bt_nbposSupp, &BoutonImage::clicked, this, [this] { emit supprimer(m_colonne); });
    connect(grille, &Grille::survol, this, &OutilsColonne::suivre);
    connect(grille, &Grille::sortie, this, [this] {
        if (!rect().contains(mapFromGlobal(QCursor::pos())))
            hide();
    });
    connect(grille, &Grille::touche, this, [this](QKeyEvent *touche) {
        const bool ctrl = touche->modifiers() & Qt::ControlModifier;
        BoutonImage *bouton = touche->key() == Qt::Key_Delete          ? bt_nbposSupp
                              : ctrl && touche->key() == Qt::Key_Left  ? bt_nbposGauche
                              : ctrl && touche->key() == Qt::Key_Right ? bt_nbposDroit
                                                                       : nullptr;
        if (!bouton || m_grille->ligneCourante() != 0)
            return;
        touche->accept();
        if (!bouton->isVisible()) // there is none at the end, nor until the last change shows
            return;
        if (bouton != bt_nbposSupp) // the frame goes along
            m_grille->setCelluleCourante(m_colonne + (bouton == bt_nbposGauche ? 0 : 2), 0);
        bouton->click();
    });
    // Filled anew, the grid still has the keys there.
    connect(grille, &Grille::disposee, this, [this] {
        if (m_grille->hasFocus() && window()->testAttribute(Qt::WA_KeyboardFocusChange) &&
            m_grille->ligneCourante() == 0)
            suivre(m_grille->rectangleCellule(m_grille->colonneCourante(), 0).center());
    });
}

void OutilsColonne::setNombreColonnes(int nombre)
{
    m_nombre = nombre;
    hide();
}

void OutilsColonne::suivre(const QPoint &point)
{
    const auto [colonne, ligne] = m_grille->celluleA(point);
    if (ligne != 0 || colonne < 1 || colonne > m_nombre || m_nombre < 2)
        return hide();
    m_colonne = colonne - 1;
    const QRect cellule = m_grille->rectangleCellule(colonne, 0);
    setGeometry(m_grille->x() + cellule.left() - 1, y(), cellule.width() + 1, height());
    const auto poser = [this](QWidget *bouton, int x) { bouton->move(x, (height() - bouton->height()) / 2); };
    poser(bt_nbposGauche, 7);
    poser(bt_nbposSupp, (width() - bt_nbposSupp->width()) / 2);
    poser(bt_nbposDroit, width() - 7 - bt_nbposDroit->width());
    bt_nbposGauche->setVisible(colonne > 1);
    bt_nbposDroit->setVisible(colonne < m_nombre);
    show();
}

void OutilsColonne::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.setRenderHint(QPainter::Antialiasing);
    toile.setPen(Couleur::Bordure);
    toile.setBrush(Couleur::FondEntete);
    toile.drawRoundedRect(QRectF(0.5, 0.5, width() - 1, height() + 4), 3, 3); // open towards the header
}
