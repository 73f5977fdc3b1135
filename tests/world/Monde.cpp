#include "tests/world/Monde.h"

Monde::Monde(QObject *parent)
    : QObject(parent), m_serveur([this](const Demande &demande) { return repondre(demande); }, this)
{
    ajouter("/regler", [this](const Demande &demande) { return regler(demande); });
}

void Monde::ajouter(const QByteArray &chemin, Service service, std::function<void()> oublier)
{
    m_services.insert(chemin, std::move(service));
    if (oublier)
        m_oublier.append(std::move(oublier));
}

Reponse Monde::repondre(const Demande &demande)
{
    QByteArray meilleur;
    for (auto i = m_services.begin(); i != m_services.end(); ++i)
        if (demande.chemin.startsWith(i.key()) && i.key().size() > meilleur.size())
            meilleur = i.key();
    if (meilleur.isEmpty())
        return {.statut = 404, .corps = "introuvable\n"};
    return m_services[meilleur](demande);
}

static int duree(const QByteArray &texte)
{
    return texte.endsWith('s') ? texte.chopped(1).toInt() * 1000 : texte.toInt();
}

Reponse Monde::regler(const Demande &demande)
{
    if (demande.aChamp("raz")) {
        regles = {};
        for (const auto &oublier : m_oublier)
            oublier();
    }
    for (const auto &[nom, valeur] : demande.champs) {
        if (nom == "erreur")
            regles.erreur = valeur.toInt();
        else if (nom == "tous")
            regles.tous = std::max(1, valeur.toInt());
        else if (nom == "captcha")
            regles.captcha = valeur.toInt();
        else if (nom == "inconnue")
            regles.inconnue = valeur.toInt();
        else if (nom == "mur")
            regles.mur = valeur.toInt();
        else if (nom == "vide")
            regles.vide = valeur.toInt();
        else if (nom == "autre")
            regles.autre = valeur.toInt();
        else if (nom == "repete")
            regles.repete = valeur.toInt();
        else if (nom == "lenteur")
            regles.lenteur = duree(valeur);
        else if (nom == "credits")
            regles.credits = valeur.toInt();
        else if (nom == "pages")
            regles.pages = std::max(1, valeur.toInt());
        else if (nom == "pieges")
            regles.pieges = valeur.toInt();
        else if (nom == "liens")
            regles.liens = valeur == "2" ? 2 : 1;
        else if (nom == "liantes")
            regles.liantes = valeur.toInt();
        else if (nom == "refus")
            regles.refus = valeur.toInt();
        else if (nom == "quota")
            regles.quota = valeur.toInt();
        else if (nom == "revoque")
            regles.revocations += valeur.toInt();
        else if (nom != "raz")
            return {.statut = 400, .corps = "réglage inconnu : " + nom + "\n"};
    }
    return {.corps = QString("erreur=%1 tous=%2 captcha=%3 inconnue=%4 lenteur=%5 credits=%6 pages=%7 pieges=%8\n")
                         .arg(regles.erreur)
                         .arg(regles.tous)
                         .arg(regles.captcha)
                         .arg(regles.inconnue)
                         .arg(regles.lenteur)
                         .arg(regles.credits)
                         .arg(regles.pages)
                         .arg(regles.pieges)
                         .toUtf8()};
}
