#include "workbench/start/TFormLancement.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "displaykit/Tpopupmessage.h"
#include "platform/Reglages.h"
#include "platform/fichiers.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/link/ServeurLien.h"
#include "tests/world/ServeurHTTP.h"
#include "workbench/options/TFormModificationProxy.h"
#include "workbench/start/TFrameUpdate.h"

#include <QCryptographicHash>
#include <QScopeGuard>
#include <QSignalSpy>
#include <QTest>

#include <unistd.h>

static const int LONGTEMPS = 60'000;

// A task server that the tests hold in their hands; it sends its states to whoever says hello.
class TFormLancementTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    void cleanup();
    void serveurAbsent();
    void serveurMuet();
    void serveurPerime();
    void serveurIntrouvable();
    void serveurMortAvantDeRepondre();
    void serveurDUneAutreSuite();
    void serveurQuiMeurt();
    void fenetreImpossible();
    void lienPerdu();
    void panneApresOuverture();
    void arretApresOuverture_data();
    void arretApresOuverture();
    void lUtilisateurReste_data();
    void lUtilisateurReste();
    void reponseApresLaMiseAJour_data();
    void reponseApresLaMiseAJour();
    void echecDuDemarrage();
    void majAvantOuverture();
    void listeEndommagee();
    void boutons_data();
    void boutons();
    void majInstallee();
    void majEchouee_data();
    void majEchouee();
    void majAbandonnee_data();
    void majAbandonnee();
    void majParAdministrateur();
    void installationEndommagee();

