/*
 * Checks popups, message boxes and the wait frame, mostly from inside the event loops they run.
 * The calls that open a box block until it closes, so a test first queues its clicks and keys with
 * plusTard, then opens the box and compares the returned number. Nested plusTard calls follow
 * nested boxes: the innermost acts first, and the results come back from the inside out. init
 * builds a fresh window with a host inside it for each run, and cleanup deletes it and checks that
 * no box is left.
 */
#include "displaykit/TFrameAttendre.h"
#include "displaykit/Tpopupmessage.h"

#include "controls/TZeltoButton.h"

#include <QCloseEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QTest>
#include <QTimer>

// Each test runs with covers that are windows and with covers that are children.
class PopupsTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase_data();
    void init();
    void cleanup();
    void avisSurQuestion();
    void fermerToutRendZero();
    void finDuProgramme();
    void fermeParLeSysteme();
    void demandeUneFois();
    void clicsEnAttente();
    void hoteDetruit();
    void saisieObligatoire();
    void rebours();
    void touchesEtFocus();
    void premierBoutonAuClavier();
    void entreeNeConfirmePas();
    void echapTenuFermeUnNiveau();
    void modalArreteLeReste();
    void avisSurUnePartie();
    void suitSonHote();
    void resteDansSonHote();
    void fermetureRefusee();
    void attente();
    void ordre();

private:
    static QList<Tpopupmessage *> boites();
    static TZeltoButton *bouton(const QWidget *popup, const QString &caption);
    // A window becomes active when the window system says so.
    static bool aLeFocus(const QWidget *popup)
    {
        // Handles events while it waits, as the focus moves only when they are delivered. The
        // popup itself counts too, for one in which no child takes the keys.
        return QTest::qWaitFor([popup] {
            const QWidget *focus = QApplication::focusWidget();
            return focus && (focus == popup || popup->isAncestorOf(focus));
        });
    }

    // Runs within the loop of the popup that opens next. After a failed check everything closes, or it would wait.
    template<class F>
    void plusTard(F action)
    {
        // The timer belongs to fenetre, so it is dropped if the window is deleted first. QVERIFY
        // in an action leaves only that action, not the test, which stays blocked in the popup's
        // loop; hence the look at currentTestFailed(). The failure stays set, so the outer actions
        // close what is open too.
        QTimer::singleShot(0, fenetre, [action] {
            action();
            if (!QTest::currentTestFailed())
                return;
            for (QWidget *widget : QApplication::allWidgets()) {
                if (auto *popup = qobject_cast<TpopUpModelGenerique *>(widget))
                    popup->Fermer();
            }
        });
    }

    QWidget *fenetre = nullptr;
    QWidget *hote = nullptr;
    QLineEdit *ecran = nullptr;
};

namespace {
// What the window system sends when the user closes a window.
void fermerFenetre(QWidget *fenetre)
{
    // QWidget::close() would send an event that is not spontaneous, so the flag is set by hand
    // through the helper of QtTest. The event starts out accepted: a widget that wants to stay
    // must ignore it, and only then is hide() left out.
    QCloseEvent evenement;
    QSpontaneKeyEvent::setSpontaneous(&evenement);
    qApp->notify(fenetre, &evenement);
    if (evenement.isAccepted())
        fenetre->hide();
}

class Popup : public TpopUpModelGenerique
{
public:
    Popup()
    {
        resize(200, 120);
        setPanelContenu(new QWidget);
        champ = new QLineEdit(panelContenu());
    }
    QLineEdit *champ;
};
} // namespace

QList<Tpopupmessage *> PopupsTest::boites()
{
    QList<Tpopupmessage *> liste;
    // allWidgets() has no useful order and holds hidden widgets too. Hence the filter, and the
    // rule for the tests: boites().first() is sure to be the right box only while a single one is
    // open.
    for (QWidget *widget : QApplication::allWidgets()) {
        if (auto *boite = qobject_cast<Tpopupmessage *>(widget); boite && boite->EstAffiche())
            liste.append(boite);
    }
    return liste;
}

TZeltoButton *PopupsTest::bouton(const QWidget *popup, const QString &caption)
{
    // Looks at all depths and skips hidden buttons. Null means that no visible button has this
    // caption, which tests use to check that a button is absent.
    for (auto *b : popup->findChildren<TZeltoButton *>()) {
        if (b->isVisible() && b->Caption() == caption)
            return b;
    }
    return nullptr;
}

void PopupsTest::initTestCase_data()
{
    QTest::addColumn<bool>("fenetres");
    QTest::newRow("fenêtres") << true;
    QTest::newRow("enfants") << false;
}

