/*
 * Runs the start as a state machine around m_etape, driven by the link to the task server, a
 * heartbeat timer, the update service and the update frame. The usual path goes from CONTACT, by
 * way of LANCEMENT when no task server runs, to ATTENTE until it reports ready, then to CHOIX or
 * OUVERTURE and at last FINI. Handlers look at m_etape to tell an expected event from a failure,
 * so a step has to be set before the call that may set off such an event. Slow work goes through
 * TthreadCalculDeporter, and its callbacks carry the sequence on.
 */
#include "workbench/start/TFormLancement.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/UZeltoCommun.h"
#include "controls/iconeSuite.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "pictures/TFormG.h"
#include "platform/Erreur.h"
#include "platform/programme.h"
#include "querystores/ouvrirBase.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesInstallation.h"
#include "resources/texts/screens/TextesLancement.h"
#include "resources/texts/screens/TextesVocaux.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/link/prises.h"
#include "workbench/options/TFormModificationProxy.h"
#include "workbench/start/TFrameUpdate.h"
#include "workbench/start/TestSP1Nec.h"

#include <QCloseEvent>
#include <QFileInfo>
#include <QLocale>
#include <QPainter>
#include <QScreen>

static const QString SERVEUR = "Korvel_back";
static const QRect CARRE_ETAT(30, 334, 12, 12);
// The third crash within ten minutes makes relancerServeur() give up. For a minute after the
// system asks to end the session, attendreRelance() doesn't bring the task server back.
static const int PANNES_MAX = 3, DUREE_PANNES = 600'000, FIN_SESSION = 60'000; // milliseconds