private:
    void ouvrirServeur()
    {
        serveur = std::make_unique<ServeurLien>(port, phrase(Phrase::Lien));
        serveur->traiter = [this](Lien &lien, int code, const QString &) {
            if (code == 1 && !muet)
                lien.envoyer(7, "-100#-100#" + etat);
            if (code == MsgServeur::ARRET)
                QTimer::singleShot(0, lancement.get(), [this] { serveur.reset(); });
        };
        serveur->ecouter();
    }
    void annoncer(const QString &texte)
    {
        etat = texte;
        for (Lien *lien : serveur->liens())
            lien->envoyer(7, "-100#-100#" + etat);
    }
    void preparer(bool demanderMAJ = false)
    {
        lancement =
            std::make_unique<TFormLancement>(*client, *maj, demanderMAJ, TFormLancement::Delais{50, 400, 100, 600});
        lancement->processusServeur = [this] {
            return (serveur || demarre) && !etranger ? QList{QCoreApplication::applicationPid()} : QList<qint64>();
        };
        lancement->serveurPerime = [this] { return perime; };
        lancement->lancerServeur = [this] {
            demarre = ++lances > mortsNes;
            if (demarre) // its end is that of the test: the next one has a task server of its own
                QTimer::singleShot(100, lancement.get(), [this] {
                    demarre = false;
                    ouvrirServeur();
                });
        };
        lancement->terminerServeur = [this] {
            ++arretes;
            QMetaObject::invokeMethod(
                this, [this] { serveur.reset(); }, Qt::BlockingQueuedConnection);
            muet = perime = false;
        };
        lancement->ouvrirBaseSuite = [] { return nullptr; };
        if (prefixe)
            lancement->installation = Installation::lire(prefixe->filePath("lib/korvel"));
        lancement->relancer = [this] { ++relances; };
        pret = std::make_unique<QSignalSpy>(lancement.get(), &TFormLancement::pret);
        abandonne = std::make_unique<QSignalSpy>(lancement.get(), &TFormLancement::abandonne);
        lancement->show();
        lancement->demarrer();
    }
    bool montre(const QString &texte) const
    {
        for (const QLabel *label : lancement->findChildren<QLabel *>())
            if (label->text() == texte)
                return true;
        return false;
    }
    // The user clicks messages away: whoever shows one waits for that.
    void fermerMessages()
    {
        for (QWidget *fenetre : QApplication::topLevelWidgets())
            if (fenetre->isVisible() && qobject_cast<Tpopupmessage *>(fenetre)) {
                ++messages;
                for (const TLabelHTML *label : fenetre->findChildren<TLabelHTML *>())
                    textes += label->HTMLText();
                Tpopupmessage::FermerTout();
                return;
            } else if (auto *proxy = qobject_cast<TFormModificationProxy *>(fenetre); proxy && proxy->isVisible()) {
                ++proxys;
                return proxy->Fermer();
            }
    }
    TFrameUpdate *liste() const { return lancement->findChild<TFrameUpdate *>(); }
    TZeltoButton *bouton(const QString &libelle) const
    {
        const QList<TZeltoButton *> boutons = liste()->findChildren<TZeltoButton *>();
        return *std::ranges::find(boutons, libelle, &TZeltoButton::Caption);
    }
    void refuserMAJ() const { bouton("Ne pas mettre à jour")->click(); }
    void accepterMAJ() const { QTest::keyClick(lancement->focusWidget(), Qt::Key_Return); }

    // The suite stands in a folder lib/korvel.
    void installer()
    {
        prefixe.emplace(QDir::temp().filePath("korvel é'\"XXXXXX"));
        QDir(prefixe->path()).mkpath("lib/korvel");
        remplacerFichier(prefixe->filePath("lib/korvel/KRV_POP"), "");
        remplacerFichier(prefixe->filePath("lib/korvel/installation.txt"), "4.0.0\nlib/korvel/KRV_POP\n");
    }
    // The service lists one installer. It leaves its own path and its options in the prefix, then goes on with `suite`.
    void publier(const QString &genre, const QByteArray &suite = {}, const QString &nom = "korvel", bool abime = false)
    {
        const QByteArray script = "echo \"$0 $1 $2 $PAR\" > \"$3/passage\"\n" + suite;
        const QString somme = QCryptographicHash::hash(script, QCryptographicHash::Sha256).toHex();
        const QString json = R"({"maj": [["1","%1","%2","d","%3","2026-12-01","%4","t"]]})";
        const QByteArray annonce = json.arg(nom == "telMajSP" ? "SP1" : "99.1", genre, somme, nom).toUtf8();
        demandes = 0;
        service = std::make_unique<ServeurHTTP>([=, this](const Demande &demande) {
            ++demandes;
            if (demande.chemin == "/")
                return Reponse{200, "text/plain", annonce};
            return Reponse{200, "text/plain", abime ? script + '\n' : script, {}, nom == "muet" ? 3'600'000 : 0};
        });
        QVERIFY(service->ecouter(0));
        Reglages::machine().ecrire("URLMAJ", QString("http://127.0.0.1:%1/").arg(service->port()));
    }
    QString passage() const
    {
        QFile fichier(prefixe->filePath("passage"));
        return fichier.open(QIODevice::ReadOnly) ? QString::fromUtf8(fichier.readAll()).trimmed() : QString();
    }

    quint16 port = 0;
    QString etat;
    bool muet = false, perime = false, demarre = false, etranger = false;
    int mortsNes = 0; // so many starts end at once
    int lances = 0, arretes = 0, messages = 0, proxys = 0, relances = 0, demandes = 0;
    QString textes; // of the messages
    std::optional<QTemporaryDir> prefixe;
    std::unique_ptr<ServeurHTTP> service;
    QTimer clics;
    std::unique_ptr<ServeurLien> serveur;
    std::unique_ptr<TFormSlave> client;
    std::unique_ptr<ControleMAJ> maj;
    std::unique_ptr<TFormLancement> lancement;
    std::unique_ptr<QSignalSpy> pret, abandonne;
};

void TFormLancementTest::init()
{
    // Nobody may take it before the task server does, so it lies below those that the system hands out.
    port = quint16(20000 + QCoreApplication::applicationPid() % 10000);
    etat.clear();
    muet = perime = demarre = etranger = false;
    mortsNes = lances = arretes = messages = proxys = relances = 0;
    textes.clear();
    Reglages::machine().effacer("URLMAJ");
    clics.callOnTimeout(this, &TFormLancementTest::fermerMessages, Qt::UniqueConnection);
    clics.start(50);
    client = std::make_unique<TFormSlave>(port);
    maj = std::make_unique<ControleMAJ>();
}

