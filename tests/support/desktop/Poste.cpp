#include "tests/support/desktop/Poste.h"

#include "platform/fichiers.h"

#include <QDir>

#include <net/if.h>
#include <sched.h>
#include <sys/ioctl.h>
#include <sys/stat.h>

static void ecrireProc(const char *nom, const QByteArray &texte)
{
    QFile fichier(QString("/proc/self/") + nom);
    if (fichier.open(QIODevice::WriteOnly))
        fichier.write(texte);
}

static void isolerReseau()
{
    const QByteArray utilisateur = QByteArray::number(::geteuid()), groupe = QByteArray::number(::getegid());
    const bool root = ::geteuid() == 0;
    if (::unshare(root ? CLONE_NEWNET : CLONE_NEWNET | CLONE_NEWUSER) != 0)
        return;
    if (!root) {
        ecrireProc("setgroups", "deny");
        ecrireProc("uid_map", utilisateur + ' ' + utilisateur + " 1");
        ecrireProc("gid_map", groupe + ' ' + groupe + " 1");
    }
    ifreq boucle = {};
    qstrcpy(boucle.ifr_name, "lo");
    boucle.ifr_flags = IFF_UP;
    const int prise = ::socket(AF_INET, SOCK_DGRAM, 0);
    ::ioctl(prise, SIOCSIFFLAGS, &boucle);
    ::close(prise);
}

// Id and name of the living children.
static QMap<pid_t, QString> enfants()
{
    QMap<pid_t, QString> trouves;
    for (const QString &id : QDir("/proc").entryList({"[0-9]*"})) {
        QFile fichier("/proc/" + id + "/stat"); // "12 (name) state parent ..."
        const QString etat = fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
        const QStringList champs = etat.section(") ", -1).split(' ');
        if (champs.value(1).toInt() == ::getpid() && champs.first() != "Z")
            trouves.insert(id.toInt(), etat.section('(', 1).section(')', 0, -2));
    }
    return trouves;
}

Poste::Poste(const QByteArray &bureau, const QByteArray &optionsEcran)
{
    isolerReseau();
    ::prctl(PR_SET_CHILD_SUBREAPER, 1); // what a program leaves running becomes a child of this one

    ::umask(022);
    ::chmod(QFile::encodeName(m_dossier.path()), 0755); // root's database runs as user postgres
    for (const char *nom :
         {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_STATE_HOME", "XDG_CACHE_HOME", "XDG_CURRENT_DESKTOP",
          "QT_QPA_PLATFORMTHEME", "QT_SCALE_FACTOR", "QT_SCREEN_SCALE_FACTORS", "QT_IM_MODULE"})
        qunsetenv(nom);
    for (const auto &[variable, nom, droits] : {std::tuple("HOME", "maison", 0755),
                                                {"KORVEL_HOME", "donnees", 0755},
                                                {"TMPDIR", "tmp", 0755},
                                                {"XDG_RUNTIME_DIR", "session", 0700}}) {
        ::mkdir(QFile::encodeName(chemin(nom)), droits);
        qputenv(variable, QFile::encodeName(chemin(nom)));
    }
    qputenv("DBUS_SESSION_BUS_ADDRESS", "disabled:"); // no icon in the developer's tray

    // Nothing restarts the real machine, asks for a password or opens a viewer.
    QDir().mkdir(chemin("outils"));
    for (const char *outil : {"outils/systemctl", "outils/pkexec", "outils/xdg-open"}) {
        remplacerFichier(chemin(outil), "#!/bin/sh\nexit 1\n");
        ::chmod(QFile::encodeName(chemin(outil)), 0755);
    }
    qputenv("PATH", QFile::encodeName(chemin("outils")) + ':' + qgetenv("PATH"));
    m_affichage.emplace("'" SCRIPT_BUREAU "' " + bureau, optionsEcran);
}

Poste::~Poste()
{
    m_affichage.reset();
    // A process hands on its own children before it can be waited for: so none is missed.
    for (pid_t fini; (fini = ::waitpid(-1, nullptr, WNOHANG)) >= 0;) {
        if (fini > 0)
            continue;
        for (const auto &[id, nom] : enfants().asKeyValueRange())
            ::kill(id, nom == "postgres" ? SIGQUIT : SIGKILL); // it gives its shared memory back
        QThread::msleep(100);
    }
}

QStringList Poste::programmes()
{
    return enfants().values();
}