// Members are built in the order of their declaration: FrameUpdate1 must stay ahead of
// m_installateur, which is handed a reference to it.
TFormLancement::TFormLancement(TFormSlave &lien, ControleMAJ &maj, bool demanderMAJ, const Delais &delais)
    : installation(Installation::lire(dossierProgramme())), relancer([] { lancerProgramme("Korvel4", {"WAIT"}); }),
      processusServeur([] { return processusDuProgramme(SERVEUR); }),
      serveurPerime([] { // not once a new one waits for its place
          // The test for an empty list is needed because all_of is true for one, and a task server
          // that isn't running would then pass for an outdated one.
          const QList<qint64> serveurs = processusDuProgramme(SERVEUR);
          return !serveurs.isEmpty() && std::ranges::all_of(serveurs, programmePerime);
      }),
      lancerServeur([] { lancerProgramme(SERVEUR); }),
      terminerServeur([delai = delais.arret] { terminerProgramme(SERVEUR, delai); }), finAttendue([] {
          return !processusDuProgramme("KRV_RESTAURATION").isEmpty() || !processusDuProgramme("uninstall").isEmpty();
      }),
      autreAtelier([] { return !processusDuProgramme("Korvel4").isEmpty(); }),
      ouvrirBaseSuite([] { return std::shared_ptr(ouvrirBase()); }), m_lien(lien), m_maj(maj), m_delais(delais),
      FrameUpdate1(new TFrameUpdate(this)), m_installateur(*FrameUpdate1), m_demanderMAJ(demanderMAJ)
{
    setWindowFlags(Qt::Window | Qt::FramelessWindowHint);
    setWindowTitle(QCoreApplication::applicationName());
    setFixedSize(598, 394);
    move(screen()->availableGeometry().center() - rect().center());

    const auto texte = [this](const QRect &place, const QString &contenu, Qt::Alignment alignement) {
        auto *label = new QLabel(contenu, this);
        label->setGeometry(place);
        label->setAlignment(alignement);
        label->setTextFormat(Qt::PlainText);
        label->setFont(PoliceArial(12));
        QPalette couleurs = label->palette();
        couleurs.setColor(QPalette::WindowText, Qt::white);
        label->setPalette(couleurs);
        return label;
    };
    LabelInfoDem = texte({52, 300, 516, 80}, TextesLancement::initialisation(), Qt::AlignLeft | Qt::AlignVCenter);
    LabelInfoDem->setWordWrap(true);
    texte({30, 16, 180, 16}, remplir(TextesLancement::version(), {{"VERSION", get_application_version()}}),
          Qt::AlignLeft);
    texte({30, 34, 180, 16},
          QLocale().toString(QFileInfo(QCoreApplication::applicationFilePath()).lastModified().date(),
                             QLocale::ShortFormat),
          Qt::AlignLeft);
    auto *fermer = new BoutonImage(FormG().getImageNommee("barreFermer"), this);
    fermer->setImageSurvolee(FormG().getImageNommee("barreFermerS"));
    fermer->setAccessibleName(TextesVocaux::fermer());
    fermer->adjustSize();
    fermer->move(width() - fermer->width() - 12, 12);
    connect(fermer, &BoutonImage::clicked, this, &QWidget::close);
    FrameUpdate1->setGeometry(20, 90, 558, 206);
    FrameUpdate1->hide();

    connect(FrameUpdate1, &TFrameUpdate::pasMAJ, this, &TFormLancement::reprendre);
    connect(FrameUpdate1, &TFrameUpdate::valider, this, &TFormLancement::mettreAJour);
    // The new workbench is started before this one ends. If that throws, the user gets the reason
    // through abandonner().
    connect(&m_installateur, &InstallateurMAJ::reussi, this, [this] {
        try {
            relancer();
            emit abandonne();
        } catch (const Erreur &erreur) {
            abandonner(erreur.texte());
        }
    });
    connect(&m_installateur, &InstallateurMAJ::echecTelechargement, this, [this](const QString &cause) {
        FrameUpdate1->hide();
        dire(TexteDemarrage::echecTelechargement() + "\n\n" + cause);
        ModifierProxy();
    });
    // The task server was ended for the update, so a failed installation goes back to the first
    // contact, which starts it again if it is missing.
    connect(&m_installateur, &InstallateurMAJ::echec, this, [this](const QString &message) {
        FrameUpdate1->hide();
        dire(message);
        reprendre();
    });
    connect(&m_battement, &QTimer::timeout, this, &TFormLancement::battre);
    connect(&lien, &TFormSlave::connecte, this, &TFormLancement::accueillir);
    connect(&lien, &TFormSlave::deconnecte, this, &TFormLancement::perdreLien);
    connect(&lien, &TFormSlave::etatDemarrage, this, &TFormLancement::suivreEtat);
    connect(&maj, &ControleMAJ::repondu, this, &TFormLancement::prendreMAJ);
    connect(qApp, &QGuiApplication::commitDataRequest, this, [this] { m_finSession.setRemainingTime(FIN_SESSION); });
}

// The checks run this once: "Ne pas mettre à jour" lets the user work with what is left.
void TFormLancement::demarrer()
{
    // A build tree has no installation to check. proposer() later leaves out the choice of
    // updating for the same reason.
    if (!installation)
        return contacter();
    TthreadCalculDeporter::lancer<QString>(
        this, [installation = *installation] { return TestSP1Nec(installation); },
        [this](const QString &defaut) {
            // An empty text means that the check found nothing wrong. Any other text is the cause,
            // shown before echouer() offers the repair.
            if (defaut.isEmpty())
                return contacter();
            montrerEtat(defaut);
            echouer();
        });
}

void TFormLancement::reprendre()
{
    // This gives the new round its one retry back. perdreLien() calls contacter() directly
    // instead, so that its own retry stays used up.
    m_repris = false;
    montrerEtat(TextesLancement::initialisation());
    contacter();
}

void TFormLancement::contacter()
{
    FrameUpdate1->hide();
    m_enAttente.clear();
    m_aReparer = false;
    m_etape = CONTACT;
    m_attendu = 0;
    m_pret = false;
    if (serveurPerime()) // it would go on with a database that is newer than itself
        arreterServeur();
    else
        saluer();
}

