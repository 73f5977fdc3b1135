#include "runtime/web/reglagesProxy.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/secretUtilisateur.h"

// The older form of a password: three digits a character, its code plus its place.
static QString decoderChiffres(const QString &texte)
{
    QString clair;
    for (qsizetype place = 1; place * 3 <= texte.size(); ++place)
        clair += QChar(ushort(texte.mid((place - 1) * 3, 3).toInt() - place));
    return clair;
}

static QString decoderMotDePasse(const QString &valeur)
{
    if (valeur.isEmpty())
        return {};
    const bool chiffres = std::all_of(valeur.begin(), valeur.end(), [](QChar c) { return c >= '0' && c <= '9'; });
    return chiffres ? decoderChiffres(valeur) : DeprotegerTexte(valeur);
}

ParametresProxy LireReglagesProxy()
{
    ParametresProxy proxy;
    try {
        const Reglages reglages = Reglages::utilisateur();
        proxy.hote = reglages.lire("PROXY");
        if (proxy.hote.isEmpty())
            return {};
        proxy.port = reglages.lire("PORTPROXY");
        proxy.utilisateur = reglages.lire("USERPROXY");
        if (!proxy.utilisateur.isEmpty())
            proxy.motDePasse = decoderMotDePasse(reglages.lire("PSWPROXY"));
    } catch (const Erreur &erreur) {
        writeLog("LireReglagesProxy -> Except " + erreur.texte());
    }
    return proxy;
}

// After a failure the new host must not get the former password.
void EcrireReglagesProxy(const ParametresProxy &proxy)
{
    const QString motDePasse = proxy.motDePasse.isEmpty() ? QString() : ProtegerTexte(proxy.motDePasse);
    Reglages::utilisateur().ecrireEnsemble(
        {{"PROXY", proxy.hote}, {"PORTPROXY", proxy.port}, {"USERPROXY", proxy.utilisateur}, {"PSWPROXY", motDePasse}});
}
