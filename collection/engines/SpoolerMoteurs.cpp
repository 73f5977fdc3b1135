#include "collection/engines/SpoolerMoteurs.h"

#include "platform/Erreur.h"
#include "projects/TGestionOptionAnalyse.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_collecte.h"
#include "resources/texts/screens/TextesTaches.h"
#include "runtime/TGestionnaireLogKRVV4.h"

using namespace std::chrono_literals;
using std::chrono::milliseconds;

static constexpr int PLACES = 20;        // requests taken at a time
static constexpr int PLACES_FAMILLE = 2; // of one family: one in flight, one ready
static constexpr int PLACES_RELAIS = 10;
static constexpr int CREDIT_MAX = 1000;
static constexpr int RECHARGE = 500;
static constexpr auto PERIODE_RECHARGE = 30s;
static constexpr int ERREURS_MAX = 10;
static constexpr int ECHECS_MAX = 2;   // requests in a row that were given up
static constexpr int REFUS_MAX = 3;    // of the database, for one request
static constexpr int PAGES_RELAIS = 3; // for one query credit
static constexpr int PAGES_MAX = 200;
static constexpr char RELAIS[] = "VJX";

// A statement comes out of its store deciphered: once is enough for those that run at every request.
static const Enonce &enonce(const RefEnonce &nom)
{
    static thread_local QHash<int, Enonce> connus;
    auto i = connus.find(nom.numero);
    if (i == connus.end())
        i = connus.insert(nom.numero, nom);
    return *i;
}

static bool demandePatience(int statut)
{
    return statut == 403 || statut == 429 || statut == 503;
}

SpoolerMoteurs::SpoolerMoteurs(TSpoolerOR &facade, TGestionZeltoConnction &base, const ReglagesSpooler &reglages)
    : m_facade(facade), m_base(base), m_reglages(reglages), m_relais(reglages.urlVJX),
      m_captchas(m_requetesWeb, {.montrer = [this](const CaptchaMoteur &captcha) { emit m_facade.captcha(captcha); },
                                 .fini = [this](int id) { emit m_facade.captchaFini(id); },
                                 .juste =
                                     [this](const FamilleMoteurs &famille) {
                                         liberer(*file(famille.nom));
                                         reprendreIncidents(famille);
                                         relire();
                                     },
                                 .preparer = [this](const QString &adresse) { return preparer(adresse); }})
{
}

SpoolerMoteurs::~SpoolerMoteurs()
{
    m_fin = true;
    m_requetesWeb.reveiller();
    if (m_fil.joinable())
        m_fil.join();
}

void SpoolerMoteurs::demarrer(std::shared_ptr<const DescriptionsMoteurs> moteurs)
{
    {
        QMutexLocker verrou(&m_verrou);
        m_moteurs = std::move(moteurs);
    }
    m_fil = std::thread([this] { executer(); });
}

void SpoolerMoteurs::ordonner(std::function<void()> ordre)
{
    {
        QMutexLocker verrou(&m_verrou);
        m_ordres.push_back(std::move(ordre));
    }
    m_requetesWeb.reveiller();
}

void SpoolerMoteurs::executerOrdres()
{
    std::deque<std::function<void()>> ordres;
    {
        QMutexLocker verrou(&m_verrou);
        ordres.swap(m_ordres);
    }
    for (const auto &ordre : ordres)
        ordre();
}

void SpoolerMoteurs::executer()
{
    m_prochaineRecharge = Horloge::now() + PERIODE_RECHARGE;
    while (!m_fin) {
        executerOrdres();
        m_requetesWeb.avancer();
        // The next pages travel while the database takes what came.
        envoyerRequetes();
        ecrireFinies();
        const Instant maintenant = Horloge::now();
        if (maintenant >= m_baseAbsente) {
            try {
                if (maintenant >= m_prochainePasse)
                    relireTaches();
                prendreRequetes();
                if (maintenant >= m_journal.echeance())
                    m_journal.ecrire(m_base);
            } catch (const Erreur &e) {
                // What is in flight goes on.
                writeLog("TSpoolerOR -> Except " + e.texte(), LOG_Err_Spooler);
                m_baseAbsente = Horloge::now() + 2s;
            }
        }
        envoyerRequetes();
        attendre();
    }
    rendre([](const Requete &) { return true; });
    try {
        rendreRetard();
        m_journal.ecrire(m_base);
    } catch (const Erreur &) {
        // The next start finds them.
    }
}

