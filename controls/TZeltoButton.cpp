#include "controls/TZeltoButton.h"

#include "controls/Peau.h"
#include "pictures/densite.h"

#include <QDialog>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>
#include <QShortcut>

#include <array>

struct StyleBouton
{
    const char *peau[4]; // normal, hovered, pressed, disabled
    int hauteur;
    int taille;
    bool gras, grasInactif;
    QRgb texte[3]; // normal, disabled, hovered
    QRgb ombre, ombreSurvolee;
    int leve;  // the caption stands this much above the middle
    int marge; // between the caption and the edge or the icon
};

namespace {

constexpr QRgb gris(int v)
{
    return qRgb(v, v, v);
}
constexpr QRgb blanc = gris(255), noir = gris(0), ombreBleue = qRgb(78, 116, 163), bleu = qRgb(46, 91, 156);

// In the order of TZeltoTypeButton.
const StyleBouton styles[] = {
    {{"NA", "NS", "NS", "NA"}, 24, 12, false, false, {gris(99), gris(182), gris(54)}, gris(244), gris(244), 2, 8},
    {{"NGA", "NGS", "NGS", "NGA"}, 36, 16, true, true, {gris(99), gris(182), gris(54)}, gris(244), gris(244), 2, 15},
    {{"RA", "RS", "RP", "RI"}, 27, 11, false, false, {blanc, noir, blanc}, ombreBleue, ombreBleue, 2, 8},
    {{"FA", "FS", "FP", "FI"}, 25, 11, false, false, {blanc, noir, blanc}, ombreBleue, ombreBleue, 2, 8},
    {{"FGA", "FGS", "FGP", "FGI"}, 32, 20, true, true, {blanc, noir, blanc}, ombreBleue, ombreBleue, 2, 8},
    {{"CA", "CS", "CS", "CA"}, 17, 10, true, true, {gris(99), gris(99), gris(54)}, gris(213), gris(213), 2, 8},
    {{"PA", "PS", "PS", "PA"}, 20, 10, false, true, {gris(99), gris(99), gris(54)}, gris(241), gris(241), 2, 8},
    {{}, 0, 0, false, false, {}, 0, 0, 0, 0}, // ztb_image
    {{"BA", "BS", "BS", "BA"},
     32,
     17,
     true,
     true,
     {bleu, bleu, blanc},
     qRgb(200, 209, 222),
     qRgb(123, 143, 167),
     2,
     15},
    {{"AA", "AS", "AS", "AA"}, 25, 15, true, true, {gris(99), gris(99), gris(54)}, gris(237), gris(237), 1, 15},
    {{"GBCA", "GBCS", "GBCS", "GBCA"},
     31,
     16,
     true,
     true,
     {blanc, blanc, blanc},
     qRgb(120, 139, 162),
     qRgb(120, 139, 162),
     2,
     15},
    {{"RCA", "RCS", "RCP", "RCA"}, 27, 11, false, false, {gris(70), gris(182), noir}, gris(244), gris(244), 1, 8},
    {{"BTA", "BTS", "BTS", "BTA"}, 25, 11, true, true, {blanc, noir, blanc}, ombreBleue, ombreBleue, 1, 8},
    {{"CRBA", "CRBS", "CRBS", "CRBA"},
     16,
     10,
     true,
     true,
     {qRgb(225, 238, 251), qRgb(225, 238, 251), blanc},
     qRgb(57, 94, 140),
     qRgb(37, 73, 118),
     1,
     6},
    {{"IA", "IA", "IA", "IA"},
     15,
     9,
     false,
     false,
     {blanc, blanc, blanc},
     qRgb(95, 129, 179),
     qRgb(95, 129, 179),
     1,
     10},
};
static_assert(std::size(styles) == ztb_btVJX + 1);

const Peau &peau(const StyleBouton &style, int etat)
{
    static std::array<std::array<Peau, 4>, std::size(styles)> lues;
    Peau &p = lues[&style - styles][etat];
    if (p.centre.isNull())
        p = LirePeau(QLatin1String(style.peau[etat]));
    return p;
}

// Half of the room that is left, rounded up.
int centrer(int place, int taille)
{
    return (place - taille + (place > taille)) / 2;
}

} // namespace

