// Walks through the screen of an analysis, without a display: each view and part, each filter and pair of filters, each
// sorting, and what a click on a row opens; then through the blocks of its report. It prints what took its time, and
// how long the main thread was held: the time that it worked itself, whatever else the machine ran.

#include "UExport/exporteurs.h"
#include "UExport/frame/EcrivainHTML.h"
#include "controls/GroupeRadio.h"
#include "controls/TApplicationKorvel.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/TPilePopups.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/tables/Grille.h"
#include "modules/backlinks/TFrameNOTO.h"
#include "modules/competitors/TframeLEAD.h"
#include "modules/indexwatch/TFramePres.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/siteaudit/TframeAnalyse.h"
#include "projects/ProjetsProfils.h"
#include "projects/taches.h"
#include "querystores/ouvrirBase.h"

#include <QCheckBox>
#include <QCommandLineParser>
#include <QElapsedTimer>
#include <QMouseEvent>
#include <QThreadPool>

#include <cstdio>
#include <ctime>

namespace {
double tempsDuFil()
{
    timespec temps{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &temps);
    return double(temps.tv_sec) * 1e3 + double(temps.tv_nsec) / 1e6;
}

std::unique_ptr<EcranVues> creerEcran(Genre genre, ServicesModule &services)
{
    switch (genre) {
    case Genre::POS:
        return std::make_unique<TFrameTABPosit>(services);
    case Genre::LEAD:
        return std::make_unique<TframeLEAD>(services);
    case Genre::PRES:
        return std::make_unique<TFramePres>(services);
    case Genre::NOT:
        return std::make_unique<TFrameNOTO>(services);
    case Genre::ANS:
        return std::make_unique<TframeAnalyse>(services);
    case Genre::PAGE:
    case Genre::GA:
    case Genre::SERVEUR:
        break;
    }
    throw Erreur("parcourir: this analysis has no screen");
}

// Something that the user can set: what it says, and the choices worth a try.
struct Reglage
{
    QString nom;
    QList<std::function<void()>> choix;
    std::function<void()> revenir;
};

class Promeneur : public QObject
{
public:
    Promeneur(EcranVues &ecran, double seuil) : m_ecran(ecran), m_seuil(seuil)
    {
        m_pouls.callOnTimeout([this] {
            const double maintenant = tempsDuFil();
            m_tenu = std::max(m_tenu, maintenant - std::exchange(m_battement, maintenant));
        });
        m_pouls.start(5);
    }

    void parcourir(const IdsRapport &ids, int seulement)
    {
        mesurer("opening", [&] { m_ecran.charger(ids, true); });
        for (int onglet = 1; onglet <= m_ecran.vues().size(); ++onglet) {
            if (seulement && onglet != seulement)
                continue;
            mesurer(QString("view %1").arg(onglet), [&] { m_ecran.afficherVue(onglet); });
            VueModule *vue = m_ecran.vueMontree();
            for (int partie = 0; partie < vue->parties().size(); ++partie) {
                m_lieu = QString("%1/%2").arg(vue->onglet()).arg(partie + 1);
                mesurer("shown", [&] { vue->choisirPartie(partie); });
                filtrer();
                trier();
                cliquer();
            }
            m_lieu.clear();
        }
        std::printf("%d steps, the slowest %.1f s, the main thread held for %.0f ms\n", m_pas, m_pire / 1e3,
                    m_pireTenu);
    }

private:
    // Popups read by themselves; all share the workers.
    static bool enTravail()
    {
        const auto *ouvriers = qApp->findChild<QThreadPool *>();
        return ouvriers && ouvriers->activeThreadCount() > 0;
    }
    bool attendu() const
    {
        const VueModule *vue = m_ecran.vueMontree();
        return !vue || !vue->partie()->prete() || vue->partie()->occupee() ||
               (!TPilePopups::instance().vide() && enTravail());
    }
    bool occupe() const { return m_ecran.occupe() || enTravail() || attendu(); }