void TFormLancementTest::cleanup()
{
    pret.reset();
    abandonne.reset();
    lancement.reset();
    maj.reset();
    client.reset();
    service.reset();
    prefixe.reset();
    serveur.reset();
}

// An open port isn't "ready": only the empty state is.
void TFormLancementTest::serveurAbsent()
{
    etat = TexteBackOffice::demarrageBase();
    preparer();
    QTRY_VERIFY(montre(TexteBackOffice::demarrageBase()));
    QTest::qWait(700); // longer than any limit: an upgrade may take hours
    annoncer(TexteBackOffice::miseAJourCommun());
    QTRY_VERIFY(montre(TexteBackOffice::miseAJourCommun()));
    QCOMPARE(pret->size(), 0);
    annoncer("");
    QTRY_COMPARE(pret->size(), 1);
    QVERIFY(!lancement->isVisible());
    QCOMPARE(lances, 1);
    QCOMPARE(arretes, 0);
}

// It takes the connection and never answers: it is ended, and a new one started.
void TFormLancementTest::serveurMuet()
{
    muet = true;
    ouvrirServeur();
    preparer();
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(arretes, 1);
    QCOMPARE(lances, 1);
}

// It answers well, but the suite was replaced under it.
void TFormLancementTest::serveurPerime()
{
    perime = true;
    ouvrirServeur();
    preparer();
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(arretes, 1);
    QCOMPARE(lances, 1);

    // Nor can it show itself on the screen of another session; the main window stays while it moves.
    QSignalSpy relance(client.get(), &TFormSlave::relance);
    lancement->ramenerServeur();
    QTRY_COMPARE(relance.size(), 2);
    QCOMPARE(arretes, 2);
    QCOMPARE(lances, 2);
    QCOMPARE(abandonne->size(), 0);
}

void TFormLancementTest::serveurIntrouvable()
{
    mortsNes = 9;
    preparer();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(messages, 1);
    QCOMPARE(lances, 2);
}

void TFormLancementTest::serveurMortAvantDeRepondre()
{
    mortsNes = 1;
    preparer();
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(lances, 2);
}

void TFormLancementTest::serveurDUneAutreSuite()
{
    etranger = true;
    ouvrirServeur(); // and ready
    preparer();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(pret->size(), 0);
    QCOMPARE(lances, 0);
}

// It still holds the port, but nothing tells any more that it was this suite's.
void TFormLancementTest::serveurQuiMeurt()
{
    etranger = true;
    ouvrirServeur();
    QTimer::singleShot(120, this, [this] {
        serveur.reset();
        etranger = false;
    });
    preparer();
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(lances, 1);
    QCOMPARE(messages, 0);
}

void TFormLancementTest::fenetreImpossible()
{
    ouvrirServeur();
    preparer();
    connect(lancement.get(), &TFormLancement::pret, this, [] { throw Erreur("panne"); });
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(messages, 1);
}

// Once the start is run again, the second time it ends.
void TFormLancementTest::lienPerdu()
{
    etat = "...";
    preparer();
    QTRY_VERIFY(montre("..."));
    serveur.reset();
    QTRY_COMPARE(lances, 2);
    QTRY_VERIFY(serveur && !serveur->liens().isEmpty() && montre("..."));
    QTest::qWait(100);
    serveur.reset();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(messages, 1);
    QCOMPARE(lances, 2);
}

// The main window stays, what it asks meanwhile waits, and the third time is one too many.
void TFormLancementTest::panneApresOuverture()
{
    preparer();
    QTRY_COMPARE(pret->size(), 1);
    QSignalSpy relance(client.get(), &TFormSlave::relance);
    serveur.reset();
    QTRY_COMPARE(relance.size(), 1);
    QVERIFY(client->SENDMSG(MsgServeur::MONTRER_TACHES));
    etat = "STOP"; // its start fails once
    QTRY_VERIFY(serveur && !serveur->liens().isEmpty());
    int demandes = 0;
    serveur->traiter = [&demandes, avant = serveur->traiter](Lien &lien, int code, const QString &texte) {
        demandes += code == MsgServeur::MONTRER_TACHES;
        avant(lien, code, texte);
    };
    QTest::qWait(200);
    QCOMPARE(demandes, 0);
    etat.clear();
    QTRY_COMPARE(relance.size(), 2);
    QTRY_COMPARE(demandes, 1);
    QCOMPARE(lances, 2);
    QVERIFY(!lancement->isVisible());

    serveur.reset();
    QTRY_COMPARE(relance.size(), 4);
    serveur.reset();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(messages, 1);
    QCOMPARE(lances, 3);
}

