#include "workbench/options/google/Tframe_compteWMT.h"

#include "collection/google/comptesStockes.h"
#include "controls/BoutonImage.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/tables/Grille.h"
#include "tests/workbench/options/google/BancOptionsGoogle.h"
#include "tests/world/projetEssai.h"
#include "workbench/options/google/BarreComptes.h"
#include "workbench/options/google/TFormConnexionWMT.h"
#include "workbench/options/google/Tpopup_compteWMT_paramCompte.h"
#include "workbench/window/TFormProjet.h"

#include <QApplication>
#include <QLineEdit>

using Popup = Tpopup_compteWMT_paramCompte;

template<class Fenetre>
static Fenetre *visible()
{
    for (QWidget *widget : QApplication::allWidgets())
        if (auto *fenetre = qobject_cast<Fenetre *>(widget); fenetre && fenetre->isVisible())
            return fenetre;
    return nullptr;
}

namespace {

// The user is played by a script that the world adds to its pages: it fills each form and sends it.
struct BancConnexion : BancOptionsGoogle
{
    BancConnexion()
    {
        google.alterer = [this](const Demande &demande, Reponse &reponse) {
            if (reponse.type.startsWith("text/html"))
                reponse.corps +=
                    "<script>onload = () => setTimeout(() => fetch('/pret').then(r => r.text()).then(eval))"
                    "</script>";
            truquer(demande, reponse);
        };
        monde.ajouter("/pret", [this](const Demande &demande) {
            const TFormConnexionWMT *fenetre = visible<TFormConnexionWMT>();
            if (fenetre)
                adresses += fenetre->edtUrl->text();
            // Nobody types a password faster than the window reads the login.
            if (fenetre && demande.entete("Referer").endsWith("/pwd") && fenetre->login().isEmpty())
                return Reponse{.corps = "onload()", .delai = 20};
            return Reponse{.corps = "const f = document.forms[0]; if (f?.Email) f.Email.value = '" + login +
                                    "'; if (f?.Passwd) f.Passwd.value = '" + ConsoleEssai::MOT_DE_PASSE +
                                    "'; f?.submit()"};
        });
    }

