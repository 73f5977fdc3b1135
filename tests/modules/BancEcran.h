#pragma once

#include "controls/TZeltoComboBox.h"
#include "displaykit/tables/Grille.h"
#include "moduleshell/views/EcranVues.h"
#include "projects/example/ProjetExemple.h"
#include "tests/support/BaseDeTest.h"

#include <QSignalSpy>
#include <QTest>

// A module's screen on the newest report of the example, without a window around it.
template<class Ecran>
struct BancEcran : ServicesModule
{
    explicit BancEcran(Genre genre, const TailleExemple &taille = {}) : ServicesModule(std::make_shared<BaseDeTest>())
    {
        const ProjetSeme projet = semerProjet(*base, "Essai", taille);
        analyse = *std::ranges::find(projet.analyses, genre, &AnalyseExemple::genre);
        ecran.resize(1100, 650);
        ecran.show();
        charger(analyse.rapports.last());
    }
    void DemanderAnalysePage(const QString &adresse) override { pageDemandee = adresse; }
    void SelectionnerOnglet(int onglet) override { ecran.afficherVue(onglet); }

    void attendre()
    {
        QVERIFY(QTest::qWaitFor([this] { return !ecran.occupe() && ecran.vueMontree()->partie()->prete(); }, 60'000));
    }
    void sql(const QString &texte) { base->ExecSQL({"essai", 1, texte}); }
    void charger(int rapport)
    {
        QSignalSpy fin(&ecran, &EcranModule::charge);
        ecran.charger({analyse.ids.projet, analyse.ids.profil, rapport}, true);
        QVERIFY(fin.wait(30'000));
        attendre();
    }
    template<class Controle>
    QList<Controle *> visibles(const QWidget *parent = nullptr) const
    {
        QList<Controle *> controles = (parent ? parent : &ecran)->template findChildren<Controle *>();
        controles.removeIf([](const Controle *controle) { return !controle->isVisible(); });
        return controles;
    }
    Grille &grille() const { return *visibles<Grille>().first(); }
    TZeltoComboBox &filtre(int place) const { return *visibles<TZeltoComboBox>()[place]; }
    void choisir(int place, int index)
    {
        filtre(place).SetIndex(index);
        emit filtre(place).OnSelectionChange();
        attendre();
    }
    QString sousTitre() const { return ecran.vueMontree()->partie()->sousTitre(); }

    const std::shared_ptr<BaseDeTest> baseDeTest = std::static_pointer_cast<BaseDeTest>(base);
    AnalyseExemple analyse{};
    QString pageDemandee;
    Ecran ecran{*this};
};
