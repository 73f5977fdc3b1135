/*
 * Shows the setup frames of an analysis filled with the last project of the database. A click runs
 * lire, which gathers a Donnees, and the result goes to montrer, which builds one tab per frame.
 * Most tabs carry a button that reads the frame back and notes what it returns, so that input can
 * be compared with what would be stored. All tabs share one static TGestionVJX, whose credits the
 * buttons of the last tab change.
 */
#include "dev/galerie/Galerie.h"

#include "controls/TZeltoButton.h"
#include "displaykit/travailler.h"
#include "projects/ProjetsProfils.h"
#include "projects/TGestionProjets.h"
#include "querystores/ouvrirBase.h"
#include "workbench/setup/TFormGroupes2.h"
#include "workbench/setup/TFormOptionsProjet.h"
#include "workbench/setup/TFrameGestionPlanification.h"
#include "workbench/setup/TFrameORMCVJX.h"
#include "workbench/setup/TFrameURL.h"
#include "workbench/setup/TframeANAS.h"
#include "workbench/setup/TframeVJXBas.h"
#include "workbench/setup/TframeVJXHaut.h"

#include <QTabWidget>
#include <QVBoxLayout>

namespace {

// The analyses of a project in the suite's database.
struct Donnees
{
    // Shared ownership: the popup buttons keep their own copy, so the source outlives this
    // structure for as long as they need it.
    std::shared_ptr<SourceRequetes> base;
    // Filled from the profiles of genre POS and ANS respectively. One that the project lacks stays
    // as default constructed.
    Analyse positions, audit;
    QString sitePrincipal;
    OffreMoteurs moteurs;
    MoyensLivraison moyens;
};

Donnees lire()
{
    Donnees d;
    d.base = ouvrirBase();
    const int projet = Projet_GetDernierId(*d.base);
    // Where a project has several profiles of one genre, the last one read replaces the earlier
    // ones. Other genres are passed over.
    for (const TProjetProfil &profil : ProjetsProfils_Charger(*d.base, projet)) {
        if (profil.genre == Genre::POS)
            d.positions = Analyse_Charger(*d.base, {projet, profil.id});
        else if (profil.genre == Genre::ANS)
            d.audit = Analyse_Charger(*d.base, {projet, profil.id});
    }
    d.sitePrincipal = Projet_GetNomDomaine(*d.base, projet);
    d.moteurs = OffreMoteurs(*d.base, Genre::POS);
    d.moyens = MoyensLivraison(*d.base, projet, Genre::POS);
    return d;
}

// Wraps a frame in a page with a button below it. The function given is run again at each click,
// so it reports what the frame holds at that moment.
QWidget *avecBouton(QWidget *cadre, const std::function<QString()> &lire)
{
    auto *page = new QWidget;
    auto *disposition = new QVBoxLayout(page);
    auto *bouton = new TZeltoButton("Lire", ztb_normale);
    bouton->SetAutoSize(true);
    // The frame is the context object, so the connection ends with it and the function never runs
    // on a deleted frame.
    QObject::connect(bouton, &TZeltoButton::clicked, cadre, [lire] { noter(lire()); });
    disposition->addWidget(cadre, 1);
    disposition->addWidget(bouton, 0, Qt::AlignRight);
    return page;
}

// The popups of a project, and the credits with buttons that change them.
QWidget *creerPopups(const Donnees &d, TGestionVJX &vjx)
{
    auto *page = new QWidget;
    auto *disposition = new QVBoxLayout(page);
    disposition->addWidget(new TframeVJXHaut(vjx, d.base, page));
    // This helper captures by reference because it is only called while creerPopups runs. The
    // actions passed to it run later, at a click, and must hold copies or refer to objects that
    // last.
    const auto bouton = [&](const QString &nom, auto action) {
        auto *bouton = new TZeltoButton(nom, ztb_normale, page);
        bouton->SetAutoSize(true);
        QObject::connect(bouton, &TZeltoButton::clicked, page, action);
        disposition->addWidget(bouton, 0, Qt::AlignLeft);
    };
    // The project number is taken from the positions analysis, as Donnees has no field of its own
    // for it.
    const int projet = d.positions.contenu.idProjet;
    // Copying base alone avoids capturing d, which would copy the whole Donnees into the button.
    bouton("Groupes", [=, base = d.base] {
        // The popup is a local object and is destroyed as soon as Afficher returns. The connection
        // is made first so that changes made while it is shown are noted.
        TFormGroupes2 popup(base, page);
        QObject::connect(&popup, &TFormGroupes2::groupesModifies, page,
                         [](int genre) { noter(QString("groupes modifiés : %1").arg(genre)); });
        popup.Afficher(page->window(), projet);
    });
    bouton("Options du projet",
           [=, base = d.base] { TFormOptionsProjet(base, page).Afficher(page->window(), projet); });
    // Sets the balance to the full allowance of 1000 given in montrer, to a tenth of it, and to
    // nothing. The new value is stored before the refresh is triggered, so whoever reacts reads
    // the new one.
    for (int solde : {1000, 100, 0})
        bouton(QString("Solde %1").arg(solde), [solde, &vjx] {
            vjx.solde = solde;
            vjx.DeclencherRefresh();
        });
    disposition->addStretch();
    disposition->addWidget(new TframeVJXBas(vjx, d.base, page));
    return page;
}

void montrer(QTabWidget *onglets, const Donnees &d)
{
    // Static because the balance buttons keep a reference to it after this function has returned.
    // The values below are set again at each load, so a balance changed by a button goes back to
    // 100.
    static TGestionVJX vjx;
    vjx.actif = true;
    vjx.forfait = 1000;
    vjx.solde = 100;
    vjx.programmesPoste = 60;
    vjx.programmesAutres = 60;
    vjx.finPeriode = "2030-01-31 00:00:00";
    vjx.autresPostes = {{"a", "Bureau 2", 60}, {"b", "Portable", -1}};

    auto *moteurs = new TFrameORMCVJX(d.base, vjx);
    moteurs->Charger(d.moteurs);
    moteurs->InitialiserVJX(false);
    moteurs->Afficher(d.positions);
    moteurs->ReinitialiserVJX(true);
    moteurs->montrerSuggestions(true);
    onglets->addTab(avecBouton(moteurs,
                               [moteurs] {
                                   // Starts from an empty analysis, so the counts show what Lire
                                   // itself wrote and not what Afficher was given.
                                   Analyse a;
                                   moteurs->Lire(a);
                                   return QString("%1 mots-clés, %2 moteurs, lieu « %3 », code %4")
                                       .arg(a.contenu.motsCles.size())
                                       .arg(a.contenu.moteurs.size())
                                       .arg(a.lieu)
                                       .arg(moteurs->VerifierSaisie());
                               }),
                    "Mots-clés et moteurs");

    auto *sites = new TFrameURL;
    sites->Initialiser(d.positions.contenu, d.sitePrincipal);
    onglets->addTab(avecBouton(sites,
                               [sites] {
                                   QString ligne;
                                   // The check gets its own statement because ligne must have been
                                   // passed through it before the text below is put together.
                                   const int code = sites->VerifierURLs(ligne);
                                   TdatasetOR contenu;
                                   sites->Enregistrer(contenu);
                                   return QString("code %1 %2, %3 sites").arg(code).arg(ligne).arg(contenu.urls.size());
                               }),
                    "Sites");

    auto *planification = new TFrameGestionPlanification(d.base);
    planification->Afficher(d.positions, d.moyens);
    onglets->addTab(avecBouton(planification,
                               [planification] {
                                   Analyse a;
                                   // Lire says whether the input could be read. The schedule is
                                   // turned into text only when it returns true.
                                   return planification->Lire(a) ? a.programmation.texte() + " " +
                                                                       planification->ChaineVersTexte(a.programmation)
                                                                 : "incomplet";
                               }),
                    "Planification");

    auto *audit = new TframeANAS;
    audit->Charger(d.audit.audit);
    onglets->addTab(avecBouton(audit,
                               [audit] {
                                   QString texte;
                                   const int code = audit->VerifierURL(texte);
                                   const TProfilsAnalyseSite profil = audit->Lire();
                                   return QString("code %1 %2, %3, %4 pages, masques %5")
                                       .arg(code)
                                       .arg(texte, profil.url)
                                       .arg(profil.nbpages)
                                       .arg(profil.masquesIgnores.join(' '));
                               }),
                    "Audit de site");
    // A second instance of the frame from the first tab, built on the same database, engines and
    // vjx but set up with other flags. It has no read button, so it goes into the tab without
    // avecBouton.
    auto *creation = new TFrameORMCVJX(d.base, vjx);
    creation->Charger(d.moteurs);
    creation->Afficher(d.positions);
    creation->InitialiserVJX(true);
    creation->AfficherInfoVJX(true, false);
    onglets->addTab(creation, "Moteurs, dans l'assistant");

    auto *assistant = new TframeANAS;
    assistant->Charger(d.audit.audit);
    assistant->montrerPourAssistant();
    // The wizard variant brings its own signals for confirming and cancelling, which take the
    // place of the read button here.
    QObject::connect(assistant, &TframeANAS::valider, [] { noter("Sauver"); });
    QObject::connect(assistant, &TframeANAS::annuler, [] { noter("Annuler"); });
    onglets->addTab(assistant, "Audit, dans l'assistant");
    onglets->addTab(creerPopups(d, vjx), "Popups et crédits");
}

const PageGalerie page("Cadres d'une analyse", [] {
    auto *page = new QWidget;
    auto *disposition = new QVBoxLayout(page);
    auto *onglets = new QTabWidget;
    auto *bouton = new TZeltoButton("Montrer le dernier projet de la base", ztb_normale);
    bouton->SetAutoSize(true);
    QObject::connect(bouton, &TZeltoButton::clicked, page, [page, onglets] {
        travailler<Donnees>(page, lire, [onglets](const Donnees *donnees) {
            // Cleared before the test, so a null result leaves no tabs behind from the project
            // shown earlier.
            onglets->clear();
            if (donnees)
                montrer(onglets, *donnees);
        });
    });
    disposition->addWidget(bouton, 0, Qt::AlignLeft);
    disposition->addWidget(onglets, 1);
    return page;
});

} // namespace
