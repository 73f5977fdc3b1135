/*
 * Draws the header above a module's screen and handles its report list, export button, tabs and
 * progress. List and button are widgets, while tabs, title and progress are painted, so clicks on
 * them are found through m_places and placeProgression. disposer fills m_places and has to run
 * whenever the tabs or the width change. Tabs count from 1 in m_choisi and towards the screen, but
 * from 0 in the lists. Another report is not loaded here: rapportDemande asks for it.
 */
#include "moduleshell/TFrametopAnalyse.h"

#include "charts/couleurs.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesModule.h"

#include <QMouseEvent>
#include <QPainter>

#include <cmath>

static const QColor GRIS("#707070");

TFrametopAnalyse::TFrametopAnalyse(const LigneModule &module, QWidget *parent)
    : RangeeChoix(parent), m_module(module), cb_listeRapport2(new TZeltoComboBox(this)),
      bt_Export2(new TZeltoButton(TextesModule::bt_Export(), ztb_rapideEcrieNoir, this)),
      img_separateur(new QWidget(this))
{
    setFixedHeight(FormG().getHauteurImage(ii_interface_fond_bandeauTitreProfile_C));
    // Without tracking, Qt reports moves only while a button is held, and the hand cursor wouldn't
    // appear over a tab.
    setMouseTracking(true);

    cb_listeRapport2->setFixedSize(168, 22); // a date and its icon fit
    cb_listeRapport2->SetPngImageCollection(PngCombo);
    cb_listeRapport2->setVisible(module.listeRapports);
    connect(cb_listeRapport2, &TZeltoComboBox::OnSelectionChange, this, [this] {
        colorerListe();
        emit rapportDemande(rapportChoisi());
    });

    bt_Export2->setToolTip(TextesModule::aideExport());
    bt_Export2->setFixedHeight(27);
    bt_Export2->SetIcones(FormG().getImage(ii_icone_exporter));
    bt_Export2->SetIconeAlign(zva_left, zvh_top, {8, 5, 0, 0});
    bt_Export2->setFixedWidth(bt_Export2->GetAutoSizeTaille());
    bt_Export2->setEnabled(false);
    bt_Export2->setVisible(module.avecRapports());
    connect(bt_Export2, &TZeltoButton::clicked, this, &TFrametopAnalyse::exporter);

    img_separateur->setFixedSize(1, 25);
    img_separateur->setAutoFillBackground(true);
    img_separateur->setPalette(QPalette(Couleur::Bordure));
    img_separateur->setVisible(module.listeRapports);
}

// --- Reports

void TFrametopAnalyse::ChargerProfil(const EnteteAnalyse &entete, int rapport)
{
    // The old reports are kept just long enough to compare them with the new ones.
    const QList<TUnRapport> avant = std::exchange(m_profil, entete.profil).rapports;
    m_titre = m_profil.nom;
    // An entry is made of id and date alone, so a report whose state has changed doesn't cause the
    // list to be rebuilt.
    const auto entree = [](const TUnRapport &r) { return std::pair(r.id, r.date); };
    if (!std::ranges::equal(avant, m_profil.rapports, {}, entree, entree)) { // else an open list stays
        cb_listeRapport2->Vider();
        for (const TUnRapport &r : m_profil.rapports)
            cb_listeRapport2->AjouterItem(r.LibelleDate(), r.id);
    }
    // Comes after the filling, since it replaces the label of the first entry, and also runs for
    // an unchanged list, whose count of days may be out of date.
    dater();
    choisirRapport(rapport);
    SetProgression(entete.progression);
}

void TFrametopAnalyse::dater(const QDate &aujourdhui)
{
    if (m_profil.rapports.isEmpty())
        return;
    // The newest report comes first. Dated the 3rd, it gives 7 on the 10th; a date after today
    // gives 0 and no negative number.
    const qint64 jours = m_profil.rapports.first().date.date().daysTo(aujourdhui);
    cb_listeRapport2->GetItem(0)->Libelle =
        remplir(TexteEnteteAnalyse::derniere(), {{"NBJOUR", std::max<qint64>(0, jours)}});
    cb_listeRapport2->update();
}

int TFrametopAnalyse::rapportChoisi() const
{
    return cb_listeRapport2->GetValeur();
}

void TFrametopAnalyse::choisirRapport(int rapport)
{
    cb_listeRapport2->SetValeur(rapport);
    // If the list didn't take the id, for instance because that report is gone, the newest one is
    // chosen. -1 asks for no choice at all.
    if (rapportChoisi() != rapport)
        cb_listeRapport2->SetIndex(rapport == -1 ? -1 : 0);
    colorerListe();
    update();
}

