#include "workbench/project/ConsultationAnalyse.h"

#include "controls/TLabelHTML.h"
#include "displaykit/Tpopupmessage.h"
#include "platform/docking/x11.h"
#include "platform/programme.h"
#include "projects/example/ProjetExemple.h"
#include "projects/taches.h"
#include "tests/support/Affichage.h"
#include "tests/support/BaseDeTest.h"
#include "tests/support/screens/GardeBoites.h"
#include "workbench/Atelier.h"
#include "workbench/project/PanelProjet.h"
#include "workbench/project/TTabOnglet.h"
#include "workbench/project/actionsProfil.h"
#include "workbench/window/TFormProjet.h"

#include <QTest>

#include <filesystem>

#define ATTENDRE(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 60'000)

// The workbench with module programs of their own, on a display with a window manager.
class ConsultationAnalyseTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void init();
    void cleanup();
    void cleanupTestCase();
    void passeDUneAnalyseALAutre();
    void suppressionAvecBrouillon();
    void finBrutale();
    void programmeFautif();
    void moduleMuet();
    void premierRapportAttendu();

private:
    int profil(Genre genre) const
    {
        for (const AnalyseExemple &a : projet.analyses)
            if (a.genre == genre)
                return a.ids.profil;
        return PROFIL_PAGE;
    }
    TSlaveInfo *module(Genre genre) const { return fenetre->analyses->modules.chercher({projet.id, profil(genre)}); }
    bool visible(Genre genre) const
    {
        const TSlaveInfo *m = module(genre);
        return m && m->etat == TSlaveInfo::Pret && Affichage::visible(m->fenetre);
    }
    void consulter(Genre genre) { fenetre->ExecuterAction(projet.id, profil(genre), ACTION_OUVRIR); }
    static qint64 processus(const char *programme) { return processusDuProgramme(programme).value(0); }
    static bool signaler(const char *programme, int signal)
    {
        const qint64 pid = processus(programme);
        return pid > 0 && ::kill(pid_t(pid), signal) == 0; // 0 would be the whole process group
    }
    // A file that stands in for a program, or a module program without a result screen.
    static void installer(const QString &programme, const QByteArray &script = {}, bool executable = true)
    {
        const QString chemin = dossierProgramme() + programme;
        QFile::remove(chemin);
        if (script.isEmpty())
            return std::filesystem::create_hard_link((dossierProgramme() + "module_essai").toStdString(),
                                                     chemin.toStdString());
        QFile fichier(chemin);
        QVERIFY(fichier.open(QIODevice::WriteOnly));
        fichier.write(script);
        fichier.setPermissions(executable ? QFile::ReadOwner | QFile::ExeOwner : QFile::ReadOwner);
    }

    std::shared_ptr<BaseDeTest> base;
    ProjetSeme projet;
    std::unique_ptr<TFormSlave> lien;
    std::unique_ptr<ControleMAJ> maj;
    std::unique_ptr<Atelier> atelier;
    std::unique_ptr<TFormProjet> fenetre;
    GardeBoites boites;
    QStringList &messages = boites.textes;
};

void ConsultationAnalyseTest::initTestCase()
{
    base = std::make_shared<BaseDeTest>();
    projet = semerProjet(*base, "Essai");
    qputenv("ESSAI_BASE", base->params().base.toUtf8());
    lien = std::make_unique<TFormSlave>(1);
    maj = std::make_unique<ControleMAJ>();
    atelier = std::make_unique<Atelier>(base, *lien, *maj);
    atelier->portModules = 0;
    boites.fermerLesAutres();
}

void ConsultationAnalyseTest::init()
{
    for (const char *nom : {"KRV_PERF", "KRV_CONC", "KRV_POP", "KRV_IND", "KRV_PAGE", "KRV_SITE"})
        installer(nom);
    messages.clear();
    fenetre = std::make_unique<TFormProjet>(*atelier);
    fenetre->show();
    TUnProjet ouvert;
    ouvert.id = projet.id;
    fenetre->OuvrirProjet(ouvert);
    ATTENDRE(fenetre->profils().size() >= 5);
}

void ConsultationAnalyseTest::cleanup()
{
    fenetre.reset();
    for (const char *nom : {"KRV_PERF", "KRV_CONC", "KRV_POP", "KRV_IND", "KRV_PAGE", "KRV_SITE"})
        QCOMPARE(processus(nom), 0);
}

void ConsultationAnalyseTest::cleanupTestCase()
{
    atelier.reset();
    base.reset();
}