TZeltoButton::TZeltoButton(QWidget *parent) : TZeltoButton(QString(), ztb_rapide, parent) {}

TZeltoButton::TZeltoButton(const QString &caption, TZeltoTypeButton type, QWidget *parent) : QPushButton(parent)
{
    // Otherwise Enter in a field of a dialog would click the first button that comes.
    setAutoDefault(false);
    setAttribute(Qt::WA_OpaquePaintEvent);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    setCursor(Qt::PointingHandCursor);
    SettypeButton(ztb_rapide);
    SettypeButton(type);
    SetCaption(caption);
    connect(this, &QPushButton::clicked, this, [this] {
        auto *dialogue = qobject_cast<QDialog *>(window());
        if (m_resultat && dialogue)
            QMetaObject::invokeMethod(
                dialogue, [dialogue, r = m_resultat] { dialogue->done(r); }, Qt::QueuedConnection);
    });
}

void TZeltoButton::SetCaption(const QString &caption)
{
    m_caption = caption;
    setAccessibleName(caption);
    ajuster();
}

void TZeltoButton::SetCaptionAlign(TZeltoVerticalAlign place)
{
    m_alignement = place;
    update();
}

void TZeltoButton::SettypeButton(TZeltoTypeButton type)
{
    m_type = type;
    if (type != ztb_image) {
        m_style = &styles[type];
        m_police = PoliceArial(m_style->taille, m_style->gras);
        m_policeInactive = PoliceArial(m_style->taille, m_style->grasInactif);
    }
    ajuster();
}

void TZeltoButton::SetProgressionShow(bool montrer)
{
    m_progressionVisible = montrer;
    update();
}

void TZeltoButton::SetProgression(int pourcent)
{
    m_progression = qBound(0, pourcent, 100);
    if (m_progressionVisible)
        update();
}

void TZeltoButton::SetProgressionMarginTop(int marge)
{
    m_margeProgression = marge;
    update();
}

void TZeltoButton::SetTransparent(bool transparent)
{
    m_transparent = transparent;
    setAttribute(Qt::WA_OpaquePaintEvent, !transparent);
    update();
}

void TZeltoButton::SetColor(const QColor &fond)
{
    m_fond = fond;
    update();
}

void TZeltoButton::SetimgIcone(const QImage &image)
{
    m_icone = image;
    ajuster();
}

void TZeltoButton::SetimgIconeInactif(const QImage &image)
{
    m_iconeInactive = image;
    update();
}

void TZeltoButton::SetimgIconeOver(const QImage &image)
{
    m_iconeSurvolee = image;
    update();
}

void TZeltoButton::SetimgIconePresser(const QImage &image)
{
    m_iconePressee = image;
    update();
}

void TZeltoButton::SetimgIcone2(const QImage &image)
{
    m_icone2 = image;
    ajuster();
}

void TZeltoButton::SetIcones(const QImage &image)
{
    m_iconeInactive = m_iconeSurvolee = m_iconePressee = image;
    SetimgIcone(image);
}

void TZeltoButton::SetIconeAlign(TZeltoVerticalAlign horizontal, TZeltoHorizontalAlign vertical, const QMargins &marges)
{
    m_placement = {horizontal, vertical, marges};
    ajuster();
}

void TZeltoButton::SetIcone2Align(TZeltoVerticalAlign horizontal, TZeltoHorizontalAlign vertical,
                                  const QMargins &marges)
{
    m_placement2 = {horizontal, vertical, marges};
    ajuster();
}

void TZeltoButton::SetMasquerImages(bool masquer)
{
    m_sansIcone = masquer;
    ajuster();
}