void PopupsTest::init()
{
    QFETCH_GLOBAL(bool, fenetres);
    TCouverture::utiliserFenetres(fenetres);
    fenetre = new QWidget;
    fenetre->resize(800, 600);
    ecran = new QLineEdit(fenetre);
    hote = new QWidget(fenetre);
    hote->setGeometry(50, 60, 700, 500);
    new QLineEdit(hote);
    fenetre->show();
    fenetre->activateWindow();
    QVERIFY(QTest::qWaitForWindowActive(fenetre));
}

void PopupsTest::cleanup()
{
    delete fenetre;
    QCOMPARE(boites().size(), 0);
}

// OK on a notice must not confirm the question beneath it.
void PopupsTest::avisSurQuestion()
{
    int avis = -1;
    bool questionOuverte = false;
    // The question opens first and its loop runs this action, which opens the notice; the inner
    // action then sees both boxes and clicks Ok on the one without Annuler. The notice returns 1
    // and the question must still be there. A last action clicks Annuler, so the question returns
    // 2.
    plusTard([&] {
        plusTard([&] {
            QCOMPARE(boites().size(), 2);
            for (Tpopupmessage *boite : boites()) {
                if (!bouton(boite, "Annuler"))
                    QTest::mouseClick(bouton(boite, "Ok"), Qt::LeftButton);
            }
        });
        avis = Tpopupmessage::AfficherMessage(hote, "Avis", "Analyse finie", 1);
        questionOuverte = boites().size() == 1;
        plusTard([&] { QTest::mouseClick(bouton(boites().first(), "Annuler"), Qt::LeftButton); });
    });
    QCOMPARE(Tpopupmessage::AfficherMessage(hote, "Suppression", "Supprimer ?", 0), 2);
    QCOMPARE(avis, 1);
    QVERIFY(questionOuverte);
}

void PopupsTest::fermerToutRendZero()
{
    int second = -1;
    // FermerTout() is called from the inner loop with both boxes open. Each call gives 0, not the
    // number of a button, and the box without a host is closed as well.
    plusTard([&] {
        plusTard([] { Tpopupmessage::FermerTout(); });
        second = Tpopupmessage::AfficherMessage(nullptr, "2", "2", 0);
    });
    QCOMPARE(Tpopupmessage::AfficherMessage(hote, "1", "1", 0), 0);
    QCOMPARE(second, 0);
}

void PopupsTest::finDuProgramme()
{
    int premier = -1, second = -1;
    // Here the first loop is that of exec(), with two boxes opened inside it. A single quit() has
    // to end all three, or exec() would not return; the boxes then give 0, as if nothing had been
    // answered.
    plusTard([&] {
        plusTard([&] {
            plusTard([] { qApp->quit(); });
            second = Tpopupmessage::AfficherMessage(hote, "2", "2", 0);
        });
        premier = Tpopupmessage::AfficherMessage(hote, "1", "1", 0);
    });
    qApp->exec();
    QCOMPARE(premier, 0);
    QCOMPARE(second, 0);
}

// Alt+F4 on a box counts as its close mark; a box without one stays.
void PopupsTest::fermeParLeSysteme()
{
    QFETCH_GLOBAL(bool, fenetres);
    if (!fenetres)
        QSKIP("Un enfant n'a pas de fenêtre");
    plusTard([&] { fermerFenetre(boites().first()); });
    QCOMPARE(Tpopupmessage::AfficherMessage(hote, "1", "1", 1), 0);
    QString texte;
    // This input box has no close mark. The 20 ms give a delayed closing the time to happen before
    // isVisible() is read; then Fermer() ends it, as something must for the call below to return.
    plusTard([&] {
        Tpopupmessage *boite = boites().first();
        fermerFenetre(boite);
        QTest::qWait(20);
        QVERIFY(boite->isVisible());
        boite->Fermer();
    });
    Tpopupmessage::AfficherSaisie(hote, "1", "1", texte, false, "");
}

