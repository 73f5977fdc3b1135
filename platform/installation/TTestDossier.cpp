#include "platform/installation/TTestDossier.h"

#include "platform/Erreur.h"
#include "platform/ServeurBase.h"
#include "resources/texts/screens/TextesInstallation.h"

#include <QFileInfo>
#include <QProcess>

#include <curl/curl.h>
#include <libpq-fe.h>
#include <openssl/crypto.h>
#include <zip.h>

static Erreur tropAncien(const QString &fichier, const QVersionNumber &exigee)
{
    return Erreur(remplir(TextesInstallation::tropAncien(), {{"FICHIER", fichier}, {"VERSION", exigee.toString()}}));
}

bool TTestDossier::VersionAuMoins(const QVersionNumber &version, const QVersionNumber &exigee)
{
    const auto parties = [](const QVersionNumber &v) {
        return std::tuple(v.majorVersion(), v.minorVersion(), v.microVersion());
    };
    return parties(version) >= parties(exigee);
}

bool TTestDossier::FichierConforme(const QString &programme, const QVersionNumber &exigee)
{
    QProcess processus;
    processus.start(programme, {"--version"});
    processus.waitForFinished(60'000);
    // "postgres (PostgreSQL) 15.13 (Debian 15.13-0+deb12u1)"
    const QString reponse = QString::fromUtf8(processus.readAllStandardOutput());
    return QFileInfo::exists(programme) && VersionAuMoins(QVersionNumber::fromString(reponse.section(' ', 2)), exigee);
}

void TTestDossier::validerPresenceUninstallReg(const Installation &installation)
{
    if (installation.version.isEmpty())
        throw Erreur(remplir(TextesInstallation::sansRegistre(), {{"FICHIER", installation.registre()}}));
}

void TTestDossier::testDLLRacineSP1()
{
    const auto lire = [](const char *version) { return QVersionNumber::fromString(QLatin1String(version)); };
    const struct
    {
        const char *nom;
        QVersionNumber version, exigee;
    } bibliotheques[] = {
        {"libQt6Core", lire(qVersion()), {6, 4, 0}},
        {"libpq", {PQlibVersion() / 10'000, PQlibVersion() % 10'000}, {15, 0, 0}},
        {"libcurl", lire(curl_version_info(CURLVERSION_NOW)->version), {7, 88, 0}},
        {"libcrypto", lire(OpenSSL_version(OPENSSL_VERSION_STRING)), {3, 0, 0}},
        {"libzip", lire(zip_libzip_version()), {1, 7, 0}},
    };
    for (const auto &[nom, version, exigee] : bibliotheques)
        if (!VersionAuMoins(version, exigee))
            throw tropAncien(nom, exigee);
}

void TTestDossier::testDLLBinSP1(const Installation &installation)
{
    for (const QString &fichier : installation.fichiers)
        if (const QString chemin = installation.prefixe + fichier;
            chemin.startsWith(installation.dossier()) && !QFileInfo(chemin).isFile())
            throw Erreur(remplir(TextesInstallation::manquant(), {{"FICHIER", chemin}}));
}

void TTestDossier::testPGSQLSP1(const ServeurBase &serveur)
{
    const QVersionNumber exigee(15, 0, 0);
    // A missing package is no damage, and its own message says what helps.
    const QString dossier = QFileInfo(serveur.outil("initdb")).path() + '/';
    for (const char *nom : {"postgres", "pg_ctl", "initdb"}) {
        const QString programme = dossier + nom;
        if (!QFileInfo::exists(programme))
            throw Erreur(remplir(TextesInstallation::manquant(), {{"FICHIER", programme}}));
        if (!FichierConforme(programme, exigee))
            throw tropAncien(programme, exigee);
    }
}
