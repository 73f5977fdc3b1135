#include "moduleshell/TInterf.h"

#include "controls/TApplicationKorvel.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/Tpopupmessage.h"
#include "moduleshell/AttenteRapport.h"
#include "moduleshell/TFormSlave.h"
#include "moduleshell/TFrametopAnalyse.h"
#include "projects/ProjetsProfils.h"
#include "projects/example/ProjetExemple.h"
#include "runtime/link/ServeurLien.h"
#include "runtime/link/codesLien.h"
#include "tests/support/BaseDeTest.h"

#include <QLineEdit>
#include <QPushButton>
#include <QSignalSpy>
#include <QTest>

#include <atomic>
#include <semaphore>

static const QString PHRASE = "0123456780";

// Notes what the window asks of it. It answers a load by itself unless `retenu`.
class Ecran : public EcranModule
{
public:
    using EcranModule::EcranModule;
    using EcranModule::services;

    QStringList onglets(bool complet) const override { return complet ? QStringList{"un", "deux"} : QStringList{"un"}; }
    void charger(const IdsRapport &ids, bool complet) override
    {
        appels << QString("charger %1 %2").arg(ids.rapport).arg(complet);
        if (!retenu)
            emit charge(erreur);
    }
    bool afficherVue(int n) override
    {
        appels << QString("vue %1").arg(n);
        return true;
    }
    void progression(int pourcent) override
    {
        appels << QString("progression %1").arg(pourcent);
        if (retenu) // the load ends just when a newer one begins
            QTimer::singleShot(0, this, [this] { emit charge({}); });
    }
    void parametreModifie(int genre, int id) override { appels << QString("parametre %1 %2").arg(genre).arg(id); }
    void autresRapportsSupprimes() override { ++suppressions; }
    void autreRapportFini() override { appels << "autre rapport"; }
    void traficRecu() override { appels << "trafic"; }
    void masquerAide(bool masquer) override { appels << QString("aide %1").arg(!masquer); }
    void recevoir(const QString &texte) override { appels << "texte " + texte; }
    bool occupe() const override { return travaille; }

    QStringList prendre() { return std::exchange(appels, {}); }

    QStringList appels;
    QString erreur;
    bool retenu = false, travaille = false;
    int suppressions = 0;
};

struct ServeurOuvert : ServeurLien
{
    ServeurOuvert() : ServeurLien(0, PHRASE) { ecouter(); }
};

// A module window with the workbench's end of its link.
struct Banc
{
    Banc(BaseDeTest &base, Genre genre, const TInterf::OuvrirBase &ouvrirBase = {})
        : lien(ChiffrerTexte("46000.5#" + PHRASE, phrase(Phrase::Jeton)), serveur.port()),
          fenetre(
              ligneModule(genre), lien,
              [this](ServicesModule &services) {
                  ecran = new Ecran(services);
                  ecran->erreur = premiereErreur;
                  return ecran;
              },
              ouvrirBase ? ouvrirBase : [&base] { return std::make_unique<TGestionZeltoConnction>(base.params()); })
    {
        serveur.traiter = [this](Lien &, int code, const QString &texte) {
            if (code != 4) // it only tells that the window became active
                recus << QString("%1 %2").arg(code).arg(texte).trimmed();
        };
        lien.traiter = [this](int code, const QString &texte) { fenetre.traiter(code, texte); };
        lien.Connecter(7);
        // A message box holds whoever opened it.
        QObject::connect(&fermeur, &QTimer::timeout, &fenetre, [this] {
            const auto *boite = fenetre.findChild<Tpopupmessage *>();
            if (!boite || !boite->isVisible())
                return;
            ++messages;
            Tpopupmessage::FermerTout();
        });
        fermeur.start(20);
    }
    void dire(int code, const QString &texte = {}) { serveur.liens().first()->envoyer(code, texte); }
    void ouvrir(const IdsRapport &ids)
    {
        QTRY_COMPARE(recus.value(0), "1 46000.5#7");
        dire(2, QString("%1#%2#%3#7").arg(ids.projet).arg(ids.profil).arg(ids.rapport));
        QTRY_COMPARE(recus.value(1), "3");
        recus.clear();
        dire(4);
        QTRY_VERIFY(recus.contains("14"));
        recus.clear();
    }
    TZeltoComboBox *liste() { return fenetre.findChild<TZeltoComboBox *>(); }
    TFrametopAnalyse *entete() { return fenetre.findChild<TFrametopAnalyse *>(); }