// However often it is closed, it asks once, and the question waits for its answer.
void PopupsTest::demandeUneFois()
{
    QFETCH_GLOBAL(bool, fenetres);
    if (!fenetres)
        QSKIP("Un enfant n'a pas de fenêtre");
    Popup popup;
    int questions = 0;
    popup.OnDemandeFermeture = [&](bool &autoriser) {
        ++questions;
        autoriser = Tpopupmessage::Confirmer(&popup, {}, "Fermer ?");
    };
    popup.AfficherPleineZone(hote);
    // The question must not be asked from within the close event: Confirmer would block here,
    // before the action that answers it is queued. So the popup is still visible after three
    // requests, and the one question comes once QTRY_VERIFY lets events run.
    for (int fois = 0; fois < 3; ++fois)
        fermerFenetre(&popup);
    QVERIFY(popup.isVisible());
    plusTard([&] {
        fermerFenetre(&popup);
        fermerFenetre(boites().first());
        QTest::qWait(20);
        QCOMPARE(questions, 1);
        QCOMPARE(boites().size(), 1);
        QTest::mouseClick(bouton(boites().first(), "Ok"), Qt::LeftButton);
    });
    QTRY_VERIFY(!popup.EstAffiche());
    QCOMPARE(questions, 1);

    // One that drops what is typed with its mark asks all the same.
    popup.OnDemandeFermeture = {};
    popup.FermeParEchap = false;
    popup.AfficherPleineZone(hote);
    fermerFenetre(&popup);
    plusTard([] { QTest::mouseClick(bouton(boites().first(), "Annuler"), Qt::LeftButton); });
    QTest::qWait(20);
    QVERIFY(popup.EstAffiche());
    popup.Fermer();
}

// On a busy machine the next click is there before the popup's caller can go on.
void PopupsTest::clicsEnAttente()
{
    QPushButton dessous("Supprimer", fenetre);
    dessous.setGeometry(200, 0, 100, 40);
    dessous.show();
    int clics = 0;
    connect(&dessous, &QPushButton::clicked, this, [&] { ++clics; });
    const auto cliquer = [&] {
        // The button is at 200, 0 and measures 100 by 40, so the click lands at 249, 19, above
        // hote, which starts at y = 60. It goes to the native window, so Qt looks up the widget
        // itself and a block on it counts.
        QTest::mouseClick(fenetre->windowHandle(), Qt::LeftButton, {}, dessous.geometry().center());
    };
    plusTard([&] {
        QTest::mouseClick(bouton(boites().first(), "Ok"), Qt::LeftButton);
        cliquer();
    });
    QCOMPARE(Tpopupmessage::AfficherMessage(hote, "1", "1", 1), 1);
    QCOMPARE(clics, 0);
    // The same click now counts, which shows that the 0 before came from the popup and not from a
    // missed button.
    cliquer();
    QCOMPARE(clics, 1);
}

void PopupsTest::hoteDetruit()
{
    plusTard([&] { delete hote; });
    QCOMPARE(Tpopupmessage::AfficherMessage(hote, "1", "1", 0), 0);
    plusTard([&] { delete fenetre; });
    QCOMPARE(Tpopupmessage::AfficherMessage(fenetre, "1", "1", 0), 0);
    // cleanup() deletes fenetre again, and deleting a null pointer does nothing.
    fenetre = nullptr;
}

void PopupsTest::saisieObligatoire()
{
    QString texte;
    plusTard([&] {
        Tpopupmessage *boite = boites().first();
        QVERIFY(aLeFocus(boite));
        QVERIFY(!bouton(boite, "Ok")->isEnabled());
        QVERIFY(!bouton(boite, "Annuler"));
        QTest::keyClick(boite, Qt::Key_Escape);
        QVERIFY(boite->EstAffiche());
        QTest::keyClicks(QApplication::focusWidget(), "nom");
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    });
    QCOMPARE(Tpopupmessage::AfficherSaisie(hote, "Groupe", "Nom :", texte, false, "  "), 1);
    QCOMPARE(texte, "nom"); // typing replaces the first text
}

void PopupsTest::rebours()
{
    plusTard([&] {
        Tpopupmessage *boite = boites().first();
        // During the countdown the button's caption is the number, so it is found as 10, and
        // Return must not press it. The wait ends when the caption has changed.
        QVERIFY(!bouton(boite, "10")->isEnabled());
        QTest::keyClick(boite, Qt::Key_Return);
        QTRY_VERIFY(!bouton(boite, "10"));
        boite->Fermer();
    });
    QCOMPARE(Tpopupmessage::AfficherMessage(hote, "Suppression", "Tout effacer ?", 2), 0);
}

// Keys stay in the popup, Tab too; after it the screen has the focus again.
void PopupsTest::touchesEtFocus()
{
    ecran->setFocus();
    Popup popup;
    plusTard([&] {
        for (int i = 0; i < 4; ++i) {
            QVERIFY(aLeFocus(&popup));
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
        }
        QTest::keyClicks(QApplication::focusWidget(), "abc");
        popup.Fermer();
    });
    popup.AfficherZoneComplete(hote);
    QCOMPARE(popup.champ->text(), "abc");
    QCOMPARE(ecran->text(), "");
    QTRY_COMPARE(QApplication::focusWidget(), ecran);
}

