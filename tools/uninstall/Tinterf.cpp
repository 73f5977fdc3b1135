#include "tools/uninstall/Tinterf.h"

#include "charts/couleurs.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/iconeSuite.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "platform/Erreur.h"
#include "platform/programme.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesDesinstallation.h"
#include "resources/texts/screens/TextesInstallation.h"
#include "resources/texts/texteDesinstallation.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "tools/uninstall/desinstallation.h"

#include <QApplication>
#include <QBoxLayout>
#include <QCloseEvent>
#include <QLabel>
#include <QMessageBox>
#include <QPainter>
#include <QProcess>
#include <QScreen>

static const int HAUTEUR_BANDEAU = 84, MARGE = 45;
static const int RAPPELS = 2, RESTES_MONTRES = 12;

namespace {
class Roue : public QWidget
{
public:
    Roue()
    {
        setFixedSize(60, 60);
        startTimer(100);
    }

protected:
    void timerEvent(QTimerEvent *) override
    {
        m_angle = (m_angle + 30) % 360;
        update();
    }
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        p.setRenderHint(QPainter::Antialiasing);
        p.setPen(QPen(Couleur::Marque, 5, Qt::SolidLine, Qt::RoundCap));
        p.drawArc(rect().adjusted(8, 8, -8, -8), -m_angle * 16, 270 * 16);
    }

private:
    int m_angle = 0;
};
} // namespace

Tinterf::Tinterf(const Installation &installation)
    : m_installation(installation), HTMLabel1(new TLabelHTML(TextesDesinstallation::attention())),
      AdvCircularProgress1(new Roue), HTMLabel2(new TLabelHTML(TextesDesinstallation::enCours())),
      bt_annuler(new TZeltoButton(TexteBoutons::annuler(), ztb_normale)),
      bt_desinstaller(new TZeltoButton(TextesDesinstallation::desinstaller(), ztb_normaleGrand))
{
    setWindowTitle(TextesDesinstallation::titre());
    setFont(PoliceArial(12));
    setFixedSize(591, 317);
    move(screen()->availableGeometry().center() - rect().center());
    auto *LabelInstallDemarrage = new QLabel(TextesDesinstallation::titre());
    LabelInstallDemarrage->setFont(PoliceArial(19, true));
    for (TZeltoButton *bouton : {bt_annuler, bt_desinstaller}) {
        bouton->SetCaptionAlign(zva_center);
        bouton->setFixedWidth(bouton == bt_annuler ? 110 : 170);
    }
    bt_annuler->SetCancel(true);

    auto *etat = new QHBoxLayout;
    etat->addWidget(HTMLabel1, 1, Qt::AlignVCenter);
    etat->addWidget(AdvCircularProgress1);
    etat->addWidget(HTMLabel2, 1, Qt::AlignVCenter);
    auto *boutons = new QHBoxLayout;
    boutons->addWidget(bt_annuler);
    boutons->addStretch();
    boutons->addWidget(bt_desinstaller);
    auto *lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(MARGE, HAUTEUR_BANDEAU + 28, MARGE, 28);
    lignes->addWidget(LabelInstallDemarrage);
    lignes->addLayout(etat, 1);
    lignes->addLayout(boutons);
    AdvCircularProgress1->hide();
    HTMLabel2->hide();
    bt_annuler->setFocus();

    connect(qApp, &QApplication::focusChanged, this, qOverload<>(&QWidget::update));
    connect(bt_annuler, &TZeltoButton::clicked, this, &QWidget::close);
    connect(bt_desinstaller, &TZeltoButton::clicked, this, &Tinterf::Desinstaller);
    TthreadCalculDeporter::lancer<QString>(this, DossierDonnees, [this](const QString &dossier) {
        if (dossier.isEmpty() && !m_enCours)
            AfficherMessage(this, texteDesinstallation::sansDonnees());
    });
}

void Tinterf::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    p.fillRect(rect(), Qt::white);
    QLinearGradient fond(0, 0, 0, HAUTEUR_BANDEAU);
    fond.setColorAt(0, Couleur::Marque);
    fond.setColorAt(1, Couleur::MarqueSombre);
    p.fillRect(0, 0, width(), HAUTEUR_BANDEAU, fond);
    const QRect marque(MARGE, 14, 56, 56);
    iconeSuite().paint(&p, marque);
    p.setPen(Qt::white);
    p.setFont(PoliceArial(28, true));
    p.drawText(QRect(marque.right() + 18, 0, width(), HAUTEUR_BANDEAU), Qt::AlignVCenter, "Korvel Tessik");

    // The skin doesn't show the focus, and here one must see what the space bar would press.
    p.setPen(QPen(Couleur::Marque, 2));
    for (const TZeltoButton *bouton : {bt_annuler, bt_desinstaller})
        if (bouton->hasFocus())
            p.drawRoundedRect(bouton->geometry().adjusted(-2, -2, 2, 2), 4, 4);
}

