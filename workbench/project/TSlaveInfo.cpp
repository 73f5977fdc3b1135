#include "workbench/project/TSlaveInfo.h"

#include "platform/programme.h"
#include "resources/texts/screens/TextesModules.h"

#include <QTimer>

static constexpr int DELAI_FIN = 2000;

TSlaveInfo::TSlaveInfo(const IdsRapport &ids, Genre genre, const QString &nom, QObject *parent)
    : QObject(parent), ids(ids), genre(genre), nom(nom)
{
    connect(&m_processus, &QProcess::started, this, &TSlaveInfo::lance);
    connect(&m_processus, &QProcess::readyReadStandardError, this,
            [this] { m_erreurs = (m_erreurs + m_processus.readAllStandardError()).right(4000); });
    connect(&m_processus, &QProcess::errorOccurred, this, [this](QProcess::ProcessError erreur) {
        if (erreur == QProcess::FailedToStart)
            finir(TextesModules::absent());
    });
    connect(&m_processus, &QProcess::finished, this, [this](int code, QProcess::ExitStatus fin) {
        m_erreurs += m_processus.readAllStandardError();
        const QString ligne = QString::fromUtf8(m_erreurs.trimmed().split('\n').last()).trimmed();
        if (fin == QProcess::CrashExit)
            finir(TextesModules::arrete());
        else
            finir(code == 0 ? QString() : ligne.isEmpty() ? remplir(TextesModules::code(), {{"CODE", code}}) : ligne);
    });
}

void TSlaveInfo::demarrer(const QString &programme, const QString &jeton, quint16 port)
{
    preparerProgramme(m_processus, programme, {jeton});
    QProcessEnvironment environnement = m_processus.processEnvironment();
    environnement.insert(VARIABLE_PORT, QString::number(port));
    m_processus.setProcessEnvironment(environnement);
    m_processus.setStandardOutputFile(QProcess::nullDevice());
    m_processus.start(QIODevice::ReadOnly);
}

void TSlaveInfo::finir(const QString &cause)
{
    emit fini(m_voulu ? QString() : cause);
}

void TSlaveInfo::fermer()
{
    if (m_voulu)
        return;
    m_voulu = true;
    etat = Fermeture;
    if (lien)
        lien->fermer();
    else
        m_processus.terminate();
    presser();
}

void TSlaveInfo::presser()
{
    QTimer::singleShot(DELAI_FIN, &m_processus, &QProcess::kill);
}

void TSlaveInfo::attendreFin(int delai)
{
    if (m_processus.state() == QProcess::NotRunning || m_processus.waitForFinished(delai))
        return;
    m_processus.kill();
    m_processus.waitForFinished(1000);
}

bool TSlaveInfo::ecrire(int code, const QString &texte)
{
    if (!lien)
        return false;
    lien->envoyer(code, texte);
    return true;
}
