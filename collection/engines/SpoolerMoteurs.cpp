#include "collection/engines/SpoolerMoteurs.h"

#include "resources/texts/screens/TextesMoteurs.h"
#include "runtime/TGestionnaireLogKRVV4.h"

using std::chrono::milliseconds;

static constexpr int PLACES = 20; // requests taken at a time
static constexpr int ERREURS_MAX = 10;
static constexpr int ECHECS_MAX = 2;   // requests in a row that were given up
static constexpr int PAGES_RELAIS = 3; // for one query credit
static constexpr int PAGES_MAX = 200;
static constexpr int FOIS_HORS_SUJET = 3; // the same addresses, before they may be believed
static constexpr int BIEN_PLUS = 5;       // times the results of the first page

static bool demandePatience(int statut)
{
    return statut == 403 || statut == 429 || statut == 503;
}

SpoolerMoteurs::SpoolerMoteurs(Travailleur &travailleur, const ReglagesSpooler &reglages, const Outils &outils,
                               Retours retours)
    : m_travailleur(travailleur), m_reglages(reglages), m_web(outils.web), m_files(outils.files),
      m_relais(outils.relais), m_ecriture(outils.ecriture), m_journal(outils.journal), m_retours(std::move(retours)),
      m_captchas(m_web, {.montrer = m_retours.captcha,
                         .fini = m_retours.captchaFini,
                         .juste =
                             [this](const FamilleMoteurs &famille) {
                                 liberer(m_files.file(&famille));
                                 m_retours.captchaJuste(famille);
                             },
                         .preparer = [this](const QString &adresse) { return preparer(adresse); }})
{
}

// ---- Places

int SpoolerMoteurs::placesLibres() const
{
    return PLACES - int(m_requetes.size());
}

void SpoolerMoteurs::ajouter(RequeteMoteur &&r)
{
    ++r.file->prises;
    ++r.rapport->prises;
    m_requetes.push_back(std::move(r));
}

void SpoolerMoteurs::terminer(RequeteMoteur &r, const char *etat)
{
    r.etat = etat;
    m_ecriture.ajouter(std::move(r));
    m_requetes.remove_if([&](const RequeteMoteur &autre) { return &autre == &r; });
}

void SpoolerMoteurs::rendre(const std::function<bool(const RequeteMoteur &)> &choisir)
{
    m_requetes.remove_if([&](const RequeteMoteur &r) {
        if (!choisir(r))
            return false;
        if (r.enVol) {
            m_web.abandonner(r.enVol);
            --r.file->enVol;
        }
        m_ecriture.rendre(r);
        return true;
    });
}

// ---- Asking

bool SpoolerMoteurs::peutPartir(const RequeteMoteur &r, Instant maintenant) const
{
    if (r.douteuse && r.file->prochainTemoin > maintenant)
        return false;
    return !r.enVol && r.pasAvant <= maintenant && m_web.nombre() < m_reglages.maxEnVol &&
           r.file->peutEnvoyer(maintenant);
}

Instant SpoolerMoteurs::prochainEnvoi() const
{
    ProchainReveil reveil;
    for (const RequeteMoteur &r : m_requetes) {
        if (r.enVol)
            continue;
        if (peutPartir(r, reveil.maintenant()))
            return reveil.maintenant();
        reveil.auPlusTard(r.pasAvant);
        reveil.auPlusTard(r.file->pasAvant);
        if (r.douteuse)
            reveil.auPlusTard(r.file->prochainTemoin);
    }
    return m_requetes.empty() ? reveil.instant() : std::min(reveil.instant(), m_files.prochaineRecharge());
}

void SpoolerMoteurs::envoyer()
{
    const Instant maintenant = Horloge::now();
    m_files.recharger(maintenant);
    bool parties = false;
    for (RequeteMoteur &r : m_requetes)
        if (peutPartir(r, maintenant)) {
            envoyer(r);
            parties = true;
        }
    if (parties)
        m_web.envoyer();
}

RequeteWeb SpoolerMoteurs::preparer(const QString &adresse) const
{
    RequeteWeb requete(adresse);
    requete.proxy(m_travailleur.proxy()).silence(m_reglages.silence);
    return requete;
}

