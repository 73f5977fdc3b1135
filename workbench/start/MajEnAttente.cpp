#include "workbench/start/MajEnAttente.h"

#include "platform/Erreur.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <algorithm>

AnnoncesMAJ lireAnnoncesMAJ(const QByteArray &json)
{
    const QJsonDocument document = QJsonDocument::fromJson(json);
    const QJsonValue liste = document["maj"];
    if (!liste.isArray())
        throw Erreur("Liste des mises à jour illisible");
    AnnoncesMAJ annonces{{}, document["date"].toString(), document["info"].toString()};
    for (const QJsonValue &entree : liste.toArray()) {
        const QJsonArray t = entree.toArray();
        if (t.size() != 8 || !std::all_of(t.begin(), t.end(), [](const QJsonValue &v) { return v.isString(); }))
            throw Erreur("Liste des mises à jour illisible");
        annonces.maj.append({t[0].toString(), t[1].toString(), t[2].toString(), t[3].toString(), t[4].toString(),
                             t[5].toString(), t[6].toString(), t[7].toString()});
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

MajEnAttente majSP1()
{
    return {"202", "SP1",        "O",        TexteDemarrage::installationModifiee(),
            {},    "2011-04-15", "telMajSP", TexteDemarrage::miseAJourSP1()};
}
