#include "workbench/options/google/Tpopup_compteWMT_paramCompte.h"

#include "collection/google/comptesStockes.h"
#include "collection/google/console/TAPIGoogleV3_webmastertools.h"
#include "controls/TLabelHTML.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/ouvrirAdresse.h"
#include "displaykit/PanneauAttente.h"
#include "pictures/TIndexImages.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesSearchConsole.h"
#include "runtime/web/reglagesProxy.h"
#include "workbench/options/champs.h"
#include "workbench/options/google/TFormConnexionWMT.h"
#include "workbench/setup/elements.h"

#include <QRegularExpression>
#include <QStackedLayout>

// What Google gave for a code.
struct Tpopup_compteWMT_paramCompte::Accord
{
    TAPIGoogleV3_CompteGoogle compte;
    QStringList sites;
    QString sitesNonLus;
};

namespace {

enum Panneau { LOGIN, TOKEN, ATTENTE };

// Without the support's address, the sentence that leads there goes whole.
QString sansSupportAbsent(QString html)
{
    static const QRegularExpression phrase(R"(<br /><p[^>]*>[^<]*<a href="">[^<]*</a></p>)");
    return html.remove(phrase);
}

QString paragraphe(const QString &texte)
{
    return "<p align=\"center\">" + texte.toHtmlEscaped() + "</p>";
}

TLabelHTML *creerTexte(const QString &html, const QColor &couleur = Couleur::Texte)
{
    auto *texte = new TLabelHTML(html);
    texte->setFont(PoliceArial(12));
    texte->SetCouleurTexte(couleur);
    QObject::connect(texte, &TLabelHTML::OnAnchorClick, texte, &ouvrirAdresse);
    return texte;
}

QWidget *creerAttente()
{
    auto *panneau = new QWidget;
    auto *cercle = new PanneauAttente({});
    cercle->setFixedSize(62, 62);
    auto *colonne = new QVBoxLayout(panneau);
    colonne->addStretch();
    colonne->addWidget(creerTexte(TexteComptesGoogle::attenteAPI()));
    colonne->addWidget(cercle, 0, Qt::AlignCenter);
    colonne->addStretch();
    return panneau;
}

} // namespace

Tpopup_compteWMT_paramCompte::Tpopup_compteWMT_paramCompte(std::shared_ptr<SourceRequetes> base,
                                                           const TAPIGoogleV3_GestionComptes &comptes, int idgg)
    : ed_login(creerChamp(260)), ed_token(creerMotDePasse(210)), lb_erreur_login(creerTexte({}, Couleur::Erreur)),
      lb_erreur_token(creerTexte({}, Couleur::Erreur)), bt_token(creerBouton(TextesSearchConsole::obtenirCode())),
      bt_annuler(creerBouton(TexteBoutons::annuler())), bt_valider(creerBouton(TextesSearchConsole::valider())),
      m_base(std::move(base)), m_comptes(comptes)
{
    if (const TAPIGoogleV3_CompteGoogle *connu = comptes.getCompte(idgg))
        m_compte = *connu;
    LargeurMin = 500;
    SetHauteurContenu(350);
    resize(LargeurMin, HauteurMin);
    setTypeFond(tpf_gris);
    setIcone(ii_icone_google);

    auto *Panel_Contenu = new QWidget;
    Panel_Contenu->setFont(PoliceArial(12));
    auto *page = new QVBoxLayout(Panel_Contenu);
    page->setContentsMargins(0, 0, 0, 0);
    page->addLayout(m_panneaux = new QStackedLayout, 1);
    for (QWidget *panneau : {creerPanneauLogin(), creerPanneauToken(), creerAttente()})
        m_panneaux->addWidget(panneau);
    auto *Panel_bt = new QWidget;
    Panel_bt->setFixedHeight(45);
    auto *boutons = new QHBoxLayout(Panel_bt);
    boutons->setContentsMargins(20, 5, 20, 0);
    boutons->addWidget(bt_annuler);
    boutons->addStretch();
    boutons->addWidget(bt_valider);
    page->addWidget(Panel_bt);
    setPanelContenu(Panel_Contenu);

    bt_valider->setEnabled(false);
    connect(bt_token, &TZeltoButton::clicked, this, &Tpopup_compteWMT_paramCompte::bt_tokenClick);
    connect(bt_valider, &TZeltoButton::clicked, this, &Tpopup_compteWMT_paramCompte::bt_validerClick);
    connect(bt_annuler, &TZeltoButton::clicked, this, &Tpopup_compteWMT_paramCompte::Fermer);
    // The page reads the accounts again afterwards: it must find what is being stored.
    OnDemandeFermeture = [this](bool &autoriser) { autoriser = !m_ecriture.enCours(); };
    OnApresFermeture = [this] { m_echange.couper(); };
}

Tpopup_compteWMT_paramCompte::~Tpopup_compteWMT_paramCompte()
{
    delete m_fenetre;
}

QWidget *Tpopup_compteWMT_paramCompte::creerPanneauLogin()
{
    ed_login->setReadOnly(true);
    auto *panneau = new QWidget;
    auto *colonne = new QVBoxLayout(panneau);
    colonne->setContentsMargins(20, 30, 20, 0);
    colonne->setSpacing(25);
    colonne->addWidget(rangee({creerLabel(TextesSearchConsole::login(), nullptr), ed_login}));
    colonne->addWidget(lb_erreur_login);
    colonne->addStretch();
    return panneau;
}

