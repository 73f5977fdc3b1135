#include "collection/google/analytics/SiteMesure.h"

#include "collection/engines/MiseAJourMoteurs.h"
#include "collection/pourLaBase.h"
#include "querystores/SQL_backoffice.h"
#include "querystores/SQL_groupes.h"
#include "runtime/database/Copie.h"
#include "runtime/text/motsCles.h"

#include <QRegularExpression>

static constexpr int SEMAINES_AVANT = 12, SEMAINES_MAX = 104;

// ---- What to ask for

static QDate lundiDe(QDate jour)
{
    return jour.addDays(1 - jour.dayOfWeek());
}

static QList<QDate> semainesADemander(QDate aujourdhui, QDate premierRapport, const QStringList &stockees,
                                      bool completer)
{
    const QDate debut = lundiDe(premierRapport.isValid() ? std::min(premierRapport, aujourdhui) : aujourdhui)
                            .addDays(-7 * SEMAINES_AVANT);
    QList<QDate> semaines;
    for (int age = 1; age <= SEMAINES_MAX; ++age) {
        const QDate lundi = lundiDe(aujourdhui).addDays(-7 * age);
        // Google completes a week late.
        if (stockees.contains(lundi.toString(Qt::ISODate)) ? std::exchange(completer, false) : lundi >= debut)
            semaines.append(lundi);
    }
    return semaines;
}

// Of each family the lowest id that is watched, else its lowest.
static QHash<QString, int> moteursParFamille(const QStringList &suivis)
{
    static const std::shared_ptr<const DescriptionsMoteurs> descriptions = moteursLivres();
    const auto rang = [&](int id) { return std::pair(!suivis.contains(QString::number(id)), id); };
    QHash<QString, int> moteurs;
    for (const MoteurDecrit &moteur : descriptions->moteurs())
        if (moteur.famille) {
            const QString famille = moteur.famille->nom.toLower();
            moteurs[famille] = std::min(rang(moteurs.value(famille, moteur.id)), rang(moteur.id)).second;
        }
    return moteurs;
}

SiteMesure::SiteMesure(SourceRequetes &base, const SiteDeProjet &site, QDate aujourdhui, bool completer) : site(site)
{
    TZeltoQuery etat =
        base.Open(SQL_backoffice::etat_des_visites, Valeurs().entier("IDP", site.projet).entier("IDSITE", site.id));
    etat.suivante();
    semaines =
        semainesADemander(aujourdhui, etat.date("premier").date(), etat.texte("semaines").split(u' '), completer);
    m_moteurs = moteursParFamille(etat.texte("moteurs").split(u' '));
}

// ---- Texts

// A view's filters may put the host before the path, with a scheme or without.
static QString sansHote(const QString &adresse)
{
    static const QRegularExpression HOTE(R"((?i)^(?:https?://[^/?#]*|[^/?#]+\.[^/?#]+(?=/)))");
    return adresse.startsWith(u'/') ? adresse : adresse.mid(HOTE.match(adresse).capturedLength());
}

static QString dossierDe(const QString &site)
{
    const QString dossier = sansHote(site);
    return dossier.endsWith(u'/') ? dossier.chopped(1) : dossier;
}

static QString sousDossier(const QString &dossier, const QString &adresse)
{
    QString page = sansHote(adresse);
    if (!dossier.isEmpty() && page.startsWith(dossier, Qt::CaseInsensitive) &&
        (page.size() == dossier.size() || QStringView(u"/?#").contains(page[dossier.size()])))
        page.remove(0, dossier.size());
    return pourLaBase(page.startsWith(u'/') ? page : '/' + page);
}

QString pageMesuree(const QString &site, const QString &page)
{
    return sousDossier(dossierDe(site), page);
}

// ---- A week

