// lire-page [--type CONTENT-TYPE] [--adresse ADDRESS] [--tableau] FILE...
// Prints what the page analyser finds in each file, as one line of JSON. Needs no database.

#include "results/page/ImagesPage.h"
#include "results/page/TGestionRecuperationUnePage.h"
#include "results/page/tableauContenu.h"

#include <QCommandLineParser>
#include <QJsonArray>

#include <cstdio>

template<class Liste, class Decrire>
static QJsonArray enListe(const Liste &liste, Decrire decrire)
{
    QJsonArray resultat;
    for (const auto &element : liste)
        resultat.append(decrire(element));
    return resultat;
}

static QJsonObject motsSignificatifs(const Tan &analyse)
{
    // Sorted first: a JSON object takes its keys quickly only in their order.
    std::vector<Tpage_Mot> mots = analyse.mots();
    std::ranges::sort(mots, {}, &Tpage_Mot::texte);
    QJsonObject resultat;
    for (const Tpage_Mot &mot : mots)
        if (!mot.ignore)
            resultat.insert(mot.texte, QJsonArray{mot.occurrences, texteDecimal(mot.poids, 6).toDouble()});
    return resultat;
}

static QJsonArray tableau(const Tan &analyse)
{
    const Corpus vide;
    return enListe(tableauContenu(analyse, ZonePage::Toutes, &vide), [rang = 0](const ValeursMotCle &ligne) mutable {
        return QJsonArray{QString::number(++rang),
                          ligne.texte,
                          QString::number(ligne.poids),
                          ligne.texteDensitePonderee(),
                          QString::number(ligne.occurrences),
                          ligne.texteDensite()};
    });
}

static QJsonObject decrire(const TGestionRecuperationUnePage &page)
{
    const Tan &analyse = page.analyse();
    const auto ligne = [](const Tpage_FullLigne &l) { return QJsonArray{int(l.zone), l.texte}; };
    const auto lien = [](const LienPage &l) {
        return QJsonArray{l.ecrite, l.resolue, l.ancre, l.nofollow, l.memeSite};
    };
    const auto image = [](const TInfoImageRec &i) { return QJsonArray{i.url, i.alt}; };
    return {{"titre", page.getTitre()},
            {"titreCourt", page.getTitreCourt()},
            {"extrait", page.getExtrait(50)},
            {"description", analyse.GetMetaDescr()},
            {"canonique", analyse.canonique()},
            {"refresh", analyse.refresh()},
            {"noindex", analyse.noindex()},
            {"nofollow", analyse.nofollow()},
            {"h1", QJsonArray::fromStringList(analyse.h1())},
            {"lignes", enListe(analyse.lignes(), ligne)},
            {"mots", motsSignificatifs(analyse)},
            {"liens", enListe(page.liens(), lien)},
            {"images", enListe(ImagesPage(page).listeImages(FiltreImages::Toutes), image)}};
}

int main(int argc, char **argv)
{
    QStringList arguments;
    for (int i = 0; i < argc; ++i)
        arguments += QString::fromUtf8(argv[i]);
    QCommandLineParser ligne;
    ligne.addOptions({{"type", "", "type"}, {"adresse", "", "adresse"}, {"tableau", ""}});
    if (!ligne.parse(arguments) || ligne.positionalArguments().isEmpty()) {
        fputs("usage : lire-page [--type CONTENT-TYPE] [--adresse ADRESSE] [--tableau] FICHIER...\n", stderr);
        return 2;
    }

    int code = 0;
    for (const QString &nom : ligne.positionalArguments()) {
        QFile fichier(nom);
        if (!fichier.open(QIODevice::ReadOnly)) {
            fprintf(stderr, "%s : %s\n", qUtf8Printable(nom), qUtf8Printable(fichier.errorString()));
            code = 1;
            continue;
        }
        const TGestionRecuperationUnePage page(
            nom, {.adresse = ligne.value("adresse"), .corps = fichier.readAll(), .typeContenu = ligne.value("type")});
        QJsonObject resultat = decrire(page);
        if (ligne.isSet("tableau"))
            resultat["tableau"] = tableau(page.analyse());
        puts(QJsonDocument(resultat).toJson(QJsonDocument::Compact).constData());
    }
    return code;
}
