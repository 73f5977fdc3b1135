#include "workbench/home/TFramePageAcProjets.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoButton.h"
#include "displaykit/tables/attendreSouris.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "projects/example/ProjetExemple.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesAccueil.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "workbench/Atelier.h"
#include "workbench/home/TFrameDernieresAnalyses.h"
#include "workbench/home/TFrameInfoZeltoProjet.h"
#include "workbench/home/TFrameListeProjets.h"
#include "workbench/setup/TframeVJXBas.h"
#include "workbench/setup/TframeVJXHaut.h"

#include <QKeyEvent>
#include <QLabel>
#include <QPainter>
#include <QPushButton>

static constexpr int BORD = 8;
static const QString INFO_VUE = "AID_infoZelto";

struct ListesAccueil
{
    TGestionProjets projets;
    TGestionDernierRapport rapports;
};

static ListesAccueil lireListes(SourceRequetes &base)
{
    try { // a first start, an update, another language, a restored database
        creerProjetExemple(base, TexteListeProjets::projetExemple());
    } catch (const Erreur &erreur) { // the user's own projects show all the same; the next reading tries again
        writeLog("creerProjetExemple -> Except " + erreur.texte());
    }
    return {TGestionProjets(base), TGestionDernierRapport(base)};
}

TFramePageAcProjets::TFramePageAcProjets(Atelier &atelier, QWidget *parent)
    : QWidget(parent), bt_creerProjet(new TZeltoButton(TextesAccueil::bt_creerProjet(), ztb_grandContourBleu, this)),
      m_atelier(atelier), lb_titre(new QLabel(this)),
      img_basculArchi(new BoutonImage(FormG().getImage(ii_icone_archive), this)), lb_basculArchi(new QPushButton(this)),
      FrameInfoZeltoProjet1(new TFrameInfoZeltoProjet(this)), message_aide(new TZeltoBandeauMessage(this)),
      PanelContenuListe(new QWidget(this)), frameVJXHaut1(new TframeVJXHaut(atelier.vjx, atelier.base, this)),
      frameVJXBas1(new TframeVJXBas(atelier.vjx, atelier.base, PanelContenuListe)),
      m_dateInfoVue(atelier.params.GetParam(INFO_VUE))
{
    lb_titre->setFont(PoliceArial(22));
    lb_titre->setStyleSheet("color: white");
    bt_creerProjet->SetTransparent(true);
    bt_creerProjet->SetAutoSize(true);
    lb_basculArchi->setFocusPolicy(Qt::TabFocus); // a click leaves the keys where they are
    lb_basculArchi->setFlat(true);
    lb_basculArchi->setCursor(Qt::PointingHandCursor);
    lb_basculArchi->setFont(PoliceArial(13));
    lb_basculArchi->setStyleSheet("border: none; text-decoration: underline; color: white");
    const auto basculerArchives = [this] { montrerArchives(!FrameListeProjets1->archives()); };
    connect(img_basculArchi, &BoutonImage::clicked, this, basculerArchives);
    connect(lb_basculArchi, &QPushButton::clicked, this, basculerArchives);

    message_aide->SetText(TextesAccueil::message_aide());
    message_echec = new TZeltoBandeauMessage(PanelContenuListe);
    message_echec->Setmasquer(true);
    for (TZeltoBandeauMessage *message : {message_echec, message_aide}) {
        connect(message, &TZeltoBandeauMessage::onMasquer, this, &TFramePageAcProjets::disposer);
        connect(message, &TZeltoBandeauMessage::onChangeHauteur, this, &TFramePageAcProjets::disposer);
    }
    connect(message_aide, &TZeltoBandeauMessage::onAnchorClick, this, &TFramePageAcProjets::comptesGoogle);
    connect(FrameInfoZeltoProjet1, &TFrameInfoZeltoProjet::SurFermeture, this, [this] {
        disposer();
        travailler(this, [date = m_dateInfoVue, &params = m_atelier.params] { params.SetParam(INFO_VUE, date, true); });
    });

    PanelContenuListe->setAutoFillBackground(true);
    PanelContenuListe->setPalette(QPalette(Qt::white));
    FrameListeProjets1 = new TFrameListeProjets(atelier, this, PanelContenuListe);
    FrameDernieresAnalyses1 = new TFrameDernieresAnalyses(atelier, this, PanelContenuListe);
    connect(FrameListeProjets1, &TFrameListeProjets::ouvrir, this, &TFramePageAcProjets::ouvrirProjet);
    // What is being read just then may be older than the user's change.
    connect(FrameListeProjets1, &TFrameListeProjets::modifie, this,
            [this](bool reussi) { reussi && !m_lecture.enCours() ? lireRapports() : lire(); });
    connect(FrameDernieresAnalyses1, &TFrameDernieresAnalyses::ouvrir, this, &TFramePageAcProjets::ouvrirAnalyse);
    connect(FrameDernieresAnalyses1, &TFrameDernieresAnalyses::modifie, this, [this](bool reussi) {
        if (!reussi || m_lecture.enCours())
            lire();
    });
    connect(FrameDernieresAnalyses1, &TFrameDernieresAnalyses::changeHauteur, this, &TFramePageAcProjets::disposer);
    connect(FrameDernieresAnalyses1, &TFrameDernieresAnalyses::gestionnaireTaches, this,
            &TFramePageAcProjets::gestionnaireTaches);

    connect(frameVJXHaut1, &TframeVJXHaut::visibiliteChangee, this, &TFramePageAcProjets::disposer);
    connect(frameVJXBas1, &TframeVJXBas::visibiliteChangee, this, &TFramePageAcProjets::disposer);

    m_rafale.setSingleShot(true);
    m_rafale.setInterval(150);
    connect(&m_rafale, &QTimer::timeout, this, &TFramePageAcProjets::lire);
    m_nouvelEssai.setSingleShot(true);
    m_nouvelEssai.setInterval(3000);
    connect(&m_nouvelEssai, &QTimer::timeout, this, &TFramePageAcProjets::lire);
    AppliquerAide();
    montrerVue();
    montrerNouvelles();
}