void SpoolerMoteurs::envoyer(RequeteMoteur &r)
{
    liberer(*r.file); // its hour is over
    r.rapport->parti = true;
    const AdressePage page = r.douteuse ? premierePage(*r.moteur, r.moteur->famille->temoin) : r.adresse;
    RequeteWeb web = preparer(
        r.file->relais() ? m_relais.adresse({r.moteur->id, r.motCle, r.page, r.pays, r.rapport->lieu}) : page.adresse);
    if (r.file->relais()) {
        web.service();
    } else {
        r.file->cookies.joindre(web);
        bool langueDite = false;
        for (const auto &[nom, valeur] : r.moteur->famille->entetes) {
            web.entete(nom, valeur);
            langueDite |= nom.compare("Accept-Language", Qt::CaseInsensitive) == 0;
        }
        if (const QByteArray langue = r.moteur->codeLangue(); !langueDite && !langue.isEmpty())
            web.entete("Accept-Language", langue);
        if (page.post)
            web.formulaire(page.corps);
    }
    r.file->payerPage();
    ++r.file->enVol;
    r.enVol = m_web.demander(std::move(web), [this, &r](ReponseWeb &&reponse) {
        r.enVol = nullptr;
        --r.file->enVol;
        m_travailleur.compterOctets(reponse.corps.size());
        recevoir(r, std::move(reponse));
    });
}

// ---- Answers

void SpoolerMoteurs::recevoir(RequeteMoteur &r, ReponseWeb &&reponse)
{
    const Noter noter = [&](const QString &erreur) {
        m_journal.noter(r.moteur->id, r.moteur->nom, r.douteuse ? r.moteur->famille->temoin : r.element, r.page,
                        reponse, erreur);
    };
    if (r.file->relais()) {
        if (m_relais.lireSolde(reponse))
            m_retours.creditsChanges();
        if (r.page == 1 && reponse.reussie())
            r.volume = RelaisVJX::lireVolume(reponse);
        if (reponse.statut == 402) {
            // What is paid for goes on to its end; then the run pauses.
            noter("402");
            r.rapport->sansCredit = true;
            RapportMoteurs *const rapport = r.rapport;
            rendre([&](const RequeteMoteur &autre) {
                return &autre == &r || (autre.rapport == rapport && autre.page == 1 && !autre.enVol);
            });
            return;
        }
    }
    const auto ecartee = [&](const QString &raison) {
        noter(raison);
        ecarter(*r.file, raison);
    };
    if (r.file->relais() && reponse.injoignable)
        return ecartee(TextesMoteurs::sansReponse());
    if (demandePatience(reponse.statut))
        return ecartee(QString::number(reponse.statut));
    if (!reponse.reussie()) {
        const QString raison = reponse.erreur.isEmpty() ? QString::number(reponse.statut) : reponse.erreur;
        noter(reponse.erreur.isEmpty() ? raison : TextesMoteurs::sansReponse());
        return erreurPage(r, raison);
    }
    const PageMoteur page = analyserPage(*r.moteur->famille, reponse.corps, reponse.entete("Content-Type"),
                                         r.file->relais() ? r.adresse.adresse : reponse.adresse);
    if (page.nature == PageMoteur::Captcha && !r.file->relais()) {
        noter("captcha");
        FileMoteurs &f = *r.file;
        const MoteurDecrit &moteur = *r.moteur;
        ecarter(f, "captcha");
        return m_captchas.demander(moteur, f.cookies, page, reponse.adresse);
    }
    if (page.nature == PageMoteur::Refus && !r.file->relais())
        return ecartee(TextesMoteurs::refus());
    if (page.nature != PageMoteur::Resultats && page.nature != PageMoteur::Vide) {
        noter(TextesMoteurs::pageInconnue());
        return erreurPage(r, TextesMoteurs::pageInconnue(), r.file->relais()); // no second payment for the same page
    }
    if (r.douteuse)
        jugerTemoin(r, page, noter);
    else
        jugerPage(r, page, noter);
}

static bool apporteDuNeuf(const RequeteMoteur &r, const PageMoteur &page)
{
    return std::ranges::any_of(page.resultats,
                               [&](const ResultatPage &resultat) { return !r.vues.contains(resultat.identite()); });
}

// A page of ordinary make may still be false, and would then cost the user positions.
void SpoolerMoteurs::jugerPage(RequeteMoteur &r, const PageMoteur &page, const Noter &noter)
{
    const FamilleMoteurs &famille = *r.moteur->famille;
    const auto refuser = [&](const QString &raison, bool derniere) {
        noter(raison);
        erreurPage(r, raison, derniere);
    };
    if (r.page == 2 && !apporteDuNeuf(r, page) && r.annonce >= BIEN_PLUS * r.vues.size())
        return refuser(TextesMoteurs::pageRepetee(), false);

    const bool aControler = r.page == 1 && r.rapport->genre != Genre::PRES && !famille.temoin.isEmpty();
    const bool vide = page.nature == PageMoteur::Vide;
    const bool horsSujet = aControler && !vide && famille.pertinence && !repondA(page.resultats, r.motCle);
    if (horsSujet) {
        QSet<QString> adresses;
        for (const ResultatPage &resultat : page.resultats)
            adresses.insert(resultat.url);
        r.foisHorsSujet = adresses == std::exchange(r.horsSujet, adresses) ? r.foisHorsSujet + 1 : 1;
        if (r.foisHorsSujet < FOIS_HORS_SUJET) // the relay is paid for each try
            return refuser(TextesMoteurs::autreRecherche(), r.file->relais() && r.erreurs + 1 >= FOIS_HORS_SUJET);
    }
    noter({});
    if (aControler && (vide || horsSujet) && !r.file->relais())
        return douter(r, page);
    r.rapport->saines.insert(r.file);
    lirePage(r, page);
}

