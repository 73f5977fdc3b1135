#include "collection/engines/MiseAJourMoteurs.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "querystores/SQL_collecte.h"
#include "resources/texts/screens/TextesMoteurs.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/UnitVarnokCrypto.h"

#include <QBuffer>

static constexpr char MOTEURS_LIVRES[] =
#include "moteurs.inc"
    ;

static constexpr quint16 CLE_CACHE = 20731;
static constexpr qsizetype MORCEAU = 4092;

using Descriptions = std::shared_ptr<const DescriptionsMoteurs>;

static QString fichierCache()
{
    return dossierDonnees() + "GlobPrm.prm";
}

// Number of pieces, then the pieces.
static void ecrireCache(const QByteArray &json)
{
    const QString texte = QString::fromUtf8(json);
    QBuffer fichier;
    fichier.open(QIODevice::WriteOnly);
    EcrireChaineFichier(fichier, CrypterChaine(QString::number((texte.size() + MORCEAU - 1) / MORCEAU), CLE_CACHE));
    for (qsizetype i = 0; i < texte.size(); i += MORCEAU)
        EcrireChaineFichier(fichier, CrypterChaine(texte.mid(i, MORCEAU), CLE_CACHE));
    remplacerFichier(fichierCache(), fichier.data());
}

static Descriptions lireCache()
{
    QFile fichier(fichierCache());
    if (!fichier.open(QIODevice::ReadOnly))
        return {};
    try {
        QString texte;
        for (int n = DecrypterChaine(LireChaineFichier(fichier), CLE_CACHE).toInt(); n > 0; --n)
            texte += DecrypterChaine(LireChaineFichier(fichier), CLE_CACHE);
        return std::make_shared<DescriptionsMoteurs>(texte.toUtf8());
    } catch (const Erreur &e) {
        writeLog("MiseAJourMoteurs -> Except GlobPrm.prm : " + e.texte());
        return {};
    }
}

std::shared_ptr<const DescriptionsMoteurs> moteursLivres()
{
    return std::make_shared<DescriptionsMoteurs>(MOTEURS_LIVRES);
}

static QString adresseMoteurs()
{
    return Reglages::machine().lire("URLMOTEURS").trimmed();
}

std::shared_ptr<const DescriptionsMoteurs> moteursConnus()
{
    const Descriptions livres = moteursLivres(), recus = adresseMoteurs().isEmpty() ? Descriptions() : lireCache();
    return recus && recus->version() >= livres->version() ? recus : livres;
}

std::shared_ptr<const DescriptionsMoteurs> telechargerMoteurs(const ParametresProxy &proxy, ControleReseau &reseau)
{
    const QString adresse = adresseMoteurs();
    if (adresse.isEmpty())
        return {};
    const ReponseWeb reponse = reseau.executer(RequeteWeb(adresse).service(), proxy);
    if (!reponse.reussie())
        throw Erreur(reponse.erreur.isEmpty() ? adresse + " : " + QString::number(reponse.statut) : reponse.erreur);
    const auto moteurs = std::make_shared<DescriptionsMoteurs>(reponse.corps);
    if (const int livree = moteursLivres()->version(); moteurs->version() < livree)
        throw Erreur(
            remplir(TextesMoteurs::descriptionsAnciennes(), {{"VERSION", moteurs->version()}, {"LIVREE", livree}}));
    ecrireCache(reponse.corps);
    return moteurs;
}

void enregistrerMoteurs(SourceRequetes &base, const DescriptionsMoteurs &moteurs)
{
    QList<qint64> ids, pays, langues, types, positions, backlinks, indexation;
    QStringList noms;
    for (const MoteurDecrit &m : moteurs.moteurs()) {
        ids.append(m.id);
        noms.append(m.nom);
        pays.append(m.pays);
        langues.append(m.langue);
        types.append(m.type);
        positions.append(m.positions);
        backlinks.append(m.backlinks);
        indexation.append(m.index);
    }
    Transaction t(base);
    t.ExecSQL(SQL_collecte::mettre_a_jour_moteurs, Valeurs()
                                                       .entiers("IDS", ids)
                                                       .textes("NOMS", noms)
                                                       .entiers("PAYS", pays)
                                                       .entiers("LANGUES", langues)
                                                       .entiers("TYPES", types)
                                                       .entiers("POSITIONS", positions)
                                                       .entiers("BACKLINKS", backlinks)
                                                       .entiers("INDEXATION", indexation));
    t.valider();
}