void TZeltoButton::SetAutoSize(bool automatique)
{
    m_tailleAuto = automatique;
    if (!automatique) {
        setMinimumWidth(0);
        setMaximumWidth(QWIDGETSIZE_MAX);
    }
    ajuster();
}

int TZeltoButton::GetAutoSizeTaille() const
{
    int largeur = QFontMetrics(policeEtat()).horizontalAdvance(m_caption) + 2 * m_style->marge;
    if (m_sansIcone)
        return largeur;
    const auto ajouter = [&largeur](const QImage &icone, const Placement &placement) {
        if (tailleImage(icone).width() <= 0)
            return;
        largeur += tailleImage(icone).width();
        if (placement.horizontal == zva_left)
            largeur += placement.marges.left();
        else if (placement.horizontal == zva_right)
            largeur += placement.marges.right();
    };
    ajouter(m_icone, m_placement);
    ajouter(m_icone2, m_placement2);
    return largeur;
}

void TZeltoButton::SetCancel(bool annule)
{
    delete m_echap;
    m_echap = nullptr;
    if (annule) {
        m_echap = new QShortcut(Qt::Key_Escape, this);
        connect(m_echap, &QShortcut::activated, this, [this] { click(); });
    }
}

QSize TZeltoButton::sizeHint() const
{
    return {GetAutoSizeTaille(),
            m_type == ztb_image && !m_tailleAuto ? qMax(height(), tailleImage(m_icone).height()) : m_style->hauteur};
}

QSize TZeltoButton::minimumSizeHint() const
{
    return {0, sizeHint().height()};
}

// The skin gives the height, caption and icons the width where the size is automatic.
void TZeltoButton::ajuster()
{
    if (m_type != ztb_image || m_tailleAuto) {
        setFixedHeight(m_style->hauteur);
    } else {
        setMinimumHeight(0);
        setMaximumHeight(QWIDGETSIZE_MAX);
    }
    if (m_tailleAuto)
        setFixedWidth(GetAutoSizeTaille());
    updateGeometry();
    update();
}

TZeltoButton::Etat TZeltoButton::etat() const
{
    if (!isEnabled())
        return Inactif;
    if ((m_presse && m_survole) || (isDown() && !m_presse))
        return Presse;
    return m_survole ? Survole : Normal;
}

const QFont &TZeltoButton::policeEtat() const
{
    return isEnabled() ? m_police : m_policeInactive;
}

const QImage &TZeltoButton::iconeEtat() const
{
    if (!isEnabled())
        return m_iconeInactive;
    if (m_presse || isDown())
        return m_iconePressee;
    return m_survole ? m_iconeSurvolee : m_icone;
}

QPoint TZeltoButton::placer(const QImage &icone, const Placement &p, int leve) const
{
    const int x[] = {p.marges.left(), centrer(width(), tailleImage(icone).width()),
                     width() - tailleImage(icone).width() - p.marges.right()};
    const int y[] = {p.marges.top(), centrer(height() - leve, tailleImage(icone).height()),
                     height() - tailleImage(icone).height() - p.marges.bottom()};
    return {x[p.horizontal], y[p.vertical]};
}

int TZeltoButton::abscisseTexte(int largeurTexte, const QImage &icone) const
{
    if (m_alignement == zva_center)
        return centrer(width(), largeurTexte);
    // Room is kept for one icon: that of the state where it stands on the caption's side, else the second.
    int place = 0;
    if (tailleImage(icone).width() > 0 && m_placement.horizontal == m_alignement)
        place = tailleImage(icone).width() +
                (m_alignement == zva_left ? m_placement.marges.left() : m_placement.marges.right());
    else if (tailleImage(m_icone2).width() > 0 && m_placement2.horizontal == m_alignement)
        place = tailleImage(m_icone2).width() +
                (m_alignement == zva_left ? m_placement2.marges.left() : m_placement2.marges.right());
    place += m_style->marge;
    return m_alignement == zva_left ? place : width() - largeurTexte - place;
}

