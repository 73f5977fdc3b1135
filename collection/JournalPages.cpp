#include "collection/JournalPages.h"

#include "querystores/SQL_collecte.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/TGestionnaireLogKRVV4.h"

using namespace std::chrono_literals;

void JournalPages::noter(int idor, const QString &moteur, const QString &element, int page, const ReponseWeb &reponse,
                         const QString &erreur)
{
    const QDateTime maintenant = QDateTime::currentDateTime();
    if (m_pages.isEmpty())
        m_echeance = Horloge::now() + 2s;
    m_pages.append({maintenant, page, idor, reponse.statut});
    const QString ligne =
        remplir(TexteBackOffice::pageDemandee(),
                {{"HEURE", maintenant.toString("HH:mm:ss")}, {"OR", moteur}, {"PAGE", page}, {"ELEMENT", element}}) +
        (erreur.isEmpty() ? QString::number(reponse.statut) : erreur);
    m_travailleur.ajouterAuJournal(ligne);
    if (canalOuvert(LOG_Full_Spooler))
        writeLog(QString("%1 (%2 octets)").arg(ligne).arg(reponse.corps.size()), LOG_Full_Spooler);
    const bool toutes = canalOuvert(LOG_Full_Spooler), fautes = !erreur.isEmpty() && canalOuvert(LOG_Err_Spooler);
    if (!toutes && !fautes)
        return;
    const QStringList lignes = QString::fromUtf8(reponse.corps).split('\n');
    const auto garder = [&](TGestionnaireLogKRVV4::GenreCopie genre, const QString &cause) {
        gestionnaireLog().logRequeteSpooler(lignes, moteur, idor, element, page, reponse.statut,
                                            TGestionnaireLogKRVV4::Html, genre, cause);
    };
    if (toutes)
        garder(TGestionnaireLogKRVV4::Toutes, {});
    if (fautes)
        garder(TGestionnaireLogKRVV4::Erreurs, erreur);
}

void JournalPages::ecrire(SourceRequetes &base)
{
    if (m_pages.isEmpty())
        return;
    QStringList dates;
    QList<qint64> pages, moteurs, codes;
    for (const Page &p : std::as_const(m_pages)) {
        dates.append(p.date.toString("yyyy-MM-dd HH:mm:ss.zzz"));
        pages.append(p.page);
        moteurs.append(p.idor);
        codes.append(p.code);
    }
    base.ExecSQL(
        SQL_collecte::inscrire_pages_demandees,
        Valeurs().textes("DATES", dates).entiers("PAGES", pages).entiers("IDORS", moteurs).entiers("CODS", codes));
    m_pages.clear();
    m_echeance = JAMAIS;
}