    QStringList recus;
    QString premiereErreur;
    ServeurOuvert serveur;
    TFormSlave lien;
    Ecran *ecran = nullptr;
    TInterf fenetre;
    QTimer fermeur;
    int messages = 0;
};

class TInterfTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void cleanupTestCase() { base.reset(); }
    void choixDuRapport();
    void ongletsAuClavier();
    void rapportEnCours();
    void saisieDansUnPopup();
    void retourALOnglet();
    void finSousUnPopup();
    void finPendantUnChargement();
    void premierRapport();
    void chargementManque();
    void premierChargementManque();
    void serveurMuet();
    void connexionManquee();
    void rapportVerifie();
    void pageAuditee();
    void demandes();
    void enregistrementFaux();
    void enonces();

private:
    IdsRapport analyse(const ProjetSeme &projet, Genre genre, int rapport) const
    {
        for (const AnalyseExemple &a : projet.analyses)
            if (a.genre == genre)
                return {a.ids.projet, a.ids.profil, a.rapports.at(rapport)};
        return {};
    }
    void sql(const QString &texte) { base->ExecSQL({"essai", 1, texte}); }

    std::unique_ptr<BaseDeTest> base;
    ProjetSeme fini, enCours;
};

void TInterfTest::initTestCase()
{
    base = std::make_unique<BaseDeTest>();
    fini = semerProjet(*base, "fini");
    TailleExemple taille;
    taille.enCours = true;
    enCours = semerProjet(*base, "en cours", taille);
}

void TInterfTest::choixDuRapport()
{
    Banc banc(*base, Genre::POS);
    const IdsRapport ancien = analyse(fini, Genre::POS, 0);
    banc.ouvrir(ancien);
    QCOMPARE(banc.ecran->prendre(), QStringList({QString("charger %1 1").arg(ancien.rapport), "vue 1"}));
    QCOMPARE(banc.liste()->GetValeur(), ancien.rapport);
    QVERIFY(banc.liste()->GetItem(0)->Libelle.startsWith("Dernière (il y a "));
    const QString hier = banc.liste()->GetItem(0)->Libelle;
    static_cast<TApplicationKorvel *>(qApp)->suivreJour(QDate::currentDate().addDays(1));
    QVERIFY(banc.liste()->GetItem(0)->Libelle != hier);

    // A run starts or ends: the list is read anew, the shown report stays, and so does the open list.
    QTest::keyClick(banc.liste(), Qt::Key_F4);
    banc.dire(8, "12345");
    banc.dire(7, "12345");
    QTRY_COMPARE(banc.ecran->appels, QStringList({"progression 100", "autre rapport"}));
    banc.dire(MsgModule::TRAFIC);
    QTRY_COMPARE(banc.ecran->appels.last(), "trafic");
    QCOMPARE(banc.liste()->GetValeur(), ancien.rapport);
    QVERIFY(QApplication::activePopupWidget());
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Escape);

    banc.ecran->travaille = true;
    QTest::keyClick(banc.liste(), Qt::Key_Up);
    QTRY_COMPARE(banc.messages, 1);
    QCOMPARE(banc.liste()->GetValeur(), ancien.rapport);
    banc.ecran->prendre();

    banc.ecran->travaille = false;
    QTest::keyClick(banc.liste(), Qt::Key_Up);
    QTRY_COMPARE(banc.recus, QStringList("3"));
    QCOMPARE(banc.ecran->prendre().first(), QString("charger %1 1").arg(analyse(fini, Genre::POS, 1).rapport));
}

