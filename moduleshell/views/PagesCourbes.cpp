#include "moduleshell/views/PagesCourbes.h"

#include "controls/TZeltoButton.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"

#include <QLabel>

#include <algorithm>

PagesCourbes::PagesCourbes(TGestionnairePositionnementZone &zone, QWidget *bande, int parPage, QObject *parent)
    : QObject(parent), m_parPage(parPage)
{
    const auto bouton = [this](const char *caption, auto destination) {
        auto *b = new TZeltoButton(caption, ztb_rapide);
        connect(b, &TZeltoButton::clicked, this, [this, destination] { aller(destination()); });
        return b;
    };
    auto *premier = bouton("<<", [] { return 0; });
    auto *precedent = bouton("<", [this] { return m_premier - m_parPage; });
    auto *suivant = bouton(">", [this] { return m_premier + m_parPage; });
    auto *dernier = bouton(">>", [this] { return dernierePage(); });
    m_barre = zone.ajouterZoneNavigation(bande, premier, precedent, new QLabel, suivant, dernier);
    montrer();
}

int PagesCourbes::dernierePage() const
{
    return std::max(0, (m_total - 1) / m_parPage * m_parPage);
}

void PagesCourbes::setTotal(int total, bool auDebut)
{
    m_total = total;
    m_premier = auDebut ? 0 : std::clamp(m_premier, 0, dernierePage());
    montrer();
}

void PagesCourbes::setPremier(int premier)
{
    m_premier = std::clamp(premier, 0, dernierePage());
    montrer();
}

void PagesCourbes::aller(int premier)
{
    setPremier(premier);
    emit change();
}

void PagesCourbes::montrer()
{
    m_barre->setVisible(m_total > m_parPage);
    m_barre->setTotal(m_total);
    m_barre->setBornes(m_premier + 1, std::min(m_premier + m_parPage, m_total));
}
