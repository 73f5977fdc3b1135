#include "platform/pannes.h"

#include "platform/dossiers.h"
#include "platform/programme.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>

#include <array>
#include <atomic>
#include <chrono>
#include <csignal>
#include <cxxabi.h>

#include <dlfcn.h>
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

// Set by the linker: where the program itself begins and ends in memory.
extern "C" const char __executable_start, _end;

static constexpr size_t PILE_DU_SIGNAL = 64 << 10;

namespace {

struct Pile
{
    std::atomic<const void *> exception = nullptr;
    int taille = 0;
    std::array<void *, 32> adresses;
};

// The last ones of all threads: one that is thrown on a worker may be caught by whoever waits for it, and meanwhile
// others are thrown.
std::array<Pile, 64> lancees;
std::atomic<unsigned> derniere = 0;

// A line that is also written inside the handler of a signal: nothing here allocates or waits for a lock.
struct Ligne
{
    Ligne &texte(const char *t)
    {
        while (*t && taille < sizeof contenu)
            contenu[taille++] = *t++;
        return *this;
    }
    Ligne &nombre(quint64 n, int chiffres = 1, unsigned base = 10)
    {
        char envers[20], endroit[21] = {};
        int rang = 0;
        for (; n || rang < chiffres; n /= base)
            envers[rang++] = "0123456789abcdef"[n % base];
        std::reverse_copy(envers, envers + rang, endroit);
        return texte(endroit);
    }
    // An address is where a call returns to, which may belong to the next line already: one byte less doesn't. `exacte`
    // is the place of the one that isn't.
    Ligne &adresses(const Pile &pile, int exacte = 0)
    {
        for (int i = 1; i < pile.taille; ++i) { // the first one lies in this file
            const auto *adresse = static_cast<const char *>(pile.adresses[size_t(i)]);
            if (adresse > &__executable_start && adresse < &_end)
                texte(" ").nombre(quint64(adresse - &__executable_start - (i != exacte)), 1, 16);
        }
        return *this;
    }
    char contenu[1024];
    size_t taille = 0;
};

char programme[64];
int fichier = -1;

void noter(int signal)
{
    using namespace std::chrono;
    const auto maintenant = floor<seconds>(system_clock::now());
    const auto jour = floor<days>(maintenant);
    const year_month_day date(jour);
    const hh_mm_ss heure(maintenant - jour);
    Pile pile;
    pile.taille = ::backtrace(pile.adresses.data(), int(pile.adresses.size()));

    Ligne ligne;
    ligne.nombre(quint64(int(date.year()))).texte("-").nombre(unsigned(date.month()), 2).texte("-");
    ligne.nombre(unsigned(date.day()), 2).texte(" ").nombre(quint64(heure.hours().count()), 2).texte(":");
    ligne.nombre(quint64(heure.minutes().count()), 2).texte(" UTC ").texte(programme).texte(" signal ");
    ligne.nombre(quint64(signal)).texte(" :").adresses(pile, 2).texte("\n"); // 1 is the system's way into the handler
    [[maybe_unused]] const ssize_t ecrit = ::write(fichier, ligne.contenu, ligne.taille);
    ::raise(signal); // comes once this has returned, and then nobody handles it
}

} // namespace

// Every `throw` of the program and its libraries comes here first.
void __cxxabiv1::__cxa_throw(void *exception, std::type_info *type, void (*detruire)(void *))
{
    Pile &pile = lancees[++derniere % lancees.size()];
    pile.exception = exception;
    pile.taille = ::backtrace(pile.adresses.data(), int(pile.adresses.size()));
    static const auto lancer = reinterpret_cast<decltype(&__cxa_throw)>(::dlsym(RTLD_NEXT, "__cxa_throw"));
    lancer(exception, type, detruire);
    __builtin_unreachable();
}

QString lieuDe(const std::exception &exception)
{
    const void *objet = dynamic_cast<const void *>(&exception);
    for (unsigned i = 0, depuis = derniere; i < lancees.size(); ++i)
        if (const Pile &pile = lancees[(depuis - i) % lancees.size()]; pile.exception == objet) {
            Ligne ligne;
            ligne.adresses(pile);
            return get_application_version() + QString::fromLatin1(ligne.contenu, qsizetype(ligne.taille));
        }
    return {};
}

QString fichierPannes()
{
    return dossierJournaux() + "pannes.log";
}

void reserverPile()
{
#ifndef __SANITIZE_ADDRESS__ // it has its own
    thread_local const struct Reserve
    {
        Reserve() { poser({memoire.get(), 0, PILE_DU_SIGNAL}); }
        ~Reserve() { poser({nullptr, SS_DISABLE, 0}); }
        static void poser(const stack_t &pile) { ::sigaltstack(&pile, nullptr); }
        std::unique_ptr<char[]> memoire{new char[PILE_DU_SIGNAL]};
    } reserve;
#endif
}

void noterPannes()
{
#ifndef __SANITIZE_ADDRESS__ // it tells more
    const QString nom = QFileInfo(QCoreApplication::applicationFilePath()).fileName() + ' ' + get_application_version();
    qstrncpy(programme, nom.toUtf8(), sizeof programme);
    fichier = ::open(QFile::encodeName(fichierPannes()), O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600);
    void *premiere;
    ::backtrace(&premiere, 1); // loads what it needs
    reserverPile();
    struct sigaction action = {};
    action.sa_handler = noter;
    action.sa_flags = SA_ONSTACK | SA_RESETHAND;
    for (const int signal : {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT})
        ::sigaction(signal, &action, nullptr);
#endif
}