    void mesurer(const QString &quoi, const std::function<void()> &action)
    {
        m_tenu = 0;
        m_battement = tempsDuFil();
        QElapsedTimer chrono;
        chrono.start();
        action();
        // Until the user sees it. The screen then reads what else the view has.
        double duree = double(chrono.nsecsElapsed()) / 1e6;
        for (int calme = 0; calme < 3 && chrono.elapsed() < 300'000; calme = occupe() ? 0 : calme + 1) {
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents); // the pulse is one
            if (attendu())
                duree = double(chrono.nsecsElapsed()) / 1e6;
        }
        for (int i = 0; i < 3; ++i) // what it shows is painted
            QCoreApplication::processEvents(QEventLoop::AllEvents, 20);
        m_tenu = std::max(m_tenu, tempsDuFil() - m_battement);
        ++m_pas;
        m_pire = std::max(m_pire, duree);
        m_pireTenu = std::max(m_pireTenu, m_tenu);
        if (duree >= m_seuil || m_tenu >= 100)
            std::printf("%6.0f ms  held %4.0f ms  %s %s%s\n", duree, m_tenu, qPrintable(m_lieu), qPrintable(quoi),
                        occupe() ? "  NEVER READY" : "");
        std::fflush(stdout);
    }

    template<class Controle>
    QList<Controle *> visibles() const
    {
        QList<Controle *> controles = m_ecran.findChildren<Controle *>();
        controles.removeIf([](const Controle *c) { return !c->isVisible() || !c->isEnabled(); });
        return controles;
    }

    QList<Reglage> reglages() const
    {
        QList<Reglage> liste;
        for (TZeltoComboBox *combo : visibles<TZeltoComboBox>()) {
            const auto choisir = [combo](int index) {
                return [combo, index] {
                    combo->SetIndex(index);
                    emit combo->OnSelectionChange();
                };
            };
            QList<int> possibles;
            for (int i = 0; i < combo->count(); ++i)
                if (i != combo->GetIndex() && combo->GetItem(i)->selectionnable())
                    possibles << i;
            if (possibles.isEmpty())
                continue;
            Reglage &reglage =
                liste.emplaceBack(Reglage{"list " + QString::number(liste.size()), {}, choisir(combo->GetIndex())});
            for (int i : QSet<int>{possibles.first(), possibles[possibles.size() / 2], possibles.last()})
                reglage.choix << choisir(i);
        }
        for (GroupeRadio *radio : visibles<GroupeRadio>()) {
            const auto choisir = [radio](int index) {
                return [radio, index] {
                    radio->SetItemIndex(index);
                    emit radio->OnClick();
                };
            };
            Reglage &reglage =
                liste.emplaceBack(Reglage{"choice " + radio->Items().join('|'), {}, choisir(radio->ItemIndex())});
            for (int i = 0; i < radio->Items().size(); ++i)
                if (i != radio->ItemIndex())
                    reglage.choix << choisir(i);
        }
        for (QCheckBox *boite : visibles<QCheckBox>())
            liste.append({"box " + boite->text(), {[boite] { boite->click(); }}, [boite] { boite->click(); }});
        return liste;
    }

    void filtrer()
    {
        const QList<Reglage> liste = reglages();
        for (int i = 0; i < liste.size(); ++i) {
            for (int c = 0; c < liste[i].choix.size(); ++c) {
                const QString nom = QString("%1 #%2").arg(liste[i].nom).arg(c);
                mesurer(nom, liste[i].choix[c]);
                for (int j = i + 1; j < liste.size(); ++j) {
                    for (int d = 0; d < liste[j].choix.size(); ++d)
                        mesurer(QString("%1 with %2 #%3").arg(nom, liste[j].nom).arg(d), liste[j].choix[d]);
                    mesurer(nom + " alone again", liste[j].revenir);
                }
                mesurer(liste[i].nom + " back", liste[i].revenir);
            }
        }
    }