// A hello counts once the task server has answered it with its state.
void TFormLancement::saluer()
{
    // If the hello can't be sent, a connection is asked for and accueillir() says hello once it
    // stands. The timer repeats this until suivreEtat() gets a state.
    if (!m_lien.SENDMSG(MsgServeur::BONJOUR))
        m_lien.connecter();
    m_battement.start(m_delais.essai);
}

// The port belongs to the whole machine: the task server of another suite would never start this one's runs. One that
// dies still holds it for a moment, when nothing tells any more which program it was.
void TFormLancement::accueillir()
{
    const auto serveur = priseEnEcoute(m_lien.port());
    // While less than half of the answer time has passed, 5 of 10 seconds by default, an unknown
    // holder of the port only costs the link, and the next beat tries again. After that it counts
    // as another suite and the start is refused.
    if (serveur && std::ranges::none_of(processusServeur(), [&](qint64 id) { return serveur->tenuePar(id); }))
        return m_attendu < m_delais.reponse / 2 ? m_lien.deconnecter() : refuser(TextesLancement::autreSuite());
    m_lien.SENDMSG(MsgServeur::BONJOUR);
}

void TFormLancement::refuser(const QString &cause)
{
    abandonner(TexteDemarrage::backInjoignable() + "\n\n" + remplir(cause, {{"PORT", m_lien.port()}}));
}

void TFormLancement::battre()
{
    m_attendu += m_delais.essai;
    // A task server that vanished while starting is launched once more, and lancer() sets the
    // waiting time back to 0. If the second one vanishes as well, the hellos go on until the limit
    // below.
    if (m_etape == LANCEMENT && !m_repris && !serveurPresent()) { // it ended before it answered
        m_repris = true;
        return lancer();
    }
    // With the default delays, the first nine beats of CONTACT repeat the hello and the tenth, at
    // 10000 ms, goes past this line. In LANCEMENT that is the twenty-fifth.
    if (m_attendu < (m_etape == CONTACT ? m_delais.reponse : m_delais.demarrage))
        return saluer();
    if (m_etape == LANCEMENT)
        return abandonner(TexteDemarrage::backInjoignable());
    // Nobody answered in CONTACT: a task server that runs but stays silent is ended and replaced,
    // a missing one is simply started.
    if (serveurPresent())
        arreterServeur();
    else
        lancer();
}

void TFormLancement::arreterServeur()
{
    // Set before the link is cut, so that perdreLien() doesn't take the loss for a crash and start
    // a second task server.
    m_etape = ARRET;
    m_battement.stop();
    m_lien.deconnecter();
    LabelInfoDem->setText(TexteDemarrage::fermetureBack());
    // Ending waits for the process, hence the worker. The start follows whatever text comes back.
    TthreadCalculDeporter::lancer(this, terminerServeur, [this](const QString &) { lancer(); });
}

void TFormLancement::ramenerServeur()
{
    // With the main window open, decider() takes this announcement back once the new task server
    // is ready.
    m_lien.annoncerRelance(true);
    arreterServeur();
}

void TFormLancement::lancer()
{
    m_etape = LANCEMENT;
    m_attendu = 0;
    LabelInfoDem->setText(TexteDemarrage::lancementBack());
    // A failed launch is only logged, because the heartbeat deals with it: battre() finds no
    // process, tries once more, and gives up when the start delay has run out.
    try {
        lancerServeur();
    } catch (const Erreur &erreur) {
        writeLog("TFormLancement.lancer -> Except " + erreur.texte());
    }
    m_battement.start(m_delais.essai);
}

void TFormLancement::suivreEtat(const QString &etat)
{
    if (m_etape == CONTACT || m_etape == LANCEMENT) {
        m_battement.stop();
        m_etape = ATTENTE; // without a limit: an upgrade may take hours
    }
    // States that arrive during a choice, an update or a stop are dropped here, since they would
    // disturb a step that no longer waits for them.
    if (m_etape != ATTENTE)
        return;
    // With the main window open, a failed start isn't offered for repair. The next hello comes
    // after the longer answer delay, 10 seconds by default, instead of one second.
    if (etat == "STOP" && m_ouverte) { // another hello has it try again
        m_etape = CONTACT;
        m_attendu = 0;
        return m_battement.start(m_delais.reponse);
    }
    if (etat == "STOP")
        return echouer();
    montrerEtat(etat);
    // An empty state means ready. Other texts are progress to be shown, and the wait goes on.
    m_pret = etat.isEmpty();
    if (m_pret)
        decider();
}