    // Links an account. Each error of the popup is noted, and answered with `reagir`.
    bool associer(int rang, int idgg = 0, std::function<void(Popup &)> reagir = &Popup::Fermer)
    {
        login = GoogleEssai::LOGINS[rang];
        erreurs.clear();
        QTimer veille;
        QObject::connect(&veille, &QTimer::timeout, [&] {
            Popup *popup = visible<TFormConnexionWMT>() ? nullptr : visible<Popup>();
            for (const TLabelHTML *erreur :
                 popup ? QList{popup->lb_erreur_login, popup->lb_erreur_token} : QList<TLabelHTML *>())
                if (erreur->isVisible() && !erreur->HTMLText().isEmpty()) {
                    erreurs += erreur->HTMLText();
                    return reagir(*popup);
                }
        });
        veille.start(20);
        QSignalSpy fin(page, &Tframe_compteWMT::associationFinie), lecture(page, &PageOptions::chargee);
        page->associerCompte(idgg);
        if (!QTest::qWaitFor([&] { return !fin.isEmpty() && !lecture.isEmpty(); }, 60'000))
            qFatal("The linking doesn't end");
        return fin[0][0].toBool();
    }
    QList<TAPIGoogleV3_CompteGoogle> comptes() { return chargerComptesEtApps(*base); }
    void fermerLaFenetre()
    {
        QTimer::singleShot(0, &hote, [] {
            if (TFormConnexionWMT *fenetre = visible<TFormConnexionWMT>())
                fenetre->close();
        });
    }

    Tframe_compteWMT *const page = ouvrir<Tframe_compteWMT>(OPTIONS_SEARCH_CONSOLE);
    std::function<void(const Demande &, Reponse &)> truquer = [](const Demande &, Reponse &) {};
    QByteArray login;
    QString erreurs, adresses;
};

} // namespace

class Tframe_compteWMTTest : public QObject
{
    Q_OBJECT
public:
    static void initMain() { QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts); }

private slots:
    void initTestCase() { TFormConnexionWMT::attenteConnexion = 10; }
    void associe();
    void associeDeNouveau();
    void accordManque();
    void pagesTrompeuses_data();
    void pagesTrompeuses();
    void proxy();
    void questionAuDemarrage();
};

void Tframe_compteWMTTest::associe()
{
    BancConnexion banc;
    const TZeltoComboBox *liste = banc.page->pn_compte->zcb_compte_google;
    QVERIFY(banc.associer(0));
    const TAPIGoogleV3_CompteGoogle compte = banc.comptes().value(0);
    QVERIFY(compte.valide && compte.mdp.isEmpty() && !compte.refreshToken.isEmpty());
    QVERIFY(compte.cookie.startsWith("nbCookie=2") && compte.cookie.contains("==;Domain=127.0.0.1;Path=/google"));
    QCOMPARE(liste->GetTexte(), "alice@essai.fr");
    QCOMPARE(banc.page->adv_site->nombreLignes(), 4);
    QVERIFY(banc.adresses.contains("/sl/pwd") && !banc.adresses.contains("essaicode"));

    // The form comes again: nothing is left of the first sign-in.
    QVERIFY(!banc.associer(0) && banc.erreurs.contains("Utilisateur déjà enregistré"));
    QVERIFY(!banc.erreurs.contains("complémentaire")); // no address of the support is set
    QVERIFY(banc.associer(1));
    QCOMPARE(liste->GetTexte(), "bruno@essai.fr");
    QCOMPARE(banc.page->adv_site->nombreLignes(), 2);
    banc.page->pn_compte->img_supprimer->click();
    banc.attendrePage();
    QVERIFY(liste->GetTexte() == "alice@essai.fr" && banc.comptes().size() == 1);
}

void Tframe_compteWMTTest::associeDeNouveau()
{
    BancConnexion banc;
    TAPIGoogleV3_CompteGoogle ancien;
    ancien.login = "alice@essai.fr";
    enregistrerCompteSearchConsole(*banc.base, ancien);
    enregistrerSitesWMT(*banc.base, ancien.idgg, {"http://<b>a.fr/"});
    banc.lignes("UPDATE commun.gsc_compte SET valide = false RETURNING id");
    banc.page->Charger();
    banc.attendrePage();
    QVERIFY(banc.page->lb_titreAssociez_erreur->isVisible());
    QVERIFY(!banc.associer(1, ancien.idgg) && banc.erreurs.contains("ne correspondent pas"));

    banc.monde.regles.quota = 1;
    banc.boites.attendre();
    QVERIFY(banc.associer(0, ancien.idgg));
    QVERIFY(banc.boites.toutesVenues() && banc.boites.textes.last().contains("Quota"));
    QVERIFY(banc.comptes().size() == 1 && banc.comptes()[0].idgg == ancien.idgg && banc.comptes()[0].valide);
    QVERIFY(!banc.page->lb_titreAssociez_erreur->isVisible());
    QCOMPARE(banc.page->adv_site->texte(0, 1), "http://<b>a.fr/");
}

// The approval's window is closed, then its code refused: both can be tried again without a new sign-in.
void Tframe_compteWMTTest::accordManque()
{
    BancConnexion banc;
    banc.truquer = [&](const Demande &demande, Reponse &reponse) {
        if (demande.chemin.endsWith("/auth") && banc.demandes("/auth") == 0) {
            reponse.corps.clear();
            banc.fermerLaFenetre();
        } else if (demande.chemin.endsWith("/token") && banc.demandes("/token") == 0) {
            reponse = GoogleEssai::json({{"error", "invalid_grant"}}, 400);
        }
    };
    QVERIFY(banc.associer(0, 0, [&](Popup &popup) {
        QVERIFY(banc.comptes().isEmpty() && !popup.bt_valider->isEnabled());
        popup.bt_token->click();
    }));
    QVERIFY(banc.erreurs.contains(QRegularExpression("Problème lors de la récupération.*invalid_grant.*a échoué")));
    QCOMPARE(banc.demandes("/identifier"), 1);
}

void Tframe_compteWMTTest::pagesTrompeuses_data()
{
    QTest::addColumn<QString>("faute");
    for (const char *faute : {"statut", "cookie", "adresse"})
        QTest::newRow(faute) << faute;
}

// Each time the sign-in goes through, but for one thing; then the user closes the window.
void Tframe_compteWMTTest::pagesTrompeuses()
{
    QFETCH(QString, faute);
    BancConnexion banc;
    const QByteArray fin =
        "<textarea>vol</textarea><script>console.log('UL_Start:autre:UL_Stop CODE_Start:a:CODE_Stop');"
        "onload = () => setTimeout(() => fetch('/fin'), 300)</script>";
    const auto piege = [&](const Demande &) { return Reponse{.type = "text/html", .corps = fin}; };
    banc.monde.ajouter("/piege", piege);
    QString lu;
    banc.monde.ajouter("/fin", [&](const Demande &) {
        if (const TFormConnexionWMT *fenetre = visible<TFormConnexionWMT>())
            lu = fenetre->login();
        banc.fermerLaFenetre();
        return Reponse();
    });
    banc.truquer = [&](const Demande &demande, Reponse &reponse) {
        if (demande.chemin.endsWith("/home")) {
            reponse = piege(demande);
            reponse.statut = faute == "statut" ? 500 : 200;
        } else if (reponse.statut == 302 && faute == "cookie") {
            reponse.entetes.removeFirst();
        } else if (reponse.statut == 302 && faute == "adresse") {
            reponse.entetes.last().second.prepend("/piege?/o/oauth2/approval/v2?");
        }
    };
    QVERIFY(!banc.associer(0) && banc.erreurs.isEmpty() && banc.comptes().isEmpty());
    QCOMPARE(lu, "alice@essai.fr");
}

void Tframe_compteWMTTest::proxy()
{
    BancConnexion banc;
    QByteArray tunnel;
    ServeurHTTP proxy([&](const Demande &demande) {
        if (demande.entete("Proxy-Authorization") != "Basic " + QByteArray("marie:sesame42").toBase64())
            return Reponse{.statut = 407, .entetes = {{"Proxy-Authenticate", "Basic realm=\"essai\""}}};
        tunnel = demande.adresse;
        banc.fermerLaFenetre();
        return Reponse{.statut = 502};
    });
    QVERIFY(proxy.ecouter(0));
    Reglages::machine().ecrire("URLGOOGLECOMPTES", "https://comptes.invalid");
    EcrireReglagesProxy({"127.0.0.1", QString::number(proxy.port()), "marie", "sesame42"});
    QTimer::singleShot(40'000, &banc.hote, [&] { banc.fermerLaFenetre(); });
    QVERIFY(!banc.associer(0));
    QCOMPARE(tunnel, "comptes.invalid:443");
}

void Tframe_compteWMTTest::questionAuDemarrage()
{
    BancOptionsGoogle banc;
    semerProjetEssai(*banc.base);
    banc.lignes("INSERT INTO commun.gsc_compte (valide) VALUES (false) RETURNING id");
    banc.atelier.params.SetParams({{PARAM_STATISTIQUES, "NON"}});
    banc.atelier.portModules = 0;
    int page = -1;
    QTimer veille;
    connect(&veille, &QTimer::timeout, [&] {
        if (auto *options = visible<Tpopup_OptionsKorvel>()) {
            page = options->pageCourante();
            options->Fermer();
        }
    });
    veille.start(20);
    banc.boites.attendre();
    TFormProjet fenetre(banc.atelier);
    fenetre.show();
    ATTENDRE(page == OPTIONS_SEARCH_CONSOLE);
    QVERIFY(banc.boites.textes.last().contains("reconfiguré") && banc.google.journal.isEmpty());
}

QTEST_MAIN(Tframe_compteWMTTest)
#include "Tframe_compteWMTTest.moc"
