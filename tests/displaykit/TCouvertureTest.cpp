#include "displaykit/Tpopupmessage.h"
#include "platform/docking/FenetreHote.h"
#include "tests/support/Affichage.h"

#include <QTest>

// Popups on a display of their own, beside another program: this one once more, with an argument.
class TCouvertureTest : public QObject
{
    Q_OBJECT

private slots:
    void photoSansLesAutres();
    void fondQuiChange();
    void messageSansLeClavier();

private:
    static QString actif() { return Affichage::demander("xdotool", {"getactivewindow"}); }
    static qulonglong devant()
    {
        const QString pile = Affichage::demander("xprop", {"-root", "_NET_CLIENT_LIST_STACKING"});
        return pile.section(' ', -1).toULongLong(nullptr, 16);
    }
};

static const QColor NOTRE(10, 120, 200), AUTRE(250, 0, 0);

namespace {

class Fenetre : public QWidget
{
public:
    Fenetre()
    {
        setWindowFlags(Qt::Window | Qt::FramelessWindowHint);
        setPalette(QPalette(NOTRE));
        setGeometry(100, 100, 600, 400);
        winId();
        new FenetreHote(windowHandle(), this);
        show();
    }
};

// Takes the keys, covers a part of the window, and writes down what is typed in it.
class Autre : public QProcess
{
public:
    Autre()
    {
        start(QCoreApplication::applicationFilePath(), {"autre"});
        waitForReadyRead();
        fenetre = readLine().trimmed();
    }
    ~Autre() override
    {
        kill();
        waitForFinished();
    }
    QString fenetre;
};

} // namespace

// Neither the window that covers it nor the end of the screen is in the picture of the window.
void TCouvertureTest::photoSansLesAutres()
{
    Fenetre fenetre;
    QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
    const Autre autre;
    QTRY_COMPARE(actif(), autre.fenetre);
    const auto entiere = [&] {
        const QImage photo = TCouverture::photographier(&fenetre).toImage();
        for (int x = 0; x < photo.width(); ++x)
            for (int y = 0; y < photo.height(); ++y)
                if (photo.pixelColor(x, y) != NOTRE)
                    return false;
        return photo.size() == fenetre.size();
    };
    QVERIFY(entiere());
    fenetre.move(-300, 100);
    QTRY_COMPARE(Affichage::place(QString::number(fenetre.winId())).left(), -300);
    QVERIFY(entiere());
}

// A message that comes over an open popup may tell what has just changed in the window.
void TCouvertureTest::fondQuiChange()
{
    struct Popup : TCouverture
    {
        QRect plein() const override { return {0, 0, 10, 10}; }
    };
    TCouverture::utiliserFenetres(true);
    Fenetre fenetre;
    QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
    Popup popup, message;
    popup.couvrir(&fenetre);
    const auto fond = [&] { return popup.grab().toImage().pixelColor(300, 200); };
    QCOMPARE(fond(), NOTRE);
    fenetre.setPalette(QPalette(AUTRE));
    message.couvrir(&fenetre);
    QCOMPARE(fond(), AUTRE);
}

void TCouvertureTest::messageSansLeClavier()
{
    TCouverture::utiliserFenetres(true);
    Fenetre fenetre;
    QVERIFY(QTest::qWaitForWindowActive(&fenetre));
    Autre autre;
    QTRY_VERIFY(actif() == autre.fenetre && !fenetre.isActiveWindow());
    QTimer::singleShot(0, this, [&] {
        const auto *boite = fenetre.findChild<Tpopupmessage *>();
        QVERIFY(QTest::qWaitForWindowExposed(boite->windowHandle()));
        Affichage::demander("xdotool", {"key", "Return"});
        QVERIFY(autre.waitForReadyRead());
        QCOMPARE(autre.readLine().trimmed(), "Return");
        QVERIFY(boite->isVisible());
        // What he types into stays in sight.
        QTRY_COMPARE(devant(), autre.fenetre.toULongLong());
        // Whoever comes back finds the keys in the message.
        Affichage::demander("xdotool", {"windowactivate", "--sync", QString::number(fenetre.winId())});
        QTRY_COMPARE(actif(), QString::number(boite->winId()));
        Affichage::demander("xdotool", {"key", "Return"});
    });
    QCOMPARE(Tpopupmessage::AfficherMessage(&fenetre, {}, "Une analyse est finie"), int(Tpopupmessage::Valider));
}

static int jouerAutre(int argc, char **argv)
{
    struct Editeur : QWidget
    {
        void keyPressEvent(QKeyEvent *evenement) override
        {
            std::puts(evenement->key() == Qt::Key_Return ? "Return" : "?");
            std::fflush(stdout);
        }
    };
    const QApplication application(argc, argv);
    Editeur fenetre;
    fenetre.setPalette(QPalette(AUTRE));
    fenetre.setGeometry(200, 200, 300, 200);
    fenetre.show();
    fenetre.activateWindow();
    std::printf("%llu\n", qulonglong(fenetre.winId()));
    std::fflush(stdout);
    return QApplication::exec();
}

int main(int argc, char **argv)
{
    if (argc == 2 && !strcmp(argv[1], "autre"))
        return jouerAutre(argc, argv);
    const Affichage affichage;
    const QApplication application(argc, argv);
    TCouvertureTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "TCouvertureTest.moc"