namespace {

// Texts by the order in which they came.
struct Lexique
{
    int rang(const QString &texte)
    {
        const auto [place, nouveau] = rangs.try_emplace(texte, int(textes.size()));
        if (nouveau)
            textes.append(texte);
        return place->second;
    }
    QStringList textes;
    std::unordered_map<QString, int> rangs;
};

// The four kinds of sums. Keywords and pages are ranks in their lexicons.
struct SommesSemaine
{
    Lexique motsCles, pages;
    std::map<std::pair<int, int>, MesuresVisites> parMotCle; // engine, keyword
    QList<MesuresVisites> parPage;
    std::map<std::tuple<int, int, int>, qint64> parPageEtMotCle; // page, engine, keyword
    MesuresVisites total;
};

SommesSemaine additionner(const QList<LigneVisites> &lignes, const QString &dossier, const QHash<QString, int> &moteurs)
{
    SommesSemaine sommes;
    for (const LigneVisites &ligne : lignes) {
        const int page = sommes.pages.rang(sousDossier(dossier, ligne.page));
        if (page == sommes.parPage.size())
            sommes.parPage.emplace_back();
        sommes.parPage[page] += ligne.mesures;
        sommes.total += ligne.mesures;
        if (const int moteur = moteurs.value(ligne.source.toLower())) {
            const int motCle = sommes.motsCles.rang(pourLaBase(ligne.motCle));
            sommes.parMotCle[{moteur, motCle}] += ligne.mesures;
            sommes.parPageEtMotCle[{page, moteur, motCle}] += ligne.mesures.visites;
        }
    }
    return sommes;
}

void finirLigne(LignesCopie &lignes, const MesuresVisites &mesures)
{
    lignes.entier(mesures.visites).reel(float(mesures.revenu)).entier(mesures.objectifs).finLigne();
}

QList<qint64> premiereColonne(TZeltoQuery ligne)
{
    QList<qint64> valeurs;
    while (ligne.suivante())
        valeurs.append(ligne.entier(0));
    return valeurs;
}

} // namespace

bool SiteMesure::ecrireSemaine(SourceRequetes &base, QDate lundi, const QList<LigneVisites> &lignes) const
{
    const SommesSemaine sommes = additionner(lignes, dossierDe(site.domaine), m_moteurs);
    const Valeurs projet = Valeurs().entier("IDP", site.projet);
    const Valeurs semaine = Valeurs(projet).entier("IDSITE", site.id).texte("LUNDI", lundi.toString(Qt::ISODate));

    Transaction t(base);
    if (!t.Open(SQL_backoffice::retenir_projet, projet).suivante()) {
        t.valider();
        return false;
    }
    t.ExecSQL(SQL_backoffice::retirer_semaine, semaine);
    const QList<qint64> releves = premiereColonne(t.Open(SQL_backoffice::ajouter_semaine, semaine)); // kinds 1 to 4
    if (releves.size() != 4)
        return false;
    const QList<qint64> idmcana = premiereColonne(
        t.Open(SQL_backoffice::inscrire_mots_cles_analytics, Valeurs(projet).textes("MOTS", sommes.motsCles.textes)));

    LignesCopie parMotCle, parPage, parPageEtMotCle, total;
    for (const auto &[cle, mesures] : sommes.parMotCle)
        finirLigne(parMotCle.entier(releves[0]).entier(cle.first).entier(idmcana[cle.second]), mesures);
    for (qsizetype page = 0; page < sommes.parPage.size(); ++page)
        finirLigne(parPage.entier(releves[1]).texte(sommes.pages.textes[page]), sommes.parPage[page]);
    for (const auto &[cle, visites] : sommes.parPageEtMotCle) {
        const auto [page, moteur, motCle] = cle;
        parPageEtMotCle.entier(releves[2]).texte(sommes.pages.textes[page]).entier(moteur).entier(idmcana[motCle]);
        parPageEtMotCle.entier(visites).finLigne();
    }
    finirLigne(total.entier(releves[3]), sommes.total);
    copier(t, SQL_backoffice::copier_visites_par_mot_cle, projet, parMotCle);
    copier(t, SQL_backoffice::copier_visites_par_page, projet, parPage);
    copier(t, SQL_backoffice::copier_visites_par_page_et_mot_cle, projet, parPageEtMotCle);
    copier(t, SQL_backoffice::copier_total_des_visites, projet, total);
    t.valider();
    return true;
}

void Analytics_MajProjet(SourceRequetes &base, int projet)
{
    const Valeurs valeurs = Valeurs().entier("NUMPRJ", projet);
    QList<qint64> ids;
    QStringList cles;
    for (TZeltoQuery motCle = base.Open(SQL_groupes::mots_cles, valeurs); motCle.suivante();) {
        ids << motCle.entier("id");
        cles << cleMotCle(motCle.texte("MCD"));
    }
    base.ExecSQL(SQL_backoffice::rapprocher_mots_cles, Valeurs(valeurs).entiers("IDS", ids).textes("CLES", cles));
}