void TFormLancementTest::arretApresOuverture_data()
{
    QTest::addColumn<bool>("conge");
    QTest::newRow("somebody asked the task server to end") << true;
    QTest::newRow("a restore waits for the workbench") << false;
}

void TFormLancementTest::arretApresOuverture()
{
    QFETCH(bool, conge);
    preparer();
    QTRY_COMPARE(pret->size(), 1);
    if (conge)
        serveur->liens().first()->envoyer(MsgAtelier::ARRET);
    else
        lancement->finAttendue = [] { return true; };
    QSignalSpy ferme(client.get(), &TFormSlave::deconnecte), relance(client.get(), &TFormSlave::relance);
    serveur.reset();
    QTRY_COMPARE(ferme.size(), 1);
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(relance.size(), 0);
    QCOMPARE(lances, 1);
    QCOMPARE(messages, 0);
}

void TFormLancementTest::lUtilisateurReste_data()
{
    QTest::addColumn<int>("pannes");
    QTest::addColumn<bool>("restauration");
    QTest::addColumn<bool>("maj");
    QTest::newRow("the task server was told to end") << 0 << false << false;
    QTest::newRow("its third crash") << 2 << false << false;
    QTest::newRow("a restore") << 0 << true << false;
    QTest::newRow("an update") << 0 << false << true;
}

// He has something to save. The task server comes back, but not beside those who need it away.
void TFormLancementTest::lUtilisateurReste()
{
    QFETCH(int, pannes);
    QFETCH(bool, restauration);
    QFETCH(bool, maj);
    preparer();
    int questions = 0, raisons = -1;
    lancement->permettreFin = [&] {
        raisons = messages;
        return ++questions > 1;
    };
    lancement->finAttendue = [&] { return restauration; };
    lancement->autreAtelier = [&] { return maj; };
    QTRY_COMPARE(pret->size(), 1);
    QSignalSpy relance(client.get(), &TFormSlave::relance);
    const auto revenu = [&](int fois) { return relance.size() == 2 * fois && lances == 1 + fois; };
    for (int i = 0; i < pannes; ++i) {
        serveur.reset();
        QTRY_VERIFY(revenu(i + 1));
    }
    const auto congedier = [this] {
        serveur->liens().first()->envoyer(MsgAtelier::ARRET);
        serveur.reset();
    };
    pannes ? serveur.reset() : congedier();
    QTRY_COMPARE(questions, 1);
    QCOMPARE(raisons, pannes ? 1 : 0); // it isn't asked without its reason
    if (restauration || maj) {
        QTest::qWait(300);
        QCOMPARE(lances, 1);
        restauration = maj = false;
    }
    QTRY_VERIFY(revenu(pannes + 1));
    QCOMPARE(abandonne->size(), 0);

    congedier();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(questions, 2);
}

void TFormLancementTest::reponseApresLaMiseAJour_data()
{
    QTest::addColumn<bool>("finie");
    QTest::newRow("while it goes on") << false;
    QTest::newRow("after its end") << true;
}

// Who thinks about what isn't saved until the update is installed finds the new suite running all the same.
void TFormLancementTest::reponseApresLaMiseAJour()
{
    QFETCH(bool, finie);
    preparer();
    bool maj = true;
    int relances = 0;
    lancement->autreAtelier = [&] { return maj; };
    lancement->relancer = [&] { ++relances; };
    lancement->permettreFin = [&] {
        maj = !finie;
        return true;
    };
    QTRY_COMPARE(pret->size(), 1);
    serveur->liens().first()->envoyer(MsgAtelier::ARRET);
    serveur.reset();
    QTRY_COMPARE(abandonne->size(), 1);
    QCOMPARE(relances, finie ? 1 : 0);
}

