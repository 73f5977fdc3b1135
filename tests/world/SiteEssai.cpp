#include "tests/world/SiteEssai.h"

#include "projects/TGestionProjets.h"

static constexpr int LIENS = 20, MOTS = 30, ENFANTS = 5;

static QByteArray lien(const QByteArray &cible, const QByteArray &texte = {})
{
    return "<a href=\"" + cible + "\">" + texte + "</a>\n";
}

static Reponse page(const QByteArray &titre, const QByteArray &corps)
{
    return {200, "text/html; charset=utf-8", "<html><head><title>" + titre + "</title></head><body>" + corps};
}

static Reponse redirection(const QByteArray &cible)
{
    return {301, "text/html", {}, {{"Location", cible}}};
}

// A word of its own for each number.
static QByteArray mot(quint64 numero)
{
    QByteArray texte = "mot";
    for (; numero > 0; numero /= 26)
        texte += char('a' + numero % 26);
    return texte;
}

SiteEssai::SiteEssai(const Regles &regles)
    : m_regles(regles), m_serveur([this](const Demande &demande) {
          Reponse reponse = repondre(demande);
          reponse.delai += m_regles.lenteur;
          return reponse;
      })
{
}

Reponse SiteEssai::repondre(const Demande &demande)
{
    if (demande.chemin == "/robots.txt")
        return {.corps = "User-agent: *\nDisallow: /prive/\n"};
    if (demande.chemin == "/")
        return page("Site d'essai", "<h1>Accueil</h1>" + lien("/p/1", "Catalogue") +
                                        (m_regles.pieges ? lien("/pieges", "Pièges") : QByteArray()));
    const qint64 numero = demande.chemin.startsWith("/p/") ? demande.chemin.mid(3).toLongLong() : 0;
    return numero >= 1 && numero <= m_regles.pages ? pageNumerotee(numero) : piege(demande);
}

// The pages form a tree; their other links lead anywhere. A third of a page's words stand on no other.
Reponse SiteEssai::pageNumerotee(qint64 numero) const
{
    quint64 hasard = numero;
    const auto tirer = [&](quint64 borne) { return (hasard = hasard * 6364136223846793005u + 1) / 0x10000000 % borne; };
    QByteArray corps = "<h1>" + mot(numero % 100) + "</h1><p>";
    for (int i = 2; i < MOTS; ++i)
        corps += mot(i % 3 ? tirer(5000) : 5000 + numero * MOTS + i) + ' ';
    corps += "</p>";
    for (int i = 0; i < LIENS; ++i) {
        const qint64 enfant = (numero - 1) * ENFANTS + 2 + i;
        const QByteArray cible =
            QByteArray::number(i < ENFANTS && enfant <= m_regles.pages ? enfant : 1 + tirer(m_regles.pages));
        corps += lien("/p/" + cible, cible.right(2));
    }
    return page(mot(numero), corps);
}

Reponse SiteEssai::piege(const Demande &demande)
{
    const QByteArray &chemin = demande.chemin;
    if (chemin == "/pieges") {
        QByteArray corps = lien("/" + QByteArray(2000, 'x'), "trop longue") + lien("tel:+33100000000", "téléphone");
        for (const char *cible : {"/absente", "/absente.pdf", "/notice.pdf", "/export", "/prive/secret", "/saut/1",
                                  "/ronde/1", "/dossier/", "/calendrier?mois=0", "/muette", "/coupee", "/en-panne",
                                  "/debordee", "/enorme", "/mille-liens", "/difforme", "http://127.0.0.1:1/"})
            corps += lien(cible, cible);
        return page("Pièges", corps);
    }
    if (chemin == "/calendrier") {
        const int mois = demande.champ("mois").toInt();
        return page("Calendrier", lien("?mois=" + QByteArray::number(mois - 1), "avant") +
                                      lien("?mois=" + QByteArray::number(mois + 1), "après"));
    }
    if (chemin.startsWith("/dossier/"))
        return page("Dossier", lien("dossier/", "plus loin"));
    if (chemin.startsWith("/saut/"))
        return redirection(QByteArray::number(chemin.mid(6).toInt() + 1));
    if (chemin.startsWith("/ronde/"))
        return redirection(chemin == "/ronde/1" ? "2" : "1");
    if (chemin == "/notice.pdf" || chemin == "/export")
        return {200, "application/pdf", "%PDF-1.4"};
    if (chemin == "/muette")
        return {.delai = 3'600'000};
    if (chemin == "/coupee")
        return {.type = "text/html", .corps = "<title>Coupée</title>", .coupee = true};
    if (chemin == "/en-panne")
        return {503};
    if (chemin == "/debordee") // every other time
        return m_debordements++ % 2 ? page("Débordée", {}) : Reponse{.statut = 429, .entetes = {{"Retry-After", "1"}}};
    if (chemin == "/enorme") {
        Reponse reponse = page("Énorme", QByteArray(9'000'000, ' ') + lien("/apres-la-limite"));
        reponse.corps = qCompress(reponse.corps).mid(4); // without the size before the zlib stream
        reponse.entetes = {{"Content-Encoding", "deflate"}};
        return reponse;
    }
    if (chemin == "/mille-liens") {
        QByteArray corps;
        for (int i = 0; i < 5000; ++i)
            corps += lien("/prive/" + QByteArray::number(i));
        return page("Liens", corps + lien("/apres-la-limite"));
    }
    if (chemin == "/difforme") {
        const QByteArray texte = QByteArray("a\0b\\\t\xff ", 7) + QByteArray(5000, 'z');
        return page(texte, "<h1>" + texte + "</h1>" + lien("/", texte));
    }
    return {404, "text/html", "introuvable"};
}

TProfilsAnalyseSite semerAudit(SourceRequetes &base, const QString &adresse)
{
    Transaction t(base);
    QString nom = "Audit";
    for (int n = 2; Projet_NomExiste(t, nom); ++n)
        nom = QString("Audit %1").arg(n);
    TProfilsAnalyseSite audit = TProfilsAnalyseSite::CreateDefaut(t, Projet_Creer(t, nom));
    audit.nom = "Analyse du site";
    audit.url = adresse;
    audit.Enregistrer(t);
    t.valider();
    return audit;
}
