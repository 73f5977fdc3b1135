#include "taskserver/demarrerTaches.h"

#include "collection/MiseAJourMoteurs.h"
#include "collection/TSpoolerOR.h"
#include "platform/Reglages.h"
#include "querystores/ValsPrm.h"
#include "taskserver/TBack_action.h"
#include "taskserver/TFormback.h"
#include "taskserver/queue/programmes.h"

#include <QCryptographicHash>
#include <QSysInfo>

std::shared_ptr<const DescriptionsMoteurs> lireMoteurs(TFormback &b)
{
    return MettreAJourMoteurs(*b.base, b.proxy(), [&b](const QString &texte) {
        QMetaObject::invokeMethod(&b.hub, [&b, texte] { b.hub.changerEtatDemarrage(texte); });
    });
}

static ReglagesSpooler reglagesSpooler(const TFormback &b)
{
    ReglagesSpooler reglages;
    if (const int n = LireValsPrm().SPOOL_MAX_NB_PROCESS_CUSTOM; n > 0)
        reglages.maxEnVol = n;
    reglages.urlVJX = Reglages::machine().lire("URLVJX").trimmed();
    reglages.proxy = b.proxy();
    return reglages;
}

// What the credit service knows this workstation by. The machine's own id stays here.
static QString idPoste()
{
    const QByteArray machine = QSysInfo::machineUniqueId() + QSysInfo::machineHostName().toUtf8();
    return QCryptographicHash::hash("korvel" + machine, QCryptographicHash::Sha256).toHex().left(16);
}

void demarrerTaches(TFormback &b, std::shared_ptr<const DescriptionsMoteurs> moteurs)
{
    const ReglagesSpooler reglages = reglagesSpooler(b);
    auto proprietaire = std::make_unique<TSpoolerOR>(*b.base, reglages);
    TSpoolerOR *const spooler = proprietaire.get();
    const TableTravailleurs travailleurs{
        {codeTache(Genre::POS), spooler}, {codeTache(Genre::LEAD), spooler}, {codeTache(Genre::PRES), spooler}};
    auto file = std::make_unique<TBack_action>(
        b, travailleurs, TBack_action::Reglages{.credits = [spooler] { return spooler->credits(); }});
    TBack_action *const actions = file.get();

    b.octetsRecus = [spooler] { return spooler->TotalOctetsRecus(); };
    b.prendreJournal = [spooler] { return spooler->prendreJournal(); };
    b.proxyChange = [spooler](const ParametresProxy &proxy) { spooler->definirProxy(proxy); };
    b.rafraichirFile = [actions] { actions->lancerFile(); };
    b.rafraichirTaches = [actions] { actions->chargerListes(false); };
    b.calculerProgressions = [actions] { actions->calculerProgressions(); };

    if (!reglages.urlVJX.isEmpty()) {
        b.hub.credits = [spooler] { return spooler->credits(); };
        b.annoncerProgrammes = [spooler, actions] {
            actions->executer([spooler](SourceRequetes &base) {
                const QDateTime fin = QDateTime::fromString(spooler->credits().finPeriode, "yyyy-MM-dd HH:mm:ss");
                spooler->envoyerIP(idPoste(), VJX_CompterProgrammes(base, fin));
            });
        };
        QObject::connect(spooler, &TSpoolerOR::creditsChanges, &b, [&b] { b.hub.InformerVJX(b.hub.credits()); });
        b.annoncerProgrammes();
    }

    spooler->demarrer(std::move(moteurs));
    b.travailleurs.push_back(std::move(proprietaire));
    b.travailleurs.push_back(std::move(file));
    b.RafraichirListeAttente();
    b.RafraichirFrameTachesEnCours();
}
