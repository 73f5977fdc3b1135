#include "controls/TZeltoBandeauMessage.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/TLabelHTML.h"
#include "controls/dessinerRectangle.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesVocaux.h"

#include <QPainter>
#include <QScopedValueRollback>

namespace {
constexpr int tailleFermer = 16;
}

TZeltoBandeauMessage::TZeltoBandeauMessage(QWidget *parent)
    : QWidget(parent), m_texte(new TLabelHTML(this)),
      m_fermer(new BoutonImage(FormG().getImageNommee(QStringLiteral("BTFERMER")), this))
{
    m_fermer->setAccessibleName(TextesVocaux::fermer());
    m_fermer->resize(tailleFermer, tailleFermer);
    m_fermer->setFocusPolicy(Qt::TabFocus);
    m_texte->SetMarges({0, 0, 0, 8}); // the last line must not sit on the frame
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    connect(m_fermer, &QAbstractButton::clicked, this, [this] {
        Setmasquer(true);
        emit onMasquer();
    });
    connect(m_texte, &TLabelHTML::OnAnchorClick, this, &TZeltoBandeauMessage::onAnchorClick);
    Redimensionner();
}

QString TZeltoBandeauMessage::Text() const
{
    return m_texte->HTMLText();
}

void TZeltoBandeauMessage::SetText(const QString &html)
{
    m_texte->SetHTMLText(html);
    Redimensionner();
}

void TZeltoBandeauMessage::SetLargeur(int largeur)
{
    if (largeur != width())
        resize(largeur, height());
    Redimensionner();
}

void TZeltoBandeauMessage::Setmasquer(bool masquer)
{
    m_masque = masquer;
    setVisible(!masquer);
}

void TZeltoBandeauMessage::SetPaddingLeft(int marge)
{
    m_gauche = marge;
    Redimensionner();
}

void TZeltoBandeauMessage::SetPaddingRight(int marge)
{
    m_droite = qMax(marge, tailleFermer);
    Redimensionner();
}

void TZeltoBandeauMessage::SetPaddingTop(int marge)
{
    m_haut = marge;
    Redimensionner();
}

void TZeltoBandeauMessage::SetFontBase(const QFont &police)
{
    m_texte->setFont(police);
    Redimensionner();
}

void TZeltoBandeauMessage::Redimensionner()
{
    if (m_enCours)
        return;
    const QScopedValueRollback garde(m_enCours, true);
    m_fermer->move(width() - tailleFermer - 7, 5);
    const int largeur = qMax(1, width() - m_gauche - m_droite);
    const int hauteurTexte = m_texte->heightForWidth(largeur);
    m_texte->setGeometry(m_gauche, m_haut, largeur, hauteurTexte);
    // The frame takes the two rows more.
    m_hauteur = qMax(hauteurTexte + m_haut + 2, tailleFermer);
    if (m_hauteur == height() && minimumHeight() == m_hauteur)
        return;
    const bool change = m_hauteur != height();
    setFixedHeight(m_hauteur);
    if (change)
        emit onChangeHauteur();
}

void TZeltoBandeauMessage::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), Couleur::FondBulle);
    toile.setPen(Qt::yellow);
    dessinerRectangle(toile, rect());
}

void TZeltoBandeauMessage::resizeEvent(QResizeEvent *event)
{
    Redimensionner();
    QWidget::resizeEvent(event);
}