void TInterfTest::ongletsAuClavier()
{
    Banc banc(*base, Genre::POS);
    banc.ouvrir(analyse(fini, Genre::POS, 0));
    banc.ecran->prendre();
    banc.ecran->setFocusPolicy(Qt::StrongFocus);
    const auto presser = [&](Qt::Key touche) { QTest::keyClick(banc.fenetre.focusWidget(), touche); };
    QCOMPARE(banc.fenetre.focusWidget(), banc.liste());
    presser(Qt::Key_Right); // no key of the list chooses a tab
    presser(Qt::Key_Return);
    presser(Qt::Key_Tab);
    presser(Qt::Key_Tab); // past the export
    QCOMPARE(banc.fenetre.focusWidget(), banc.entete());
    presser(Qt::Key_Return); // the open one
    QCOMPARE(banc.ecran->prendre(), QStringList());
    presser(Qt::Key_Right);
    presser(Qt::Key_Return);
    QCOMPARE(banc.ecran->prendre(), QStringList("vue 2"));

    presser(Qt::Key_Tab);
    QCOMPARE(banc.fenetre.focusWidget(), banc.ecran);
    const QImage sansCadre = banc.entete()->grab().toImage();
    QTest::mouseClick(banc.fenetre.windowHandle(), Qt::LeftButton, {}, {400, 5});
    QCOMPARE(banc.fenetre.focusWidget(), banc.entete());
    QCOMPARE(banc.entete()->grab().toImage(), sansCadre);
}

void TInterfTest::rapportEnCours()
{
    Banc banc(*base, Genre::LEAD);
    IdsRapport ids = analyse(enCours, Genre::LEAD, 0);
    TZeltoQuery q =
        base->Open({"essai", 2, R"(SELECT id FROM "prj[*P*]".rapports WHERE idprofil = [*A*] AND etat <> 'F')"},
                   Valeurs().entier("P", ids.projet).entier("A", ids.profil));
    QVERIFY(q.suivante());
    ids.rapport = int(q.entier(0));
    banc.ouvrir(ids);
    QCOMPARE(banc.ecran->appels.first(), QString("charger %1 0").arg(ids.rapport));
    QVERIFY(banc.ecran->prendre().last().startsWith("progression ")); // without waiting for a message
    QCOMPARE(banc.entete()->onglets(), QStringList("un"));

    for (int n = 51; n <= 53; ++n)
        banc.dire(6, QString::number(n));
    QTRY_COMPARE(banc.ecran->appels, QStringList("progression 53"));
    QTest::qWait(300);
    QCOMPARE(banc.ecran->prendre(), QStringList("progression 53"));

    sql(QString(R"(UPDATE "prj%1".rapports SET etat = 'F' WHERE id = %2)").arg(ids.projet).arg(ids.rapport));
    banc.dire(7, QString::number(ids.rapport));
    QTRY_COMPARE(banc.entete()->onglets(), QStringList({"un", "deux"}));
    QVERIFY(banc.ecran->appels.contains(QString("charger %1 1").arg(ids.rapport)));

    // The analysis lost its last report.
    QSignalSpy fin(&banc.fenetre, &TInterf::fini);
    sql(QString(R"(DELETE FROM "prj%1".rapports WHERE idprofil = %2)").arg(ids.projet).arg(ids.profil));
    banc.dire(7, QString::number(ids.rapport));
    QTRY_COMPARE(fin.size(), 1);
    QCOMPARE(fin.first().first().toString(), QString());
}

// The workbench hears of it before it may close the module.
void TInterfTest::saisieDansUnPopup()
{
    Banc banc(*base, Genre::POS);
    banc.ouvrir(analyse(fini, Genre::POS, 0));
    TpopUpModelGenerique popup(&banc.fenetre);
    popup.AfficherPleineZone(&banc.fenetre);
    popup.FermeParEchap = false;
    QTest::keyClick(&popup, Qt::Key_A);
    QTRY_COMPARE(banc.recus, QStringList("20 1"));
    popup.Fermer();
    QTRY_COMPARE(banc.recus, QStringList({"20 1", "20 0"}));
}

