#include "workbench/window/TGestionBarreTitre.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesFenetre.h"
#include "resources/texts/screens/TextesVocaux.h"
#include "workbench/window/MenuPrincipal.h"

#include <QApplication>
#include <QLabel>
#include <QMouseEvent>
#include <QPainter>
#include <QShortcut>
#include <QWindow>

static BoutonImage *creerBouton(const QString &image, const QString &nom, QWidget *parent)
{
    auto *bouton = new BoutonImage(FormG().getImageNommee(image), parent);
    bouton->setImageSurvolee(FormG().getImageNommee(image + "S"));
    bouton->setAccessibleName(nom);
    return bouton;
}

// The logo is a tab that hangs from the top of the window.
static QImage dessinerLogo(const QColor &fond)
{
    const QString nom = "Korvel";
    const QFont police = PoliceArial(16, true);
    const QRect onglet(0, 0, QFontMetrics(police).horizontalAdvance(nom) + 54, 34);
    QImage image = imageVierge(onglet.size());
    QPainter toile(&image);
    toile.setRenderHint(QPainter::Antialiasing);
    toile.setPen(Qt::NoPen);
    toile.setBrush(fond);
    toile.drawRoundedRect(onglet.adjusted(0, -4, 0, -1), 4, 4);
    toile.drawImage(8, 10, FormG().getImageNommee("marque16"));
    toile.setFont(police);
    toile.setPen(Qt::white);
    toile.drawText(QRect(30, 2, onglet.width(), 31), Qt::AlignVCenter, nom);
    const int x = onglet.width() - 16;
    toile.setPen(Qt::NoPen);
    toile.setBrush(Qt::white);
    toile.drawPolygon(QPolygonF({{x + 0.0, 15.5}, {x + 8.0, 15.5}, {x + 4.0, 20.5}}));
    return image;
}

TGestionBarreTitre::TGestionBarreTitre(TGestionnaireParams &params, QWidget *parent)
    : QWidget(parent), bt_tache(new TZeltoButton(TextesFenetre::bt_tache(), ztb_barreTitre, this)),
      bt_captchaGoogle(new TZeltoButton(TextesFenetre::bt_captchaGoogle(), ztb_barreTitre, this)),
      BARRECLOSE(creerBouton("barreFermer", TextesVocaux::fermer(), this)),
      BARREAUGMENTER(creerBouton("barreAgrandir", TextesVocaux::agrandir(), this)),
      BARRENORMAL(creerBouton("barreRestaurer", TextesVocaux::restaurer(), this)),
      BARREDIMIN(creerBouton("barreReduire", TextesVocaux::reduire(), this)),
      bt_menuLogo(new BoutonImage(dessinerLogo(Couleur::MarqueSombre), this)), lb_tache(new TLabelHTML(this)),
      LabelVitesse(new QLabel(this)), m_menu(new MenuPrincipal(params, bt_menuLogo))
{
    setFixedHeight(32);
    bt_menuLogo->setAccessibleName(TextesVocaux::menu());
    bt_menuLogo->setImageSurvolee(dessinerLogo(QColor("#1F3F6B")));
    for (TZeltoButton *bouton : {bt_tache, bt_captchaGoogle}) {
        bouton->SetTransparent(true);
        bouton->SetAutoSize(true);
        bouton->setFocusPolicy(Qt::TabFocus); // a click leaves the keys where they are
    }
    bt_captchaGoogle->hide();
    LabelVitesse->hide();
    LabelVitesse->setFont(PoliceArial(12));
    LabelVitesse->setStyleSheet("color: white");
    LabelVitesse->setAttribute(Qt::WA_TransparentForMouseEvents);
    lb_tache->setFont(PoliceArial(12));
    lb_tache->SetCouleurTexte(Qt::white);
    lb_tache->SetCouleurLien(Qt::white);

    connect(BARRECLOSE, &BoutonImage::clicked, this, [this] { window()->close(); });
    connect(BARREDIMIN, &BoutonImage::clicked, this, [this] { window()->showMinimized(); });
    connect(BARREAUGMENTER, &BoutonImage::clicked, this, &TGestionBarreTitre::basculerTaille);
    connect(BARRENORMAL, &BoutonImage::clicked, this, &TGestionBarreTitre::basculerTaille);
    connect(bt_menuLogo, &BoutonImage::clicked, this, &TGestionBarreTitre::AfficherMenu);
    connect(new QShortcut(Qt::Key_F10, this), &QShortcut::activated, this, &TGestionBarreTitre::AfficherMenu);
    connect(bt_tache, &TZeltoButton::clicked, this, &TGestionBarreTitre::taches);
    connect(lb_tache, &TLabelHTML::OnAnchorClick, this, &TGestionBarreTitre::taches);
    connect(m_menu, &MenuPrincipal::choisie, this, &TGestionBarreTitre::actionMenu);
}

