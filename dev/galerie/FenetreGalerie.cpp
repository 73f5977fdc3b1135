/*
 * Shows the gallery's window: page names at the left, the chosen page beside them and the last
 * event at the foot. A row of the list, a frame of the stack and an entry of PageGalerie::toutes()
 * share one number, so all three must keep the same order.
 */
#include "dev/galerie/FenetreGalerie.h"

#include "dev/galerie/Galerie.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QListWidget>
#include <QScrollArea>
#include <QStackedWidget>

// Null unless a window exists; the constructor and destructor keep it up to date.
static FenetreGalerie *fenetre = nullptr;

FenetreGalerie::FenetreGalerie()
    : m_liste(new QListWidget), m_pages(new QStackedWidget), m_evenement(new QLabel(QStringLiteral("-")))
{
    fenetre = this;
    setWindowTitle(QStringLiteral("Korvel"));
    auto *disposition = new QVBoxLayout(this);
    auto *haut = new QHBoxLayout;
    disposition->addLayout(haut, 1);
    disposition->addWidget(m_evenement);
    m_liste->setFixedWidth(290);
    haut->addWidget(m_liste);
    haut->addWidget(m_pages, 1);
    m_evenement->setTextFormat(Qt::PlainText);

    // A page is made when it is first looked at.
    for (const PageGalerie *page : PageGalerie::toutes()) {
        m_liste->addItem(page->nom);
        auto *cadre = new QScrollArea;
        cadre->setWidgetResizable(true);
        m_pages->addWidget(cadre);
    }
    connect(m_liste, &QListWidget::currentRowChanged, this, [this](int ligne) {
        auto *cadre = qobject_cast<QScrollArea *>(m_pages->widget(ligne));
        // With no current row the number is -1 and there is no frame.
        if (!cadre)
            return;
        if (!cadre->widget())
            cadre->setWidget(PageGalerie::toutes()[ligne]->construire());
        m_pages->setCurrentIndex(ligne);
    });
    // After the connection, so that this builds the first page.
    m_liste->setCurrentRow(0);
    resize(1200, 800);
}

FenetreGalerie::~FenetreGalerie()
{
    fenetre = nullptr;
}

FenetreGalerie *FenetreGalerie::ouverte()
{
    return fenetre;
}

void FenetreGalerie::montrer(const QString &page)
{
    // The start of a name is enough; without a match the page stays.
    const auto trouvees = m_liste->findItems(page, Qt::MatchStartsWith);
    if (!trouvees.isEmpty())
        m_liste->setCurrentItem(trouvees.first());
}

void FenetreGalerie::noter(const QString &evenement)
{
    // The running number tells repeated events apart.
    m_evenement->setText(QStringLiteral("%1. %2").arg(++m_nombre).arg(evenement));
}