// Else a blank in the text would press a button of the popup.
void TInterfTest::retourALOnglet()
{
    Banc banc(*base, Genre::POS);
    banc.ouvrir(analyse(fini, Genre::POS, 0));
    TpopUpModelGenerique popup(&banc.fenetre);
    auto *panneau = new QWidget;
    new QPushButton(panneau);
    auto *texte = new QLineEdit(panneau);
    popup.setPanelContenu(panneau);
    popup.AfficherPleineZone(&banc.fenetre);
    texte->setFocus();
    banc.dire(MsgModule::CACHER);
    QTRY_VERIFY(!banc.fenetre.isVisible());
    banc.dire(MsgModule::MONTRER);
    QTRY_VERIFY(banc.fenetre.isVisible());
    QCOMPARE(banc.fenetre.focusWidget(), texte);
}

// What the user types is not thrown away by a run that ends.
void TInterfTest::finSousUnPopup()
{
    Banc banc(*base, Genre::NOT);
    const IdsRapport ids = analyse(fini, Genre::NOT, 1);
    banc.ouvrir(ids);
    banc.ecran->prendre();
    TpopUpModelGenerique popup;
    popup.setPanelContenu(new QWidget);
    popup.AfficherPleineZone(&banc.fenetre);
    banc.dire(7, QString::number(ids.rapport));
    QTRY_COMPARE(banc.ecran->appels, QStringList("progression 100"));
    QTest::qWait(300);
    QVERIFY(popup.EstAffiche());
    QCOMPARE(banc.ecran->appels.size(), 1);
    popup.Fermer();
    QTRY_COMPARE(banc.ecran->appels.value(1), QString("charger %1 1").arg(ids.rapport));
}

void TInterfTest::finPendantUnChargement()
{
    Banc banc(*base, Genre::POS);
    const IdsRapport ids = analyse(fini, Genre::POS, 1);
    banc.ouvrir(analyse(fini, Genre::POS, 2));
    banc.ecran->prendre();
    banc.ecran->retenu = true;
    QTest::keyClick(banc.liste(), Qt::Key_Down);
    const QString charger = QString("charger %1 1").arg(ids.rapport);
    QTRY_COMPARE(banc.ecran->appels, QStringList(charger));
    banc.dire(7, QString::number(ids.rapport));
    QTRY_COMPARE(banc.ecran->appels, QStringList({charger, "progression 100", charger}));
    emit banc.ecran->charge({});
    QCOMPARE(banc.ecran->appels.last(), "vue 1");
    QTRY_COMPARE(banc.recus, QStringList("3"));
}

void TInterfTest::premierRapport()
{
    const int profil = ProjetsProfils_Creer(*base, fini.id, Genre::PRES);
    Banc banc(*base, Genre::PRES);
    banc.ouvrir({fini.id, profil, -1});
    QVERIFY(!banc.ecran);
    QVERIFY(!banc.entete()->isVisible());
    banc.dire(7, "1"); // of no concern yet
    sql(QString(R"(INSERT INTO "prj%1".rapports (id, idprofil, date, etat) VALUES (777, %2, now(), 'F'))")
            .arg(fini.id)
            .arg(profil));
    QTRY_COMPARE(banc.recus, QStringList("3"));
    QCOMPARE(banc.ecran->appels.value(0), "charger 777 1");
    QVERIFY(banc.entete()->isVisible());
}