void TZeltoButton::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    if (!m_transparent)
        toile.fillRect(rect(), m_fond);

    const Etat e = etat();
    if (m_type != ztb_image) {
        const auto dessiner = [&](int etatPeau) {
            const Peau &p = peau(*m_style, etatPeau);
            p.dessiner(toile, rect(), tailleImage(p.gauche).width());
        };
        if (e != Inactif && m_progressionVisible && m_progression < 100) {
            // The state's skin rises from below, the disabled one is what remains to be done.
            const int plein = (qMax(0, height() - m_margeProgression) * m_progression + 99) / 100;
            toile.setClipRect(0, 0, width(), height() - plein);
            dessiner(Inactif);
            toile.setClipRect(0, height() - plein, width(), plein);
            dessiner(e);
            toile.setClipping(false);
        } else {
            dessiner(e);
        }
    }

    const bool survole = e != Inactif && m_survole;
    const QImage icone = m_sansIcone ? QImage() : iconeEtat();
    if (!m_caption.isEmpty()) {
        toile.setFont(policeEtat());
        const LigneTexte ligne(policeEtat());
        const int x = abscisseTexte(toile.fontMetrics().horizontalAdvance(m_caption), icone);
        const int y = centrer(height(), ligne.hauteur) - m_style->leve + ligne.base;
        toile.setPen(QColor(survole ? m_style->ombreSurvolee : m_style->ombre));
        const int sens = survole && m_type == ztb_grandContourBleu ? -1 : 1;
        toile.drawText(QPointF(x, y + sens / devicePixelRatio()), m_caption); // further off, a shadow reads as a blur
        toile.setPen(QColor(m_style->texte[e == Inactif ? 1 : survole ? 2 : 0]));
        toile.drawText(x, y, m_caption);
    }
    if (!icone.isNull())
        toile.drawImage(placer(icone, m_placement, 0), icone);
    if (!m_icone2.isNull())
        toile.drawImage(placer(m_icone2, m_placement2, m_style->leve), m_icone2);

    const int bord = m_type == ztb_image ? 0 : height() < 20 ? 1 : 3; // within the skin's, around the caption
    const bool surFonce = QColor(m_style->texte[0]).lightness() > 200;
    dessinerCadreClavier(toile, this, rect().adjusted(bord, bord, -bord, -bord), surFonce);
}

void TZeltoButton::survoler(bool survole)
{
    if (m_survole == survole)
        return;
    m_survole = survole;
    update();
}

bool TZeltoButton::event(QEvent *event)
{
    switch (event->type()) {
    case QEvent::Enter:
        survoler(true);
        break;
    case QEvent::Leave:
    case QEvent::Hide:
        survoler(false);
        break;
    default:
        break;
    }
    return QPushButton::event(event);
}

void TZeltoButton::mousePressEvent(QMouseEvent *event)
{
    m_presse = m_presse || event->button() == Qt::LeftButton;
    QPushButton::mousePressEvent(event);
    update();
}

void TZeltoButton::mouseMoveEvent(QMouseEvent *event)
{
    // While a button is down the mouse belongs to this control and Leave comes late.
    if (event->buttons())
        survoler(rect().contains(event->pos()));
    QPushButton::mouseMoveEvent(event);
}

void TZeltoButton::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton)
        m_presse = false;
    update();
    QPushButton::mouseReleaseEvent(event);
}

void TZeltoButton::keyPressEvent(QKeyEvent *event)
{
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
        QPushButton::keyPressEvent(event);
    else if (!event->isAutoRepeat())
        click();
}

void TZeltoButton::changeEvent(QEvent *event)
{
    if (event->type() == QEvent::EnabledChange) {
        setCursor(isEnabled() ? Qt::PointingHandCursor : Qt::ArrowCursor);
        if (!isEnabled())
            m_presse = false;
        ajuster();
    }
    QPushButton::changeEvent(event);
}