// The cause stays readable. The repair is offered at once, and can be chosen when the service has told that it has it.
void TFormLancement::echouer()
{
    fprintf(stderr, "%s\n", qUtf8Printable(LabelInfoDem->text()));
    m_aReparer = true;
    // No decision waits for the answer any more: prendreMAJ() then takes it only to renew the
    // offer, now with the repair's hash if there is one.
    m_enquete = false;
    proposer();
    if (installation)
        m_maj.interroger();
}

// The splash grows with the cause of a failure.
void TFormLancement::montrerEtat(const QString &etat)
{
    LabelInfoDem->setText(etat);
    // A text that needs 150 pixels gets a label of 166. From a window of 394 and a label of 80,
    // the height becomes 394 + 166 - 80 = 480, and a short text later brings it back to 394. The
    // label must be resized last, as the window's height is worked out from its old one.
    const int hauteur = std::clamp(LabelInfoDem->heightForWidth(LabelInfoDem->width()) + 16, 80, 300);
    setFixedHeight(height() + hauteur - LabelInfoDem->height());
    LabelInfoDem->resize(LabelInfoDem->width(), hauteur);
}

void TFormLancement::perdreLien()
{
    // Before the main window has opened, a port held by another user's process ends the start, as
    // starting one's own task server couldn't get past it.
    if (const auto serveur = priseEnEcoute(m_lien.port()); m_etape != FINI && serveur && !serveur->estAMoi())
        return refuser(TextesLancement::autreUtilisateur());
    switch (m_etape) {
    case CONTACT:
        // No process is left, so there is no point in waiting for the answer delay to run out.
        if (!serveurPresent())
            lancer();
        break; // else it may be just starting
    case ATTENTE:
    case OUVERTURE:
        // Once the main window has opened, a loss in these steps counts as a crash. Before that,
        // the first loss leads to a new contact and the second ends the start.
        if (m_ouverte)
            return relancerServeur();
        if (m_repris)
            return abandonner(TexteDemarrage::backInjoignable());
        m_repris = true;
        contacter();
        break;
    case FINI:
        relancerServeur();
        break;
    default:
        break;
    }
}

void TFormLancement::relancerServeur()
{
    // The empty message ends without a box of its own, but permettreFin() is still asked when the
    // main window is open.
    if (m_lien.congeRecu() || finAttendue())
        return abandonner({});
    // Crashes at minutes 0, 4 and 9 make three and end it. At 0, 4 and 11 the first has expired,
    // two are left, and the task server is started again.
    m_pannes.removeIf([](const QDeadlineTimer &panne) { return panne.hasExpired(); });
    m_pannes.append(QDeadlineTimer(DUREE_PANNES));
    if (m_pannes.size() == PANNES_MAX)
        return abandonner(TextesLancement::pannes());
    m_lien.annoncerRelance(true);
    reprendre();
}

// The user has stayed. Who ended the task server may need it to be away for longer.
void TFormLancement::attendreRelance()
{
    QTimer::singleShot(m_delais.essai, this, [this] {
        // Looked at again after each delay, as long as a restore or removal runs, the session may
        // be ending, or another workbench runs without a task server.
        if (finAttendue() || !m_finSession.hasExpired() || (autreAtelier() && !serveurPresent()))
            return attendreRelance();
        reprendre();
    });
}