void TGestionBarreTitre::AfficherMenu()
{
    m_menu->ouvrir(bt_menuLogo->mapToGlobal(QPoint(4, bt_menuLogo->height() - 3)), possible);
}

void TGestionBarreTitre::AjouterIncident(const IdsRapport &analyse)
{
    if (!m_incidents.contains(analyse))
        m_incidents.append(analyse);
    Placer();
}

void TGestionBarreTitre::RetirerIncident(const IdsRapport &analyse)
{
    m_incidents.removeAll(analyse);
    Placer();
}

void TGestionBarreTitre::OublierIncidents()
{
    m_incidents.clear();
    Placer();
}

QString TGestionBarreTitre::TexteTaches() const
{
    if (m_incidents.size() < 2)
        return m_incidents.isEmpty() ? QString() : TexteMenuPrincipal::unIncident();
    return remplir(TexteMenuPrincipal::incidents(), {{"NB", m_incidents.size()}});
}

void TGestionBarreTitre::AfficherVitesse(const QString &vitesse)
{
    LabelVitesse->setText(remplir(TexteListeProjets::vitesse(), {{"VITESSE", vitesse}}));
    LabelVitesse->setVisible(vitesse != "0");
    Placer();
}

void TGestionBarreTitre::AfficherRelance(bool enCours)
{
    LabelVitesse->setText(enCours ? TextesFenetre::relance() : QString());
    LabelVitesse->setVisible(enCours);
    Placer();
}

void TGestionBarreTitre::Placer()
{
    const bool maximisee = window()->isMaximized();
    BARREAUGMENTER->setVisible(!maximisee);
    BARRENORMAL->setVisible(maximisee);
    BARRECLOSE->move(width() - BARRECLOSE->width() - 2, 4);
    BARREAUGMENTER->move(BARRECLOSE->x() - BARREAUGMENTER->width(), 4);
    BARRENORMAL->move(BARREAUGMENTER->pos());
    BARREDIMIN->move(BARREAUGMENTER->x() - BARREDIMIN->width(), 4);
    bt_menuLogo->move(12, -2);
    bt_tache->move(BARREDIMIN->x() - 24 - bt_tache->width(), 4);

    const QString texte = TexteTaches();
    if (lb_tache->HTMLText() != texte) {
        lb_tache->SetHTMLText(texte);
        lb_tache->resize(lb_tache->sizeHint());
    }
    lb_tache->move(bt_tache->x() - 6 - lb_tache->width(), 9);
    LabelVitesse->adjustSize();
    LabelVitesse->move(bt_menuLogo->geometry().right() + 15, 9);
    bt_captchaGoogle->move(LabelVitesse->isHidden() ? LabelVitesse->x() : LabelVitesse->geometry().right() + 15, 4);
    update();
}

void TGestionBarreTitre::resizeEvent(QResizeEvent *)
{
    Placer();
}

void TGestionBarreTitre::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), Couleur::Marque);
    const bool maximisee = window()->isMaximized();
    FormG().dessinerImage3H(
        maximisee ? ii_interface_cadreP_BarreTitreG : ii_interface_cadreP_BarreTitreGV, ii_interface_cadreP_BarreTitreC,
        maximisee ? ii_interface_cadreP_BarreTitreD : ii_interface_cadreP_BarreTitreDV, toile, rect());
}

void TGestionBarreTitre::basculerTaille()
{
    window()->isMaximized() ? window()->showNormal() : window()->showMaximized();
}

// The window manager takes the mouse over once it moves, so that a double click still arrives.
void TGestionBarreTitre::mousePressEvent(QMouseEvent *evenement)
{
    m_aDeplacer = evenement->button() == Qt::LeftButton;
    m_presse = evenement->pos();
}

void TGestionBarreTitre::mouseMoveEvent(QMouseEvent *evenement)
{
    if (!m_aDeplacer || (evenement->pos() - m_presse).manhattanLength() < QApplication::startDragDistance())
        return;
    m_aDeplacer = false;
    window()->windowHandle()->startSystemMove();
}

void TGestionBarreTitre::mouseReleaseEvent(QMouseEvent *)
{
    m_aDeplacer = false;
}

void TGestionBarreTitre::mouseDoubleClickEvent(QMouseEvent *)
{
    m_aDeplacer = false;
    basculerTaille();
}
