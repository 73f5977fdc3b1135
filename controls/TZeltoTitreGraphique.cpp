#include "controls/TZeltoTitreGraphique.h"

#include "charts/couleurs.h"
#include "controls/Peau.h"
#include "pictures/TFormG.h"

#include <QPainter>

TZeltoTitreGraphique::TZeltoTitreGraphique(QWidget *parent) : QWidget(parent), m_police(PoliceArial(22, true))
{
    setFixedHeight(36);
    resize(200, 36);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    setAttribute(Qt::WA_OpaquePaintEvent);
    setAttribute(Qt::WA_TransparentForMouseEvents);
}

TZeltoTitreGraphique::TZeltoTitreGraphique(const QString &caption, TZeltoTypeTitreGraphique icone, QWidget *parent)
    : TZeltoTitreGraphique(parent)
{
    SetCaption(caption);
    SetTypeIcone(icone);
}

void TZeltoTitreGraphique::SetCaption(const QString &caption)
{
    m_caption = caption;
    setAccessibleName(caption);
    updateGeometry();
    update();
}

void TZeltoTitreGraphique::SetTypeIcone(TZeltoTypeTitreGraphique type)
{
    static const char *const icones[] = {"ROUGE", "BLEU", "ORANGE", "VERT", "PAGE", "VIOLETTE", "CYAN", "GRIS"};
    m_type = type;
    if (type != ttg_manuel)
        m_icone = FormG().getImageNommee(QStringLiteral("FLECH_") + QLatin1String(icones[type]));
    update();
}

void TZeltoTitreGraphique::SetImage(const QImage &image)
{
    m_icone = image;
    update();
}

int TZeltoTitreGraphique::GetLargeur() const
{
    return 40 + QFontMetrics(m_police).horizontalAdvance(m_caption);
}

QSize TZeltoTitreGraphique::sizeHint() const
{
    return {GetLargeur() + 30, 36};
}

void TZeltoTitreGraphique::paintEvent(QPaintEvent *)
{
    static const Peau peau = LirePeau(QStringLiteral("T"));
    static const QImage marque = FormG().getImageNommee(QStringLiteral("TM"));

    QPainter toile(this);
    toile.fillRect(rect(), Qt::white);
    peau.dessiner(toile, rect());
    toile.drawImage(9, (height() - tailleImage(m_icone).height()) / 2, m_icone);

    const int x = tailleImage(m_icone).width() + (m_type == ttg_manuel ? 17 : 13);
    toile.setFont(m_police);
    const int ascendante = LigneTexte(m_police).base;
    toile.setPen(Couleur::MarqueClaire);
    toile.drawText(QPointF(x, 4 + ascendante - 1 / devicePixelRatio()), m_caption);
    toile.setPen(Qt::white);
    toile.drawText(x, 4 + ascendante, m_caption);
    etirerImage(toile, QRect(width() - tailleImage(marque).width(), 3, tailleImage(marque).width(), height() - 6),
                marque);
}