// An update that is found before the main window opens is offered on the splash.
void TFormLancement::prendreMAJ(bool lisible)
{
    // The repair is already on offer, perhaps without a hash. A readable answer shows it again, so
    // that it can be chosen if the service has one.
    if (m_etape == CHOIX && m_aReparer && lisible)
        return proposer();
    if (m_etape == CHOIX || m_etape == MAJ || m_etape == OUVERTURE || m_etape == FINI)
        return;
    if (lisible && m_enAttente.isEmpty())
        m_enAttente = m_maj.annonces().maj;
    if (!m_enquete)
        return;
    if (!lisible && !m_maj.faute().isEmpty()) // the user has asked for it
        dire(remplir(TextesInstallation::listeNonLue(), {{"CAUSE", m_maj.faute()}}));
    // The flag stays set while the box above is open, which keeps decider() from going on
    // meanwhile. Step and readiness are read only now: a link lost in between has reset them.
    if (std::exchange(m_enquete, false) && m_pret && m_etape == ATTENTE) // much may have come over that message
        decider();
}

void TFormLancement::decider()
{
    // The task server is back behind an open main window: no update is offered and the database
    // isn't opened a second time.
    if (m_ouverte) {
        m_etape = FINI;
        return m_lien.annoncerRelance(false);
    }
    if (m_enAttente.isEmpty() && m_demanderMAJ) {
        m_demanderMAJ = false; // asking again after "Ne pas mettre à jour" would never end
        // Set before the question goes out, so that prendreMAJ() knows that a decision waits for
        // the answer.
        m_enquete = true;
        m_maj.interroger();
    }
    if (m_enquete)
        return;
    if (m_enAttente.isEmpty())
        return ouvrir();
    proposer();
}

// There is always a way on: an update is a must only where it can be installed.
void TFormLancement::proposer()
{
    m_etape = CHOIX;
    const QString &reparation = m_maj.annonces().empreinteSP1;
    if (m_aReparer)
        m_enAttente = {majSP1(reparation)};
    m_maj.retenir(m_enAttente);

    TFrameUpdate::Choix choix = TFrameUpdate::AuChoix;
    // A list of nothing but NE entries has nothing to download, so only going on is possible. The
    // repair is of the genre O as well, hence the test of m_aReparer below, which keeps it from
    // becoming an obligation.
    if (!installation || aTelecharger(m_enAttente).isEmpty() || (m_aReparer && reparation.isEmpty()))
        choix = TFrameUpdate::SansMAJ;
    else if (!m_aReparer && contientMajeure(m_enAttente))
        choix = TFrameUpdate::Obligatoire;
    FrameUpdate1->show();
    FrameUpdate1->AfficherListe(m_enAttente, choix);
}

void TFormLancement::mettreAJour()
{
    // In this step a closing link is expected, and perdreLien() doesn't start the task server
    // again.
    m_etape = MAJ;
    if (!installation->modifiable())
        dire(TexteDemarrage::droitsAdministrateur());
    FrameUpdate1->AfficherAttente(TexteDemarrage::arretBack());
    // If the request can't be sent, the process is ended from a worker. Either way attendreArret()
    // watches for its end.
    if (serveurPresent() && !m_lien.SENDMSG(MsgServeur::ARRET))
        TthreadCalculDeporter::lancer(this, terminerServeur);
    attendreArret(0);
}

void TFormLancement::attendreArret(int attendu)
{
    // Comes first, so that a splash the user has closed doesn't go on to the installer when the
    // task server ends.
    if (m_renonce && (!serveurPresent() || attendu >= m_delais.arretMAJ))
        return finirSansMAJ();
    if (!serveurPresent()) {
        m_lien.deconnecter();
        return m_installateur.lancer(m_enAttente, *installation);
    }
    // The count goes back to 0 after the message: at 200 ms a turn and the default of 52 seconds,
    // the user hears of it every 260 turns.
    if (attendu >= m_delais.arretMAJ) {
        dire(TexteDemarrage::backNonArrete());
        attendu = 0;
    }
    const int pause = 200;
    QTimer::singleShot(pause, this, [this, attendu] { attendreArret(attendu + pause); });
}

void TFormLancement::ModifierProxy()
{
    hide();
    TFormModificationProxy(m_lien).Afficher(nullptr);
    show();
    reprendre();
}

