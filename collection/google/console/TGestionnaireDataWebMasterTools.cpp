#include "collection/google/console/TGestionnaireDataWebMasterTools.h"

#include "collection/google/console/TGCGestionaireCookie.h"
#include "collection/google/masquerSecrets.h"
#include "collection/google/servicesGoogle.h"
#include "collection/pages/Adresse.h"
#include "collection/pages/reponses.h"
#include "resources/texts/screens/TextesLiens.h"
#include "resources/texts/screens/TextesSearchConsole.h"
#include "runtime/TGestionnaireLogKRVV4.h"

#include <QRegularExpression>

static constexpr qint64 REPONSE_MAX = 128 * 1024 * 1024;
static constexpr int SILENCE = 120'000, REDIRECTIONS = 10;

static bool versLesComptes(const QString &adresse)
{
    return estSousAdresse(adresse, adresseComptesGoogle());
}

static void verifier(const ReponseWeb &reponse)
{
    if (!reponse.erreur.isEmpty())
        throw ErreurSource(masquerSecrets(reponse.erreur),
                           adresseServiceSure(reponse.adresse) ? ErreurSource::Passagere : ErreurSource::Demande);
    if (reponse.statut == 401 || versLesComptes(cibleDe(reponse)))
        throw ErreurDeconnecte(TextesSearchConsole::deconnecte());
    if (reponse.statut == TROP_DE_REQUETES || reponse.statut >= 500)
        throw ErreurSource(decrire(reponse), ErreurSource::Passagere, retryAfter(reponse));
    if (!cibleDe(reponse).isEmpty())
        throw ErreurSource(TextesSearchConsole::redirections(), ErreurSource::Demande);
    if (reponse.statut != 200)
        throw ErreurSource(remplir(TextesLiens::refus(), {{"RAISON", decrire(reponse)}}), ErreurSource::Demande);
}

// The page has other downloads, each with a token of its own.
static QString jetonDe(const QByteArray &page)
{
    static const QRegularExpression jeton(R"(security_token(?:=|\\75|\\x3[dD])([A-Za-z0-9_:%-]+))");
    const qsizetype debut = page.indexOf("backlinks-latest-dl");
    const QString trouve = debut < 0 ? QString() : jeton.match(QString::fromLatin1(page.mid(debut))).captured(1);
    if (trouve.isEmpty())
        throw ErreurSource(TextesSearchConsole::sansExport(), ErreurSource::Demande);
    return trouve;
}

// Of every line that has one. Between quotes stand commas, line ends and doubled quotes.
static QStringList premiersChamps(const QString &csv)
{
    QStringList champs;
    QString champ;
    bool cite = false, premier = true;
    for (qsizetype i = 0; i <= csv.size(); ++i) {
        const QChar c = i < csv.size() ? csv[i] : u'\n';
        const bool enDebut = i == 0 || QStringView(u",\r\n").contains(csv[i - 1]);
        if (c == u'"' && cite && QStringView(csv).sliced(i + 1).startsWith(u'"')) {
            champ += premier ? "\"" : "";
            ++i;
        } else if (c == u'"' && (cite || enDebut)) {
            cite = !cite;
        } else if (!cite && (c == u'\n' || c == u'\r')) {
            if (champ = champ.trimmed(); !champ.isEmpty())
                champs.append(std::exchange(champ, {}));
            premier = true;
        } else if (!cite && c == u',') {
            premier = false;
        } else if (premier && !c.isNull()) {
            champ += c;
        }
    }
    return cite ? QStringList() : champs;
}

static QStringList pagesDe(const ReponseWeb &reponse)
{
    const QStringList lignes = premiersChamps(QString::fromUtf8(reponse.corps).remove(QChar::ByteOrderMark));
    QStringList pages = lignes.mid(1);
    pages.removeIf([](const QString &page) { return !Adresse::lire(page); });
    const bool estUnTableau = !lignes.isEmpty() && !QStringView(u"<{[").contains(lignes[0][0]) &&
                              !reponse.entete("Content-Type").toLower().startsWith("text/html");
    if (!estUnTableau || (pages.isEmpty() && lignes.size() > 1))
        throw ErreurSource(TextesLiens::illisible(), ErreurSource::Demande);
    return pages;
}

TGestionnaireDataWebMasterTools::TGestionnaireDataWebMasterTools(TGCGestionaireCookie &cookies,
                                                                 const ParametresProxy &proxy, Temoin temoin)
    : m_cookies(cookies), m_proxy(proxy), m_temoin(std::move(temoin))
{
}

QStringList TGestionnaireDataWebMasterTools::getBacklinks(const QString &requete)
{
    const QString outils = adresseSiteGoogle("/webmasters/tools/");
    QString jeton;
    consulter(1, outils + "external-links-domain?" + requete,
              [&](const ReponseWeb &reponse) { jeton = jetonDe(reponse.corps); });
    QStringList pages;
    consulter(2, outils + "backlinks-latest-dl?" + requete + "&security_token=" + jeton,
              [&](const ReponseWeb &reponse) { pages = pagesDe(reponse); });
    return pages;
}

void TGestionnaireDataWebMasterTools::consulter(int numero, const QString &adresse,
                                                const std::function<void(const ReponseWeb &)> &lire)
{
    const ReponseWeb reponse = suivre(adresse);
    QStringList valeurs;
    for (const QNetworkCookie &cookie : m_cookies.cookies())
        valeurs.append(QString::fromLatin1(cookie.value()));
    const QString page = masquerSecrets(QString::fromUtf8(reponse.corps), valeurs);
    if (canalOuvert(LOG_WebMasterTools))
        gestionnaireLog().logPageWebMasterTools(page.split(u'\n'), "backlinks", QString::number(numero),
                                                masquerSecrets(adresse));
    ReponseWeb montrable;
    montrable.statut = reponse.statut;
    montrable.corps = page.toUtf8();
    try {
        verifier(reponse);
        lire(reponse);
    } catch (const Erreur &erreur) {
        m_temoin(montrable, erreur.texte());
        throw;
    }
    m_temoin(montrable, {});
}

// By hand: libcurl would take the first address's cookies along.
ReponseWeb TGestionnaireDataWebMasterTools::suivre(QString adresse)
{
    for (int reste = REDIRECTIONS;; --reste) {
        RequeteWeb requete(adresse);
        requete.proxy(m_proxy).service().redirections(0).limite(REPONSE_MAX).silence(SILENCE);
        if (const QByteArray cookies = m_cookies.enteteCookie(adresse); !cookies.isEmpty())
            requete.entete("Cookie", cookies);
        const ReponseWeb reponse = requete.executer();
        m_cookies.analyserHeader(adresse, reponse.entetes);
        adresse = cibleDe(reponse);
        if (!reponse.erreur.isEmpty() || adresse.isEmpty() || versLesComptes(adresse) || reste == 0)
            return reponse;
    }
}
