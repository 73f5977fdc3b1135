#include "collection/engines/DescriptionsMoteurs.h"

#include "platform/Erreur.h"
#include "platform/Textes.h"

#include <QCryptographicHash>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

// Reads the fields of one family or engine; an error names it and the field.
class Lecteur
{
public:
    Lecteur(const QString &sujet, const QJsonValue &valeur) : m_sujet(sujet), m_objet(valeur.toObject())
    {
        if (!valeur.isObject())
            throw Erreur("Moteurs : " + sujet + " : objet attendu");
    }

    QString texte(const char *nom, bool obligatoire = false) const
    {
        const QJsonValue v = valeur(nom, obligatoire);
        exiger(v.isUndefined() || v.isString(), nom, "texte attendu");
        exiger(!obligatoire || !v.toString().isEmpty(), nom, "vide");
        return v.toString();
    }
    int entier(const char *nom, int defaut) const
    {
        const QJsonValue v = valeur(nom);
        exiger(v.isUndefined() || v.toInt(1) == v.toInt(2), nom, "entier attendu");
        return v.toInt(defaut);
    }
    bool booleen(const char *nom) const
    {
        const QJsonValue v = valeur(nom);
        exiger(v.isUndefined() || v.isBool(), nom, "true ou false attendu");
        return v.toBool();
    }
    MotifXPath motif(const char *nom, bool obligatoire = false) const
    {
        const QString expression = texte(nom, obligatoire);
        try {
            return expression.isEmpty() ? MotifXPath() : MotifXPath(expression);
        } catch (const Erreur &e) {
            throw refus(nom, e.texte());
        }
    }
    QRegularExpression expression(const char *nom, bool obligatoire = false) const
    {
        const QRegularExpression lue(texte(nom, obligatoire));
        exiger(lue.isValid(), nom, lue.errorString());
        return lue;
    }
    QList<std::pair<QString, QString>> textes(const char *nom) const
    {
        QList<std::pair<QString, QString>> resultat;
        const QJsonValue v = valeur(nom);
        exiger(v.isUndefined() || v.isObject(), nom, "objet attendu");
        const QJsonObject objet = v.toObject();
        for (auto i = objet.begin(); i != objet.end(); ++i) {
            exiger(i.value().isString(), nom, "texte attendu");
            resultat.append({i.key(), i.value().toString()});
        }
        return resultat;
    }
    std::optional<Lecteur> objet(const char *nom) const
    {
        const QJsonValue v = valeur(nom);
        if (v.isUndefined())
            return {};
        return Lecteur(m_sujet + ", " + nom, v);
    }
    void exiger(bool condition, const char *nom, const QString &faute) const
    {
        if (!condition)
            throw refus(nom, faute);
    }
    Erreur refus(const char *nom, const QString &faute) const
    {
        return Erreur("Moteurs : " + m_sujet + ", " + nom + " : " + faute);
    }

private:
    QJsonValue valeur(const char *nom, bool obligatoire = false) const
    {
        const QJsonValue v = m_objet.value(QLatin1String(nom));
        exiger(!obligatoire || !v.isUndefined(), nom, "absent");
        return v;
    }

    QString m_sujet;
    QJsonObject m_objet;
};

static std::shared_ptr<const FamilleMoteurs> lireFamille(const QString &nom, const QJsonValue &valeur)
{
    const Lecteur l("famille " + nom, valeur);
    auto f = std::make_shared<FamilleMoteurs>();
    f->nom = nom;
    f->adresse = l.texte("adresse", true);
    l.exiger(QRegularExpression("^#?https?://[^/\\s]").match(f->adresse).hasMatch(), "adresse",
             "http ou https attendu");
    l.exiger(f->adresse.contains("[*MC*]"), "adresse", "[*MC*] absent");
    f->charset = l.entier("charset", 0);
    l.exiger(f->charset >= 0 && f->charset <= 3, "charset", "0 à 3 attendu");
    f->motindex = l.texte("motindex");
    l.exiger(f->motindex.isEmpty() || f->motindex.contains("[*SITE*]"), "motindex", "[*SITE*] absent");
    for (const auto &[cle, v] : l.textes("entetes"))
        f->entetes.append({cle.toUtf8(), v.toUtf8()});
    f->cout = l.entier("cout", 100);
    l.exiger(f->cout >= 0, "cout", "négatif");
    f->relaisSeul = l.booleen("relaisSeul");

    f->bloc = l.motif("bloc", true);
    f->lien = l.motif("lien", true);
    f->titre = l.motif("titre");
    f->affichee = l.motif("affichee");
    f->afficheeSansChemin = l.booleen("afficheeSansChemin");
    f->exclus = l.expression("exclus");
    if (const auto r = l.objet("redirection")) {
        f->redirection = r->expression("motif", true);
        r->exiger(f->redirection.captureCount() > 0, "motif", "groupe absent");
        const QString code = r->texte("code", true);
        r->exiger(code == "url" || code == "base64", "code", "url ou base64 attendu");
        f->redirectionBase64 = code == "base64";
    }
    f->suivante = l.motif("suivante");
    f->annonce = l.motif("annonce");
    f->vide = l.motif("vide");
    f->mur = l.motif("mur");
    if (const auto c = l.objet("captcha")) {
        f->captcha = c->motif("formulaire", true);
        f->captchaImage = c->motif("image", true);
        f->captchaChamp = c->motif("champ", true);
    }
    f->temoin = l.texte("temoin").simplified();
    l.exiger(f->temoin.isEmpty() || f->temoin.contains(' '), "temoin", "plusieurs mots attendus");
    f->pertinence = l.booleen("pertinence");
    l.exiger(!f->pertinence || !f->temoin.isEmpty(), "pertinence", "la famille n'a pas de temoin");
    return f;
}

