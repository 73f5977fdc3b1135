#include "workbench/Korvel4.h"

#include "workbench/FenetrePrincipale.h"

Korvel4::Korvel4(quint16 portServeur, const QString &argument)
    : lien(portServeur), m_lancement(lien, maj, argument.startsWith("-MAJ"))
{
    connect(&m_lancement, &TFormLancement::abandonne, qApp, &QCoreApplication::quit, Qt::QueuedConnection);
    connect(&m_lancement, &TFormLancement::pret, this, [this](const std::shared_ptr<TGestionZeltoConnction> &ouverte) {
        base = ouverte;
        ouvrirFenetre();
    });
}

Korvel4::~Korvel4() = default;

void Korvel4::demarrer()
{
    m_lancement.show();
    m_lancement.demarrer();
    maj.programmer();
}

void Korvel4::ouvrirFenetre()
{
    m_fenetre = std::make_unique<FenetrePrincipale>(*this);
    m_fenetre->show();
}

void Korvel4::montrer()
{
    QWidget *fenetre = m_fenetre ? m_fenetre.get() : &m_lancement;
    fenetre->setWindowState(fenetre->windowState() & ~Qt::WindowMinimized);
    fenetre->show();
    fenetre->raise();
    fenetre->activateWindow();
}