// In a popup of buttons the first one has the keys for whoever sees their frame. After a click a blank presses none.
void PopupsTest::premierBoutonAuClavier()
{
    for (const bool auClavier : {true, false}) {
        // Qt sets this attribute on a window once the focus is moved by keyboard; here the test
        // sets it to play both kinds of user.
        fenetre->setAttribute(Qt::WA_KeyboardFocusChange, auClavier);
        Popup popup;
        popup.champ->hide();
        TZeltoButton sauvegarder("Sauvegarder", ztb_normale, popup.panelContenu());
        plusTard([&] {
            QVERIFY(aLeFocus(&popup));
            QCOMPARE(sauvegarder.hasFocus(), auClavier);
            popup.Fermer();
        });
        popup.AfficherZoneComplete(hote);
    }
}

void PopupsTest::entreeNeConfirmePas()
{
    // Return goes to whatever has the focus in the only open box. With Confirmer it ends in a
    // refusal, even after a click on the box itself; with AfficherMessageBoutons and Proposer it
    // accepts.
    const auto entree = [] { QTest::keyClick(boites().first()->focusWidget(), Qt::Key_Return); };
    plusTard(entree);
    QVERIFY(!Tpopupmessage::Confirmer(hote, {}, "Supprimer ?"));
    plusTard([] {
        Tpopupmessage *boite = boites().first();
        QTest::mouseClick(boite, Qt::LeftButton, {}, {boite->width() / 2, boite->height() - 8}); // takes the focus
        QTest::keyClick(boite->focusWidget(), Qt::Key_Return);
    });
    QVERIFY(!Tpopupmessage::Confirmer(hote, {}, "Supprimer ?"));
    plusTard(entree);
    QCOMPARE(
        Tpopupmessage::AfficherMessageBoutons(hote, {}, "?", "Enregistrer", "Annuler", Tpopupmessage::Question, {}),
        int(Tpopupmessage::Valider));
    plusTard(entree);
    QVERIFY(Tpopupmessage::Proposer(hote, {}, "Lieu trouvé."));
}

void PopupsTest::echapTenuFermeUnNiveau()
{
    Popup popup;
    const auto echap = [](bool tenu) {
        // The last argument marks the event as a repeat, which is what a key held down sends. Only
        // a fresh press closes, and it closes one level: first the question, then the popup.
        QKeyEvent touche(QEvent::KeyPress, Qt::Key_Escape, {}, {}, tenu);
        QApplication::sendEvent(QApplication::focusWidget(), &touche);
    };
    plusTard([&] {
        plusTard([&] {
            QVERIFY(aLeFocus(boites().first()));
            echap(true); // held since before the question came
            QCOMPARE(boites().size(), 1);
            echap(false);
        });
        QVERIFY(!Tpopupmessage::Confirmer(&popup, {}, "Supprimer ?"));
        QVERIFY(aLeFocus(&popup));
        echap(true);
        QVERIFY(popup.EstAffiche());
        echap(false);
        QVERIFY(!popup.EstAffiche());
    });
    popup.AfficherZoneComplete(hote);
}

void PopupsTest::modalArreteLeReste()
{
    Popup popup;
    plusTard([&] {
        QTest::keyClicks(ecran, "x");
        QTest::mouseClick(fenetre->windowHandle(), Qt::LeftButton, {}, ecran->geometry().center());
        QVERIFY(!ecran->hasFocus());
        QTest::keyClicks(popup.champ, "y");
        // What the popup itself opens answers.
        plusTard([&] { QTest::mouseClick(bouton(boites().first(), "Ok"), Qt::LeftButton); });
        QCOMPARE(Tpopupmessage::AfficherMessage(&popup, "Avis", "Avis", 1), 1);
        popup.Fermer();
    });
    popup.AfficherModal(hote);
    QCOMPARE(ecran->text(), "");
    QCOMPARE(popup.champ->text(), "y");
    QTest::keyClicks(ecran, "z");
    QCOMPARE(ecran->text(), "z");
}

// Or the popup's own buttons would open it once more.
void PopupsTest::avisSurUnePartie()
{
    Popup popup;
    popup.resize(600, 400);
    popup.panelContenu()->resize(500, 300);
    popup.AfficherPleineZone(hote);
    plusTard([&] {
        Tpopupmessage *boite = boites().first();
        QCOMPARE(boite->hote(), &popup);
        boite->Fermer();
    });
    Tpopupmessage::AfficherMessage(popup.panelContenu(), {}, "Il manque une adresse.");
    popup.Fermer();
}

