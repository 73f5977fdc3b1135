#include "collection/engines/FilesMoteurs.h"

using namespace std::chrono_literals;

static constexpr int PLACES_FAMILLE = 2; // one in flight, one ready
static constexpr int PLACES_RELAIS = 10;
static constexpr int CREDIT_MAX = 1000;
static constexpr int RECHARGE = 500;
static constexpr auto PERIODE_RECHARGE = 30s;

static int cout(const FamilleMoteurs &famille)
{
    return std::min(famille.cout, CREDIT_MAX);
}

int FileMoteurs::places() const
{
    return relais() ? PLACES_RELAIS : PLACES_FAMILLE;
}

bool FileMoteurs::peutEnvoyer(Instant maintenant) const
{
    if (ecartee(maintenant))
        return false;
    if (relais()) // every page is paid for: one alone shows first whether they can be read
        return sure || enVol == 0;
    return enVol == 0 && pasAvant <= maintenant && credit >= cout(*famille);
}

void FileMoteurs::payerPage()
{
    if (famille)
        credit -= cout(*famille);
}

FileMoteurs &FilesMoteurs::file(const FamilleMoteurs *famille)
{
    for (FileMoteurs &f : m_files)
        if (f.famille == famille)
            return f;
    FileMoteurs &f = m_files.emplace_back();
    f.numero = int(m_files.size());
    f.famille = famille;
    return f;
}

void FilesMoteurs::recharger(Instant maintenant)
{
    if (m_prochaineRecharge == Instant())
        m_prochaineRecharge = maintenant + PERIODE_RECHARGE;
    for (; m_prochaineRecharge <= maintenant; m_prochaineRecharge += PERIODE_RECHARGE)
        for (FileMoteurs &f : m_files)
            f.credit = std::min(f.credit + RECHARGE, CREDIT_MAX);
}

void FilesMoteurs::prevoirRetours(ProchainReveil &reveil) const
{
    for (const FileMoteurs &f : m_files)
        reveil.auPlusTard(f.ecarteeJusqua);
}

QList<Tblacklistor> FilesMoteurs::ecarts() const
{
    QList<Tblacklistor> ecarts;
    const Instant maintenant = Horloge::now();
    for (const FileMoteurs &f : m_files) {
        if (!f.ecartee(maintenant))
            continue;
        const auto reste = std::chrono::duration_cast<std::chrono::milliseconds>(f.ecarteeJusqua - maintenant);
        ecarts.append({f.relais() ? "VJX" : f.famille->nom, f.raison.section('(', 0, 0).section('.', 0, 0).trimmed(),
                       f.date, QDateTime::currentDateTime().addMSecs(reste.count()),
                       f.relais() ? QString() : f.famille->libelle()});
    }
    return ecarts;
}