QByteArray MoteurDecrit::codeLangue() const
{
    // By the codes of TabLangue.
    static constexpr const char *CODES[] = {"",   "fr", "en", "de", "es", "it", "pt", "nl", "sv", "no", "da", "fi",
                                            "sk", "pl", "cs", "ar", "pl", "et", "lt", "he", "ro", "ru", "bg", "el",
                                            "hu", "zh", "ko", "ur", "ja", "vi", "tr", "id", "th", "uk"};
    if (const QString code = valeurs.value("LANGUE"); !code.isEmpty())
        return code.toUtf8().toPercentEncoding();
    return langue >= 0 && langue < int(std::size(CODES)) ? CODES[langue] : "";
}

DescriptionsMoteurs::DescriptionsMoteurs(const QByteArray &json)
    : m_empreinte(QCryptographicHash::hash(json, QCryptographicHash::Sha256))
{
    QJsonParseError faute;
    const QJsonDocument document = QJsonDocument::fromJson(json, &faute);
    if (faute.error != QJsonParseError::NoError)
        throw Erreur(
            QString("Moteurs : fichier illisible à l'octet %1 : %2").arg(faute.offset).arg(faute.errorString()));
    const Lecteur fichier("fichier", document.isObject() ? QJsonValue(document.object()) : QJsonValue());
    m_version = fichier.entier("version", 0);
    fichier.exiger(m_version > 0, "version", "absente");

    QHash<QString, std::shared_ptr<const FamilleMoteurs>> familles;
    const QJsonObject lesFamilles = document.object()["familles"].toObject();
    for (auto i = lesFamilles.begin(); i != lesFamilles.end(); ++i)
        familles.insert(i.key(), lireFamille(i.key(), i.value()));

    const QJsonArray lesMoteurs = document.object()["moteurs"].toArray();
    fichier.exiger(!lesMoteurs.isEmpty(), "moteurs", "absents");
    for (const QJsonValue &valeur : lesMoteurs) {
        const int id = valeur["id"].toInt();
        const Lecteur l("moteur " + (id > 0 ? QString::number(id) : valeur["nom"].toString()), valeur);
        l.exiger(l.entier("id", 0) > 0 && !m_parId.contains(id), "id", "absent ou répété");
        MoteurDecrit m;
        m.id = id;
        m.nom = l.texte("nom", true);
        if (const QString anglais = l.texte("nomAnglais"); langueAnglaise() && !anglais.isEmpty())
            m.nom = anglais;
        m.pays = l.entier("pays", 0);
        m.langue = l.entier("langue", 0);
        m.type = l.entier("type", 1);
        m.positions = l.booleen("positions");
        m.backlinks = l.booleen("backlinks");
        m.index = l.booleen("index");
        for (const auto &[cle, v] : l.textes("valeurs"))
            m.valeurs.insert(cle, v);
        if (const QString famille = l.texte("famille"); !famille.isEmpty()) {
            m.famille = familles.value(famille);
            l.exiger(m.famille != nullptr, "famille", "inconnue : " + famille);
            static const QRegularExpression emplacement(R"(\[\*(\w+)\*\])");
            for (auto i = emplacement.globalMatch(m.famille->adresse); i.hasNext();)
                if (const QString nom = i.next().captured(1); nom != "MC")
                    l.exiger(m.valeurs.contains(nom), "valeurs", nom + " absent");
        }
        l.exiger(m.famille || !(m.positions || m.index), "famille", "absente");
        l.exiger(!m.index || !m.famille->motindex.isEmpty(), "index", "la famille n'a pas de motindex");
        m_parId.insert(id, m_moteurs.size());
        m_moteurs.append(std::move(m));
    }
}

const MoteurDecrit *DescriptionsMoteurs::moteur(int id) const
{
    const auto i = m_parId.constFind(id);
    return i == m_parId.constEnd() ? nullptr : &m_moteurs[*i];
}