void PopupsTest::suitSonHote()
{
    Popup popup;
    popup.AfficherPleineZone(hote);
    // Goes through global coordinates, so it gives the popup's place in hote whether the popup is
    // a window or a child.
    const auto place = [&] { return QRect(hote->mapFromGlobal(popup.mapToGlobal(QPoint())), popup.size()); };
    QVERIFY(popup.isVisible());
    QCOMPARE(place(), hote->rect());
    fenetre->move(40, 30);
    hote->setGeometry(20, 30, 500, 400);
    QTRY_COMPARE(place(), hote->rect());
    hote->hide();
    QVERIFY(!popup.isVisible());
    hote->show();
    QTRY_VERIFY(popup.isVisible());
    popup.Fermer();
    QVERIFY(!popup.isVisible());
}

void PopupsTest::resteDansSonHote()
{
    Popup popup;
    // hote measures 700 by 500 and the popup 200 by 120. Placed with its corner at 690, 490 it
    // would reach to 890, 610, so it has to be moved back inside; the other points try the left
    // edge and the middle.
    for (const QPoint &point : {QPoint(690, 490), QPoint(3, 20), QPoint(350, 300)}) {
        plusTard([&] {
            const QRect place(hote->mapFromGlobal(popup.mapToGlobal(QPoint())), popup.size());
            QVERIFY(hote->rect().contains(place));
            popup.Fermer();
        });
        popup.AfficherPresControle(hote, point.x(), point.y());
    }
}

void PopupsTest::fermetureRefusee()
{
    Popup popup;
    bool permis = false;
    int fermetures = 0;
    popup.OnDemandeFermeture = [&](bool &autoriser) { autoriser = permis; };
    popup.OnApresFermeture = [&] { ++fermetures; };
    popup.AfficherPleineZone(hote);
    popup.Fermer();
    QVERIFY(popup.EstAffiche());
    permis = true;
    popup.Fermer();
    popup.Fermer();
    QCOMPARE(fermetures, 1);
}

void PopupsTest::attente()
{
    TFrameAttendre attente;
    auto *champ = hote->findChild<QLineEdit *>();
    champ->setFocus();
    attente.Afficher(hote, "Chargement...");
    QVERIFY(attente.isVisible());
    QVERIFY(aLeFocus(&attente));
    QTest::keyClicks(QApplication::focusWidget(), "abc");
    QCOMPARE(champ->text(), "");
    QCOMPARE(attente.grab().toImage().pixelColor(250, 85), QColor(Qt::white));
    const QImage vide = attente.grab().toImage();
    QTRY_VERIFY(attente.grab().toImage() != vide); // the text comes
    const QImage avant = attente.grab().toImage();
    QTRY_VERIFY(attente.grab().toImage() != avant); // the icon turns
    attente.Masquer();
    QVERIFY(!attente.isVisible());
    QTRY_COMPARE(QApplication::focusWidget(), champ);
}

// Whatever is hidden and shown again: the newest popup is on top, above the wait frame too, and has the keys.
void PopupsTest::ordre()
{
    QFETCH_GLOBAL(bool, fenetres);
    if (fenetres)
        QSKIP("L'ordre des fenêtres est celui du système");
    Popup premier, second;
    TFrameAttendre attente;
    premier.AfficherPleineZone(hote);
    second.AfficherPleineZone(hote);
    attente.Afficher(hote, "Chargement...");
    // childAt() gives the deepest widget at the middle of hote. The loop climbs to the direct
    // child of fenetre, where the covers and hote are siblings and their order decides who is
    // seen.
    const auto dessus = [&] {
        QWidget *widget = fenetre->childAt(hote->geometry().center());
        while (widget && widget->parentWidget() != fenetre)
            widget = widget->parentWidget();
        return widget;
    };
    QCOMPARE(dessus(), &second);
    hote->hide();
    QVERIFY(!second.isVisible());
    ecran->setFocus();
    hote->show();
    QCOMPARE(dessus(), &second);
    QVERIFY(second.isAncestorOf(QApplication::focusWidget()));
    attente.Masquer();

    // A wait inside the upper one doesn't bring the lower one up.
    attente.Afficher(second.panelContenu(), "Chargement...");
    QCOMPARE(dessus(), &attente);
    second.Fermer(); // and goes on while that one is closed
    QCOMPARE(dessus(), &premier);
    // attente went out of sight with its host and was not ended by Masquer(), so it is on top
    // again without another Afficher().
    second.AfficherPleineZone(hote);
    QCOMPARE(dessus(), &attente);
    attente.Masquer();
    QCOMPARE(dessus(), &second);
    second.Fermer();
    QCOMPARE(dessus(), &premier);
}

QTEST_MAIN(PopupsTest)
#include "PopupsTest.moc"
