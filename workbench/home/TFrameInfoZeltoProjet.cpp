#include "workbench/home/TFrameInfoZeltoProjet.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/TLabelHTML.h"
#include "controls/UZeltoCommun.h"
#include "controls/dessinerRectangle.h"
#include "controls/ouvrirAdresse.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesAccueil.h"
#include "resources/texts/screens/TextesVocaux.h"

#include <QLabel>
#include <QPainter>
#include <QRegularExpression>

TFrameInfoZeltoProjet::TFrameInfoZeltoProjet(QWidget *parent)
    : QWidget(parent), lb_ListePagesAlert(new TLabelHTML(this)), LabelTitre(new QLabel(this)),
      img_fermer(new BoutonImage(FormG().getImageNommee("BTFERMER"), this))
{
    hide();
    lb_ListePagesAlert->setFont(PoliceArial(11));
    lb_ListePagesAlert->SetInterligne(3);
    lb_ListePagesAlert->SetCouleurLien(QColor("#3585D4"));
    connect(lb_ListePagesAlert, &TLabelHTML::OnAnchorClick, this, &ouvrirAdresse);
    LabelTitre->setText(TextesAccueil::informations());
    LabelTitre->setFont(PoliceArial(15, true));
    LabelTitre->setStyleSheet("color: " + Couleur::Marque.name());
    LabelTitre->move(33, 5);
    img_fermer->setAccessibleName(TextesVocaux::fermer());
    connect(img_fermer, &BoutonImage::clicked, this, [this] {
        hide();
        emit SurFermeture();
    });
}

void TFrameInfoZeltoProjet::Afficher(const QString &html)
{
    lb_ListePagesAlert->SetHTMLText(nettoyerNouvelles(html));
    SetLargeur(width());
    show();
}

void TFrameInfoZeltoProjet::SetLargeur(int largeur)
{
    resize(largeur, std::max(78, 32 + lb_ListePagesAlert->heightForWidth(largeur - 15)));
}

void TFrameInfoZeltoProjet::resizeEvent(QResizeEvent *)
{
    lb_ListePagesAlert->setGeometry(10, 27, width() - 15, height() - 32);
    img_fermer->move(width() - img_fermer->width() - 7, 7);
}

void TFrameInfoZeltoProjet::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.setPen(Couleur::MarqueSombre);
    toile.setBrush(Qt::white);
    dessinerRectangle(toile, rect());
    FormG().dessinerImage(ii_icone_tache_info, toile, 10, 5);
}

QString nettoyerNouvelles(const QString &html)
{
    static const QRegularExpression autre("<(?!/?(b|i|br|font|a)\\b)[^>]*>", QRegularExpression::CaseInsensitiveOption);
    return QString(html).remove(autre);
}