// The last answer to the control keyword holds until it may be asked again, but not for a run that has had nothing
// but doubtful pages.
void SpoolerMoteurs::douter(RequeteMoteur &r, const PageMoteur &page)
{
    if (r.file->temoinBon && Horloge::now() < r.file->prochainTemoin && r.rapport->saines.contains(r.file))
        lirePage(r, page);
    else
        r.douteuse = page;
}

void SpoolerMoteurs::jugerTemoin(RequeteMoteur &r, const PageMoteur &page, const Noter &noter)
{
    FileMoteurs &f = *r.file;
    const QString faute = page.nature == PageMoteur::Vide ? TextesMoteurs::fauxVide()
                          : f.famille->pertinence && !repondA(page.resultats, f.famille->temoin)
                              ? TextesMoteurs::autreRecherche()
                              : QString();
    noter(faute);
    f.prochainTemoin = Horloge::now() + milliseconds(m_reglages.temoin);
    f.temoinBon = faute.isEmpty();
    if (!f.temoinBon)
        return ecarter(f, faute);
    for (auto i = m_requetes.begin(); i != m_requetes.end();)
        if (RequeteMoteur &attend = *i++; attend.file == &f && attend.douteuse) {
            attend.rapport->saines.insert(&f);
            lirePage(attend, *std::exchange(attend.douteuse, std::nullopt)); // it may end
        }
}

void SpoolerMoteurs::lirePage(RequeteMoteur &r, const PageMoteur &page)
{
    if (r.page == 1)
        r.annonce = page.annonce;
    if (!apporteDuNeuf(r, page)) // beyond their last page some engines send the first one again
        return terminer(r, EtatRequete::FI);
    for (const ResultatPage &resultat : page.resultats) {
        const bool vue = r.vues.contains(resultat.identite());
        r.vues.insert(resultat.identite());
        if (!vue || r.rapport->genre != Genre::PRES) // the index lists each page once; a rank counts every result
            r.resultats.append(resultat);
    }
    const int pages = r.file->relais() ? PAGES_RELAIS : PAGES_MAX;
    const bool assez = !r.file->relais() && r.resultats.size() >= r.profondeur;
    if (assez || !page.suivante || r.page >= pages)
        return terminer(r, EtatRequete::FI);
    ++r.page;
    if (!r.file->relais())
        r.adresse = *page.suivante;
}

void SpoolerMoteurs::erreurPage(RequeteMoteur &r, const QString &raison, bool derniere)
{
    writeLog(QString("TSpoolerOR -> %1 \"%2\" page %3 : %4").arg(r.moteur->nom, r.element).arg(r.page).arg(raison),
             LOG_Err_Spooler);
    if (++r.erreurs >= ERREURS_MAX || derniere) {
        FileMoteurs &f = *r.file;
        f.sure = false;
        terminer(r, EtatRequete::ER);
        if (++f.echecsDeSuite >= ECHECS_MAX)
            ecarter(f, raison);
        return;
    }
    const int delai = std::min(m_reglages.relanceMin + (r.erreurs - 1) * 1000, m_reglages.relanceMax);
    r.pasAvant = Horloge::now() + milliseconds(delai);
    if (!r.file->relais())
        r.file->pasAvant = r.pasAvant;
}

// ---- Lines that are put aside

void SpoolerMoteurs::ecarter(FileMoteurs &f, const QString &raison)
{
    f.ecarteeJusqua = Horloge::now() + milliseconds(m_reglages.ecart);
    f.raison = raison;
    f.date = QDateTime::currentDateTime();
    f.echecsDeSuite = 0;
    m_travailleur.journaliser(
        remplir(TextesMoteurs::ecarte(), {{"OR", f.relais() ? "VJX" : f.famille->libelle()},
                                          {"HEURE", f.date.addMSecs(m_reglages.ecart).toString("HH:mm")},
                                          {"RAISON", raison}}));
    rendre([&](const RequeteMoteur &r) { return r.file == &f; });
    m_retours.ecartsChanges();
}

void SpoolerMoteurs::liberer(FileMoteurs &f)
{
    if (f.ecarteeJusqua == Instant())
        return;
    f.ecarteeJusqua = f.pasAvant = {};
    if (f.famille)
        m_captchas.oublier(*f.famille);
    m_retours.ecartsChanges();
}
