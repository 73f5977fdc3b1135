#include "collection/backlinks/ServiceLiens.h"

#include "collection/adresseReglee.h"
#include "collection/pages/reponses.h"
#include "projects/TGestionMail.h"
#include "projects/TGestionnaireParams.h"
#include "resources/texts/screens/TextesLiens.h"
#include "runtime/chiffrement.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QThread>
#include <QUrl>

static constexpr qint64 REPONSE_MAX = 128 * 1024 * 1024; // 10,000 links come with some sixty fields each
static constexpr int SILENCE_CONTROLE = 30'000, SILENCE = 120'000;
static constexpr int RAISON_MAX = 300;

// ---- The key

std::optional<QString> ServiceLiens::LireCle(SourceRequetes &base) const
{
    return DechiffrerMotDePasse(TGestionnaireParams(base).GetParam(m_parametre));
}

void ServiceLiens::EnregistrerCle(SourceRequetes &base, const QString &cle) const
{
    const QString nette = cle.trimmed();
    TGestionnaireParams(base).SetParam(m_parametre, nette.isEmpty() ? "" : ChiffrerTexte(nette, phrase(Phrase::Mail)),
                                       true);
}

// libcurl's texts and a service's refusals may repeat what was sent.
static QString sansCle(QString texte, const QString &cle)
{
    return texte.replace(cle, "***").replace(QString::fromLatin1(QUrl::toPercentEncoding(cle)), "***");
}

static QString pourAffichage(const QString &raison, const QString &cle)
{
    return sansCle(raison, cle).simplified().left(RAISON_MAX);
}

ServiceLiens::ControleCle ServiceLiens::controler(const QString &cle, const ParametresProxy &proxy) const
{
    const QString nette = cle.trimmed();
    if (nette.isEmpty() || std::ranges::any_of(nette, [](QChar c) { return c.category() == QChar::Other_Control; }))
        return {ControleCle::Refusee, {}};
    const ReponseWeb reponse =
        requete(cheminControle(), nette).proxy(proxy).service().silence(SILENCE_CONTROLE).executer();
    try {
        if (accepte(lire(reponse)))
            return {ControleCle::Acceptee, {}};
        return {ControleCle::SansVerdict, TextesLiens::illisible()};
    } catch (const ErreurSource &erreur) {
        // A 403 without the service's words comes from something on the way to it.
        const std::optional<Refus> refus = lireRefus(analyser(reponse.corps));
        if (reponse.erreur.isEmpty() && erreur.portee == ErreurSource::Compte && refus)
            return {ControleCle::Refusee, pourAffichage(refus->raison, nette)};
        return {ControleCle::SansVerdict, pourAffichage(erreur.texte(), nette)};
    }
}

// ---- A request

QString ServiceLiens::adresse() const
{
    return adresseReglee(m_reglage, m_defaut);
}

std::optional<LiensAnnonces> ServiceLiens::demander(SourceRequetes &base, const QString &site,
                                                    const ParametresProxy &proxy)
{
    const std::optional<QString> cle = LireCle(base);
    if (!cle)
        throw ErreurSource(TextesLiens::cleIllisible(), ErreurSource::Compte);
    if (cle->isEmpty())
        return {};

    const auto consulter = [&](int numero, const QString &chemin, const auto &extraire) {
        const ReponseWeb reponse = appeler(chemin, *cle, proxy);
        AppelSource appel{site, numero, {}, {}};
        appel.reponse.statut = reponse.statut;
        appel.reponse.corps = sansCle(QString::fromUtf8(reponse.corps), *cle).toUtf8();
        try {
            const auto valeur = (this->*extraire)(lire(reponse));
            surAppel(appel);
            return valeur;
        } catch (const ErreurSource &erreur) {
            appel.erreur = pourAffichage(erreur.texte(), *cle);
            if (!QThread::currentThread()->isInterruptionRequested()) // else we have cut it off
                surAppel(appel);
            throw ErreurSource(appel.erreur, erreur.portee, erreur.attente);
        }
    };
    const Cible cible = cibleDuSite(site);
    if (const QDate jour = QDate::currentDate(); m_nombres.value(site).first != jour)
        m_nombres.insert(site, {jour, consulter(1, cheminNombre(cible), &ServiceLiens::lireNombre)});
    const QStringList pages = consulter(2, cheminPages(cible), &ServiceLiens::lirePages);
    return LiensAnnonces{m_nombres.take(site).second, pages};
}

ReponseWeb ServiceLiens::appeler(const QString &chemin, const QString &cle, const ParametresProxy &proxy) const
{
    return requete(chemin, cle).proxy(proxy).service().limite(REPONSE_MAX).silence(SILENCE).executer();
}

// ---- Answers. None of unknown make may pass for "no links".

QJsonValue ServiceLiens::analyser(const QByteArray &corps) const
{
    const QJsonDocument document = QJsonDocument::fromJson(corps);
    return document.isArray() ? QJsonValue(document.array()) : QJsonValue(document.object());
}

QJsonValue ServiceLiens::lire(const ReponseWeb &reponse) const
{
    if (!reponse.erreur.isEmpty() && !adresseServiceSure(adresse()))
        throw ErreurSource(reponse.erreur, ErreurSource::Compte);
    if (!reponse.erreur.isEmpty() && !reponse.injoignable)
        throw ErreurSource(decrire(reponse), ErreurSource::Facturee);
    if (reponse.injoignable || reponse.statut == TROP_DE_REQUETES || reponse.statut >= 500)
        throw ErreurSource(decrire(reponse), ErreurSource::Passagere, retryAfter(reponse));

    const QJsonValue contenu = analyser(reponse.corps);
    std::optional<Refus> refus = lireRefus(contenu);
    if (!refus && reponse.statut == 200)
        return contenu;
    if (!refus)
        refus = Refus{decrire(reponse), false};
    const bool duCompte = refus->duCompte || (reponse.statut >= 401 && reponse.statut <= 403);
    throw ErreurSource(remplir(TextesLiens::refus(), {{"RAISON", refus->raison}}),
                       duCompte ? ErreurSource::Compte : ErreurSource::Demande);
}

qint64 ServiceLiens::lireNombre(const QJsonValue &reponse) const
{
    const qint64 nombre = nombreDans(reponse).toInteger(-1);
    if (nombre < 0)
        throw ErreurSource(TextesLiens::illisible(), ErreurSource::Demande);
    return nombre;
}

QStringList ServiceLiens::lirePages(const QJsonValue &reponse) const
{
    const QJsonValue liste = listeDans(reponse);
    const QJsonArray entrees = liste.toArray();
    QStringList pages;
    for (const QJsonValue entree : entrees)
        if (const QJsonValue page = entree[champPage()]; page.isString())
            pages.append(page.toString());
    if (!liste.isArray() || (pages.isEmpty() && !entrees.isEmpty()))
        throw ErreurSource(TextesLiens::illisible(), ErreurSource::Demande);
    return pages;
}
