#include "platform/fichiers.h"

#include "platform/Erreur.h"

#include <QTemporaryDir>
#include <QTest>

#include <csignal>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

class FichiersTest : public QObject
{
    Q_OBJECT

    static QByteArray lire(const QString &chemin)
    {
        QFile fichier(chemin);
        return fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
    }
    static QStringList noms(const QTemporaryDir &dossier)
    {
        return QDir(dossier.path()).entryList(QDir::Files | QDir::Hidden);
    }

private slots:
    void unFichierIllisibleNEstPasVide()
    {
        QCOMPARE(lireFichier(QTemporaryDir().filePath("a")), "");
        QVERIFY_THROWS_EXCEPTION(Erreur, lireFichier("/proc/self/mem")); // opens, but its first page isn't there
    }

    void remplaceEtGardeLesDroits()
    {
        const QTemporaryDir dossier;
        const QString chemin = dossier.filePath("a");
        remplacerFichier(chemin, "un", Droits::Prives);
        QVERIFY(QFile::link(chemin, dossier.filePath("lien")));
        const QByteArray grand(700'000, 'x');
        remplacerFichier(dossier.filePath("lien"), grand);
        QCOMPARE(lire(chemin), grand);
        QVERIFY(!(QFile::permissions(chemin) & (QFile::ReadGroup | QFile::ReadOther)));
        QCOMPARE(noms(dossier), QStringList({"a", "lien"}));
    }

    void leLienDUnAutre_data()
    {
        QTest::addColumn<int>("droits");
        QTest::addColumn<uint>("proprietaire");
        QTest::addColumn<bool>("suivi");
        QTest::newRow("somebody else's, where all may write") << 01777 << 65534u << false;
        QTest::newRow("the user's own") << 01777 << 0u << true;
        QTest::newRow("in a private folder") << 0755 << 65534u << true;
    }

    void leLienDUnAutre()
    {
        if (::geteuid() != 0)
            QSKIP("only root can make another user's link");
        QFETCH(int, droits);
        QFETCH(uint, proprietaire);
        QFETCH(bool, suivi);
        const QTemporaryDir prive, partage;
        const QString mien = prive.filePath("a"), lien = partage.filePath("lien");
        remplacerFichier(mien, "ancien", Droits::LisibleParTous);
        QVERIFY(QFile::link(mien, lien));
        QCOMPARE(::lchown(QFile::encodeName(lien), proprietaire, proprietaire), 0);
        ::chmod(QFile::encodeName(partage.path()), droits);

        // Also where an own link leads to it. With fs.protected_symlinks on, the kernel doesn't show where to.
        const QString raccourci = prive.filePath("raccourci");
        QVERIFY(QFile::link(lien, raccourci));
        remplacerFichier(raccourci, "nouveau");
        QCOMPARE(lire(mien), suivi ? "nouveau" : "ancien");
        QCOMPARE(lire(raccourci), "nouveau");
    }

    void unDisquePleinLaisseLAncienFichier()
    {
        const QTemporaryDir dossier;
        const QString chemin = dossier.filePath("a");
        remplacerFichier(chemin, "ancien");

        rlimit avant = {};
        getrlimit(RLIMIT_FSIZE, &avant);
        const rlimit plein = {3, avant.rlim_max};
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &plein);
        QString erreur;
        try {
            remplacerFichier(chemin, "nouveau");
        } catch (const Erreur &e) {
            erreur = e.texte();
        }
        setrlimit(RLIMIT_FSIZE, &avant);

        QVERIFY(erreur.contains(chemin));
        QCOMPARE(lire(chemin), "ancien");
        QCOMPARE(noms(dossier), QStringList("a"));
    }
};

QTEST_GUILESS_MAIN(FichiersTest)
#include "FichiersTest.moc"
