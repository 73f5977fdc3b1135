/*
 * Plays one popup scene on several kinds of display and compares what it prints with the expected
 * text. The program has two roles, chosen in main: without the argument it runs the tests, and
 * with it jouerPopup builds a window with another window docked in it and lays two popups over it.
 * Each popup reads two pixels of its own picture and turns them into words. The words reach the
 * test through standard output, so the scene prints nothing else there.
 */
#include "displaykit/TCouverture.h"
#include "platform/docking/FenetreHote.h"
#include "tests/support/Affichage.h"

#include <QApplication>
#include <QPainter>
#include <QRasterWindow>
#include <QTest>

// Popups over a docked window on the displays of VNC, x2go and `ssh -X`. Each has a process of its own: this program
// once more, with an argument.
class AutresEcransTest : public QObject
{
    Q_OBJECT

private slots:
    void fondDUnPopup_data()
    {
        QTest::addColumn<QByteArray>("options");
        QTest::addColumn<bool>("parSSH");
        QTest::newRow("no pictures kept") << QByteArray("-extension Composite") << false;
        QTest::newRow("16 bits") << QByteArray("-screen 0 1400x1000x16") << false;
        QTest::newRow("30 bits") << QByteArray("-screen 0 1400x1000x30") << false;
        QTest::newRow("hardly any extension") << QByteArray() << true;
    }
    void fondDUnPopup()
    {
        QFETCH(QByteArray, options);
        QFETCH(bool, parSSH);
        // Locals go in reverse order, so the process ends before the folder and the display it
        // uses are taken away.
        const Affichage affichage("openbox --sm-disable --startup", options);
        const QTemporaryDir dossier;
        QProcess programme;
        if (parSSH)
            programme.setProcessEnvironment(Affichage::parSSH(dossier.path()));
        // Warnings go to the test's own error output; mixed into standard output they would break
        // the comparison below.
        programme.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        programme.start(QCoreApplication::applicationFilePath(), {"popup"});
        QVERIFY(programme.waitForFinished(-1));
        QCOMPARE(programme.readAllStandardOutput(), QByteArray("bleu rouge, bleu rouge\n"));
    }
};

namespace {

constexpr QRect ANCREE(50, 100, 500, 250);

struct Popup : TCouverture
{
    QRect plein() const override { return {0, 0, 10, 10}; }
    // What shows through it: the window, and the program docked there.
    const char *fond()
    {
        const QImage vu = grab().toImage();
        // Adds up the differences of the three channels. With 5, 6 and 5 bits, BLEU 10, 120, 200
        // can come back as 8, 121, 206, a distance of 2 + 1 + 6 = 9, while BLEU and ROUGE are 480
        // apart.
        const auto est = [&](const QPoint &place, const QColor &couleur) {
            const QColor lue = vu.pixelColor(place);
            return std::abs(lue.red() - couleur.red()) + std::abs(lue.green() - couleur.green()) +
                       std::abs(lue.blue() - couleur.blue()) <
                   25; // fewer colours are rounded
        };
        return !est({20, 50}, BLEU) ? "?" : est(ANCREE.center(), ROUGE) ? "bleu rouge" : "bleu";
    }
    static inline const QColor BLEU{10, 120, 200}, ROUGE{250, 60, 20};
};

struct Ancree : QRasterWindow
{
    void paintEvent(QPaintEvent *) override { QPainter(this).fillRect(QRect({}, size()), Popup::ROUGE); }
};

int jouerPopup(int argc, char **argv)
{
    const QApplication application(argc, argv);
    TCouverture::utiliserFenetres(true);
    QWidget fenetre;
    fenetre.setWindowFlags(Qt::Window | Qt::FramelessWindowHint);
    fenetre.setPalette(QPalette(Popup::BLEU));
    fenetre.setGeometry(100, 100, 600, 400);
    // Creates the native window now, since windowHandle() is null until then and FenetreHote is
    // given it.
    fenetre.winId();
    FenetreHote hote(fenetre.windowHandle());
    hote.reserver({{0xffc7, false}});
    fenetre.show();
    Ancree ancree;
    ancree.setParent(fenetre.windowHandle());
    ancree.setGeometry(ANCREE);
    ancree.show();
    if (!QTest::qWaitForWindowExposed(&fenetre) || !QTest::qWaitForWindowExposed(&ancree))
        return 1;
    QTest::qWait(100);
    Popup popup, message;
    popup.couvrir(&fenetre);
    const char *avant = popup.fond();
    if (!QTest::qWaitForWindowExposed(&popup))
        return 1;
    message.couvrir(&fenetre); // the window is photographed anew, with a popup over it
    std::printf("%s, %s\n", avant, message.fond());
    return 0;
}

} // namespace

int main(int argc, char **argv)
{
    if (argc == 2 && !strcmp(argv[1], "popup"))
        return jouerPopup(argc, argv);
    const QCoreApplication application(argc, argv);
    AutresEcransTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "AutresEcransTest.moc"
