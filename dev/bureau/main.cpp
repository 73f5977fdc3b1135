// bureau NAME [ssh] [OPTION...]: uses the suite under that window manager or Wayland compositor, as far as it is
// installed, and says what is wrong: it opens each module, types, and opens a popup, a list and the task window over
// them. tests/support/desktop/bureau has the names.
//
// For users who see the machine from another desk: `ssh` gives the programs no more than `ssh -X` does, where XKEYBOARD
// and most other extensions are missing. Options go to Xvfb: "-extension Composite" takes away what x2go lacks, and
// "-screen 0 1400x1000x16" most colours.

#include "platform/Erreur.h"
#include "runtime/link/codesLien.h"
#include "tests/support/desktop/Poste.h"
#include "tests/support/desktop/UtilisateurAtelier.h"

#include <QGuiApplication>
#include <QPixmap>
#include <QScreen>
#include <QTcpServer>

#include <cstdio>

namespace {

const struct
{
    QString programme, analyse, vue, resultat;
} MODULES[] = {{"KRV_CONC", "Concurrents", "Sites leaders", "20 meilleurs sites"},
               {"KRV_POP", "Liens entrants", "Analyse des liens", "Synthèse des backlinks"},
               {"KRV_IND", "Pages indexées", "Nombre de pages indexées", "Google*"},
               {"KRV_SITE", "Audit du site", "Structure du site", "boutique/"},
               {"KRV_PERF", "Positions", "Liste des positions", "réparation vélo"}};

class Essai
{
public:
    Essai(const Poste &poste, bool parSSH) : m_poste(poste), m_parSSH(parSSH) {}

    void demarrer() const;
    void ouvrirModules() const;
    void verifierPopup() const;
    void verifierClavier() const;
    void verifierTaches() const;
    bool reussi() const { return !m_fautes; }

private:
    void verifier(bool juste, const char *faute) const
    {
        if (!juste)
            std::printf("%s\n", faute);
        m_fautes += !juste;
    }
    QImage ecran() const
    {
        const QRect place = Affichage::place(m_atelier.fenetre());
        return QGuiApplication::primaryScreen()->grabWindow(0).toImage().copy(place);
    }

    const Poste &m_poste;
    const bool m_parSSH;
    const UtilisateurAtelier m_atelier;
    mutable int m_fautes = 0;
};

void Essai::demarrer() const
{
    if (!QTcpServer().listen(QHostAddress::LocalHost, PORT_SERVEUR))
        throw Erreur("A suite runs on this machine: quit it first.");
    Utilisateur::preparer(m_poste.chemin("session"));
    QProcess atelier;
    atelier.setProgram(QCoreApplication::applicationDirPath() + "/../Korvel4");
    if (m_parSSH)
        atelier.setProcessEnvironment(Affichage::parSSH(m_poste.chemin("session")));
    if (!atelier.startDetached())
        throw Erreur("Korvel4 doesn't start");
    m_atelier.cliquer({"ENREGISTRER"}, "Bienvenue dans Korvel*");
    m_atelier.cliquer({"Annuler"}, [&] { return !m_atelier.voit("Annuler"); });
    m_atelier.cliquer({"Projet d'exemple"}, "Pages indexées");
}

void Essai::ouvrirModules() const
{
    for (const auto &[programme, analyse, vue, resultat] : MODULES) {
        const Utilisateur module(programme);
        m_atelier.cliquer({m_atelier.tableauDeBord()}, "Tableau de Bord");
        m_atelier.cliquer({analyse}, [&] { return module.voit(vue); });
        module.cliquer({vue}, resultat);
    }
}

// The popup lies on a picture of the window, and takes the keys from the module. After it they go back there.
void Essai::verifierPopup() const
{
    const QImage avant = ecran();
    m_atelier.cliquer({"Options du projet"}, "Site principal du projet");
    const QImage pendant = ecran();
    qint64 changes = 0;
    for (int y = 0; y < avant.height(); ++y)
        for (int x = 0; x < avant.width(); ++x)
            changes += avant.pixel(x, y) != pendant.pixel(x, y);
    verifier(changes < qint64(avant.width()) * avant.height() / 3, "A popup hides the window around it.");
    Affichage::demander("xdotool", {"key", "Escape"});
    attendre("the end of the popup", [&] { return !m_atelier.voit("Site principal du projet"); });
}

void Essai::verifierClavier() const
{
    const Utilisateur module("KRV_PERF");
    module.cliquer({"Exporter", {"Rapport synthétique", {238, 0}}}, "Fichier PDF");
    module.cliquer({"Fichier PDF"}, "Nom de fichier*");
    module.saisir({"Nom de fichier*", {200, 0}}, "bureau.pdf");
    Affichage::demander("xdotool", {"key", "Escape"});
    attendre("the end of the dialog", [&] { return !module.voit("Nom de fichier*"); });
}

// A window of another program, which the user asks for while he works in a module: it comes to the front with the keys,
// also when it was open already.
void Essai::verifierTaches() const
{
    const Utilisateur taches("Korvel_back");
    m_atelier.cliquer({"Vos tâches"}, [&] { return taches.voit("Tâches en cours*"); });
    const QString fenetre = taches.voir("Tâches en cours*").fenetre;
    const auto dessus = [&] {
        return Affichage::demander("xprop", {"-root", "_NET_CLIENT_LIST_STACKING"})
            .endsWith("0x" + QString::number(fenetre.toULongLong(), 16));
    };
    m_atelier.cliquer({{"Projet :", {-25, 0}}}, [&] { return !dessus(); }); // where that one doesn't cover it
    m_atelier.cliquer({"Vos tâches"}, dessus);
    if (m_parSSH) // the server moves no keys for such programs: the user clicks
        return;
    attendre("the keys in the task window", [&] { // on the programs' own display
        return Affichage::demander("env", {"xdotool", "getwindowfocus", "-f"}) == fenetre;
    });
}

} // namespace

int main(int argc, char **argv)
{
    if (argc < 2) {
        std::fprintf(stderr, "bureau openbox [ssh] [-extension Composite]\n");
        return 2;
    }
    QByteArrayList options(argv + 2, argv + argc);
    const bool parSSH = options.removeOne("ssh");
    const Poste poste(argv[1], options.join(' '));
    QByteArray ecran = Affichage::ecran();
    char option[] = "-display", *arguments[] = {argv[0], option, ecran.data(), nullptr};
    int nombre = 3;
    const QGuiApplication application(nombre, arguments);
    try {
        const Essai essai(poste, parSSH);
        essai.demarrer();
        essai.ouvrirModules();
        essai.verifierPopup();
        essai.verifierClavier();
        essai.verifierTaches();
        return essai.reussi() ? 0 : 1;
    } catch (const Erreur &erreur) {
        std::printf("%s\n", erreur.what());
        return 1;
    }
}