void TFramePageAcProjets::AppliquerAide()
{
    message_aide->Setmasquer(m_atelier.params.GetParam(PARAM_AIDE) == "M");
    disposer();
}

const QList<TUnProjet> &TFramePageAcProjets::projets() const
{
    return FrameListeProjets1->projets();
}

void TFramePageAcProjets::Recharger()
{
    m_rafale.start();
}

void TFramePageAcProjets::lire()
{
    FrameListeProjets1->Attendre(TexteAttente::creationProjet());
    m_lecture.lancer<ListesAccueil>([base = m_atelier.base] { return lireListes(*base); },
                                    [this](const ListesAccueil &listes) {
                                        const QList<TUnProjet> avant = projets();
                                        FrameListeProjets1->SetProjets(listes.projets.projets());
                                        montrerNouveaux(avant);
                                        FrameDernieresAnalyses1->SetRapports(listes.rapports);
                                        emit lu();
                                    },
                                    [this](const QString &erreur) { finirLecture(erreur); });
}

// A project that was made or imported is there, whatever the user had searched for before.
void TFramePageAcProjets::montrerNouveaux(const QList<TUnProjet> &avant)
{
    for (const TUnProjet &projet : QList(projets()))
        if (!avant.isEmpty() && std::ranges::find(avant, projet.id, &TUnProjet::id) == avant.end()) {
            montrerArchives(projet.etat != PROJET_ACTIF);
            FrameListeProjets1->effacerRecherche();
        }
}

void TFramePageAcProjets::lireRapports()
{
    m_lecture.lancer<TGestionDernierRapport>(
        [base = m_atelier.base] { return TGestionDernierRapport(*base); },
        [this](const TGestionDernierRapport &rapports) { FrameDernieresAnalyses1->SetRapports(rapports); },
        [this](const QString &erreur) { finirLecture(erreur); });
}

// A failure is a banner and no box: the page is read whenever the window comes to the front, as it would after a box.
void TFramePageAcProjets::finirLecture(const QString &erreur)
{
    FrameListeProjets1->FinAttendre();
    if (!erreur.isEmpty()) {
        message_echec->SetText(remplirHTML(TextesAccueil::lectureManquee(), {{"CAUSE", erreur}}));
        m_nouvelEssai.start();
    }
    message_echec->Setmasquer(erreur.isEmpty());
    disposer();
}

