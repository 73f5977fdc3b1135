#include "results/page/recuperation.h"
#include "tests/collection/backlinks/BancLiens.h"
#include "tests/collection/crawler/Banc.h"

#include <malloc.h>

// Pages made to hurt, for all who read pages: none takes 300 MB or 30 seconds, and the run ends.
class PagesHostilesMesure : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void lire_data();
    void lire();

private:
    static qint64 etat(const char *nom) // of this process, in kB
    {
        QFile fichier("/proc/self/status");
        const QByteArray lignes = fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
        return lignes.mid(lignes.indexOf(nom) + qstrlen(nom)).simplified().split(' ').first().toLongLong();
    }

    BaseDeTest base;
    QMap<QByteArray, Reponse> pages;
};

void PagesHostilesMesure::initTestCase()
{
    const QByteArray debut = "<base href='http://www.chaussures-essai.fr/" + QByteArray(1900, 'b') + "/'>";
    const auto page = [&](const QByteArray &motif) {
        return Reponse{.type = "text/html", .corps = debut + motif.repeated((8'000'000 - debut.size()) / motif.size())};
    };
    QByteArray vocabulaire;
    for (int mot = 0; vocabulaire.size() < 8'000'000; ++mot)
        vocabulaire += QByteArray::number(1'000'000 + mot, 36) + ' ';
    pages = {{"/vocabulaire", {.type = "text/html", .corps = vocabulaire}},
             {"/liens", page("<a href=a><a href=b>")},
             {"/images", page("<img src=a><img src=b>")},
             {"/mots", page("<p>a <a href=a>&#x1F6B2;</a>")},
             {"/entetes",
              {.type = "text/html",
               .corps = "1\r\nx\r\n0\r\n",
               .entetes = {{"Transfer-Encoding", "chunked"}},
               .sansFin = QByteArray("X-Suite: encore\r\n").repeated(4000)}}};
}

void PagesHostilesMesure::lire_data()
{
    QTest::addColumn<QByteArray>("page");
    QTest::addColumn<Genre>("lecteur");
    for (const QByteArray &page : pages.keys())
        for (const auto &[nom, genre] :
             {std::pair("audit", Genre::ANS), std::pair("backlinks", Genre::NOT), std::pair("page", Genre::PAGE)})
            QTest::newRow(page.mid(1) + ' ' + nom) << page << genre;
}

void PagesHostilesMesure::lire()
{
    QFETCH(QByteArray, page);
    QFETCH(Genre, lecteur);
    struct Source : SourceLiens
    {
        std::optional<LiensAnnonces> demander(SourceRequetes &, const QString &site, const ParametresProxy &) override
        {
            return site.contains("chaussures") ? std::optional(LiensAnnonces{1, {page}}) : std::nullopt;
        }
        QString adresse() const override { return "http://127.0.0.1"; }
        QString page;
    };
    Monde monde;
    monde.ajouter("/", [&](const Demande &demande) {
        if (demande.chemin == "/")
            return Reponse{.type = "text/html", .corps = "<a href='" + page + "'>ici</a>"};
        return pages.value(demande.chemin, {.statut = 404});
    });
    QVERIFY(monde.ecouter(0));

    malloc_trim(0);
    const qint64 avant = etat("VmRSS:");
    QFile remise("/proc/self/clear_refs");
    QVERIFY(remise.open(QIODevice::WriteOnly) && remise.write("5") == 1);
    remise.close();
    QElapsedTimer horloge;
    horloge.start();
    if (lecteur == Genre::ANS) {
        QCOMPARE(Banc(base, monde.adresse(), {}).executer(), "F");
    } else if (lecteur == Genre::NOT) {
        BancLiens banc(base);
        const auto source = std::make_shared<Source>();
        source->page = monde.adresse() + page;
        banc.sources = {{MOTEUR_SEARCH_CONSOLE, source}};
        QCOMPARE(banc.executer(), "F");
    } else {
        aCote([&] {
            const TGestionRecuperationUnePage lue(monde.adresse() + page, recuperer(monde.adresse() + page));
            ImagesPage(lue).listeImages(FiltreImages::Differentes);
        });
    }
    const qint64 duree = horloge.elapsed(), memoire = (etat("VmHWM:") - avant) / 1024;
    qInfo("%lld ms, %lld MB", duree, memoire);
    QVERIFY(duree < 30'000 && memoire < 300);
}

QTEST_GUILESS_MAIN(PagesHostilesMesure)
#include "PagesHostilesMesure.moc"