void TFormLancement::dire(const QString &message)
{
    // Escaping has to come before the line breaks are put in, or their tags would be shown as
    // text.
    Tpopupmessage::AfficherMessage(nullptr, windowTitle(), message.toHtmlEscaped().replace('\n', "<br>"));
}

void TFormLancement::ouvrir()
{
    m_etape = OUVERTURE;
    using Base = std::shared_ptr<TGestionZeltoConnction>;
    TthreadCalculDeporter::lancer<Base>(
        this, ouvrirBaseSuite,
        [this](const Base &base) {
            m_maj.oublierEtat();
            emit pret(base); // should the main window throw, the splash is still there to say so and end
            m_etape = FINI;
            m_ouverte = true;
            hide();
        },
        [this](const QString &erreur) {
            // An error that arrives after the step has moved on, for instance because the link was
            // lost, belongs to an opening nobody waits for.
            if (!erreur.isEmpty() && m_etape == OUVERTURE)
                abandonner(erreur);
        },
        [this] { return m_etape != OUVERTURE; });
}

void TFormLancement::abandonner(const QString &message)
{
    // As in arreterServeur(), the step changes before the link is cut, so that the loss starts
    // nothing.
    m_etape = ARRET;
    m_battement.stop();
    m_lien.deconnecter();
    if (!message.isEmpty())
        fprintf(stderr, "%s\n", qUtf8Printable(message));
    // Later: whoever called isn't kept waiting by the box.
    QTimer::singleShot(0, this, [this, message] {
        // Noted before the boxes, which can stay open for long. The second look further down tells
        // whether the other workbench has ended in the meantime.
        const bool miseAJour = m_ouverte && autreAtelier();
        if (!message.isEmpty())
            dire(message); // first: it tells why the question comes
        if (m_ouverte && !permettreFin()) {
            // Staying starts a fresh count: the crashes so far would otherwise end the program
            // again at the next one.
            m_pannes.clear();
            m_lien.annoncerRelance(true);
            return attendreRelance();
        }
        if (miseAJour && !autreAtelier()) // it was over before the answer: what it started has found this program here
            relancer();
        emit abandonne();
    });
}

void TFormLancement::closeEvent(QCloseEvent *evenement)
{
    // Four cases follow: a running installer forbids closing, FINI closes without a signal, an
    // update has to deal with the task server first, and the other steps end the program.
    if (m_installateur.installe())
        return evenement->ignore();
    if (m_etape == FINI)
        return;
    if (m_etape != MAJ)
        return void(emit abandonne());
    if (!serveurPresent())
        return finirSansMAJ();
    // attendreArret() sees this at its next turn and ends the program from there. The hidden
    // splash has to live until then.
    m_renonce = true; // it is still ending
    hide();
    evenement->ignore();
}

// The task server, stopped for the update, would miss the planned analyses.
void TFormLancement::finirSansMAJ()
{
    if (!serveurPresent())
        lancer();
    emit abandonne();
}

void TFormLancement::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    // The gradient covers the upper 296 pixels. The plain band below takes the rest of the window,
    // so it grows with montrerEtat().
    QLinearGradient fond(0, 0, 0, 296);
    fond.setColorAt(0, Couleur::Marque);
    fond.setColorAt(1, Couleur::MarqueSombre);
    p.fillRect(rect(), fond);
    p.fillRect(rect().adjusted(0, 296, 0, 0), Couleur::TitreFiltre);
    p.fillRect(CARRE_ETAT, QColor(0xff9900));

    const QString nom = "Korvel Tessik";
    // The font must be set before the name is measured. Icon, gap and name are centred as one: a
    // name 300 wide in a window of 598 puts the icon at (598 - 128 - 28 - 300) / 2 = 71.
    p.setFont(PoliceArial(44, true));
    const int cote = 128, ecart = 28;
    const QRect marque((width() - cote - ecart - p.fontMetrics().horizontalAdvance(nom)) / 2, 100, cote, cote);
    iconeSuite().paint(&p, marque);
    p.setPen(Qt::white);
    p.drawText(QRect(marque.right() + ecart, marque.top(), width(), cote), Qt::AlignVCenter, nom);
}
