#include "workbench/Korvel4.h"

#include "controls/mettreDevant.h"
#include "displaykit/TCouverture.h"
#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "workbench/Atelier.h"
#include "workbench/window/TFormProjet.h"

Korvel4::Korvel4(quint16 portServeur, const QString &argument)
    : lien(portServeur), m_lancement(lien, maj, argument.startsWith("-MAJ"))
{
    connect(
        &m_lancement, &TFormLancement::abandonne, this, [] { QCoreApplication::exit(); }, Qt::QueuedConnection);
    m_lancement.permettreFin = [this] { return !m_atelier || m_atelier->permettreFin(); };
    connect(&lien, &TFormSlave::credits, this, [this](const QString &message) { m_credits = message; });
    connect(&m_lancement, &TFormLancement::pret, this, [this](const std::shared_ptr<TGestionZeltoConnction> &ouverte) {
        if (cederLaPlace())
            return QCoreApplication::exit();
        TCouverture::utiliserFenetres(true);
        m_atelier = std::make_unique<Atelier>(ouverte, lien, maj);
        m_atelier->ramenerServeur = [this] { m_lancement.ramenerServeur(); };
        m_atelier->vjx.LireMessage(m_credits);
        m_fenetre = std::make_unique<TFormProjet>(*m_atelier);
        m_fenetre->show();
    });
}

Korvel4::~Korvel4() = default;

// Where the suite lies, for others on this machine.
static void noterEmplacement()
{
    try {
        const Reglages machine = Reglages::machine();
        if (machine.lire("KorvelPATH") != QCoreApplication::applicationFilePath())
            machine.ecrire("KorvelPATH", QCoreApplication::applicationFilePath());
    } catch (const Erreur &) {
        // Only an administrator may.
    }
}

void Korvel4::demarrer()
{
    noterEmplacement();
    m_lancement.show();
    m_lancement.demarrer();
    maj.programmer();
}

void Korvel4::montrer()
{
    mettreDevant(m_fenetre ? m_fenetre.get() : &m_lancement);
}
