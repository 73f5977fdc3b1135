#include "workbench/project/TTabOnglet.h"

#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/apparenceAnalyse.h"
#include "displaykit/libelles.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesFenetre.h"

#include <QMouseEvent>
#include <QPainter>
#include <QShortcut>

#include <cmath>

namespace {

constexpr int HAUT = 39; // of the tabs
constexpr int LARGEUR = 173;
constexpr int LARGEUR_LIBELLE = 108; // up to the mark that closes it

QRect placeFermer(const QRect &onglet)
{
    return {onglet.left() + 150, 47, 16, 17};
}

void ecrire(QPainter &toile, double gauche, double haut, const QColor &couleur, const QString &texte)
{
    toile.setPen(couleur);
    toile.drawText(QPointF(gauche, haut + LigneTexte(toile.font()).base), texte);
}

} // namespace

TTabOnglet::TTabOnglet(QWidget *parent) : RangeeChoix(parent)
{
    setFixedHeight(HAUTEUR);
    setMouseTracking(true);
    const auto bouton = [this](const QString &libelle, TZeltoTypeButton type = ztb_fondu) {
        TZeltoButton *b = creerBouton(libelle, type, this);
        b->setCursor(Qt::PointingHandCursor);
        b->setFocusPolicy(Qt::TabFocus); // a click leaves the keys where they are
        return b;
    };
    bt_nomProjet = bouton({}, ztb_fonduGrand); // Tab goes through them in this order
    bt_webtools = bouton(TextesFenetre::bt_webtools());
    bt_analysePage = bouton(TextesFenetre::bt_analysePage());
    bt_groupe = bouton(TextesFenetre::bt_groupe());
    bt_optionProjet = bouton(TextesFenetre::bt_optionProjet());
    const auto raccourci = [this](const char *touches, auto action) {
        connect(new QShortcut(QKeySequence(touches), this), &QShortcut::activated, this, action);
    };
    raccourci("Ctrl+PgUp", [this] { choisirRang(std::max(0, rangChoisi() - 1)); });
    raccourci("Ctrl+PgDown", [this] { choisirRang(std::min(int(m_onglets.size()), rangChoisi() + 1)); });
    raccourci("Ctrl+W", [this] {
        if (m_actif != TABLEAU_DE_BORD)
            emit fermeture(m_actif);
    });
    for (int i = 0; i < 3; ++i) {
        auto *trait = new QWidget(this);
        trait->setAutoFillBackground(true);
        trait->setPalette(QPalette(QColor("#8FB0DA")));
        m_separateurs.append(trait);
    }
}

void TTabOnglet::Initialiser(const QString &nomProjet)
{
    m_actif = TABLEAU_DE_BORD;
    m_onglets.clear();
    m_premier = 0;
    m_survol = m_presse = {};
    m_nom = nomProjet;
    disposer();
    disposerBoutons();
}

TTabOnglet::TOnglet *TTabOnglet::trouver(int id)
{
    for (TOnglet &onglet : m_onglets)
        if (onglet.id == id)
            return &onglet;
    return nullptr;
}

bool TTabOnglet::ExisteOnglet(int id) const
{
    return onglets().contains(id);
}

QList<int> TTabOnglet::onglets() const
{
    QList<int> ids;
    for (const TOnglet &onglet : m_onglets)
        ids.append(onglet.id);
    return ids;
}

void TTabOnglet::AjouterOnglet(int id, Genre genre, const QString &libelle)
{
    if (ExisteOnglet(id))
        return;
    m_onglets.append({id, genre, libelle, 0, {}});
    disposer();
}

void TTabOnglet::renommerOnglet(int id, const QString &libelle)
{
    TOnglet *onglet = trouver(id);
    if (!onglet || onglet->libelle == libelle)
        return;
    onglet->libelle = libelle;
    disposer();
}

void TTabOnglet::SelectionnerOnglet(int id)
{
    if (id == m_actif || (id != TABLEAU_DE_BORD && !ExisteOnglet(id)))
        return;
    m_actif = id;
    amener(rangChoisi());
}

QList<RangeeChoix::Choix> TTabOnglet::choix() const
{
    QList<Choix> resultat{{m_placeTableau, TextesFenetre::tableauDeBord()}};
    for (const TOnglet &onglet : m_onglets)
        resultat.append({onglet.place, onglet.libelle});
    return resultat;
}

int TTabOnglet::rangChoisi() const
{
    return int(onglets().indexOf(m_actif)) + 1;
}

void TTabOnglet::choisirRang(int rang)
{
    emit choisi(rang > 0 ? m_onglets[rang - 1].id : TABLEAU_DE_BORD);
}

void TTabOnglet::amener(int rang)
{
    if (rang > 0)
        m_premier = std::clamp(m_premier, rang - std::max(1, nombreVisibles()), rang - 1);
    disposer();
}

void TTabOnglet::changerProgressionOnglet(int id, int pourcent)
{
    TOnglet *onglet = trouver(id);
    if (!onglet || onglet->progression == pourcent)
        return;
    onglet->progression = pourcent;
    update(onglet->place);
}