void TFrametopAnalyse::colorerListe()
{
    // Entry 0 is the newest report, so only a higher index is marked as old; -1, nothing chosen,
    // keeps the normal colours.
    const bool ancien = cb_listeRapport2->GetIndex() > 0;
    cb_listeRapport2->SetColorTexte(ancien ? Couleur::Perte : Couleur::Choix);
    cb_listeRapport2->SetColorArrierePlan(ancien ? "#FAF7CE" : "#FFFFFF");
    cb_listeRapport2->SetIconeNormale(ancien ? 1 : -1);
}

bool TFrametopAnalyse::RapportConsultable() const
{
    // m_progression speaks of the newest report only, so an older one can be consulted while that
    // one is collected. An empty list also gives true.
    return m_profil.rapports.isEmpty() || rapportChoisi() != m_profil.rapports.first().id || m_progression >= 100;
}

bool TFrametopAnalyse::PlusieursRapports() const
{
    return m_module.listeRapports && m_profil.rapports.size() > 1;
}

// --- Title, tabs, progress

void TFrametopAnalyse::SetTitre(const QString &titre)
{
    m_titre = titre;
    update();
}

void TFrametopAnalyse::SetOnglets(const QStringList &onglets, int choisi)
{
    m_onglets = onglets;
    // Marks the tab without asking choisirOnglet, unlike SelectionnerMenu.
    m_choisi = choisi;
    // A single tab is nothing to choose. A click takes the keys from the view that it hides.
    setFocusPolicy(onglets.size() > 1 ? Qt::StrongFocus : Qt::ClickFocus);
    setTabOrder(bt_Export2, this); // the tabs stand below
    disposer();
}

void TFrametopAnalyse::SelectionnerMenu(int n)
{
    // The screen is asked first: if it refuses, or nobody is there to answer, the old tab stays
    // marked.
    if (!choisirOnglet || !choisirOnglet(n))
        return;
    m_choisi = n;
    update();
}

void TFrametopAnalyse::SetProgression(int pourcent)
{
    m_progression = pourcent;
    update();
}

void TFrametopAnalyse::permettreExport(bool permis)
{
    bt_Export2->setEnabled(permis);
}

// The report list takes the keys where it is shown; in the other modules it is hidden and the row
// of tabs takes them.
void TFrametopAnalyse::prendreTouches()
{
    (m_module.listeRapports ? cb_listeRapport2 : static_cast<QWidget *>(this))->setFocus();
}

// --- Places

void TFrametopAnalyse::disposer()
{
    // Placed from right to left, each measured from the one before, so the order of these three
    // lines matters.
    bt_Export2->move(width() - bt_Export2->width() - 17, 8);
    img_separateur->move(bt_Export2->x() - img_separateur->width() - 15, 8);
    cb_listeRapport2->move(img_separateur->x() - cb_listeRapport2->width() - 8, 11);

    m_places.clear();
    // Has to be the font that dessiner uses for the tabs, or the texts wouldn't fit their places.
    const QFontMetrics mesure(PoliceArial(11));
    const int hauteur = FormG().getHauteurImage(ii_interface_ongletProfile_C);
    int x = 10;
    for (const QString &onglet : std::as_const(m_onglets)) {
        m_places.append({x, height() - hauteur, mesure.horizontalAdvance(onglet) + 40, hauteur});
        // Neighbours overlap by one pixel. A text 60 wide makes a tab of 100: the first starts at
        // 10, the next at 109.
        x += m_places.last().width() - 1;
    }
    update();
}

void TFrametopAnalyse::resizeEvent(QResizeEvent *)
{
    disposer();
}

int TFrametopAnalyse::ongletSous(const QPoint &point) const
{
    // The chosen tab gives 0, like empty space, so it shows no hand and isn't chosen again. The
    // column where two tabs overlap belongs to neither.
    for (int i = 0; i < m_places.size(); ++i)
        if (i + 1 != m_choisi && m_places[i].adjusted(1, 0, -1, 0).contains(point))
            return i + 1;
    return 0;
}

// The middle of it stays where the button to run the analysis once stood.
QRect TFrametopAnalyse::placeProgression() const
{
    // An empty rectangle contains no point, so a finished report has neither a progress text nor a
    // place to click.
    if (m_progression >= 100)
        return {};
    const QFontMetrics mesure(PoliceArial(10));
    const int largeur = mesure.horizontalAdvance(QString("%1 %").arg(m_progression));
    // Centres the text on a strip 29 wide that starts at 598: a width of 23 begins at 601. A wider
    // text spreads to both sides.
    return {598 + int(std::ceil((29 - largeur) / 2.0)), 36, largeur, mesure.height()};
}

// --- Mouse and keys

QList<RangeeChoix::Choix> TFrametopAnalyse::choix() const
{
    QList<Choix> resultat;
    // Both lists have the same length, because SetOnglets calls disposer as soon as it has stored
    // the names.
    for (int i = 0; i < m_places.size(); ++i)
        resultat.append({m_places[i], m_onglets[i]});
    return resultat;
}

