/*
 * Turns the update service's JSON answer into the updates above the installed version, with
 * helpers that test, filter and summarise such lists. Reading is all or nothing: an entry with the
 * wrong shape throws, and those already gathered go with it. The repair entry takes its own way:
 * its hash is put aside for majSP1(), which builds the repair offer.
 */
#include "workbench/start/MajEnAttente.h"

#include "platform/Erreur.h"
#include "platform/installation/TTestDossier.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesInstallation.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <algorithm>

static const QString REPARATION = "telMajSP"; // the installer of majSP1()

// The service doesn't know what is installed. A repair without a number is no news, and one of an older version no
// repair.
static void ajouter(AnnoncesMAJ &annonces, const MajEnAttente &maj, const QVersionNumber &installee)
{
    const QVersionNumber version = QVersionNumber::fromString(maj.version);
    const bool repare = maj.installeur == REPARATION;
    // With 4.2 installed, a repair marked 4.2, 4.3 or nothing leaves its hash here, one marked 4.1
    // doesn't. Of several that fit, the last one's hash stays.
    if (repare && (version.isNull() || TTestDossier::VersionAuMoins(version, installee)))
        annonces.empreinteSP1 = maj.empreinte;
    // An ordinary entry whose version doesn't start with a number is listed whatever is installed.
    // A repair with a number above the installed one is listed too, besides giving its hash.
    if (version.isNull() ? !repare : !TTestDossier::VersionAuMoins(installee, version))
        annonces.maj.append(maj);
}

AnnoncesMAJ lireAnnoncesMAJ(const QByteArray &json, const QString &installee)
{
    const QJsonDocument document = QJsonDocument::fromJson(json);
    // Text that isn't a JSON object yields an undefined value here, so it ends in the same error
    // as an answer without the list.
    const QJsonValue liste = document["maj"];
    if (!liste.isArray())
        throw Erreur(TextesInstallation::sansListe());
    AnnoncesMAJ annonces{{}, document["date"].toString(), document["info"].toString()};
    int numero = 0;
    for (const QJsonValue &entree : liste.toArray()) {
        ++numero;
        const QJsonArray t = entree.toArray();
        // An entry that isn't an array becomes an empty one and fails on its size. This check must
        // stay ahead of the eight indexed reads below.
        if (t.size() != 8 || !std::all_of(t.begin(), t.end(), [](const QJsonValue &v) { return v.isString(); }))
            throw Erreur(remplir(TextesInstallation::entreeFausse(), {{"NUMERO", numero}}));
        ajouter(annonces,
                {t[0].toString(), t[1].toString(), t[2].toString(), t[3].toString(), t[4].toString(), t[5].toString(),
                 t[6].toString(), t[7].toString()},
                QVersionNumber::fromString(installee));
    }
    return annonces;
}

QString resumeMAJ(const QList<MajEnAttente> &maj)
{
    QString resume;
    for (const MajEnAttente &m : maj)
        resume += '#' + m.code + "¤" + m.version;
    return resume;
}

bool contientMajeure(const QList<MajEnAttente> &maj)
{
    return std::any_of(maj.begin(), maj.end(), [](const MajEnAttente &m) { return m.majeure(); });
}

QList<MajEnAttente> aTelecharger(QList<MajEnAttente> maj)
{
    maj.removeIf([](const MajEnAttente &m) { return m.genre == "NE"; });
    return maj;
}

MajEnAttente majSP1(const QString &empreinte)
{
    return {"202",     "SP1",        "O",        TexteDemarrage::installationModifiee(),
            empreinte, "2011-04-15", REPARATION, TexteDemarrage::miseAJourSP1()};
}