void TTabOnglet::FermerOnglet(int id, bool notifier)
{
    if (!trouver(id))
        return;
    m_onglets.removeIf([id](const TOnglet &onglet) { return onglet.id == id; });
    if (m_actif == id)
        m_actif = TABLEAU_DE_BORD;
    disposer();
    emit ferme(id);
    if (notifier)
        emit choisi(TABLEAU_DE_BORD);
}

// How many tabs fit beside the dashboard's and the arrows.
int TTabOnglet::nombreVisibles() const
{
    int reste = width() - 10 - 1;
    for (const TIndexImages image :
         {ii_interface_ongletAnalyse_Prec, ii_interface_ongletAnalyse_Suiv, ii_interface_ongletAnalyse_TableauBord})
        reste -= FormG().getLargeurImage(image);
    return std::max(0, reste / LARGEUR);
}

// Places as many tabs as fit from the first one in view on. When room is left at the end, the strip scrolls back.
void TTabOnglet::disposer()
{
    const int precedent = FormG().getLargeurImage(ii_interface_ongletAnalyse_Prec);
    const int suivant = FormG().getLargeurImage(ii_interface_ongletAnalyse_Suiv);
    const int tableau = FormG().getLargeurImage(ii_interface_ongletAnalyse_TableauBord);
    const int place = nombreVisibles();
    const int nombre = int(m_onglets.size());
    m_premier = std::clamp(m_premier, 0, std::max(0, nombre - std::max(1, place)));

    int x = 6;
    m_placeTableau = {x, HAUT, tableau, HAUTEUR - HAUT};
    x += tableau;
    for (int i = 0; i < nombre; ++i) {
        const bool visible = i >= m_premier && i < m_premier + place;
        m_onglets[i].place = visible ? QRect(x, HAUT, LARGEUR, HAUTEUR - HAUT) : QRect();
        x += visible ? LARGEUR : 0;
    }
    m_placePrecedent = m_premier > 0 ? QRect(x, HAUT, precedent, HAUTEUR - HAUT) : QRect();
    m_placeSuivant = m_premier + place < nombre ? QRect(x + precedent, HAUT, suivant, HAUTEUR - HAUT) : QRect();
    update();
}

void TTabOnglet::disposerBoutons()
{
    int x = width() - 14;
    int trait = 0;
    for (TZeltoButton *bouton : {bt_optionProjet, bt_groupe, bt_analysePage, bt_webtools}) {
        if (bouton->isHidden())
            continue;
        if (bouton != bt_optionProjet) {
            m_separateurs[trait++]->setGeometry(x - 1, 10, 1, 18);
            x -= 7;
        }
        x -= bouton->GetAutoSizeTaille();
        bouton->move(x, 7);
        x -= 6;
    }
    const int gauche = 14 + QFontMetrics(PoliceArial(13)).horizontalAdvance(TexteEnteteAnalyse::projet());
    const int place = std::max(0, x - 8 - gauche);
    bt_nomProjet->SetAutoSize(false);
    bt_nomProjet->SetCaption(m_nom);
    if (const int trop = bt_nomProjet->GetAutoSizeTaille() - place; trop > 0) {
        const QFontMetrics police(PoliceArial(20, true));
        bt_nomProjet->SetCaption(police.elidedText(m_nom, Qt::ElideRight, police.horizontalAdvance(m_nom) - trop));
    }
    bt_nomProjet->setGeometry(gauche, 3, std::min(place, bt_nomProjet->GetAutoSizeTaille()), 32);
}

void TTabOnglet::montrerWebtools(bool montrer)
{
    bt_webtools->setVisible(montrer);
    m_separateurs.last()->setVisible(montrer);
    disposerBoutons();
}

void TTabOnglet::resizeEvent(QResizeEvent *)
{
    disposer();
    disposerBoutons();
}

void TTabOnglet::dessiner(QPainter &toile)
{
    FormG().dessinerImage3H(ii_interface_fond_zoneProjet_G, ii_interface_fond_zoneProjet_C,
                            ii_interface_fond_zoneProjet_D, toile, rect());
    toile.setFont(PoliceArial(13));
    ecrire(toile, 14, 10, QColor("#D1DDED"), TexteEnteteAnalyse::projet());

    // The chosen tab lies over its neighbours.
    if (m_actif != TABLEAU_DE_BORD)
        dessinerTableauDeBord(toile);
    const TOnglet *choisi = nullptr;
    for (const TOnglet &onglet : m_onglets) {
        if (onglet.id == m_actif)
            choisi = &onglet;
        else if (!onglet.place.isNull())
            dessinerOnglet(toile, onglet);
    }
    if (m_actif == TABLEAU_DE_BORD)
        dessinerTableauDeBord(toile);
    else if (choisi && !choisi->place.isNull())
        dessinerOnglet(toile, *choisi);

    if (!m_placePrecedent.isNull())
        FormG().dessinerImage(ii_interface_ongletAnalyse_Prec, toile, m_placePrecedent.x(), HAUT);
    if (!m_placeSuivant.isNull())
        FormG().dessinerImage(ii_interface_ongletAnalyse_Suiv, toile, m_placeSuivant.x(), HAUT);
}