void TFormLancementTest::echecDuDemarrage()
{
    etat = TexteBackOffice::serveurImpossible();
    preparer();
    QTRY_VERIFY(montre(TexteBackOffice::serveurImpossible()));
    annoncer("STOP");
    QTRY_VERIFY(liste()->isVisible());
    QVERIFY(montre(TexteBackOffice::serveurImpossible())); // the cause can still be read
    etat.clear();
    refuserMAJ();
    QTRY_COMPARE(pret->size(), 1);
}

// The service is asked once, or refusing the update would never end.
void TFormLancementTest::majAvantOuverture()
{
    publier("N");
    preparer(true);
    QTRY_VERIFY(liste()->isVisible());
    QCOMPARE(pret->size(), 0);
    refuserMAJ();
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(demandes, 1);
    QCOMPARE(int(maj->etat()), int(ControleMAJ::AUCUNE));
}

// Whoever asked for updates is told why there are none, and can work.
void TFormLancementTest::listeEndommagee()
{
    service = std::make_unique<ServeurHTTP>([](const Demande &) { return Reponse{.corps = R"({"maj": [["1"]]})"}; });
    QVERIFY(service->ecouter(0));
    Reglages::machine().ecrire("URLMAJ", QString("http://127.0.0.1:%1/").arg(service->port()));
    preparer(true);
    QTRY_COMPARE(pret->size(), 1);
    QCOMPARE(messages, 1);
    QVERIFY2(textes.contains("huit textes"), qPrintable(textes));
}

void TFormLancementTest::boutons_data()
{
    QTest::addColumn<bool>("installee");
    QTest::addColumn<QString>("genre");
    QTest::addColumn<bool>("accepter");
    QTest::addColumn<bool>("refuser");
    QTest::newRow("optional") << true << "N" << true << true;
    QTest::newRow("major") << true << "O" << true << false;
    QTest::newRow("only listed") << true << "NE" << false << true;
    QTest::newRow("major in a build tree") << false << "O" << false << true;
}

void TFormLancementTest::boutons()
{
    QFETCH(bool, installee);
    QFETCH(QString, genre);
    if (installee)
        installer();
    publier(genre);
    ouvrirServeur();
    preparer(true);
    QTRY_VERIFY_WITH_TIMEOUT(liste()->isVisible(), LONGTEMPS);
    QTEST(bouton("Mettre à jour")->isEnabled(), "accepter");
    QTEST(bouton("Ne pas mettre à jour")->isVisible(), "refuser");
}

void TFormLancementTest::majInstallee()
{
    installer();
    publier("O");
    ouvrirServeur();
    preparer(true);
    QTRY_VERIFY_WITH_TIMEOUT(liste()->isVisible(), LONGTEMPS);
    accepterMAJ();
    QTRY_COMPARE_WITH_TIMEOUT(abandonne->size(), 1, LONGTEMPS);
    QVERIFY(!serveur);
    QCOMPARE(relances, 1);
    QCOMPARE(messages, 0);
    QVERIFY2(passage().endsWith("/Korvel4_updates/MAJ1.run --quiet --"), qPrintable(passage()));
    QVERIFY(!QFileInfo::exists(passage().section("/Korvel4_updates", 0, 0)));
}

void TFormLancementTest::majEchouee_data()
{
    QTest::addColumn<QByteArray>("suite");
    QTest::addColumn<bool>("abime");
    QTest::addColumn<QString>("message");
    QTest::newRow("one byte more") << QByteArray() << true << TexteDemarrage::echecTelechargement().left(25);
    QTest::newRow("it fails") << QByteArray("seq 50; echo '<libzip4>' >&2; exit 1") << false << "50<br>&lt;libzip4&gt;";
    QTest::newRow("without a word") << QByteArray("exit 126") << false << "126";
    QTest::newRow("it is killed") << QByteArray("kill -9 $$") << false << "pas pu être installée";
}

