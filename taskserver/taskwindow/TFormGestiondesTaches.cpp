#include "taskserver/taskwindow/TFormGestiondesTaches.h"

#include "charts/couleurs.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoButton.h"
#include "controls/UZeltoCommun.h"
#include "controls/mettreDevant.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesTaches.h"
#include "taskserver/queue/tachesServeur.h"
#include "taskserver/taskwindow/TframeTachesEnCours2.h"
#include "taskserver/taskwindow/TframeTachesPlanifiees.h"
#include "taskserver/taskwindow/TframeTachesRealisees.h"
#include "taskserver/taskwindow/TpopUpViewIncidents.h"

#include <QLabel>
#include <QMenu>
#include <QSystemTrayIcon>
#include <QVBoxLayout>

TFormGestiondesTaches::TFormGestiondesTaches(Services services)
    : m_services(std::move(services)), bt_Choix(new TZeltoBTMultiple(this)),
      bt_menu(new TZeltoButton("Korvel", ztb_normale, this)),
      frameTachesEnCours21(new TframeTachesEnCours2(m_services.empiler, this)),
      frameTachesPlanifiees1(new TframeTachesPlanifiees(this)), frameTachesRealisees1(new TframeTachesRealisees(this)),
      m_panne(new QLabel(this)), m_attente(this)
{
    setWindowTitle(TexteTaches::gestionnaire());
    setPalette(QPalette(Qt::white));
    setAutoFillBackground(true);
    setMinimumSize(800, 400);
    resize(938, 655);

    bt_Choix->SettypeBoutton(tbm_grand);
    MajTitresOnglets({});
    connect(bt_Choix, &TZeltoBTMultiple::onchange, this, [this] {
        AfficherOnglet(bt_Choix->ItemIndex());
        RafraichirOngletVisible();
    });
    bt_menu->SetAutoSize(true);
    connect(bt_menu, &TZeltoButton::clicked, this,
            [this] { m_services.menu->popup(bt_menu->mapToGlobal(QPoint(0, bt_menu->height()))); });
    connect(frameTachesEnCours21, &TframeTachesEnCours2::voirIncidents, this, &TFormGestiondesTaches::voirIncidents);

    m_panne->setTextFormat(Qt::PlainText);
    m_panne->setWordWrap(true);
    m_panne->setFont(PoliceArial(12));
    m_panne->setMargin(8);
    m_panne->setStyleSheet("color: white; background: " + Couleur::Erreur.name());
    m_panne->hide();

    auto *lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(0);
    auto *choix = new QHBoxLayout;
    choix->setContentsMargins(10, 10, 10, 10);
    choix->setSpacing(10);
    choix->addWidget(bt_Choix, 1);
    choix->addWidget(bt_menu);
    lignes->addLayout(choix);
    lignes->addWidget(m_panne);
    for (QWidget *page :
         std::initializer_list<QWidget *>{frameTachesEnCours21, frameTachesPlanifiees1, frameTachesRealisees1})
        lignes->addWidget(page, 1);
    AfficherOnglet(0);
}

// A window manager may let it hang below a small screen.
void TFormGestiondesTaches::placer()
{
    const QRect libre = ecranSous(QCursor::pos(), this);
    if (isVisible() || (testAttribute(Qt::WA_Moved) && libre.contains(frameGeometry())))
        return;
    constexpr int CADRE = 30; // the title, which is drawn above
    resize(size().boundedTo(libre.size() - QSize(0, CADRE)));
    move(libre.center() - QPoint(width(), height() + CADRE) / 2);
}

void TFormGestiondesTaches::Afficher()
{
    placer();
    bt_menu->setVisible(m_services.menu && !QSystemTrayIcon::isSystemTrayAvailable());
    mettreDevant(this);
    RafraichirOngletVisible();
}

void TFormGestiondesTaches::AfficherOnglet(int page)
{
    bt_Choix->SetItemIndex(page);
    frameTachesEnCours21->setVisible(page == 0);
    frameTachesPlanifiees1->setVisible(page == 1);
    frameTachesRealisees1->setVisible(page == 2);
}

void TFormGestiondesTaches::RafraichirOngletVisible()
{
    AfficherAttente(TexteAttente::rafraichissement());
    m_recharge = true;
    m_services.recharger();
}

void TFormGestiondesTaches::montrerListes(const ListesTaches &listes)
{
    frameTachesEnCours21->montrer(listes.enCours);
    frameTachesPlanifiees1->montrer(listes.planifiees);
    frameTachesRealisees1->montrer(listes.realisees);
    MajTitresOnglets(listes);
    m_listesIllisibles.clear();
    montrerPanne();
    if (m_recharge)
        MasquerAttente();
}

void TFormGestiondesTaches::montrerListesIllisibles(const QString &erreur)
{
    m_listesIllisibles = TextesTaches::listesIllisibles() + '\n' + erreur;
    montrerPanne();
    if (m_recharge)
        MasquerAttente();
}

void TFormGestiondesTaches::montrerBaseAbsente(const QString &texte)
{
    m_baseAbsente = texte;
    m_listesIllisibles.clear(); // for that reason
    montrerPanne();
}

void TFormGestiondesTaches::montrerPanne()
{
    m_panne->setText(m_baseAbsente.isEmpty() ? m_listesIllisibles : m_baseAbsente);
    m_panne->setHidden(m_panne->text().isEmpty());
}

void TFormGestiondesTaches::MajTitresOnglets(const ListesTaches &listes)
{
    // The refresh of the account list is nobody's task.
    const auto compter = [](const auto &taches) {
        return std::count_if(taches.begin(), taches.end(),
                             [](const auto &tache) { return tache.ids.profil != TACHE_GWT; });
    };
    const qint64 planifiees = listes.totalPlanifiees >= 50 ? listes.totalPlanifiees : compter(listes.planifiees);
    bt_Choix->SetItems({remplir(TexteTaches::enCours(), {{"NB", compter(listes.enCours)}}),
                        remplir(TexteTaches::planifiees(), {{"NB", planifiees}}),
                        remplir(TexteTaches::terminees(), {{"NB", listes.realisees.size()}})});
}

void TFormGestiondesTaches::montrerMoteursEcartes(const QList<BandeauEcarts::Ecart> &ecarts)
{
    frameTachesEnCours21->montrerMoteursEcartes(ecarts);
}

void TFormGestiondesTaches::AjouterLigneJournal(const QString &texte)
{
    frameTachesEnCours21->AjouterLigneJournal(texte);
}

void TFormGestiondesTaches::AfficherMessage(const QString &html)
{
    Tpopupmessage::AfficherMessage(isVisible() ? this : nullptr, windowTitle(), html);
}

void TFormGestiondesTaches::AfficherAttente(const QString &titre)
{
    m_recharge = false;
    if (isVisible()) // over a window that has just appeared it would push that one behind the workbench
        m_attente.AfficherSiLong(this, titre);
}

void TFormGestiondesTaches::MasquerAttente()
{
    m_recharge = false;
    m_attente.Masquer();
}

void TFormGestiondesTaches::voirIncidents(const IdsRapport &ids)
{
    travailler<Incidents>(
        this, [ids, base = m_services.base] { return ListeTache_RemplirIncidents(*base, ids); },
        [this](const Incidents *incidents) {
            if (!incidents)
                return;
            TpopUpViewIncidents popup(this);
            popup.Remplir(*incidents);
            popup.AfficherModal(this);
        });
}
