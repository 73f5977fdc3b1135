#include "collection/engines/AnalyseurPage.h"

#include "runtime/text/AdressesWeb.h"
#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/TexteOutils.h"

#include <libxml/tree.h>

#include <QUrl>

// The header tells the charset, else the page, else the engine's description.
static Charset charsetPage(const QByteArray &page, const QByteArray &typeContenu, int parDefaut)
{
    static const QRegularExpression motif("charset\\s*=\\s*[\"']?\\s*([\\w:.-]+)",
                                          QRegularExpression::CaseInsensitiveOption);
    for (const QByteArray &texte : {typeContenu, page.left(4096)})
        if (const auto trouve = motif.match(QString::fromLatin1(texte)); trouve.hasMatch())
            return GetEncodingCharset(trouve.captured(1).toUpper());
    const QString nom = CharsetParType(parDefaut);
    return GetEncodingCharset(nom.isEmpty() ? "UTF-8" : nom);
}

qint64 nombreAnnonce(const QString &texte)
{
    // Groups of three digits belong together; a number with decimals is the time it took.
    static const QRegularExpression nombre(
        R"((?<![\d.,])(?:[1-9]\d{0,2}(?:[\s\x{00A0}\x{202F}.,'’]\d{3})+|\d+)(?![\d]|[.,]\d))");
    qint64 meilleur = -1;
    for (auto i = nombre.globalMatch(texte); i.hasNext();) {
        QString chiffres;
        for (const QChar c : i.next().captured())
            if (c.isDigit())
                chiffres += c;
        meilleur = std::max(meilleur, chiffres.toLongLong());
    }
    return meilleur;
}

static bool estWeb(const QString &url)
{
    return url.startsWith("http://", Qt::CaseInsensitive) || url.startsWith("https://", Qt::CaseInsensitive);
}

static QString deballer(const FamilleMoteurs &famille, const QString &lien)
{
    if (famille.redirection.pattern().isEmpty())
        return {};
    const auto trouve = famille.redirection.match(lien);
    if (!trouve.hasMatch())
        return {};
    const QByteArray code = QByteArray::fromPercentEncoding(trouve.captured(1).toUtf8());
    const QString url = QString::fromUtf8(famille.redirectionBase64
                                              ? QByteArray::fromBase64(code, code.contains('-') || code.contains('_')
                                                                                 ? QByteArray::Base64UrlEncoding
                                                                                 : QByteArray::Base64Encoding)
                                              : code);
    return estWeb(url) ? url : QString();
}

// "www.exemple.fr › guide › ..." as engines show it: the site is whole, the rest may be cut.
static QString depuisAffichee(QString texte)
{
    texte.replace(" › ", "/").replace(" > ", "/");
    texte = texte.section(' ', 0, 0);
    for (const QString &coupe : {QString("…"), QString("...")})
        if (const qsizetype p = texte.indexOf(coupe); p >= 0)
            texte = texte.left(texte.lastIndexOf('/', p) + 1);
    static const QRegularExpression hote(R"(^(?:https?://)?[\w-]+(?:\.[\w-]+)+(?::\d+)?(?:/|$))");
    if (!hote.match(texte).hasMatch())
        return {};
    return estWeb(texte) ? texte : "http://" + texte;
}

static QString adresseResultat(const FamilleMoteurs &famille, xmlNode *bloc, const QString &page)
{
    const QString lien = famille.lien.texte(bloc);
    if (const QString url = deballer(famille, lien); !url.isEmpty())
        return url;
    // What still points to the engine is one of its own links, not a result.
    if (estWeb(lien) && (famille.redirection.pattern().isEmpty() ||
                         DomaineURL(lien).compare(DomaineURL(page), Qt::CaseInsensitive) != 0))
        return lien;
    return depuisAffichee(famille.affichee.texte(bloc));
}

