#include "platform/Textes.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"

#include <QRegularExpression>

static int langue = 0; // column of TexteBilingue::texte

void choisirLangue(const QString &code)
{
    langue = QString(code).remove('-').compare("engb", Qt::CaseInsensitive) == 0;
}

bool langueAnglaise()
{
    return langue == 1;
}

template<typename Valeur>
static QString remplacer(const QString &texte, Valeur valeur)
{
    QString resultat;
    qsizetype lu = 0;
    for (;;) {
        const qsizetype debut = texte.indexOf(QLatin1String("[*"), lu);
        const qsizetype fin = debut < 0 ? -1 : texte.indexOf(QLatin1String("*]"), debut + 2);
        if (fin < 0)
            return lu == 0 ? texte : resultat.append(QStringView(texte).mid(lu));
        const QStringView nom = QStringView(texte).mid(debut + 2, fin - debut - 2);
        resultat += QStringView(texte).mid(lu, debut - lu);
        if (const std::optional<QString> trouvee = valeur(nom)) {
            resultat += *trouvee;
            lu = fin + 2;
        } else {
            resultat += QLatin1String("[*");
            lu = debut + 2;
        }
    }
}

static QString remplacer(const QString &texte, const QList<Remplacement> &valeurs, bool html)
{
    return remplacer(texte, [&](QStringView nom) -> std::optional<QString> {
        for (const Remplacement &r : valeurs)
            if (nom == r.nom)
                return html ? r.valeur.toHtmlEscaped() : r.valeur;
        return {};
    });
}

QString remplir(const QString &texte, const QList<Remplacement> &valeurs)
{
    return remplacer(texte, valeurs, false);
}

QString remplirHTML(const QString &texte, const QList<Remplacement> &valeurs)
{
    return remplacer(texte, valeurs, true);
}

// A text must show also when the settings can't be read; whoever needs them to work says so.
static QString adresse(const QString &reglage)
{
    const QString defaut = reglage == "ADRESSE_MAJESTIC" ? "https://majestic.com"
                           : reglage == "ADRESSE_AHREFS" ? "https://ahrefs.com"
                                                         : "";
    try {
        const QString lue = Reglages::machine().lire(reglage).trimmed();
        return lue.isEmpty() ? defaut : lue;
    } catch (const Erreur &) {
        return defaut;
    }
}

static QString remplirAdresses(QString texte)
{
    // A link made of an unknown address and a path would lead to a wrong place.
    static const QRegularExpression lien(R"re(href="[^"]*\[\*(ADRESSE_\w+)\*\][^"]*")re");
    for (auto trouves = lien.globalMatch(QString(texte)); trouves.hasNext();) {
        const QRegularExpressionMatch trouve = trouves.next();
        if (adresse(trouve.captured(1)).isEmpty())
            texte.replace(trouve.captured(), "href=\"\"");
    }
    // Words within a sentence stay; an offer of more help that leads nowhere goes.
    static const QRegularExpression offre(R"( *<a href="">(en savoir plus|learn more)</a>)",
                                          QRegularExpression::CaseInsensitiveOption);
    texte.remove(offre);
    return remplacer(texte, [](QStringView nom) -> std::optional<QString> {
        if (!nom.startsWith(QLatin1String("ADRESSE_")))
            return {};
        return adresse(nom.toString()).toHtmlEscaped();
    });
}

QString TableauTextes::operator[](int place) const
{
    if (place < 0 || place >= nombre)
        return {};
    const TexteBilingue &t = textes[place];
    const QString texte = QString::fromRawData(reinterpret_cast<const QChar *>(t.texte[langue]), t.taille[langue]);
    return t.adresse ? remplirAdresses(texte) : texte;
}

QString TableCodes::libelle(int code) const
{
    for (int ligne = 0; ligne < nombre; ++ligne)
        if (textes[ligne].code == code)
            return (*this)[ligne];
    return {};
}