void TFrametopAnalyse::choisirRang(int rang)
{
    // The row counts from 0 and the tabs from 1. Choosing the marked tab again doesn't reach the
    // screen.
    if (rang != rangChoisi())
        SelectionnerMenu(rang + 1);
}

void TFrametopAnalyse::mousePressEvent(QMouseEvent *evenement)
{
    if (evenement->button() != Qt::LeftButton)
        return;
    const QPoint point = evenement->position().toPoint();
    if (const int onglet = ongletSous(point)) {
        SelectionnerMenu(onglet);
        // The tab under the mouse is now the chosen one, so the cursor is set again without
        // waiting for a move.
        mouseMoveEvent(evenement);
    } else if (placeProgression().contains(point) && !m_profil.rapports.isEmpty() &&
               rapportChoisi() != m_profil.rapports.first().id) {
        // The percentage is that of the newest report, so with an older one on screen a click on
        // it leads there.
        choisirRapport(m_profil.rapports.first().id);
        emit rapportDemande(rapportChoisi());
    }
}

void TFrametopAnalyse::mouseMoveEvent(QMouseEvent *evenement)
{
    const QPoint point = evenement->position().toPoint();
    setCursor(ongletSous(point) || placeProgression().contains(point) ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

// --- Picture

void TFrametopAnalyse::dessinerOnglet(QPainter &toile, int n) const
{
    const QRect place = m_places[n - 1];
    if (n == m_choisi) {
        // The chosen tab is drawn wider than its place, by one pixel on the left and two on the
        // right, and so covers its neighbours' edges.
        FormG().dessinerImage3H(ii_interface_ongletProfileSel_G, ii_interface_ongletProfileSel_C,
                                ii_interface_ongletProfileSel_D, toile, place.adjusted(-1, 0, 2, 0));
        toile.setPen(Couleur::Marque);
    } else {
        FormG().dessinerImage3H(ii_interface_ongletProfile_G, ii_interface_ongletProfile_C,
                                ii_interface_ongletProfile_D, toile, place);
        toile.setPen(Qt::black);
    }
    FormG().dessinerTexteCentre(toile, place, m_onglets[n - 1]);
}

void TFrametopAnalyse::dessiner(QPainter &toile)
{
    FormG().dessinerImage3H(ii_interface_fond_bandeauTitreProfile_G, ii_interface_fond_bandeauTitreProfile_C,
                            ii_interface_fond_bandeauTitreProfile_D, toile, rect());

    toile.setFont(PoliceArial(11));
    // The chosen tab is left for last; drawn earlier, its edges would be painted over by the tabs
    // beside it.
    for (int n = 1; n <= m_onglets.size(); ++n)
        if (n != m_choisi)
            dessinerOnglet(toile, n);
    // dessinerOnglet doesn't check its number, so a choice outside the tabs must be stopped here.
    if (m_choisi >= 1 && m_choisi <= m_onglets.size())
        dessinerOnglet(toile, m_choisi);

    // drawText expects the baseline, whereas the places here are given by the top of the line.
    const auto ecrire = [&toile](int x, int y, const QString &texte) {
        toile.drawText(x, y + LigneTexte(toile.font()).base, texte);
    };
    toile.setPen(GRIS);
    if (m_module.listeRapports) {
        const QString texte = TexteMenuAnalyse::voirRapportDu();
        // The label ends 5 pixels before the list, whatever its length: with the list at 700 and a
        // text 90 wide it starts at 605.
        ecrire(cb_listeRapport2->x() - 5 - toile.fontMetrics().horizontalAdvance(texte), 14, texte);
    }
    toile.setFont(PoliceArial(10));
    ecrire(65, 40, (*m_module.nom)().toUpper());
    FormG().dessinerImage(m_module.icone, toile, 11, 11);

    toile.setFont(PoliceArial(22));
    toile.setPen(Qt::black);
    // The title gives way to what stands on its right: the percentage around 598 during a run,
    // else the list and its label, else only the edge. During a run it has 590 - 65 = 525 pixels
    // before it is cut with an ellipsis.
    const int droite = m_progression < 100 ? 590 : m_module.listeRapports ? cb_listeRapport2->x() - 120 : width() - 20;
    ecrire(65, 17, toile.fontMetrics().elidedText(m_titre, Qt::ElideRight, droite - 65));

    if (const QRect place = placeProgression(); !place.isNull()) {
        QFont police = PoliceArial(10);
        police.setUnderline(true);
        toile.setFont(police);
        toile.setPen(Couleur::Lien);
        ecrire(place.x(), place.y(), QString("%1 %").arg(m_progression));
    }
}
