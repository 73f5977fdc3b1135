#include "workbench/setup/TCommunicationWebtools.h"

#include "controls/ouvrirAdresse.h"
#include "platform/Textes.h"
#include "runtime/reglageMachine.h"
#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/ecritureAdresse.h"
#include "runtime/web/reglagesProxy.h"
#include "workbench/setup/embrouillage.h"

#include <algorithm>

static constexpr int LIMITE = 15000;    // ms without an answer
static constexpr int OCTETS_MAX = 744;  // beyond, a group would need a fourth digit
static constexpr int TEXTES_MAX = 2000; // a page that came in place of an answer has more: its letters, as a number

static QString lireAdresse(const QString &reglage)
{
    QString adresse = reglageMachine(reglage);
    if (!adresseServiceSure(adresse))
        return {};
    return adresse.endsWith('/') ? adresse : adresse + '/';
}

TCommunicationWebtools::TCommunicationWebtools()
    : m_requetes(lireAdresse("URLWEBTOOLS")), m_site(lireAdresse("URLWEBTOOLSSITE")),
      m_compte(reglageMachine("IDWEBTOOLS"))
{
}

bool TCommunicationWebtools::avecSuggestions() const
{
    return !m_requetes.isEmpty() && !langueAnglaise();
}

// The service knows one code page. A site with other letters is named to it as servers are asked for it.
static QByteArray enWindows1252(const QString &texte)
{
    const bool entier = std::ranges::all_of(texte, [](QChar c) { return octetWindows1252(c.unicode()) >= 0; });
    return ChaineVersOctets(entier ? texte : adresseSaisie(texte), PAGE_WINDOWS_1252);
}

// --- Requests

QString TCommunicationWebtools::EncoderChiffres(const QString &texte)
{
    const QByteArray octets = enWindows1252(texte).left(OCTETS_MAX);
    QString chiffres;
    for (int i = 0; i < octets.size(); ++i)
        chiffres += QString::number(uchar(octets[i]) + i + 1).rightJustified(3, '0');
    return chiffres;
}

QString TCommunicationWebtools::ConstruireURL(const QString &service, const QString &compte, const QString &texte)
{
    return service + "?&a=" + EncoderChiffres(compte) + "&b=" + EncoderChiffres(texte);
}

// Two key bytes, the number of texts, then each with its length before it. A number is two digits to the base 255.
QStringList TCommunicationWebtools::DecoderReponse(const QByteArray &corps)
{
    qsizetype place = 2;
    const auto lireEntier = [&] {
        const int valeur = uchar(corps[place]) * 255 + uchar(corps[place + 1]);
        place += 2;
        return valeur;
    };
    const int nombre = corps.size() < place + 2 ? 0 : lireEntier();
    QStringList textes(nombre <= TEXTES_MAX ? nombre : 0);
    for (QString &texte : textes) {
        if (corps.size() < place + 2)
            break;
        const int longueur = lireEntier();
        if (corps.size() < place + longueur)
            break;
        const QByteArray clair =
            CleWebtools(uchar(corps[0]), uchar(corps[1])).desembrouiller(corps.mid(place, longueur));
        texte = DecoderCharset(clair, {"WINDOWS-1252", PAGE_WINDOWS_1252});
        place += longueur;
    }
    return textes;
}

void TCommunicationWebtools::interroger(TravailReseau &demande, const QString &service, const QString &texte,
                                        Suite suite) const
{
    if (m_requetes.isEmpty())
        return;
    const QString adresse = ConstruireURL(m_requetes + service, m_compte, texte);
    demande.lancer<QStringList>(
        [adresse] {
            const ReponseWeb reponse = RequeteWeb(adresse)
                                           .service()
                                           .proxy(LireReglagesProxy())
                                           .entete("User-Agent", "mozilla 4.0")
                                           .entete("Accept", "*.*")
                                           .silence(LIMITE)
                                           .executer();
            QStringList textes = reponse.statut == 200 ? DecoderReponse(reponse.corps) : QStringList();
            textes.removeAll({}); // those that a cut answer lacks
            return textes;
        },
        std::move(suite));
}

void TCommunicationWebtools::SuggererConcurrents(const QString &site, Suite suite)
{
    interroger(m_concurrents, "Liaison/KRV4/webtools/bench_conc.php", site, std::move(suite));
}

void TCommunicationWebtools::SuggererMotsCles(const QString &domaine, Suite suite)
{
    interroger(m_motsCles, "Liaison/KRV4/webtools/kw_url.php", domaine, std::move(suite));
}

// --- Pages

QString TCommunicationWebtools::adressePage(const QString &page, const QString &url, const QString &mode) const
{
    if (m_site.isEmpty())
        return {};
    const QByteArray base64 =
        enWindows1252(url).toBase64(QByteArray::Base64Encoding | QByteArray::OmitTrailingEquals).replace('+', "%2B");
    return m_site + page + "/?" + (url.isEmpty() ? "" : "a=" + base64 + "&") + "f=" + EncoderChiffres(m_compte) +
           "&e=" + mode;
}

void TCommunicationWebtools::OuvrirWebtools() const
{
    ouvrirAdresse(m_site);
}

void TCommunicationWebtools::OuvrirOffre() const
{
    if (avecPages())
        ouvrirAdresse(m_site + "#accueilAchat");
}

void TCommunicationWebtools::OuvrirBenchmark(const QString &url) const
{
    ouvrirAdresse(adressePage("seo-benchmark", url, "d"));
}

void TCommunicationWebtools::OuvrirKeywordSuggest(const QString &url) const
{
    ouvrirAdresse(adressePage("keyword-suggest", url, "g"));
}
