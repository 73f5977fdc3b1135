#include "projects/example/ProjetExemple.h"
#include "reporting/ApercuHTML.h"
#include "reporting/dialog/FichierRapport.h"
#include "reporting/editor/RapportsApercu.h"
#include "reporting/editor/TFrameExportChoixFiltre.h"
#include "reporting/outilsEcran.h"
#include "reporting/styles/TFrameGestionCSS.h"
#include "tests/support/BaseDeTest.h"

#include <QElapsedTimer>
#include <QPlainTextEdit>
#include <QRadioButton>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

static constexpr int PATIENCE = 200'000;
static constexpr int ARRET_MAX = 250; // milliseconds that the main thread may be away

// The screens of the export, on a rank tracking of 500 keywords.
class EcransExportMesure : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void frappe();
    void fenetreVivante();

private:
    ContexteExport m_contexte;
};

// The longest time without an event, until `fini` is set.
static qint64 plusLongArret(const bool &fini)
{
    qint64 arret = 0;
    QElapsedTimer temps;
    QTimer battement;
    battement.callOnTimeout([&] { arret = std::max(arret, temps.restart()); });
    temps.start();
    battement.start(10);
    return QTest::qWaitFor([&] { return fini; }, PATIENCE) ? std::max(arret, temps.elapsed()) : PATIENCE;
}

void EcransExportMesure::initTestCase()
{
    const auto base = std::make_shared<BaseDeTest>();
    const AnalyseExemple analyse = semerProjet(*base, "Grand", {.motsCles = 500}).analyses.first();
    m_contexte = {base, analyse.genre, {analyse.ids.projet, analyse.ids.profil, analyse.rapports.last()}};
}

void EcransExportMesure::frappe()
{
    QWidget hote;
    auto *cadre = new TFrameGestionCSS(m_contexte);
    cadre->setParent(&hote);
    hote.show();
    QSignalSpy apercus(cadre->WebBrowser, &ApercuHTML::rafraichi);
    cadre->ouvrir(1);
    QVERIFY(apercus.wait(PATIENCE));
    apercus.clear();
    for (int touche = 0; touche < 50; ++touche) {
        cadre->Memo_editeurCSS->insertPlainText("a");
        QTest::qWait(20);
    }
    QTest::qWait(2000);
    qInfo("50 keys: %d refreshes", int(apercus.size()));
    QVERIFY(apercus.size() == 1 || apercus.size() == 2);
}

void EcransExportMesure::fenetreVivante()
{
    const QTemporaryDir dossier;
    QWidget hote;
    hote.resize(1000, 700);
    hote.show();
    for (const auto format : {FichierRapport::HTML, FichierRapport::PDF, FichierRapport::CSV}) {
        const FichierRapport fichier{format, dossier.path(), "rapport"};
        bool fini = false;
        patienter(
            &hote, {}, [&] { fichier.ecrire(m_contexte, {.idModele = 2}); }, [&](bool) { fini = true; });
        const qint64 arret = plusLongArret(fini);
        qInfo("%s: away for %lld ms at most", qPrintable(fichier.extension()), arret);
        QVERIFY(QFile::exists(fichier.chemin()) && arret <= ARRET_MAX);
    }

    const TGestionExportation catalogue;
    TFrameExportChoixFiltre cadre(*catalogue.Exportation(0), {tb_exportTab, "t=0"},
                                  std::make_shared<RapportsApercu>(m_contexte), 1);
    bool fini = false;
    connect(cadre.WebBrowser, &ApercuHTML::rafraichi, this, [&] { fini = true; });
    cadre.rd_valeur->click();
    const qint64 arret = plusLongArret(fini);
    qInfo("preview: away for %lld ms at most", arret);
    QVERIFY(QFile::exists(cadre.WebBrowser->fichier()) && arret <= ARRET_MAX);
}

QTEST_MAIN(EcransExportMesure)
#include "EcransExportMesure.moc"