void SpoolerMoteurs::attendre()
{
    const Instant maintenant = Horloge::now();
    if (std::exchange(m_placesRendues, false) && maintenant >= m_baseAbsente)
        return;
    Instant reveil = std::max(m_prochainePasse, m_baseAbsente);
    const auto avant = [&](Instant instant) {
        if (instant > maintenant)
            reveil = std::min(reveil, instant);
    };
    avant(m_baseAbsente);
    avant(m_journal.echeance());
    if (!m_requetes.empty())
        avant(m_prochaineRecharge);
    for (const Requete &r : m_requetes)
        if (!r.enVol) {
            if (peutPartir(r, maintenant))
                return;
            avant(r.pasAvant);
            avant(r.file->pasAvant);
        }
    for (const File &f : m_files)
        avant(f.ecarteeJusqua);
    for (const Rapport &r : m_rapports)
        avant(r.pasAvant);
    {
        QMutexLocker verrou(&m_verrou);
        if (!m_ordres.empty())
            return;
    }
    const auto attente = std::chrono::ceil<milliseconds>(reveil - maintenant).count();
    m_requetesWeb.attendre(int(std::clamp<qint64>(attente, 0, 60'000)));
}

// ---- Reports

void SpoolerMoteurs::relireTaches()
{
    rendreRetard();
    TZeltoQuery taches = m_base.Open(enonce(SQL_collecte::taches_en_collecte));
    QList<IdsRapport> vus;
    bool aFermer = false;
    while (taches.suivante()) {
        const IdsRapport ids{int(taches.entier("idpr")), int(taches.entier("idpro")), int(taches.entier("idr"))};
        const QString etape = taches.texte("etape");
        if (etape == Etape::FI) {
            aFermer = true;
            emit m_facade.collecte(ids);
            continue;
        }
        vus.append(ids);
        const bool connu =
            std::any_of(m_rapports.begin(), m_rapports.end(), [&](const Rapport &r) { return r.ids == ids; });
        if (connu)
            continue;
        try {
            // Restarted after an incident. This look may come before the call that frees its engines.
            if (m_incidents.remove({ids.projet, ids.rapport}))
                libererMoteurs(ids);
            accueillir(ids, TypeRapportVersIndex(taches.texte("type")), etape == Etape::OR);
        } catch (const Erreur &e) { // a project in trouble doesn't hold up the others
            writeLog("TSpoolerOR.accueillir -> Except " + e.texte(), LOG_Err_Spooler);
            aFermer = true;
        }
    }
    // Paused, deleted or finished early.
    for (auto r = m_rapports.begin(); r != m_rapports.end();) {
        Rapport &rapport = *r++;
        if (!vus.contains(rapport.ids))
            congedier(rapport);
    }
    m_prochainePasse =
        Horloge::now() + milliseconds(m_rapports.empty() && !aFermer ? m_reglages.passeVide : m_reglages.passe);
}

void SpoolerMoteurs::accueillir(const IdsRapport &ids, Genre genre, bool demarre)
{
    const Valeurs valeurs = projetEtRapport(ids);
    m_base.ExecSQL(enonce(SQL_collecte::reprendre_apres_arret), valeurs); // a crash left them in flight
    Rapport rapport;
    rapport.ids = ids;
    rapport.genre = genre;
    rapport.demarre = demarre;
    TZeltoQuery profil = m_base.Open(enonce(SQL_collecte::profil), projetEtProfil(ids));
    if (profil.suivante()) {
        rapport.relais = profil.booleen("vjxactif") && m_relais.utilisable();
        rapport.lieu = TGestionOptionAnalyse(profil.texte("profiloption")).GetOption("loc");
    }
    if (genre == Genre::POS)
        for (TZeltoQuery sites = m_base.Open(enonce(SQL_collecte::sites_du_rapport), valeurs); sites.suivante();)
            rapport.sites.ajouter(int(sites.entier("idurl")), sites.texte("nomdomaineD"));
    QList<qint64> inconnus;
    for (TZeltoQuery moteurs = m_base.Open(enonce(SQL_collecte::moteurs_en_attente), valeurs); moteurs.suivante();) {
        const qint64 idor = moteurs.entier("idor");
        const MoteurDecrit *const moteur = m_moteurs->moteur(int(idor));
        if (moteur && moteur->famille)
            rapport.moteurs[rapport.relais ? file(RELAIS, true) : file(moteur->famille->nom)].append(idor);
        else
            inconnus.append(idor);
    }
    if (!inconnus.isEmpty())
        m_base.ExecSQL(enonce(SQL_collecte::abandonner_moteurs_inconnus), Valeurs(valeurs).entiers("IDORS", inconnus));
    m_rapports.push_back(std::move(rapport));
}

void SpoolerMoteurs::congedier(Rapport &rapport)
{
    rendre([&](const Requete &r) { return r.rapport == &rapport; });
    m_rapports.remove_if([&](const Rapport &r) { return &r == &rapport; });
}

void SpoolerMoteurs::arreter(const IdsRapport &ids)
{
    for (auto r = m_rapports.begin(); r != m_rapports.end();) {
        Rapport &rapport = *r++;
        if (rapport.ids.projet == ids.projet && rapport.ids.rapport == ids.rapport)
            congedier(rapport);
    }
    occuper(ids, -1);
    emit m_facade.libere(ids);
}

// Reports take turns, and no family holds more places than it can use soon: a slow engine leaves the others theirs.
void SpoolerMoteurs::prendreRequetes()
{
    QList<Rapport *> tour;
    for (Rapport &rapport : m_rapports)
        tour.append(&rapport);
    for (Rapport *const rapport : std::as_const(tour)) {
        if (rapport->pasAvant > Horloge::now())
            continue;
        try {
            const int avant = rapport->prises;
            if (!rapport->sansCredit)
                prendreRequetes(*rapport);
            if (rapport->prises > avant) {
                const auto place =
                    std::find_if(m_rapports.begin(), m_rapports.end(), [&](const Rapport &r) { return &r == rapport; });
                m_rapports.splice(m_rapports.end(), m_rapports, place);
            }
            if (rapport->prises == 0)
                controlerFin(*rapport); // it may go
        } catch (const Erreur &e) {
            writeLog("TSpoolerOR -> Except " + e.texte(), LOG_Err_Spooler);
            rapport->pasAvant = Horloge::now() + 2s;
        }
    }
}

void SpoolerMoteurs::prendreRequetes(Rapport &rapport)
{
    const Instant maintenant = Horloge::now();
    int libres = PLACES - int(m_requetes.size());
    QHash<File *, int> places;
    for (int tour = 0; tour < PLACES_RELAIS; ++tour)
        for (auto f = rapport.moteurs.begin(); f != rapport.moteurs.end() && libres > 0; ++f) {
            const int limite = f.key()->relais ? PLACES_RELAIS : PLACES_FAMILLE;
            if (f.key()->ecarteeJusqua <= maintenant && f.key()->prises + places.value(f.key()) < limite) {
                ++places[f.key()];
                --libres;
            }
        }
    if (places.isEmpty())
        return;
    QList<qint64> moteurs, files, nombres;
    for (auto f = places.begin(); f != places.end(); ++f)
        for (const qint64 idor : std::as_const(rapport.moteurs[f.key()])) {
            moteurs.append(idor);
            files.append(f.key()->numero);
            nombres.append(f.value());
        }
    TZeltoQuery prises = m_base.Open(
        enonce(SQL_collecte::prendre_requetes),
        projetEtRapport(rapport.ids).entiers("IDORS", moteurs).entiers("FAMILLES", files).entiers("PLACES", nombres));
    while (prises.suivante()) {
        Requete &r = m_requetes.emplace_back();
        r.rapport = &rapport;
        r.idu = prises.entier("idu");
        r.moteur = m_moteurs->moteur(int(prises.entier("idor")));
        r.file = rapport.relais ? file(RELAIS, true) : file(r.moteur->famille->nom);
        r.profondeur = int(prises.entier("prof"));
        r.pays = prises.texte("pays").trimmed();
        const bool index = rapport.genre == Genre::PRES;
        r.element = prises.texte(index ? "nomdomaineD" : "mcD");
        r.motCle = index ? motCleIndex(*r.moteur->famille, r.element) : r.element;
        r.adresse = premierePage(*r.moteur, r.motCle);
        ++r.file->prises;
        ++rapport.prises;
        --places[r.file];
        occuper(rapport.ids, 1);
    }
    // A family that gave less than it could has no more.
    for (auto f = places.begin(); f != places.end(); ++f)
        if (f.value() > 0)
            rapport.moteurs.remove(f.key());
}

// Nothing of the report is under way. Is it over, or does it only wait?
void SpoolerMoteurs::controlerFin(Rapport &rapport)
{
    const Instant maintenant = Horloge::now();
    if (rapport.sansCredit) {
        m_base.ExecSQL(enonce(SQL_collecte::pause_sans_credits), projetEtRapport(rapport.ids));
        const IdsRapport ids = rapport.ids;
        congedier(rapport);
        emit m_facade.creditsEpuises(ids);
        return;
    }
    for (auto f = rapport.moteurs.begin(); f != rapport.moteurs.end(); ++f)
        if (f.key()->ecarteeJusqua <= maintenant)
            return; // its turn comes
    rendreRetard();
    m_journal.ecrire(m_base);
    bool erreurs = false, attente = false;
    for (TZeltoQuery reste = m_base.Open(enonce(SQL_collecte::reste_a_faire), projetEtRapport(rapport.ids));
         reste.suivante();) {
        if (reste.texte("etat") == EtatRequete::ER) {
            erreurs = true;
            continue;
        }
        const MoteurDecrit *const moteur = m_moteurs->moteur(int(reste.entier("idor")));
        File *const f = rapport.relais              ? file(RELAIS, true)
                        : moteur && moteur->famille ? file(moteur->famille->nom)
                                                    : nullptr;
        if (!f || f->ecarteeJusqua <= maintenant) {
            // They came back meanwhile: look at the report anew.
            congedier(rapport);
            m_prochainePasse = std::min(m_prochainePasse, maintenant + 1s);
            return;
        }
        attente = true;
    }
    const Valeurs valeurs = projetEtRapport(rapport.ids);
    if (erreurs || attente) {
        TZeltoQuery incident =
            m_base.Open(enonce(SQL_collecte::incident), Valeurs(valeurs).date("NOW", QDateTime::currentDateTime()));
        if (incident.suivante()) {
            m_incidents.insert({rapport.ids.projet, rapport.ids.rapport});
            annoncerEtape(rapport, incident.texte("etape"));
        }
    } else if (m_base.ExecSQL(enonce(SQL_collecte::avancer_tache),
                              Valeurs(valeurs).texte("ETAPE", Etape::FI).textes("AVANT", {Etape::FAVOR, Etape::OR}))) {
        annoncerEtape(rapport, Etape::FI);
        emit m_facade.collecte(rapport.ids);
    }
    congedier(rapport);
    m_prochainePasse = std::min(m_prochainePasse, maintenant + milliseconds(m_reglages.passe));
}

void SpoolerMoteurs::annoncerEtape(const Rapport &rapport, const QString &etape)
{
    emit m_facade.etape(rapport.ids, etape);
}

void SpoolerMoteurs::libererMoteurs(const IdsRapport &ids)
{
    for (TZeltoQuery moteurs = m_base.Open(enonce(SQL_collecte::moteurs_en_attente), projetEtRapport(ids));
         moteurs.suivante();)
        if (const MoteurDecrit *m = m_moteurs->moteur(int(moteurs.entier("idor"))); m && m->famille)
            liberer(*file(m->famille->nom));
    liberer(*file(RELAIS, true));
}

void SpoolerMoteurs::oublierIncidents(const IdsRapport &ids)
{
    try {
        libererMoteurs(ids);
    } catch (const Erreur &e) {
        writeLog("TSpoolerOR.oublierIncidents -> Except " + e.texte(), LOG_Err_Spooler);
    }
    relire();
}

// ---- Requests

bool SpoolerMoteurs::peutPartir(const Requete &r, Instant maintenant) const
{
    if (r.enVol || r.pasAvant > maintenant || r.file->ecarteeJusqua > maintenant ||
        m_requetesWeb.nombre() >= m_reglages.maxEnVol)
        return false;
    if (r.file->relais) // every page is paid for: one alone shows first whether they can be read
        return r.file->sure || r.file->enVol == 0;
    return r.file->enVol == 0 && r.file->pasAvant <= maintenant &&
           r.file->credit >= std::min(r.moteur->famille->cout, CREDIT_MAX);
}

void SpoolerMoteurs::envoyerRequetes()
{
    const Instant maintenant = Horloge::now();
    for (; m_prochaineRecharge <= maintenant; m_prochaineRecharge += PERIODE_RECHARGE)
        for (File &f : m_files)
            f.credit = std::min(f.credit + RECHARGE, CREDIT_MAX);
    bool parties = false;
    for (Requete &r : m_requetes)
        if (peutPartir(r, maintenant)) {
            envoyer(r);
            parties = true;
        }
    if (parties)
        m_requetesWeb.envoyer();
}

RequeteWeb SpoolerMoteurs::preparer(const QString &adresse) const
{
    RequeteWeb requete(adresse);
    requete.proxy(m_reglages.proxy).silence(m_reglages.silence);
    return requete;
}

void SpoolerMoteurs::envoyer(Requete &r)
{
    if (r.file->ecarteeJusqua != Instant())
        liberer(*r.file); // its hour is over
    if (!r.rapport->demarre) {
        r.rapport->demarre = true;
        try {
            if (m_base.ExecSQL(
                    enonce(SQL_collecte::avancer_tache),
                    projetEtRapport(r.rapport->ids).texte("ETAPE", Etape::OR).textes("AVANT", {Etape::FAVOR})))
                annoncerEtape(*r.rapport, Etape::OR);
        } catch (const Erreur &e) {
            writeLog("TSpoolerOR -> Except " + e.texte(), LOG_Err_Spooler);
        }
    }
    RequeteWeb web =
        preparer(r.file->relais ? m_relais.adresse({r.moteur->id, r.motCle, r.page, r.pays, r.rapport->lieu})
                                : r.adresse.adresse);
    if (r.file->relais) {
        web.service();
    } else {
        r.file->cookies.joindre(web);
        for (const auto &[nom, valeur] : r.moteur->famille->entetes)
            web.entete(nom, valeur);
        if (r.adresse.post)
            web.formulaire(r.adresse.corps);
        r.file->credit -= std::min(r.moteur->famille->cout, CREDIT_MAX);
    }
    ++r.file->enVol;
    r.enVol = m_requetesWeb.demander(std::move(web), [this, &r](ReponseWeb &&reponse) {
        r.enVol = nullptr;
        --r.file->enVol;
        m_octets += reponse.corps.size();
        recevoir(r, std::move(reponse));
    });
}

void SpoolerMoteurs::recevoir(Requete &r, ReponseWeb &&reponse)
{
    const auto noter = [&](const QString &erreur) { m_journal.noter(*r.moteur, r.element, r.page, reponse, erreur); };
    if (r.file->relais) {
        if (m_relais.lireSolde(reponse))
            emit m_facade.creditsChanges();
        if (r.page == 1 && reponse.reussie())
            r.volume = RelaisVJX::lireVolume(reponse);
        if (reponse.statut == 402) {
            // What is paid for goes on to its end; then the run pauses.
            noter("402");
            r.rapport->sansCredit = true;
            Rapport *const rapport = r.rapport;
            rendre([&](const Requete &autre) {
                return &autre == &r || (autre.rapport == rapport && autre.page == 1 && !autre.enVol);
            });
            return;
        }
    }
    const auto ecartee = [&](const QString &raison) {
        noter(raison);
        ecarter(*r.file, raison);
    };
    if (r.file->relais && reponse.injoignable)
        return ecartee(TextesTaches::sansReponse());
    if (demandePatience(reponse.statut))
        return ecartee(QString::number(reponse.statut));
    if (!reponse.reussie()) {
        const QString raison = reponse.erreur.isEmpty() ? QString::number(reponse.statut) : reponse.erreur;
        noter(reponse.erreur.isEmpty() ? raison : TextesTaches::sansReponse());
        return erreurPage(r, raison);
    }
    const PageMoteur page = analyserPage(*r.moteur->famille, reponse.corps, reponse.entete("Content-Type"),
                                         r.file->relais ? r.adresse.adresse : reponse.adresse);
    if (page.nature == PageMoteur::Captcha && !r.file->relais) {
        noter("captcha");
        File &f = *r.file;
        const MoteurDecrit &moteur = *r.moteur;
        ecarter(f, "captcha");
        return m_captchas.demander(moteur, f.cookies, page, reponse.adresse);
    }
    if (page.nature == PageMoteur::Inconnue || page.nature == PageMoteur::Captcha) {
        noter(TextesTaches::pageInconnue());
        return erreurPage(r, "page inconnue", r.file->relais); // no second payment for the same page
    }
    noter({});
    lirePage(r, page);
}

void SpoolerMoteurs::lirePage(Requete &r, const PageMoteur &page)
{
    if (r.page == 1)
        r.annonce = page.annonce;
    // Beyond their last page some engines send the first one again.
    const bool nouvelles = std::any_of(page.resultats.begin(), page.resultats.end(),
                                       [&](const ResultatPage &resultat) { return !r.vues.contains(resultat.url); });
    if (!nouvelles)
        return terminer(r, EtatRequete::FI);
    for (const ResultatPage &resultat : page.resultats) {
        const bool vue = r.vues.contains(resultat.url);
        r.vues.insert(resultat.url);
        if (!vue || r.rapport->genre != Genre::PRES) // the index lists each page once; a rank counts every result
            r.resultats.append(resultat);
    }
    const int pages = r.file->relais ? PAGES_RELAIS : PAGES_MAX;
    const bool assez = !r.file->relais && r.resultats.size() >= r.profondeur;
    if (assez || !page.suivante || r.page >= pages)
        return terminer(r, EtatRequete::FI);
    ++r.page;
    if (!r.file->relais)
        r.adresse = *page.suivante;
}

void SpoolerMoteurs::erreurPage(Requete &r, const QString &raison, bool derniere)
{
    writeLog(QString("TSpoolerOR -> %1 \"%2\" page %3 : %4").arg(r.moteur->nom, r.element).arg(r.page).arg(raison),
             LOG_Err_Spooler);
    if (++r.erreurs >= ERREURS_MAX || derniere) {
        File &f = *r.file;
        f.sure = false;
        terminer(r, EtatRequete::ER);
        if (++f.echecsDeSuite >= ECHECS_MAX)
            ecarter(f, raison);
        return;
    }
    const int delai = std::min(m_reglages.relanceMin + (r.erreurs - 1) * 1000, m_reglages.relanceMax);
    r.pasAvant = Horloge::now() + milliseconds(delai);
    if (!r.file->relais)
        r.file->pasAvant = r.pasAvant;
}

void SpoolerMoteurs::terminer(Requete &r, const char *etat)
{
    r.etat = etat;
    const auto place = std::find_if(m_requetes.begin(), m_requetes.end(), [&](const Requete &q) { return &q == &r; });
    m_finies.splice(m_finies.end(), m_requetes, place);
}

// What came together is written together, report by report.
void SpoolerMoteurs::ecrireFinies()
{
    while (!m_finies.empty()) {
        std::list<Requete> ensemble;
        for (auto i = m_finies.begin(); i != m_finies.end();) {
            const auto requete = i++;
            if (ensemble.empty() || requete->rapport == ensemble.front().rapport)
                ensemble.splice(ensemble.end(), m_finies, requete);
        }
        ecrire(ensemble);
    }
}

void SpoolerMoteurs::ecrire(std::list<Requete> &requetes)
{
    try {
        ecrireResultats(requetes);
        for (const Requete &r : requetes) {
            if (r.etat == EtatRequete::FI) {
                r.file->echecsDeSuite = 0;
                r.file->sure = true;
            }
            lacher(r);
        }
    } catch (const Erreur &e) {
        // Not the engine's fault: the requests are asked again.
        writeLog("TSpoolerOR -> Except " + e.texte(), LOG_Err_Spooler);
        if (requetes.size() > 1) {
            // One that can't be written doesn't hold up the others.
            while (!requetes.empty()) {
                std::list<Requete> seule;
                seule.splice(seule.end(), requetes, requetes.begin());
                ecrire(seule);
            }
            return;
        }
        Requete &r = requetes.front();
        if (!r.resultats.isEmpty() && ++m_refus[{r.rapport->ids.projet, r.idu}] >= REFUS_MAX) {
            // No outage: its results can't be stored. It is not asked, and paid, without end.
            r.resultats.clear();
            r.etat = EtatRequete::ER;
            return ecrire(requetes);
        }
        r.rapport->pasAvant = Horloge::now() + milliseconds(m_reglages.passe);
        remettre(r);
    }
}

void SpoolerMoteurs::lacher(const Requete &r)
{
    --r.file->prises;
    --r.rapport->prises;
    occuper(r.rapport->ids, -1);
    m_placesRendues = true;
}

// It waits again, as soon as the database knows.
void SpoolerMoteurs::remettre(const Requete &r)
{
    m_aRendre[r.rapport->ids.projet].append(r.idu);
    QList<qint64> &moteurs = r.rapport->moteurs[r.file];
    if (!moteurs.contains(r.moteur->id))
        moteurs.append(r.moteur->id);
    lacher(r);
}

// Results and states in one statement, so both stand or neither. The requests are of one report.
void SpoolerMoteurs::ecrireResultats(const std::list<Requete> &requetes)
{
    const Rapport &rapport = *requetes.front().rapport;
    QList<qint64> idus, volumes, annonces, lignes, positions, sites;
    QStringList etats, urls, pages, titres;
    for (const Requete &r : requetes) {
        idus.append(r.idu);
        etats.append(r.etat);
        volumes.append(r.volume);
        annonces.append(std::min<qint64>(r.annonce, std::numeric_limits<int>::max()));
        const qsizetype nombre =
            r.file->relais ? r.resultats.size() : std::min<qsizetype>(r.resultats.size(), r.profondeur);
        for (qsizetype i = 0; i < nombre; ++i) {
            const ResultatPage &resultat = r.resultats[i];
            // A rank tracking keeps the results of its sites.
            const QList<int> trouves =
                rapport.genre == Genre::POS ? rapport.sites.trouver(resultat.url) : QList<int>{-1};
            for (const int site : trouves) {
                lignes.append(r.idu);
                positions.append(i + 1);
                sites.append(site);
                pages.append(resultat.url);
                if (rapport.genre == Genre::LEAD)
                    urls.append(racineResultat(resultat.url));
                else
                    titres.append(resultat.titre);
            }
        }
    }
    const Valeurs valeurs = Valeurs()
                                .entier("IDPROJET", rapport.ids.projet)
                                .entiers("IDUS", idus)
                                .textes("ETATS", etats)
                                .entier("VJX", rapport.relais)
                                .entiers("LIGNES", lignes)
                                .textes("URLDETS", pages);
    if (rapport.genre == Genre::PRES)
        m_base.ExecSQL(enonce(SQL_collecte::terminer_indexation), Valeurs(valeurs).entiers("NBS", annonces));
    else if (rapport.genre == Genre::LEAD)
        m_base.ExecSQL(
            enonce(SQL_collecte::terminer_concurrents),
            Valeurs(valeurs).entiers("VOLUMES", volumes).entiers("POSITIONS", positions).textes("URLS", urls));
    else
        m_base.ExecSQL(enonce(SQL_collecte::terminer_positions), Valeurs(valeurs)
                                                                     .entiers("VOLUMES", volumes)
                                                                     .entiers("POSITIONS", positions)
                                                                     .entiers("IDURLS", sites)
                                                                     .textes("TITRES", titres));
}

// Gives these requests up; they wait again.
void SpoolerMoteurs::rendre(const std::function<bool(const Requete &)> &choisir)
{
    for (auto i = m_requetes.begin(); i != m_requetes.end();) {
        if (!choisir(*i)) {
            ++i;
            continue;
        }
        if (i->enVol) {
            m_requetesWeb.abandonner(i->enVol);
            --i->file->enVol;
        }
        remettre(*i);
        i = m_requetes.erase(i);
    }
    try {
        rendreRetard();
    } catch (const Erreur &e) {
        writeLog("TSpoolerOR -> Except " + e.texte(), LOG_Err_Spooler);
    }
}

void SpoolerMoteurs::rendreRetard()
{
    while (!m_aRendre.isEmpty()) {
        const auto i = m_aRendre.begin();
        m_base.ExecSQL(enonce(SQL_collecte::rendre_requetes),
                       Valeurs().entier("IDPROJET", i.key()).entiers("IDUS", i.value()));
        m_aRendre.erase(i);
    }
}

// ---- Families

SpoolerMoteurs::File *SpoolerMoteurs::file(const QString &cle, bool relais)
{
    for (File &f : m_files)
        if (f.relais == relais && f.cle == cle)
            return &f;
    File &f = m_files.emplace_back();
    f.numero = int(m_files.size());
    f.cle = cle;
    f.relais = relais;
    return &f;
}

void SpoolerMoteurs::ecarter(File &f, const QString &raison)
{
    f.ecarteeJusqua = Horloge::now() + milliseconds(m_reglages.ecart);
    f.raison = raison;
    f.date = QDateTime::currentDateTime();
    f.echecsDeSuite = 0;
    rendre([&](const Requete &r) { return r.file == &f; });
    publierEcarts();
}

void SpoolerMoteurs::liberer(File &f)
{
    if (f.ecarteeJusqua == Instant())
        return;
    f.ecarteeJusqua = f.pasAvant = {};
    for (const MoteurDecrit &m : m_moteurs->moteurs())
        if (!f.relais && m.famille && m.famille->nom == f.cle)
            m_captchas.oublier(*m.famille);
    publierEcarts();
}

// Runs that stood still because of these engines go on.
void SpoolerMoteurs::reprendreIncidents(const FamilleMoteurs &famille)
{
    try {
        for (TZeltoQuery taches = m_base.Open(enonce(SQL_collecte::taches_en_incident)); taches.suivante();) {
            const IdsRapport ids{int(taches.entier("idpr")), int(taches.entier("idpro")), int(taches.entier("idr"))};
            bool attend = false;
            for (TZeltoQuery reste = m_base.Open(enonce(SQL_collecte::reste_a_faire), projetEtRapport(ids));
                 reste.suivante();) {
                const MoteurDecrit *const m = m_moteurs->moteur(int(reste.entier("idor")));
                attend |= m && m->famille.get() == &famille && reste.texte("etat") == EtatRequete::AT;
            }
            if (attend &&
                m_base.ExecSQL(
                    enonce(SQL_collecte::avancer_tache),
                    projetEtRapport(ids).texte("ETAPE", Etape::FAVOR).textes("AVANT", {Etape::IN, Etape::ST}))) {
                m_incidents.remove({ids.projet, ids.rapport});
                emit m_facade.etape(ids, Etape::FAVOR);
            }
        }
    } catch (const Erreur &e) {
        writeLog("TSpoolerOR.reprendreIncidents -> Except " + e.texte(), LOG_Err_Spooler);
    }
}

void SpoolerMoteurs::publierEcarts()
{
    QList<Tblacklistor> ecarts;
    for (const File &f : m_files) {
        const auto reste = std::chrono::duration_cast<milliseconds>(f.ecarteeJusqua - Horloge::now()).count();
        if (f.ecarteeJusqua == Instant() || reste <= 0)
            continue;
        Tblacklistor ecart{f.cle,
                           f.raison.section('(', 0, 0).section('.', 0, 0).trimmed(),
                           f.date,
                           QDateTime::currentDateTime().addMSecs(reste),
                           {}};
        for (const MoteurDecrit &m : m_moteurs->moteurs())
            if (!f.relais && m.famille && m.famille->nom == f.cle)
                ecart.moteurs.append(m.nom);
        ecarts.append(ecart);
    }
    {
        QMutexLocker verrou(&m_verrou);
        m_ecarts = ecarts;
    }
    emit m_facade.ecartsChanges();
}

void SpoolerMoteurs::envoyerIP(const QString &poste, int programmes)
{
    if (!m_relais.existe())
        return;
    RequeteWeb web = m_relais.annoncer(poste, programmes);
    web.proxy(m_reglages.proxy).silence(m_reglages.silence);
    m_requetesWeb.demander(std::move(web), [this, programmes](ReponseWeb &&reponse) {
        if (m_relais.lireEtat(reponse, programmes))
            emit m_facade.creditsChanges();
        else
            writeLog(QString("TSpoolerOR.envoyerIP -> %1 %2").arg(reponse.statut).arg(reponse.erreur), LOG_Err_Spooler);
    });
}

void SpoolerMoteurs::suspendreCredits()
{
    m_relais.suspendre();
    for (auto r = m_rapports.begin(); r != m_rapports.end();) {
        Rapport &rapport = *r++;
        if (rapport.relais)
            congedier(rapport); // and it comes back without the relay
    }
    relire();
}

// ---- For other threads

void SpoolerMoteurs::occuper(const IdsRapport &ids, int nombre)
{
    QMutexLocker verrou(&m_verrou);
    const std::pair cle(ids.projet, ids.rapport);
    if ((m_occupes[cle] += nombre) <= 0)
        m_occupes.remove(cle);
}

bool SpoolerMoteurs::estOccupe(const IdsRapport &ids) const
{
    QMutexLocker verrou(&m_verrou);
    return m_occupes.contains({ids.projet, ids.rapport});
}

std::shared_ptr<const DescriptionsMoteurs> SpoolerMoteurs::moteurs() const
{
    QMutexLocker verrou(&m_verrou);
    return m_moteurs;
}

QList<Tblacklistor> SpoolerMoteurs::ecarts() const
{
    QMutexLocker verrou(&m_verrou);
    return m_ecarts;
}