void TInterfTest::chargementManque()
{
    Banc banc(*base, Genre::POS);
    const IdsRapport ids = analyse(fini, Genre::POS, 2);
    banc.ouvrir(ids);
    banc.ecran->prendre();
    banc.ecran->erreur = "panne";
    QTest::keyClick(banc.liste(), Qt::Key_Down);
    QTRY_COMPARE(banc.recus, QStringList("3"));
    QCOMPARE(banc.liste()->GetValeur(), ids.rapport); // the former report stays
    QTRY_COMPARE(banc.messages, 1);

    // The list tries again.
    banc.ecran->erreur.clear();
    banc.ecran->prendre();
    banc.recus.clear();
    QTest::keyClick(banc.liste(), Qt::Key_Down);
    QTRY_COMPARE(banc.recus, QStringList("3"));
    QCOMPARE(banc.ecran->appels.size(), 2);

    // What is overtaken by a newer load is dropped.
    banc.ecran->retenu = true;
    banc.dire(2, QString("%1#%2#%3#7").arg(ids.projet).arg(ids.profil).arg(analyse(fini, Genre::POS, 0).rapport));
    banc.dire(2, QString("%1#%2#%3#7").arg(ids.projet).arg(ids.profil).arg(ids.rapport));
    QTRY_COMPARE(banc.ecran->appels.size(), 3);
    QTest::qWait(50);
    QCOMPARE(banc.ecran->appels.mid(2), QStringList(QString("charger %1 1").arg(ids.rapport)));
}

// The connection that is made ahead waits for its server. The window goes on, and takes the one that it is told of.
void TInterfTest::serveurMuet()
{
    std::binary_semaphore reponse(0);
    std::atomic_bool muet = true;
    Banc banc(*base, Genre::POS, [&] {
        if (muet.exchange(false))
            reponse.acquire();
        return std::make_unique<TGestionZeltoConnction>(base->params());
    });
    const auto fin = qScopeGuard([&] { reponse.release(); });
    QTRY_COMPARE(banc.recus.value(0), "1 46000.5#7");
    QTRY_VERIFY(!muet);
    const IdsRapport ids = analyse(fini, Genre::POS, 2);
    const ParamsConnexion acces = base->params();
    banc.dire(2, QString("%1#%2#%3#7##%4#%5#%6#%7#")
                     .arg(ids.projet)
                     .arg(ids.profil)
                     .arg(ids.rapport)
                     .arg(acces.hote)
                     .arg(acces.port)
                     .arg(acces.utilisateur, acces.motDePasse));
    QTRY_COMPARE(banc.recus.value(1), "3");
    QCOMPARE(banc.messages, 0);
}

// It is told once, and tried again when there is a reason to.
void TInterfTest::connexionManquee()
{
    std::atomic_bool panne = true;
    Banc banc(*base, Genre::POS, [&] {
        if (panne.exchange(false))
            throw Erreur("panne");
        return std::make_unique<TGestionZeltoConnction>(base->params());
    });
    const IdsRapport ids = analyse(fini, Genre::POS, 2);
    banc.ouvrir(ids);
    QTRY_COMPARE(banc.messages, 1);
    QCOMPARE(banc.ecran->prendre(), QStringList());
    banc.dire(7, "12345");
    QTRY_COMPARE(banc.ecran->appels.value(0), QString("charger %1 1").arg(ids.rapport));
}

void TInterfTest::premierChargementManque()
{
    Banc banc(*base, Genre::POS);
    banc.premiereErreur = "panne";
    const IdsRapport ids = analyse(fini, Genre::POS, 2);
    const QString charger = QString("charger %1 1").arg(ids.rapport);
    banc.ouvrir(ids);
    QTRY_COMPARE(banc.messages, 1);
    QCOMPARE(banc.ecran->prendre(), QStringList(charger));

    for (int message : {7, 8}) {
        banc.dire(message, "12345");
        QTRY_COMPARE(banc.messages, message - 5);
        QCOMPARE(banc.ecran->prendre(), QStringList(charger));
    }
    banc.ecran->erreur.clear();
    banc.dire(5);
    banc.dire(4);
    QTRY_COMPARE(banc.ecran->appels, QStringList({charger, "vue 1"}));
    QCOMPARE(banc.liste()->GetValeur(), ids.rapport);
}