void ConsultationAnalyseTest::passeDUneAnalyseALAutre()
{
    const auto remplit = [this](Genre genre) {
        return x11::taille(module(genre)->fenetre) == fenetre->size() - QSize(16, 111);
    };
    consulter(Genre::POS);
    consulter(Genre::POS);
    ATTENDRE(visible(Genre::POS));
    ATTENDRE(remplit(Genre::POS));
    fenetre->resize(1200, 800);
    ATTENDRE(remplit(Genre::POS));

    for (const Genre genre : {Genre::LEAD, Genre::NOT, Genre::PRES, Genre::PAGE, Genre::ANS}) {
        consulter(genre);
        ATTENDRE(visible(genre));
        ATTENDRE(remplit(genre));
    }
    QVERIFY(!visible(Genre::POS));
    consulter(Genre::POS);
    ATTENDRE(visible(Genre::POS));
    ATTENDRE(!visible(Genre::ANS));
    QCOMPARE(fenetre->TabOnglet->onglets().size(), 6);

    ProjetsProfils_EnregistrerProfil(*base, {projet.id, profil(Genre::POS)}, "Renommée", true, -1);
    fenetre->RechargerProfils();
    ATTENDRE(module(Genre::POS)->nom == "Renommée");

    // What isn't stored goes only when the user says so.
    module(Genre::POS)->brouillon = true;
    boites.attendre(Qt::Key_Escape);
    fenetre->ExecuterAction(projet.id, profil(Genre::POS), ACTION_FERMER);
    QCOMPARE(fenetre->TabOnglet->onglets().size(), 6);
    boites.attendre([](Tpopupmessage &boite) {
        boite.Resultat = Tpopupmessage::Valider;
        boite.Fermer();
    });
    fenetre->ExecuterAction(projet.id, profil(Genre::POS), ACTION_FERMER);
    messages.clear();
    QVERIFY(fenetre->tableauDeBord->isVisible());
    QCOMPARE(fenetre->TabOnglet->onglets().size(), 5);
    ATTENDRE(processus("KRV_PERF") == 0);
    fenetre->FermerProjet();
    ATTENDRE(processus("KRV_SITE") == 0 && processus("KRV_PAGE") == 0);
    QCOMPARE(messages, QStringList());
}

void ConsultationAnalyseTest::suppressionAvecBrouillon()
{
    consulter(Genre::POS);
    ATTENDRE(visible(Genre::POS));
    module(Genre::POS)->brouillon = true;
    fenetre->ExecuterAction(projet.id, -1, ACTION_OUVRIR);
    boites.attendre();
    boites.attendre(Qt::Key_Escape);
    fenetre->ExecuterAction(projet.id, profil(Genre::POS), ACTION_SUPPRIMER);
    QVERIFY(boites.toutesVenues());
    ATTENDRE(visible(Genre::POS));
    QVERIFY(!Profil_Nom(*base, {projet.id, profil(Genre::POS)}).isEmpty());
}

void ConsultationAnalyseTest::finBrutale()
{
    consulter(Genre::PRES);
    ATTENDRE(visible(Genre::PRES));
    consulter(Genre::POS);
    ATTENDRE(visible(Genre::POS));
    const QString nom = module(Genre::POS)->nom;
    QVERIFY(signaler("KRV_PERF", SIGKILL));
    ATTENDRE(messages.size() == 1);
    QVERIFY(messages.first().contains(nom));
    QCOMPARE(fenetre->TabOnglet->onglets(), QList<int>{profil(Genre::PRES)});
    QVERIFY(fenetre->tableauDeBord->isVisible());
    consulter(Genre::PRES);
    ATTENDRE(visible(Genre::PRES));
}

void ConsultationAnalyseTest::programmeFautif()
{
    installer("KRV_IND", "#!/bin/sh\necho panne >&2\nexit 3\n");
    consulter(Genre::PRES);
    ATTENDRE(messages.size() == 1);
    QVERIFY(messages.first().contains("panne"));

    installer("KRV_PAGE", "#!/bin/sh\n", false);
    consulter(Genre::PAGE);
    consulter(Genre::PAGE); // a double click
    ATTENDRE(messages.size() == 2);
    QVERIFY(messages.last().contains("EXE module Absent.."));
    QVERIFY(fenetre->tableauDeBord->isVisible());
    QCOMPARE(fenetre->TabOnglet->onglets(), QList<int>());
}

void ConsultationAnalyseTest::moduleMuet()
{
    consulter(Genre::ANS);
    ATTENDRE(visible(Genre::ANS));
    QVERIFY(signaler("KRV_SITE", SIGSTOP));
    fenetre->ExecuterAction(projet.id, -1, ACTION_OUVRIR);
    ATTENDRE(!visible(Genre::ANS));
    QVERIFY(fenetre->tableauDeBord->isVisible());
    fenetre->ExecuterAction(projet.id, profil(Genre::ANS), ACTION_FERMER);
    ATTENDRE(processus("KRV_SITE") == 0);
    QCOMPARE(messages, QStringList());
}

void ConsultationAnalyseTest::premierRapportAttendu()
{
    const IdsRapport ids{projet.id, ProjetsProfils_Creer(*base, projet.id, Genre::PRES)};
    fenetre->RechargerProfils();
    ATTENDRE(fenetre->profils().size() == 6);
    fenetre->ExecuterAction(ids.projet, ids.profil, ACTION_OUVRIR);
    ATTENDRE(messages.size() == 1);
    QVERIFY(messages.first().contains("aucune analyse"));
    QVERIFY(Rapport_InsererNouveau(*base, ids, false));
    fenetre->ExecuterAction(ids.projet, ids.profil, ACTION_OUVRIR);
    ATTENDRE(fenetre->profilCourant() == ids.profil &&
             fenetre->analyses->modules.chercher(ids)->etat == TSlaveInfo::Pret);
    QCOMPARE(messages.size(), 1);
}

int main(int argc, char **argv)
{
    const Affichage affichage;
    QApplication application(argc, argv);
    ConsultationAnalyseTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "ConsultationAnalyseTest.moc"