// The user is told, and the old suite starts.
void TFormLancementTest::majEchouee()
{
    QFETCH(QByteArray, suite);
    QFETCH(bool, abime);
    QFETCH(QString, message);
    installer();
    publier("O", suite, "korvel", abime);
    ouvrirServeur();
    preparer(true);
    QTRY_VERIFY_WITH_TIMEOUT(liste()->isVisible(), LONGTEMPS);
    accepterMAJ();
    QTRY_COMPARE_WITH_TIMEOUT(pret->size(), 1, LONGTEMPS);
    QVERIFY2(textes.contains(message), qPrintable(textes));
    QCOMPARE(passage().isEmpty(), abime);
    QCOMPARE(proxys, int(abime));
    QCOMPARE(relances, 0);
}

void TFormLancementTest::majAbandonnee_data()
{
    QTest::addColumn<int>("demandesAvant");
    QTest::newRow("while the task server ends") << 1;
    QTest::newRow("during the download") << 2;
}

// The task server, stopped for the update, goes on with the planned analyses.
void TFormLancementTest::majAbandonnee()
{
    QFETCH(int, demandesAvant);
    installer();
    publier("O", {}, "muet");
    ouvrirServeur();
    preparer(true);
    QTRY_VERIFY_WITH_TIMEOUT(liste()->isVisible(), LONGTEMPS);
    accepterMAJ();
    QTRY_COMPARE_WITH_TIMEOUT(demandes, demandesAvant, LONGTEMPS);
    QCOMPARE(lances, 0);
    lancement->close();
    QTRY_COMPARE_WITH_TIMEOUT(abandonne->size(), 1, LONGTEMPS);
    QCOMPARE(lances, 1);
}

void TFormLancementTest::majParAdministrateur()
{
    if (::geteuid() == 0)
        QSKIP("root may write everywhere");
    installer();
    const QString pkexec = prefixe->filePath("pkexec");
    remplacerFichier(pkexec, "#!/bin/sh\nPAR=pkexec exec \"$@\"\n");
    QFile::setPermissions(pkexec, QFile::ReadOwner | QFile::ExeOwner);
    qputenv("PATH", prefixe->path().toUtf8() + ':' + qgetenv("PATH"));
    QFile lib(prefixe->filePath("lib"));
    lib.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    const auto fin = qScopeGuard([&] { lib.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner); });

    publier("N");
    ouvrirServeur();
    preparer(true);
    QTRY_VERIFY_WITH_TIMEOUT(liste()->isVisible(), LONGTEMPS);
    accepterMAJ();
    QTRY_COMPARE_WITH_TIMEOUT(relances, 1, LONGTEMPS);
    QVERIFY(textes.contains("droits administrateur"));
    QVERIFY(passage().endsWith("pkexec"));
}

void TFormLancementTest::installationEndommagee()
{
    installer();
    const QString fichier = QFileInfo(prefixe->filePath("lib/korvel/KRV_POP")).canonicalFilePath();
    QFile::remove(fichier);
    preparer();
    QTRY_VERIFY_WITH_TIMEOUT(liste()->isVisible(), LONGTEMPS);
    QVERIFY(montre("L'installation est endommagée : le fichier " + fichier + " manque."));
    QCOMPARE(lances, 0);
    QVERIFY(!bouton("Mettre à jour")->isEnabled());
    refuserMAJ();
    QTRY_COMPARE_WITH_TIMEOUT(pret->size(), 1, LONGTEMPS);

    publier("O", {}, "telMajSP");
    client->deconnecter();
    preparer();
    QTRY_VERIFY_WITH_TIMEOUT(liste()->isVisible() && bouton("Mettre à jour")->isEnabled(), LONGTEMPS);
    QVERIFY(bouton("Ne pas mettre à jour")->isVisible());
    accepterMAJ();
    QTRY_COMPARE_WITH_TIMEOUT(relances, 1, LONGTEMPS);
    QVERIFY(!serveur);
}

QTEST_MAIN(TFormLancementTest)
#include "TFormLancementTest.moc"
