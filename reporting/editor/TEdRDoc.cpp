#include "reporting/editor/TEdRDoc.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "reporting/editor/TEdRBloc.h"
#include "reporting/outilsEcran.h"

#include <QApplication>
#include <QBoxLayout>
#include <QMouseEvent>
#include <QScrollBar>

static constexpr int MARGE = 23, ESPACE = 12;
static constexpr int BORD = 30; // a drag scrolls this near to an edge

TEdRDoc::TEdRDoc(const QList<TValeurUnBloc> &valeurs)
{
    auto *page = new QWidget;
    colorerFond(page, Qt::white);
    m_colonne = new QVBoxLayout(page);
    m_colonne->setContentsMargins(MARGE, MARGE, MARGE, MARGE);
    m_colonne->setSpacing(ESPACE);
    m_colonne->addStretch(1);
    m_repere = new QWidget(page);
    colorerFond(m_repere, Couleur::Marque);
    m_repere->hide();
    setWidget(page);
    setWidgetResizable(true);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    for (const TValeurUnBloc &valeur : valeurs)
        AjouterBloc(valeur, int(m_blocs.size()));

    m_glissement.setInterval(30);
    m_glissement.callOnTimeout(this, [this] {
        const int y = m_souris.y(), bas = viewport()->height() - BORD;
        QScrollBar *barre = verticalScrollBar();
        barre->setValue(barre->value() + (y < BORD ? y - BORD : y > bas ? y - bas : 0) / 2);
        suivreSouris();
    });
}

TEdRBloc *TEdRDoc::AjouterBloc(const TValeurUnBloc &valeur, int position)
{
    const bool donnees = valeur.typeBloc == tb_exportTab || valeur.typeBloc == tb_exportGraph;
    const TUneExportation *donnee = donnees ? catalogue.Exportation(valeur.TypeDonnee()) : nullptr;
    auto *bloc = new TEdRBloc(valeur, donnee);
    m_blocs.insert(position, bloc);
    m_colonne->insertWidget(position, bloc);
    bloc->setVisible(!donnee || donnee->proposee);
    bloc->img_deplacer->installEventFilter(this);
    connect(bloc->img_supprimer, &BoutonImage::clicked, this, [=, this] { Supprimer(bloc); });
    connect(bloc, &TEdRBloc::popupDemande, this, [=, this] { emit popupDemande(bloc); });
    connect(bloc, &TEdRBloc::editionCommencee, this, [=, this] {
        TerminerAutres(bloc);
        montrer(bloc);
    });
    return bloc;
}

TEdRBloc *TEdRDoc::inserer(TEdRTypeBloc type, const QString &valeur)
{
    const auto edite = std::ranges::find_if(std::as_const(m_blocs), &TEdRBloc::enEdition);
    TEdRBloc *bloc =
        AjouterBloc({type, valeur}, int(edite == m_blocs.cend() ? m_blocs.size() : edite - m_blocs.cbegin() + 1));
    if (bloc->valeur().estTitre() || bloc->valeur().estTexteRiche())
        bloc->Editer();
    else
        montrer(bloc);
    return bloc;
}

// Once it has its place and its size.
void TEdRDoc::montrer(TEdRBloc *bloc)
{
    QTimer::singleShot(50, bloc, [=, this] {
        ensureVisible(0, bloc->geometry().bottom(), 0, ESPACE);
        ensureVisible(0, bloc->y(), 0, ESPACE);
    });
}

void TEdRDoc::TerminerAutres(const TEdRBloc *bloc)
{
    for (TEdRBloc *autre : std::as_const(m_blocs))
        if (autre != bloc)
            autre->Valider();
}

QList<TValeurUnBloc> TEdRDoc::valeurs() const
{
    QList<TValeurUnBloc> valeurs;
    for (const TEdRBloc *bloc : std::as_const(m_blocs))
        valeurs.append(bloc->saisie());
    return valeurs;
}

void TEdRDoc::Supprimer(TEdRBloc *bloc)
{
    setFocus();
    m_blocs.removeOne(bloc);
    m_colonne->removeWidget(bloc);
    bloc->hide();
    bloc->deleteLater();
}

void TEdRDoc::Deplacer(TEdRBloc *bloc, TEdRBloc *suivant)
{
    if (bloc == suivant)
        return;
    m_blocs.removeOne(bloc);
    m_colonne->removeWidget(bloc);
    const int position = int(suivant ? m_blocs.indexOf(suivant) : m_blocs.size());
    m_blocs.insert(position, bloc);
    m_colonne->insertWidget(position, bloc);
}

// --- Dragging

// The first one whose middle is below the mouse.
TEdRBloc *TEdRDoc::blocSousSouris() const
{
    const int y = widget()->mapFrom(viewport(), m_souris).y();
    for (TEdRBloc *bloc : m_blocs)
        if (!bloc->isHidden() && y < bloc->geometry().center().y())
            return bloc;
    return nullptr;
}

bool TEdRDoc::sourisDedans() const
{
    return viewport()->rect().contains(m_souris);
}

void TEdRDoc::suivreSouris()
{
    int y = 0;
    if (const TEdRBloc *suivant = blocSousSouris())
        y = suivant->y() - ESPACE;
    else
        for (const TEdRBloc *bloc : std::as_const(m_blocs))
            y = bloc->isHidden() ? y : bloc->y() + bloc->height();
    m_repere->setGeometry(MARGE, y + ESPACE / 2 - 2, widget()->width() - 2 * MARGE, 3);
    m_repere->setVisible(sourisDedans());
}

// The handles of the blocks.
bool TEdRDoc::eventFilter(QObject *objet, QEvent *evenement)
{
    auto *bloc = qobject_cast<TEdRBloc *>(objet->parent());
    const QEvent::Type type = evenement->type();
    if (!bloc || (type != QEvent::MouseButtonPress && type != QEvent::MouseMove && type != QEvent::MouseButtonRelease))
        return QScrollArea::eventFilter(objet, evenement);

    const auto *souris = static_cast<QMouseEvent *>(evenement);
    const QPoint point = bloc->img_deplacer->mapTo(viewport(), souris->position().toPoint());
    if (type == QEvent::MouseButtonPress) {
        m_souris = point;
    } else if (type == QEvent::MouseMove && (souris->buttons() & Qt::LeftButton)) {
        if (!m_glissement.isActive() && (point - m_souris).manhattanLength() < QApplication::startDragDistance())
            return true;
        m_souris = point;
        if (!m_glissement.isActive())
            m_glissement.start();
        suivreSouris();
    } else if (type == QEvent::MouseButtonRelease && m_glissement.isActive()) {
        m_glissement.stop();
        m_repere->hide();
        if (sourisDedans()) // whoever leaves the document calls the drag off
            Deplacer(bloc, blocSousSouris());
    }
    return true;
}