void TTabOnglet::dessinerTableauDeBord(QPainter &toile) const
{
    if (m_actif == TABLEAU_DE_BORD)
        FormG().dessinerImage(ii_interface_ongletAnalyse_TableauBordSel, toile, m_placeTableau.x() + 1, HAUT - 3);
    else
        FormG().dessinerImage(m_survol.id == TABLEAU_DE_BORD ? ii_interface_ongletAnalyse_TableauBordhov
                                                             : ii_interface_ongletAnalyse_TableauBord,
                              toile, m_placeTableau.x(), HAUT);
}

void TTabOnglet::dessinerOnglet(QPainter &toile, const TOnglet &onglet) const
{
    const TFormG &images = FormG();
    const bool choisi = onglet.id == m_actif, survole = !choisi && onglet.id == m_survol.id;
    const int gauche = onglet.place.left();
    if (choisi)
        images.dessinerImage3H(ii_interface_ongletAnalyse_GSel, ii_interface_ongletAnalyse_CSel,
                               ii_interface_ongletAnalyse_DSel, toile, onglet.place.adjusted(-6, -3, 6, 0));
    else if (survole)
        images.dessinerImage3H(ii_interface_ongletAnalyse_GHov, ii_interface_ongletAnalyse_CHov,
                               ii_interface_ongletAnalyse_DHov, toile, onglet.place);
    else
        images.dessinerImage3H(ii_interface_ongletAnalyse_G, ii_interface_ongletAnalyse_C, ii_interface_ongletAnalyse_D,
                               toile, onglet.place);
    const ApparenceAnalyse aspect = apparenceAnalyse(onglet.genre);
    images.dessinerImage(aspect.icone, toile, gauche + 9, HAUT + 8);

    toile.setFont(PoliceArial(13));
    const QString libelle = toile.fontMetrics().elidedText(onglet.libelle, Qt::ElideRight, LARGEUR_LIBELLE);
    if (!choisi)
        ecrire(toile, gauche + 39 + 1 / devicePixelRatio(), HAUT + 8 + 1 / devicePixelRatio(), QColor("#7E99BF"),
               libelle);
    ecrire(toile, gauche + 39, HAUT + 8, QColor("#252525"), libelle);

    const QPoint fermer = placeFermer(onglet.place).topLeft();
    if (onglet.id == m_survol.id && m_survol.surFermer)
        images.dessinerImage(ii_interface_ongletAnalyse_FermerHov, toile, fermer.x() - 1, fermer.y() - 1);
    else
        images.dessinerImage(choisi ? ii_interface_ongletAnalyse_FermerSel : ii_interface_ongletAnalyse_Fermer, toile,
                             fermer.x(), fermer.y());

    if (onglet.progression > 0 && onglet.progression < 100) {
        const int droite = int(std::ceil(onglet.progression * 161 / 100.0));
        toile.fillRect(QRect(QPoint(gauche + 6, HAUT + 1), QPoint(gauche + std::max(6, droite), HAUT + 2)),
                       CouleursDuModule(aspect.module).fond);
    }
}

TTabOnglet::Zone TTabOnglet::zoneSous(const QPoint &point) const
{
    if (m_placePrecedent.contains(point))
        return {PRECEDENT};
    if (m_placeSuivant.contains(point))
        return {SUIVANT};
    if (m_placeTableau.contains(point))
        return {TABLEAU_DE_BORD};
    for (const TOnglet &onglet : m_onglets)
        if (onglet.place.contains(point))
            return {onglet.id, placeFermer(onglet.place).contains(point)};
    return {};
}

void TTabOnglet::survoler(const Zone &zone)
{
    if (zone == m_survol)
        return;
    m_survol = zone;
    const bool main = zone.id != RIEN && (zone.id != m_actif || zone.surFermer);
    setCursor(main ? Qt::PointingHandCursor : Qt::ArrowCursor);
    update();
}

void TTabOnglet::mouseMoveEvent(QMouseEvent *evenement)
{
    survoler(zoneSous(evenement->position().toPoint()));
}

void TTabOnglet::leaveEvent(QEvent *)
{
    survoler({});
}

void TTabOnglet::mousePressEvent(QMouseEvent *evenement)
{
    m_presse = evenement->button() == Qt::LeftButton ? zoneSous(evenement->position().toPoint()) : Zone();
}

// Only the arrows answer each press: after the first one on a cross the next tab has come under the mouse.
void TTabOnglet::mouseDoubleClickEvent(QMouseEvent *evenement)
{
    const int id = zoneSous(evenement->position().toPoint()).id;
    if (id == SUIVANT || id == PRECEDENT)
        mousePressEvent(evenement);
}

void TTabOnglet::mouseReleaseEvent(QMouseEvent *)
{
    const Zone zone = std::exchange(m_presse, {});
    if (zone.id == RIEN)
        return;
    if (zone.id == SUIVANT || zone.id == PRECEDENT) {
        m_premier += zone.id == SUIVANT ? 1 : -1;
        disposer();
    } else if (zone.surFermer) {
        emit fermeture(zone.id);
    } else {
        emit choisi(zone.id);
    }
}
