#include "workbench/start/InstallateurMAJ.h"

#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesInstallation.h"
#include "resources/texts/screens/TextesPonctuation.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "workbench/start/TFrameUpdate.h"

static const QString DOSSIER = "Korvel4_updates";
static const qsizetype DERNIERES_LIGNES = 6;

InstallateurMAJ::InstallateurMAJ(TFrameUpdate &cadre) : m_cadre(cadre)
{
    m_installeur.setProcessChannelMode(QProcess::MergedChannels);
    m_installeur.setStandardInputFile(QProcess::nullDevice());
    QProcessEnvironment environnement = QProcessEnvironment::systemEnvironment();
    environnement.insert("LANGUAGE", langueAnglaise() ? "en_GB" : "fr_FR"); // its last words are shown
    m_installeur.setProcessEnvironment(environnement);
    // Queued: whoever hears of the end may open a message box.
    connect(&m_installeur, &QProcess::finished, this, &InstallateurMAJ::conclure, Qt::QueuedConnection);
    connect(
        &m_installeur, &QProcess::errorOccurred, this,
        [this](QProcess::ProcessError erreur) {
            if (erreur == QProcess::FailedToStart)
                conclure();
        },
        Qt::QueuedConnection);
}

InstallateurMAJ::~InstallateurMAJ()
{
    m_installeur.waitForFinished(-1);
}

void InstallateurMAJ::lancer(const QList<MajEnAttente> &maj, const Installation &installation)
{
    m_maj = aTelecharger(maj);
    m_installation = installation;
    if (installation.sansPkexec()) {
        emit echec(TextesInstallation::sansPkexec());
        return;
    }
    m_temporaire.emplace(QDir::temp().absoluteFilePath("korvel-XXXXXX"));
    if (!m_temporaire->isValid() || !QDir(m_temporaire->path()).mkdir(DOSSIER)) {
        emit echec(TexteDemarrage::sansDossierTemporaire());
        return;
    }
    telecharger(1);
}

QString InstallateurMAJ::fichier(int numero) const
{
    return m_temporaire->filePath(DOSSIER + QString("/MAJ%1.run").arg(numero));
}

void InstallateurMAJ::telecharger(int numero)
{
    if (numero > m_maj.size())
        return installer();
    m_cadre.Telecharger(
        m_maj[numero - 1], numero, fichier(numero), [this, numero] { telecharger(numero + 1); },
        [this](const QString &cause) {
            m_temporaire.reset();
            emit echecTelechargement(cause);
        });
}

// The installer alone gets the administrator's rights: a workbench run as root would open root's database.
void InstallateurMAJ::installer()
{
    m_cadre.AfficherAttente(TextesInstallation::enCours());
    QStringList commande{"/bin/sh", fichier(1), "--quiet", "--", m_installation.prefixe};
    if (!m_installation.modifiable())
        commande.prepend("pkexec");
    writeLog("InstallateurMAJ.installer -> " + commande.join(' '));
    m_installeur.setWorkingDirectory(m_temporaire->path());
    m_installeur.start(commande.first(), commande.mid(1));
}

void InstallateurMAJ::conclure()
{
    m_temporaire.reset();
    QString cause = m_installeur.program() + TextesPonctuation::deuxPoints() + m_installeur.errorString();
    if (m_installeur.error() == QProcess::UnknownError) {
        if (m_installeur.exitCode() == 0) {
            emit reussi();
            return;
        }
        const QStringList lignes = QString::fromLocal8Bit(m_installeur.readAll()).split('\n', Qt::SkipEmptyParts);
        cause = lignes.isEmpty() ? remplir(TextesInstallation::code(), {{"CODE", m_installeur.exitCode()}})
                                 : lignes.last(std::min(lignes.size(), DERNIERES_LIGNES)).join('\n');
    }
    writeLog("InstallateurMAJ.conclure -> Except " + cause);
    emit echec(TextesInstallation::echec() + "\n\n" + cause);
}