void Tinterf::closeEvent(QCloseEvent *evenement)
{
    evenement->setAccepted(!m_enCours);
}

void Tinterf::AfficherMessage(QWidget *hote, const QString &texte, const QString &details)
{
    QMessageBox boite(QMessageBox::Warning, TextesDesinstallation::titre(), texte, QMessageBox::Ok, hote);
    boite.setTextFormat(Qt::PlainText);
    boite.setDetailedText(details);
    boite.exec();
}

void Tinterf::Desinstaller()
{
    if (m_installation.sansPkexec()) // found out later, the suite would be stopped for nothing
        return AfficherMessage(this, TextesInstallation::sansPkexec());
    m_enCours = true;
    HTMLabel1->hide();
    AdvCircularProgress1->show();
    HTMLabel2->show();
    bt_annuler->setEnabled(false);
    bt_desinstaller->setEnabled(false);
    for (std::atomic<bool> &canal : gestionnaireLog().canaux) // a line would make its folders again
        canal = false;
    TthreadCalculDeporter::lancer(this, {{},
                                         terminerLaSuite,
                                         [this] { supprimer(); },
                                         [this](const QString &erreur) {
                                             if (!erreur.isEmpty())
                                                 finir(erreur);
                                         },
                                         {}});
}

// Workbench and task server of another copy of the suite count too, where they work on the same data.
bool Tinterf::ferme(const QString &programme)
{
    if (programme != "Korvel4" && programme != "Korvel_back")
        return processusDuProgramme(programme).isEmpty();
    std::unique_ptr<InstanceUnique> &place = m_places[programme];
    if (!place)
        place = std::make_unique<InstanceUnique>(programme, windowTitle());
    return place->prendre() && processusDuProgramme(programme).isEmpty();
}

void Tinterf::supprimer()
{
    QStringList programmes = programmesDeLaSuite();
    programmes.move(programmes.indexOf("Korvel_back"), 0); // without a tray icon, one quits it from the workbench
    for (const QString &programme : std::as_const(programmes))
        for (int rappel = 0; rappel < RAPPELS && !ferme(programme); ++rappel)
            AfficherMessage(this, remplir(texteDesinstallation::fermerModule(), {{"APPNAME", programme}}) +
                                      (programme == "Korvel_back" ? "\n\n" + TextesDesinstallation::quitter() : ""));
    // Whoever uses it needs the data, and a task server would start the database server again.
    if (!std::ranges::all_of(programmes, [this](const QString &programme) { return ferme(programme); }))
        return finir(texteDesinstallation::serviceEnMarche());

    TthreadCalculDeporter::lancer<QStringList>(
        this, [installation = m_installation] { return supprimerLaSuite(installation); },
        [this](const QStringList &restes) {
            AdvCircularProgress1->hide();
            HTMLabel2->hide();
            montrerRestes(restes);
            ChoixRedemarrage();
        },
        [this](const QString &erreur) { finir(erreur); });
}

void Tinterf::montrerRestes(const QStringList &restes)
{
    const bool tous = restes.size() <= RESTES_MONTRES;
    if (!restes.isEmpty())
        AfficherMessage(this,
                        TextesDesinstallation::restes() + "\n\n" + restes.mid(0, RESTES_MONTRES).join('\n') +
                            (tous ? "" : "\n…"),
                        tous ? QString() : restes.join('\n'));
}

void Tinterf::ChoixRedemarrage()
{
    QMessageBox question(QMessageBox::Warning, texteDesinstallation::titreRedemarrage(),
                         texteDesinstallation::redemarrage(), QMessageBox::NoButton, this);
    // Of one role, they keep their order on every desktop.
    QPushButton *const redemarrer = question.addButton(texteDesinstallation::redemarrer(), QMessageBox::AcceptRole);
    QPushButton *const plusTard = question.addButton(texteDesinstallation::plusTard(), QMessageBox::AcceptRole);
    question.setDefaultButton(plusTard);
    question.setEscapeButton(plusTard);
    question.exec();
    if (question.clickedButton() == redemarrer && QProcess::execute("systemctl", {"reboot"}) != 0)
        throw Erreur(TextesDesinstallation::pasRedemarre());
}

void Tinterf::finir(const QString &erreur)
{
    AdvCircularProgress1->hide();
    HTMLabel2->hide();
    if (!erreur.isEmpty())
        AfficherMessage(this, erreur);
    m_enCours = false;
    close();
}
