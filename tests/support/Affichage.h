#pragma once

#include <QFileInfo>
#include <QProcess>
#include <QTemporaryDir>
#include <QThread>
#include <qwindowdefs.h>

#include <csignal>

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

// An X display of its own with a window manager, for tests of windows that belong to several programs. What is started
// afterwards appears on it, this program too when its application object comes later.
class Affichage
{
public:
    Affichage()
    {
        const QByteArray numero = m_dossier.filePath("ecran").toUtf8(), pret = m_dossier.filePath("pret").toUtf8();
        // Without a socket file: that of this number may be another network namespace's.
        m_serveur = lancer("exec Xvfb -displayfd 1 -screen 0 1400x1000x24 -nolisten tcp -nolisten unix > " + numero);
        const auto lire = [&numero] {
            QFile fichier(numero);
            return fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
        };
        attendre([&] { return lire().endsWith('\n'); });
        qputenv("DISPLAY", ':' + lire().trimmed());
        qputenv("QT_QPA_PLATFORM", "xcb");
        // A window that comes while the window manager starts never gets the keys.
        m_bureau = lancer("exec openbox --sm-disable --startup 'touch " + pret + "'");
        attendre([&] { return QFileInfo::exists(pret); });
    }
    ~Affichage()
    {
        for (const pid_t programme : {m_bureau, m_serveur}) {
            ::kill(programme, SIGTERM);
            ::waitpid(programme, nullptr, 0);
        }
    }

    // What a program writes: xwininfo, xdotool and the like.
    static QString demander(const QString &programme, const QStringList &arguments)
    {
        QProcess p;
        p.start(programme, arguments);
        p.waitForFinished();
        return QString::fromUtf8(p.readAllStandardOutput()).trimmed();
    }
    static bool visible(WId fenetre)
    {
        return demander("xwininfo", {"-id", QString::number(fenetre)}).contains("IsViewable");
    }

private:
    static pid_t lancer(const QByteArray &commande)
    {
        const pid_t id = ::fork();
        if (id == 0) {
            ::prctl(PR_SET_PDEATHSIG, SIGTERM); // nothing stays when the test is killed
            ::execl("/bin/sh", "sh", "-c", commande.constData(), nullptr);
            ::_exit(127);
        }
        return id;
    }
    template<class Condition>
    static void attendre(const Condition &vrai)
    {
        for (int i = 0; i < 6000 && !vrai(); ++i)
            QThread::msleep(10);
    }

    const QTemporaryDir m_dossier;
    pid_t m_serveur = 0, m_bureau = 0;
};