    static void clic(QWidget *vue, const QPoint &point)
    {
        for (QEvent::Type type : {QEvent::MouseMove, QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
            const bool presse = type == QEvent::MouseButtonPress;
            QMouseEvent evenement(type, point, vue->mapToGlobal(point),
                                  type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                                  presse ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
            QCoreApplication::sendEvent(vue, &evenement);
        }
    }

    void trier()
    {
        for (Grille *grille : visibles<Grille>())
            for (int colonne : grille->triable() ? grille->colonnesAffichees() : QList<int>())
                for (int fois = 0; fois < 2; ++fois)
                    mesurer(QString("sorted by column %1").arg(colonne), [&] {
                        clic(grille->viewport(), grille->rectangleCellule(colonne, 0).topLeft() + QPoint(5, 5));
                    });
    }

    // Each cell of the first row that scrolls.
    void cliquer()
    {
        QTimer fermeture; // some popups run a loop of their own
        QElapsedTimer ouverture;
        fermeture.callOnTimeout([&] {
            if (TPilePopups::instance().vide() || m_ecran.occupe() || enTravail() || ouverture.elapsed() < 200)
                return;
            ++m_popups;
            TPilePopups::instance().fermerTout();
        });
        fermeture.start(50);
        for (const QPointer<Grille> grille : visibles<Grille>()) {
            for (int colonne : grille ? grille->colonnesAffichees() : QList<int>()) {
                if (!grille || grille->premiereLigne() < 0)
                    break;
                mesurer(QString("click on column %1").arg(colonne), [&] {
                    ouverture.start();
                    clic(grille->viewport(), grille->rectangleCellule(colonne, grille->premiereLigne()).center());
                });
                while (!TPilePopups::instance().vide())
                    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
            }
        }
    }

    EcranVues &m_ecran;
    const double m_seuil;
    QTimer m_pouls;
    QString m_lieu;
    double m_battement = 0, m_tenu = 0, m_pire = 0, m_pireTenu = 0;
    int m_pas = 0, m_popups = 0;
};

// A loaded report keeps what several blocks need, so the first one pays for them.
void exporter(SourceRequetes &base, const IdsRapport &ids, Genre genre, double seuil)
{
    QElapsedTimer entier, chrono;
    entier.start();
    const auto rapport = exporteur(genre)->creer();
    rapport->Charger(base, ids);
    const TGestionExportation catalogue;
    for (const TUneExportation &donnee : catalogue.Module(indiceModele(genre))->exportations) {
        chrono.start();
        EcrivainHTML page("parcours", rapport->options);
        rapport->ecrireBlocs(base, {{tb_exportTab, QString("t=%1\r\n").arg(donnee.id)}}, true, page);
        if (chrono.elapsed() >= seuil)
            std::printf("%6lld ms  report: %s\n", chrono.elapsed(), qPrintable(donnee.Nom()));
    }
    std::printf("the whole report in %.1f s\n", double(entier.elapsed()) / 1e3);
}
} // namespace

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    TApplicationKorvel application(argc, argv, true);
    QCommandLineParser arguments;
    arguments.addHelpOption();
    arguments.addPositionalArgument("projet", "Number of the project.");
    arguments.addPositionalArgument("analyse", "Number of the analysis.");
    arguments.addOption({"seuil", "Milliseconds from which a step is printed.", "N", "1000"});
    arguments.addOption({"vue", "Only that tab, from 1.", "N"});
    arguments.process(application);
    if (arguments.positionalArguments().size() != 2)
        arguments.showHelp(2);
    try {
        ServicesModule services(ouvrirBase());
        IdsRapport ids{arguments.positionalArguments().value(0).toInt(),
                       arguments.positionalArguments().value(1).toInt()};
        ids.rapport = ProjetsProfils_LireDernierRapport(*services.base, ids).id;
        const QList<TProjetProfil> analyses = ProjetsProfils_Charger(*services.base, ids.projet);
        const auto analyse = std::ranges::find(analyses, ids.profil, &TProjetProfil::id);
        if (analyse == analyses.end())
            throw Erreur("parcourir: no such analysis");
        const std::unique_ptr<EcranVues> ecran = creerEcran(analyse->genre, services);
        ecran->resize(1200, 700);
        ecran->show();
        Promeneur(*ecran, arguments.value("seuil").toDouble()).parcourir(ids, arguments.value("vue").toInt());
        if (exporteur(analyse->genre))
            exporter(*services.base, ids, analyse->genre, arguments.value("seuil").toDouble());
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
