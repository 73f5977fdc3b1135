/*
 * Opens sample popups and messages over a host screen, from one list of named examples. With a
 * display, each example gets a button that opens it over a shared host, and the answers go to
 * noter. On the offscreen platform nobody can click, so each example is opened over its own host,
 * photographed, closed and shown as a picture. Many examples hold control until they are answered,
 * which is why timers are started before the opening call in both modes.
 */
#include "Galerie.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "displaykit/TFrameAttendre.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/tables/TableauResultats.h"
#include "pictures/TFormG.h"

#include <QCheckBox>
#include <QEventLoop>
#include <QGridLayout>
#include <QGuiApplication>
#include <QLabel>
#include <QLineEdit>

namespace {

// Something to see beneath the popups.
QWidget *creerHote()
{
    // The fields fill six rows of four: i = 5 reads "valeur 6" and sits in row 1, column 1.
    // textEdited comes only from typing, so a note proves that the keyboard still reaches the
    // screen under a popup.
    auto *hote = new QWidget;
    hote->setMinimumSize(700, 400);
    hote->setAutoFillBackground(true);
    hote->setPalette(QPalette(QColor(0xEDEFF2)));
    auto *disposition = new QGridLayout(hote);
    for (int i = 0; i < 24; ++i) {
        auto *edition = new QLineEdit(QString("valeur %1").arg(i + 1));
        QObject::connect(edition, &QLineEdit::textEdited,
                         [i] { noter(QString("frappe dans l'écran, %1").arg(i + 1)); });
        disposition->addWidget(edition, i / 4, i % 4);
    }
    return hote;
}

// One content for several ways of showing a popup: the examples choose the placement, the
// background and the veil, while this class sets the size, title, icon and panel. Its closing is
// noted through OnApresFermeture.
class PopupExemple : public TpopUpModelGenerique
{
public:
    explicit PopupExemple(QWidget *proprietaire) : TpopUpModelGenerique(proprietaire)
    {
        resize(420, 260);
        LargeurMin = 420;
        HauteurMin = 260;
        setTitre("Choix des <b>moteurs</b>");
        setIcone(ii_icone_filtre);
        auto *panneau = new QWidget;
        panneau->setAutoFillBackground(true);
        panneau->setPalette(QPalette(Qt::white));
        auto *disposition = new QVBoxLayout(panneau);
        disposition->addWidget(new TLabelHTML("Un panneau qui suit la taille du popup."));
        disposition->addWidget(new QLineEdit("premier champ"));
        disposition->addWidget(new QLineEdit("second champ"));
        disposition->addStretch();
        setPanelContenu(panneau);
        OnApresFermeture = [] { noter("popup fermé"); };
    }
};

// Two tables with their bands, as the popups of the links have them.
class PopupTableaux : public TpopUpModelGenerique
{
public:
    explicit PopupTableaux(QWidget *proprietaire) : TpopUpModelGenerique(proprietaire)
    {
        setTitre("Détail des liens de <b>www.exemple.fr</b>");
        auto *panneau = new QWidget;
        setPanelContenu(panneau);
        // The bands have no layout, so their labels are placed by hand with move.
        auto *haut = new QWidget, *titre = new QWidget, *information = new QWidget;
        (new QLabel("Pages liantes", haut))->move(15, 12);
        (new QLabel("Pages liées", titre))->move(15, 12);
        (new QLabel("Le lien choisi", information))->move(30, 8);
        information->resize(100, 90);
        SetVueDoubleTableDetail(panneau, {.haut = haut,
                                          .tableau1 = creerTableau(9),
                                          .bande1 = new QWidget,
                                          .titre = titre,
                                          .tableau2 = creerTableau(40),
                                          .bande2 = new QWidget,
                                          .information = information});
    }

private:
    // Only the grid is returned, as that is what the double view takes; the row count is the
    // caller's choice. Row 0 reads page1, since the cell adds 1 to its index.
    Grille *creerTableau(int lignes)
    {
        auto *tableau = new TableauResultats(nullptr, TableauSimple, true, this);
        tableau->remplir({{.titre = "Page",
                           .cellule = [](int i) { return QString("http://www.exemple.fr/page%1").arg(i + 1); },
                           .largeur = ColonneTableau::Reste},
                          {"Liens", [](int) { return "3"; }},
                          {"Score", [](int) { return "12"; }}},
                         lignes);
        return tableau->grille;
    }
};

// One entry of the list. The name labels the button or the picture, and ouvrir receives the host
// over which it has to open its popup.
struct Exemple
{
    const char *nom;
    std::function<void(QWidget *hote)> ouvrir;
    // Read by photographier alone; the interactive host keeps its own size. The two tables ask for
    // 640, the other examples keep 400.
    int hauteur = 400; // of the host in the pictures
};

// Notes the numeric answer of a dialog, with the typed text or the chosen value where there is
// one.
void reponse(const char *question, int resultat, const QString &suite = {})
{
    noter(QString("%1 : réponse %2 %3").arg(question).arg(resultat).arg(suite));
}

// The order matters: it sets the place of each button and picture, and the button for the question
// followed by a notice opens exemples[1]. An entry put before the question would change what that
// button opens.
const QList<Exemple> exemples{
    {"Message (1)",
     [](QWidget *hote) {
         reponse("Message", Tpopupmessage::AfficherMessage(hote, "Rapport", "Le rapport est <b>enregistré</b>."));
     }},
    {"Question (0)",
     [](QWidget *hote) {
         reponse("Question",
                 Tpopupmessage::AfficherMessage(hote, "Suppression", "Supprimer le projet ?", Tpopupmessage::Question));
     }},
    {"Compte à rebours (2)",
     [](QWidget *hote) {
         reponse("Rebours", Tpopupmessage::AfficherMessage(
                                hote, "Suppression",
                                "Toutes les données seront effacées. Cette opération ne peut pas être annulée.",
                                Tpopupmessage::Rebours));
     }},
    {"Oui, Non, Annuler (3)",
     [](QWidget *hote) {
         reponse("Trois choix", Tpopupmessage::AfficherMessage(hote, "Fermeture", "Enregistrer les changements ?",
                                                               Tpopupmessage::TroisChoix));
     }},
    {"Saisie",
     [](QWidget *hote) {
         QString texte;
         // The entered text comes back through texte, the answer through the return value, so both
         // are noted.
         const int r = Tpopupmessage::AfficherSaisie(hote, "Groupe", "Nom du groupe :", texte, true, "Marques");
         reponse("Saisie", r, texte);
     }},
    {"Choix dans une liste",
     [](QWidget *hote) {
         int valeur;
         // The two lists run in parallel: "Liens", the second label, goes with the value 20.
         const int r = Tpopupmessage::AfficherChoixListe(hote, "Profil", "Quel profil faut-il ouvrir ?",
                                                         {"Positions", "Liens", "Site"}, {10, 20, 30}, valeur);
         reponse("Liste", r, QString::number(valeur));
     }},
    {"Trois boutons",
     [](QWidget *hote) {
         reponse("Boutons",
                 Tpopupmessage::AfficherBoutonsPerso(
                     hote, "Exportation", "Sous quelle forme ?",
                     {{{"PDF", ii_icone_pdf, 11}, {"HTML", ii_icone_html, 12}, {"Tableau", ii_icone_tableau, 13}}}));
     }},
    {"Pleine zone", [](QWidget *hote) { (new PopupExemple(hote))->AfficherPleineZone(hote); }},
    {"À droite",
     [](QWidget *hote) {
         // This popup lives on the stack and is gone when the lambda ends, so the call that shows
         // it must last until it is closed. The full-zone examples create theirs with new instead.
         PopupExemple popup(hote);
         popup.setTypeFond(tpf_export);
         popup.setVoileBlanc(true);
         popup.AfficherDroite(hote);
     }},
    {"Près d'un contrôle",
     [](QWidget *hote) {
         PopupExemple popup(hote);
         popup.setTypeFond(tpf_fleshBas);
         popup.AfficherPresControle(hote, 520, 340);
     }},
    {"Fenêtre modale",
     [](QWidget *hote) {
         PopupExemple popup(hote);
         popup.AfficherModal(hote);
     }},
    {"Deux tableaux", [](QWidget *hote) { (new PopupTableaux(hote))->AfficherPleineZone(hote); }, 640},
    {"Attente",
     [](QWidget *hote) {
         auto *attente = new TFrameAttendre(hote);
         attente->Afficher(hote, "Rafraîchissement des données en cours...");
         // Afficher does not wait here, so the timer ends the display after three seconds. With
         // attente as its context, the timer does nothing if the host has already destroyed the
         // frame.
         QTimer::singleShot(3000, attente, [attente] {
             attente->Masquer();
             attente->deleteLater();
         });
     }},
};

// Without a display: each popup over a host that is shown for the picture.
QPixmap photographier(const Exemple &exemple)
{
    // The host is destroyed on return, with the children it still has; only the picture leaves the
    // function.
    std::unique_ptr<QWidget> hote(creerHote());
    hote->resize(700, exemple.hauteur);
    hote->show();
    QPixmap image;
    QEventLoop attente;
    // Has to be started before ouvrir: a dialog that waits for an answer runs its own event loop,
    // and this timer fires inside it. The picture is taken before the popups are closed, and
    // closing them lets ouvrir return. The 700 ms also fall within the three seconds of the
    // waiting frame.
    QTimer::singleShot(700, hote.get(), [&] {
        image = hote->grab();
        Tpopupmessage::FermerTout();
        for (auto *popup : hote->findChildren<TpopUpModelGenerique *>())
            popup->Fermer();
        attente.quit();
    });
    exemple.ouvrir(hote.get());
    // A blocking example comes back with its picture taken, and quit has already been called;
    // starting the loop then would wait forever. For an example that returns at once the picture
    // is still null, so the loop runs until the timer fires.
    if (image.isNull())
        attente.exec();
    return image;
}

const PageGalerie page("Popups", [] {
    auto *page = new QWidget;
    auto *disposition = new QGridLayout(page);
    // Building the page is enough to open and photograph each example in turn, so this branch
    // takes at least 700 ms for each.
    if (QGuiApplication::platformName() == "offscreen") {
        for (int i = 0; i < exemples.size(); ++i) {
            auto *image = new QLabel;
            image->setPixmap(photographier(exemples[i]));
            // Each example uses two grid rows, the name above its picture: i = 4 has its name in
            // row 2 and its picture in row 3, both in column 1.
            disposition->addWidget(new QLabel(exemples[i].nom), i / 3 * 2, i % 3);
            disposition->addWidget(image, i / 3 * 2 + 1, i % 3);
        }
        return page;
    }
    auto *hote = creerHote();
    auto *fenetres = new QCheckBox("Fenêtres à part, comme dans la fenêtre principale de la suite");
    // A static function with no popup as receiver: the choice is not tied to one example.
    QObject::connect(fenetres, &QCheckBox::toggled, &TCouverture::utiliserFenetres);
    disposition->addWidget(fenetres, 0, 0, 1, 5);
    for (int i = 0; i < exemples.size(); ++i) {
        auto *bouton = new TZeltoButton(exemples[i].nom, ztb_normale);
        bouton->SetAutoSize(true);
        QObject::connect(bouton, &TZeltoButton::clicked, hote, [i, hote] { exemples[i].ouvrir(hote); });
        // Five buttons a row, below the check box in row 0: example 12 goes to row 3, column 2.
        disposition->addWidget(bouton, 1 + i / 5, i % 5);
    }
    // A question is open when the notice comes: both keep their own answer.
    auto *deux = new TZeltoButton("Question, puis avis", ztb_normale);
    deux->SetAutoSize(true);
    QObject::connect(deux, &TZeltoButton::clicked, hote, [hote] {
        // Started first, because the question opened below keeps control until it is answered. Its
        // event loop fires this timer after 1.5 s, and the notice then opens on top.
        QTimer::singleShot(1500, hote, [hote] {
            reponse("Avis", Tpopupmessage::AfficherMessage(hote, "Avis", "Une analyse vient de finir."));
        });
        exemples[1].ouvrir(hote);
    });
    // Takes the cell after the last example. The host starts in row 5, so rows 1 to 4 have room
    // for 19 examples and this button; more would run into the host.
    disposition->addWidget(deux, 1 + exemples.size() / 5, exemples.size() % 5);
    disposition->addWidget(hote, 5, 0, 1, 5);
    disposition->setRowStretch(5, 1);
    return page;
});

} // namespace