void TInterfTest::rapportVerifie()
{
    const ProjetSeme projet = semerProjet(*base, "vérifié");
    Banc banc(*base, Genre::POS);
    const IdsRapport ids = analyse(projet, Genre::POS, 0);
    banc.ouvrir(ids);
    banc.ecran->prendre();
    const auto supprimer = [&](int numero) {
        sql(QString(R"(DELETE FROM "prj%1".rapports WHERE id = %2)")
                .arg(ids.projet)
                .arg(analyse(projet, Genre::POS, numero).rapport));
        banc.dire(MsgModule::NETTOYAGE);
    };
    banc.ecran->services.VerifierRapport();
    supprimer(1);
    QTRY_COMPARE(banc.liste()->count(), 2);
    QCOMPARE(banc.ecran->appels, QStringList());
    QCOMPARE(banc.ecran->suppressions, 1); // it may offer them for comparison
    supprimer(0);
    QTRY_COMPARE(banc.ecran->appels.value(0), QString("charger %1 1").arg(analyse(projet, Genre::POS, 2).rapport));
}

void TInterfTest::pageAuditee()
{
    Banc banc(*base, Genre::PAGE);
    banc.ouvrir({fini.id, PROFIL_PAGE, -1});
    banc.ecran->prendre();
    banc.dire(4, "http://un/#ancre¤2http://deux/");
    banc.dire(MsgModule::AIDE, "1");
    QTRY_COMPARE(banc.ecran->appels, QStringList({"texte http://un/#ancre", "texte http://deux/", "aide 0"}));
}

void TInterfTest::demandes()
{
    Banc banc(*base, Genre::POS);
    banc.ouvrir(analyse(fini, Genre::POS, 0));
    ServicesModule &services = banc.ecran->services;
    QVERIFY(services.base);
    QStringList reponses;
    const auto noter = [&](const QString &nom) {
        return [&reponses, nom](bool accorde) { reponses << nom + (accorde ? " oui" : " non"); };
    };
    services.DemanderAccord(ServicesModule::MODELE, 1, 2, noter("a"));
    services.DemanderAccord(ServicesModule::STYLE, 3, 0, noter("b"));
    services.SignalerPonderation(ServicesModule::MOTEURS);
    services.DemanderAnalysePage("http://x/#y");
    QTRY_COMPARE(banc.recus, QStringList({"18 13#1#2", "18 14#3#0", "9 1", "11 http://x/#y"}));
    banc.dire(18, "true");
    QTRY_COMPARE(reponses, QStringList("a oui"));
    banc.serveur.liens().first()->fermer();
    QTRY_COMPARE(reponses, QStringList({"a oui", "b non"}));
    services.DemanderAccord(ServicesModule::STYLE, 3, 0, noter("c"));
    QCOMPARE(reponses.last(), "c non");
}

void TInterfTest::enregistrementFaux()
{
    Banc banc(*base, Genre::POS);
    for (const char *faux : {"", "1#2", "1#x#3#7", "1#2#3#fenetre"})
        QVERIFY_THROWS_EXCEPTION(Erreur, banc.fenetre.traiter(2, faux));
}

// Counts what a routine asks of the database.
class Compteur : public SourceRequetes
{
public:
    explicit Compteur(SourceRequetes &base) : m_base(base) {}
    TZeltoQuery getQuery() override
    {
        ++nombre;
        return m_base.getQuery();
    }
    int nombre = 0;

protected:
    std::shared_ptr<TPool_ZeltoConnection> connexion(bool &) override { return {}; }

private:
    SourceRequetes &m_base;
};

void TInterfTest::enonces()
{
    const IdsRapport ids = analyse(fini, Genre::POS, 0);
    Compteur peu(*base), beaucoup(*base);
    EnteteAnalyse::lire(peu, ids, Genre::POS);
    sql(QString(R"(INSERT INTO "prj%1".rapports (id, idprofil, date, etat)
                   SELECT 1000 + n, %2, now() - n * interval '1 day', 'F' FROM generate_series(1, 500) n)")
            .arg(ids.projet)
            .arg(ids.profil));
    QVERIFY(EnteteAnalyse::lire(beaucoup, ids, Genre::POS).profil.rapports.size() > 500);
    QCOMPARE(beaucoup.nombre, peu.nombre);
}

int main(int argc, char **argv)
{
    const TApplicationKorvel application(argc, argv);
    TInterfTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "TInterfTest.moc"