QWidget *Tpopup_compteWMT_paramCompte::creerPanneauToken()
{
    ed_token->setReadOnly(true);
    auto *panneau = new QWidget;
    auto *grille = new QGridLayout(panneau);
    grille->setContentsMargins(20, 16, 20, 0);
    grille->setSpacing(12);
    grille->setColumnMinimumWidth(0, 225);
    grille->setColumnStretch(2, 1);
    grille->addWidget(bt_token, 0, 0, Qt::AlignLeft);
    grille->addWidget(ed_token, 1, 0, Qt::AlignLeft);
    int ligne = 0;
    for (const QString &aide : {TextesSearchConsole::aideCode(), sansLiensVides(TextesSearchConsole::procedure())}) {
        if (aide.isEmpty())
            continue;
        grille->addWidget(creerImage(ii_icone_aide, nullptr), ligne, 1);
        grille->addWidget(creerTexte(aide), ligne++, 2, Qt::AlignVCenter);
    }
    grille->addWidget(lb_erreur_token, 2, 0, 1, 3);
    grille->setRowStretch(3, 1);
    return panneau;
}

void Tpopup_compteWMT_paramCompte::Afficher(QWidget *hote, std::function<void(Issue)> suite)
{
    const QPointer moi(this);
    m_fenetre = new TFormConnexionWMT(hote);
    m_fenetre->Connecter();
    if (!moi)
        return;
    if (!m_fenetre || !m_fenetre->authentifie())
        return suite(Annule);
    // A popup shows what it finds on the screen, and the window manager takes a moment to remove the sign-in window.
    QTimer::singleShot(300, m_fenetre, [=, this] {
        const bool accepte = montrerLogin();
        const bool associe = AfficherBloquant(hote) == Associe;
        if (moi)
            suite(associe ? Associe : accepte ? Annule : Echec);
    });
}

// The approval follows by itself, unless the login is refused.
bool Tpopup_compteWMT_paramCompte::montrerLogin()
{
    const QString refus = refuserLogin(m_fenetre->login());
    if (refus.isEmpty()) {
        m_compte.login = m_fenetre->login();
        m_compte.cookie = m_fenetre->GetCookies();
        montrerToken({});
        QMetaObject::invokeMethod(bt_token, &TZeltoButton::click, Qt::QueuedConnection);
    } else {
        setTitre(TexteComptesGoogle::etapeConnexion());
        ed_login->setText(m_compte.idgg > 0 ? m_compte.login : m_fenetre->login());
        lb_erreur_login->SetHTMLText(sansSupportAbsent(refus));
    }
    return refus.isEmpty();
}

QString Tpopup_compteWMT_paramCompte::refuserLogin(const QString &login) const
{
    const auto aCeLogin = [&](const TAPIGoogleV3_CompteGoogle &compte) {
        return compte.login.compare(login, Qt::CaseInsensitive) == 0;
    };
    if (m_compte.idgg > 0)
        return aCeLogin(m_compte) ? QString() : TexteComptesGoogle::autreCompte();
    return std::ranges::any_of(m_comptes.comptes, aCeLogin) ? TexteComptesGoogle::dejaEnregistre() : QString();
}

void Tpopup_compteWMT_paramCompte::montrerToken(const QString &erreur)
{
    setTitre(TexteComptesGoogle::etapeAPI());
    lb_erreur_token->SetHTMLText(sansSupportAbsent(erreur));
    m_panneaux->setCurrentIndex(TOKEN);
    bt_valider->setEnabled(!ed_token->text().isEmpty());
    bt_valider->show();
}

void Tpopup_compteWMT_paramCompte::bt_tokenClick()
{
    ed_token->setText(m_fenetre->Autoriser(m_comptes.urlAutorisationCompte(&m_compte)));
    if (!EstAffiche())
        return;
    montrerToken(ed_token->text().isEmpty() ? TexteComptesGoogle::sansCode() : QString());
    bt_valider->click();
}

void Tpopup_compteWMT_paramCompte::bt_validerClick()
{
    const QString code = ed_token->text();
    ed_token->clear();
    bt_valider->hide();
    m_panneaux->setCurrentIndex(ATTENTE);
    m_echange.lancer<Accord>(
        [compte = m_compte, code]() mutable {
            TAPIGoogleV3_webmastertools lecteur(LireReglagesProxy());
            compte.echangerCode(lecteur.http, code);
            if (!compte.valide)
                throw Erreur(compte.echec);
            const QStringList sites = lecteur.getValeurs(compte);
            return Accord{compte, sites, lecteur.echec};
        },
        [this](const Accord &accord) { enregistrerSearchConsole(accord); },
        [this](const QString &erreur) { montrerToken(paragraphe(erreur) + TexteComptesGoogle::echecAPI()); });
}

void Tpopup_compteWMT_paramCompte::enregistrerSearchConsole(const Accord &accord)
{
    m_sitesNonLus = accord.sitesNonLus;
    m_ecriture.lancer(
        [base = m_base, accord = accord]() mutable {
            Transaction t(*base);
            enregistrerCompteSearchConsole(t, accord.compte);
            if (accord.sitesNonLus.isEmpty())
                enregistrerSitesWMT(t, accord.compte.idgg, accord.sites);
            t.valider();
        },
        {},
        [this](const QString &erreur) {
            if (!erreur.isEmpty())
                return montrerToken(paragraphe(TextesSearchConsole::nonEnregistre()) + paragraphe(erreur));
            Resultat = Associe;
            Fermer();
        });
}
