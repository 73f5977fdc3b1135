#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"

#include <QComboBox>
#include <QElapsedTimer>
#include <QTest>

class CommandesMesure : public QObject
{
    Q_OBJECT

private slots:
    // 300 skinned buttons take at most three times as long to paint as the toolkit's own.
    void boutons()
    {
        const auto duree = [](auto creer) {
            QWidget page;
            for (int i = 0; i < 300; ++i)
                creer(&page, QStringLiteral("Bouton %1").arg(i))->setGeometry(i % 10 * 110, i / 10 * 28, 100, 27);
            QPixmap image(1100, 840);
            return meilleure([&] { page.render(&image); }, [] {});
        };
        const qint64 notres =
            duree([](QWidget *page, const QString &t) { return new TZeltoButton(t, ztb_rapide, page); });
        const qint64 leurs = duree([](QWidget *page, const QString &t) { return new QPushButton(t, page); });
        qInfo("%lld us, QPushButton %lld us", notres / 1000, leurs / 1000);
        QVERIFY(notres <= 3 * leurs);
    }

    // Opening a list of 5,000 entries with icons: at most twice as long.
    void liste()
    {
        TZeltoComboBox notre;
        notre.SetPngImageCollection(PngListeNatio);
        QComboBox leur;
        const QIcon drapeau(QPixmap::fromImage(FormG().getDrapeauNatio(1)));
        for (int i = 0; i < 5000; ++i) {
            const QString texte = QStringLiteral("Moteur de recherche %1").arg(i);
            notre.AjouterItem(texte, i)->IconeGauche = i % 78;
            leur.addItem(drapeau, texte);
        }
        notre.show();
        leur.show();
        const qint64 ici = meilleure([&] { notre.ouvrirListe(), qApp->processEvents(); }, [&] { notre.fermerListe(); });
        const qint64 la = meilleure([&] { leur.showPopup(), qApp->processEvents(); }, [&] { leur.hidePopup(); });
        qInfo("%lld us, QComboBox %lld us", ici / 1000, la / 1000);
        QVERIFY(ici <= 2 * la);
    }

private:
    template<typename Travail, typename Apres>
    static qint64 meilleure(Travail travail, Apres apres)
    {
        qint64 duree = std::numeric_limits<qint64>::max();
        for (int essai = 0; essai < 5; ++essai) {
            QElapsedTimer montre;
            montre.start();
            travail();
            duree = std::min(duree, montre.nsecsElapsed());
            apres();
        }
        return duree;
    }
};

QTEST_MAIN(CommandesMesure)
#include "CommandesMesure.moc"
