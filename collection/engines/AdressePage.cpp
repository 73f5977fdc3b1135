#include "collection/engines/AdressePage.h"

#include "collection/engines/DescriptionsMoteurs.h"
#include "platform/Textes.h"
#include "runtime/text/EncodagePourcentages.h"
#include "runtime/text/EntitesHTML.h"
#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/TexteOutils.h"
#include "runtime/text/ecritureAdresse.h"

static QByteArray encoder(const QString &texte, int pageDeCode)
{
    return ChaineVersOctets(texte, pageDeCode).toPercentEncoding();
}

// Nobody looks for "b?ton": a letter that the charset lacks loses its accent.
static QString rendreEcrivable(QString texte, int pageDeCode)
{
    if (pageDeCode != PAGE_UTF8)
        for (QChar &c : texte)
            if (c.unicode() > 127 && ChaineVersOctets(c, pageDeCode) == "?")
                c = lettreSansAccent(c);
    return texte;
}

QByteArray encoderMotCle(const QString &motCle, int charset)
{
    const QString nom = CharsetParType(charset);
    if (nom.isEmpty())
        return EncoderURLPlus(motCle).toLatin1();
    const int pageDeCode = GetEncodingCharset(nom).pageDeCode;
    return encoder(rendreEcrivable(motCle, pageDeCode), pageDeCode);
}

AdressePage premierePage(const MoteurDecrit &moteur, const QString &motCle)
{
    QString adresse = moteur.famille->adresse;
    QString mot = motCle;
    if (adresse.startsWith('#')) {
        adresse.remove(0, 1);
        mot = SansAccentsParEntites(mot);
    }
    QList<Remplacement> valeurs = {{"MC", QString::fromLatin1(encoderMotCle(mot, moteur.famille->charset))}};
    for (auto i = moteur.valeurs.begin(); i != moteur.valeurs.end(); ++i)
        valeurs.append({i.key(), i.value()});
    return {remplir(adresse, valeurs)};
}

QString motCleIndex(const FamilleMoteurs &famille, const QString &site)
{
    QString hote = site.mid(site.indexOf("://") < 0 ? 0 : site.indexOf("://") + 3);
    if (hote.startsWith("*."))
        hote.remove(0, 2);
    while (hote.endsWith('/'))
        hote.chop(1);
    // Written otherwise, a host with accents would lose them in a charset that lacks them, and be another site.
    return remplir(famille.motindex, {{"SITE", hoteDemande(hote)}});
}

void FormulairePage::remplir(const QString &champ, const QString &valeur)
{
    for (auto &[nom, contenu] : champs)
        if (nom == champ) {
            contenu = valeur;
            return;
        }
    champs.append({champ, valeur});
}

AdressePage FormulairePage::envoyer() const
{
    QByteArray texte;
    for (const auto &[nom, valeur] : champs)
        texte += (texte.isEmpty() ? "" : "&") + encoder(nom, pageDeCode) + '=' + encoder(valeur, pageDeCode);
    if (post)
        return {action, texte, true};
    return {action.section('#', 0, 0).section('?', 0, 0) + '?' + QString::fromLatin1(texte)};
}
