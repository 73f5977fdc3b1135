#include "controls/TApplicationKorvel.h"
#include "platform/Erreur.h"

#include <QMessageBox>
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>

class TApplicationKorvelTest : public QObject
{
    Q_OBJECT

private slots:
    // Two failures in a row: both are told, one box shows, and the program goes on.
    void exception()
    {
        auto *application = static_cast<TApplicationKorvel *>(qApp);
        QSignalSpy attrapee(application, &TApplicationKorvel::exceptionAttrapee);
        QPushButton bouton;
        connect(&bouton, &QPushButton::clicked, [] { throw Erreur(QStringLiteral("<b>panne</b>")); });
        for (int i = 0; i < 2; ++i)
            QTimer::singleShot(0, &bouton, [&bouton] { bouton.click(); });
        int boites = 0;
        QString texte;
        QTimer fermer;
        connect(&fermer, &QTimer::timeout, [&] {
            if (auto *boite = qobject_cast<QMessageBox *>(QApplication::activeModalWidget())) {
                ++boites;
                texte = boite->text();
                boite->accept();
            }
        });
        fermer.start(50);
        QTRY_COMPARE(boites, 1);
        QTest::qWait(200);
        QCOMPARE(boites, 1);
        QCOMPARE(attrapee.size(), 2);
        QVERIFY(texte.startsWith(QStringLiteral("Message à envoyer au support :\r\n")));
        QVERIFY(texte.endsWith(QStringLiteral("Erreur : <b>panne</b>")));
    }
};

int main(int argc, char **argv)
{
    TApplicationKorvel application(argc, argv, true);
    TApplicationKorvelTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "TApplicationKorvelTest.moc"