static bool estElement(const xmlNode *noeud, const char *nom)
{
    return noeud->type == XML_ELEMENT_NODE && xmlStrcasecmp(noeud->name, reinterpret_cast<const xmlChar *>(nom)) == 0;
}

static void lireChamps(xmlNode *noeud, FormulairePage &formulaire)
{
    static const MotifXPath champs(".//input");
    for (xmlNode *const n : champs.noeuds(noeud)) {
        {
            const QString nom = attribut(n, "name"), genre = attribut(n, "type").toLower();
            const bool bouton =
                genre == "submit" || genre == "button" || genre == "image" || genre == "reset" || genre == "file";
            const bool case_ = genre == "checkbox" || genre == "radio";
            if (!nom.isEmpty() && !bouton && (!case_ || xmlHasProp(n, reinterpret_cast<const xmlChar *>("checked"))))
                formulaire.champs.append({nom, attribut(n, "value")});
        }
    }
}

static FormulairePage lireFormulaire(xmlNode *noeud, const QString &base, int pageDeCode)
{
    FormulairePage formulaire;
    const QString action = attribut(noeud, "action");
    formulaire.action = encoderLien(action.isEmpty() ? base : NormaliserLien(action, base), pageDeCode);
    formulaire.post = attribut(noeud, "method").compare("post", Qt::CaseInsensitive) == 0;
    formulaire.pageDeCode = pageDeCode;
    lireChamps(noeud, formulaire);
    return formulaire;
}

static std::optional<AdressePage> pageSuivante(xmlNode *noeud, const QString &base, int pageDeCode)
{
    if (!noeud)
        return {};
    AdressePage page;
    if (estElement(noeud, "form")) {
        page = lireFormulaire(noeud, base, pageDeCode).envoyer();
    } else {
        const QString lien = noeud->type == XML_ELEMENT_NODE ? attribut(noeud, "href") : texteNoeud(noeud);
        if (lien.isEmpty() || lien.startsWith('#') || lien.startsWith("javascript:", Qt::CaseInsensitive))
            return {};
        page.adresse = encoderLien(NormaliserLien(lien, base), pageDeCode);
    }
    return estWeb(page.adresse) ? std::optional(page) : std::nullopt;
}

PageMoteur analyserPage(const FamilleMoteurs &famille, const QByteArray &octets, const QByteArray &typeContenu,
                        const QString &adresse)
{
    PageMoteur page;
    const Charset charset = charsetPage(octets, typeContenu, famille.charset);
    const DocumentHTML document(DecoderCharset(octets, charset));
    xmlNode *const racine = document.racine();
    if (!racine)
        return page;
    static const MotifXPath motifBase("//base/@href");
    QString base = motifBase.texte(racine);
    base = base.isEmpty() ? adresse : NormaliserLien(base, adresse);

    if (xmlNode *const captcha = famille.captcha.premier(racine)) {
        page.nature = PageMoteur::Captcha;
        page.formulaire = lireFormulaire(captcha, base, charset.pageDeCode);
        page.champTexte = attribut(famille.captchaChamp.premier(captcha), "name");
        if (const QString image = attribut(famille.captchaImage.premier(captcha), "src"); !image.isEmpty())
            page.image =
                image.startsWith("data:") ? image : encoderLien(NormaliserLien(image, base), charset.pageDeCode);
        return page;
    }
    for (xmlNode *const bloc : famille.bloc.noeuds(racine))
        if (const QString url = adresseResultat(famille, bloc, adresse); !url.isEmpty())
            page.resultats.append({url, famille.titre.texte(bloc)});
    if (!page.resultats.isEmpty()) {
        page.nature = PageMoteur::Resultats;
        page.suivante = pageSuivante(famille.suivante.premier(racine), base, charset.pageDeCode);
        page.annonce = nombreAnnonce(famille.annonce.texte(racine));
    } else if (famille.vide.premier(racine)) {
        page.nature = PageMoteur::Vide;
        page.annonce = 0;
    }
    return page;
}
