#include "taskserver/console/commandes.h"

#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "projects/TInfoEnvoisAutomatiqueMail.h"
#include "querystores/SQL_console.h"
#include "runtime/database/Copie.h"
#include "taskserver/console/listesConsole.h"

#include <charconv>

static qint64 premierNombre(TZeltoQuery q)
{
    return q.suivante() ? q.entier(0) : 0;
}

static QString enPourcent(qint64 i, qint64 n)
{
    return QString("processing...%1%").arg(pourcentConsole(i, n));
}

bool AfficherProjets(ContexteConsole &c, const QString &)
{
    for (const TProjetConsole &projet : TGestionnaireProjetConsole::ChargerAvecExemple(c.base()))
        c.Afficher(QString::number(projet.id) + " : " + projet.nom);
    return true;
}

bool AfficherProfils(ContexteConsole &c, const QString &projet)
{
    TZeltoQuery q = c.base().Open(SQL_console::profils, Valeurs().entier("IDPROJET", argumentEntier(projet)));
    const auto date = [&q](const char *colonne) { return q.date(colonne).toString("dd/MM/yyyy HH:mm:ss"); };
    while (q.suivante())
        c.Afficher(QString("%1 : %2 - %3 - last:%4 - next;%5 - prog:%6")
                       .arg(q.texte("id"), q.texte("nomProfil"), q.texte("typ"), date("dernier"), date("prochain"),
                            q.texte("programmation")));
    return true;
}

bool CompterMotsCles(ContexteConsole &c, const QString &)
{
    qint64 total = 0;
    for (const TProjetConsole &projet : TGestionnaireProjetConsole::Charger(c.base())) {
        c.continuer();
        total += premierNombre(c.base().Open(SQL_console::compter_mots_cles, Valeurs().entier("IDPROJET", projet.id)));
    }
    c.Afficher(QString("keywordCount = %1").arg(total));
    return true;
}

bool AfficherDestinatairesVides(ContexteConsole &c, const QString &)
{
    QSet<std::pair<int, int>> planifiees;
    for (TZeltoQuery q = c.base().Open(SQL_console::analyses_planifiees); q.suivante();)
        planifiees.insert({int(q.entier("idprojet")), int(q.entier("idprofil"))});
    c.Afficher(QString("plannedReportsCount = %1").arg(planifiees.size()));

    ContexteConsole::Progres progres(c);
    int vues = 0;
    for (const TProjetConsole &projet : TGestionnaireProjetConsole::Charger(c.base()))
        for (const TAnalyseConsole &analyse : TGestionnaireAnalyseConsole::Charger(c.base(), projet.id)) {
            c.continuer();
            if (!planifiees.contains({projet.id, analyse.ids.profil}))
                continue;
            TInfoEnvoisAutomatiqueMail envoi;
            envoi.Charger(c.base(), analyse.ids);
            if (envoi.envoiActif && !envoi.envoiFTP && !envoi.mailA.contains('@'))
                c.Afficher(QString("%1>>%2 (%3)  %4")
                               .arg(projet.nom, analyse.nom, QString::number(analyse.ids.profil), envoi.mailA));
            if (++vues % 50 == 0)
                progres(enPourcent(vues, planifiees.size()));
        }
    return true;
}

// ---- CSV files

// Each row begins with seconds since 1970. The file has days since 30 December 1899, as spreadsheets count.
static QByteArray lignesDuJournal(const QByteArray &copie)
{
    constexpr double JOURS_AVANT_1970 = 25569, SECONDES_PAR_JOUR = 86400;
    QByteArray lignes;
    lignes.reserve(2 * copie.size());
    for (const char *ligne = copie.begin(), *fin; ligne < copie.end(); ligne = fin + 1) {
        fin = std::find(ligne, copie.end(), '\n');
        double secondes = 0;
        const char *const suite = std::from_chars(ligne, fin, secondes).ptr;
        const double jours = JOURS_AVANT_1970 + secondes / SECONDES_PAR_JOUR;
        char date[32];
        const char *const finDate = std::to_chars(date, std::end(date), jours, std::chars_format::general, 15).ptr;
        lignes.append(date, finDate - date).append(suite, fin - suite).append("\r\n");
    }
    return lignes;
}

bool ExporterLogReq(ContexteConsole &c, const QString &)
{
    const QString chemin = dossierDonnees() + "logreq.csv";
    FichierRemplace fichier(chemin);
    c.Afficher(FICHIER_DE_SORTIE + chemin);
    c.Afficher("processing...0%");
    fichier.ecrire("date;page;idor;code\r\n");

    Transaction t(c.base());
    const qint64 total = premierNombre(t.Open(SQL_console::compter_requetes));
    CopieSortante copie(t, SQL_console::sortir_requetes);
    ContexteConsole::Progres progres(c);
    for (QByteArray page = copie.lire(); !page.isEmpty(); page = copie.lire()) {
        c.continuer();
        fichier.ecrire(lignesDuJournal(page));
        progres(enPourcent(copie.lignes(), total));
    }
    fichier.valider();
    return true;
}

static QByteArray ligneCSV(QStringList champs)
{
    for (QString &champ : champs)
        if (std::ranges::any_of(champ, [](QChar signe) { return QStringView(u";\"\r\n").contains(signe); }))
            champ = '"' + champ.replace('"', "\"\"") + '"';
    return champs.join(';').toUtf8() + "\r\n";
}

bool ExporterMotsCles(ContexteConsole &c, const QString &)
{
    static const QHash<QString, QString> GENRES{{"POS", "performance"}, {"LEAD", "concurrence"}, {"NOT", "popularité"},
                                                {"ANS", "Site"},        {"PRES", "indexation"},  {"PAGE", "page"}};
    const QString chemin = dossierDonnees() + "keywords.csv";
    FichierRemplace fichier(chemin);
    c.Afficher(FICHIER_DE_SORTIE + chemin);
    fichier.ecrire(ligneCSV({"nomProjet", "typeAnalyse", "nomAnalyse", "mot-clé"}));

    const QList<TProjetConsole> projets = TGestionnaireProjetConsole::ChargerAvecExemple(c.base());
    ContexteConsole::Progres progres(c);
    for (int i = 0; const TProjetConsole &projet : projets) {
        c.continuer();
        progres(rangDuProjet(++i, projets.size()) + " -> " + projet.nom);
        for (TZeltoQuery q = c.base().Open(SQL_console::mots_cles, Valeurs().entier("IDPROJET", projet.id));
             q.suivante();)
            fichier.ecrire(
                ligneCSV({projet.nom, GENRES.value(q.texte("typ"), "inconnu"), q.texte("nomProfil"), q.texte("mc")}));
    }
    fichier.valider();
    return true;
}