void TFramePageAcProjets::montrerArchives(bool archives)
{
    FrameListeProjets1->SetArchives(archives);
    montrerVue();
}

void TFramePageAcProjets::montrerVue()
{
    const bool archives = FrameListeProjets1->archives();
    lb_titre->setText(archives ? TexteListeProjets::projetsArchives() : TexteListeProjets::projetsActifs());
    lb_basculArchi->setText(archives ? TexteListeProjets::voirActifs() : TexteListeProjets::voirArchives());
    img_basculArchi->setAccessibleName(lb_basculArchi->text());
    lb_titre->adjustSize();
    lb_basculArchi->adjustSize();
    disposer();
}

void TFramePageAcProjets::montrerNouvelles()
{
    const AnnoncesMAJ &annonces = m_atelier.maj.annonces();
    if (annonces.date.isEmpty() || annonces.info.isEmpty() || annonces.date == m_dateInfoVue)
        return;
    if (attendreSouris(this, this, &TFramePageAcProjets::montrerNouvelles))
        return;
    m_dateInfoVue = annonces.date;
    FrameInfoZeltoProjet1->Afficher(annonces.info);
    disposer();
}

void TFramePageAcProjets::resizeEvent(QResizeEvent *)
{
    disposer();
}

void TFramePageAcProjets::disposer()
{
    int p = 0;
    if (!frameVJXHaut1->isHidden()) {
        frameVJXHaut1->setGeometry(15, 10, width() - 30, frameVJXHaut1->height());
        p = frameVJXHaut1->geometry().bottom() + 1;
    }
    if (!FrameInfoZeltoProjet1->isHidden()) {
        FrameInfoZeltoProjet1->move(15, p + 10);
        FrameInfoZeltoProjet1->SetLargeur(width() - 30);
        p = FrameInfoZeltoProjet1->geometry().bottom() + 1;
    }
    if (!message_aide->masquer()) {
        message_aide->move(15, p + 10);
        message_aide->SetLargeur(width() - 30);
        p = message_aide->geometry().bottom() + 1;
    }
    lb_titre->move(15, p + 18 + (bt_creerProjet->height() - lb_titre->height()) / 2);
    bt_creerProjet->move(lb_titre->geometry().right() + 11, p + 18);
    lb_basculArchi->move(width() - 27 - lb_basculArchi->width(), p + 26);
    img_basculArchi->move(lb_basculArchi->x() - 7 - img_basculArchi->width(), p + 26);

    const int haut = p + 18 + bt_creerProjet->height() + 10;
    PanelContenuListe->setGeometry(BORD, haut, width() - 2 * BORD, height() - haut - BORD);
    // From the bottom up: what comes there by itself moves no project under the mouse.
    const int largeur = PanelContenuListe->width();
    int bas = PanelContenuListe->height();
    if (!frameVJXBas1->isHidden()) {
        bas -= frameVJXBas1->height();
        frameVJXBas1->setGeometry(0, bas, largeur, frameVJXBas1->height());
    }
    if (!FrameDernieresAnalyses1->isHidden()) {
        bas -= FrameDernieresAnalyses1->hauteur();
        FrameDernieresAnalyses1->setGeometry(0, bas, largeur, FrameDernieresAnalyses1->hauteur());
    }
    if (!message_echec->masquer()) {
        message_echec->SetLargeur(largeur - 20);
        bas -= message_echec->height() + 10;
        message_echec->move(10, bas);
    }
    FrameListeProjets1->setGeometry(0, 0, largeur, bas);
}

// After a click the page itself has the keys, so that none presses anything. Those that move go to the list.
void TFramePageAcProjets::keyPressEvent(QKeyEvent *touche)
{
    static const QList<int> deplacements{Qt::Key_Up,       Qt::Key_Down, Qt::Key_PageUp,
                                         Qt::Key_PageDown, Qt::Key_Home, Qt::Key_End};
    if (hasFocus() && deplacements.contains(touche->key()))
        FrameListeProjets1->defiler(touche);
    else
        QWidget::keyPressEvent(touche);
}

void TFramePageAcProjets::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), Couleur::Marque);
}
