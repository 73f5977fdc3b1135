#include "querystores/ValsPrm.h"

#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "platform/programme.h"
#include "runtime/TGestionnaireLogKRVV4.h"

#include <QFile>
#include <QStringDecoder>

// A key is everything before the first "=", blanks included, and its first line counts.
static QString LireValeurValsPrm(const QStringList &lignes, const char *cle)
{
    for (const QString &ligne : lignes)
        if (const qsizetype egal = ligne.indexOf('=');
            egal >= 0 && ligne.first(egal).compare(QLatin1String(cle), Qt::CaseInsensitive) == 0)
            return ligne.mid(egal + 1);
    return {};
}

static void lireEntier(const QStringList &lignes, const char *cle, int &valeur)
{
    const QString texte = LireValeurValsPrm(lignes, cle);
    bool juste = false;
    if (const int lu = texte.toInt(&juste); juste)
        valeur = lu;
}

ValsPrm LireValsPrm()
{
    return LireValsPrm({dossierReglages(), dossierValsPrm(dossierProgramme())});
}

QString dossierValsPrm(QString dossierProgramme)
{
    if (dossierProgramme.endsWith("/bin/", Qt::CaseInsensitive))
        dossierProgramme.chop(4);
    return dossierProgramme;
}

ValsPrm LireValsPrm(const QStringList &dossiers)
{
    ValsPrm vals;
    for (const QString &dossier : dossiers) {
        const QString chemin = dossier + "vals.prm";
        if (!QFile::exists(chemin))
            continue;
        const QByteArray octets = lireFichier(chemin); // or an error: it may name another server
        QStringDecoder decodeur(QStringConverter::encodingForData(octets).value_or(QStringConverter::Utf8));
        const QStringList lignes = QString(decodeur(octets)).remove('\r').split('\n');
        vals.PGHOST = LireValeurValsPrm(lignes, "PGHOST").trimmed();
        vals.PGUSER = LireValeurValsPrm(lignes, "PGUSER").trimmed();
        vals.PGMDP = LireValeurValsPrm(lignes, "PGMDP").trimmed();
        if (const QString port = LireValeurValsPrm(lignes, "PGPORT").trimmed(); !port.isEmpty()) {
            vals.PGPORT = port.toUShort();
            if (vals.PGPORT == 0)
                writeLog("LireValsPrm -> Except PGPORT : " + port);
        }
        lireEntier(lignes, "SPOOL_MAX_NB_PROCESS_CUSTOM", vals.SPOOL_MAX_NB_PROCESS_CUSTOM);
        lireEntier(lignes, "CRAWL_FORCE_SSL_METHOD", vals.CRAWL_FORCE_SSL_METHOD);
        lireEntier(lignes, "CRAWL_FORCE_TIMEOUT", vals.CRAWL_FORCE_TIMEOUT);
        lireEntier(lignes, "POP_FORCE_AHREFS_MAX_RETRIEVED_BACKLINKS", vals.POP_FORCE_AHREFS_MAX_RETRIEVED_BACKLINKS);
        break;
    }
    return vals;
}

void ValsPrm::remplacer(ParamsConnexion &params) const
{
    if (!PGHOST.isEmpty())
        params.hote = PGHOST;
    if (PGPORT != 0)
        params.port = PGPORT;
    if (!PGUSER.isEmpty())
        params.utilisateur = PGUSER;
    if (!PGMDP.isEmpty())
        params.motDePasse = PGMDP;
}
