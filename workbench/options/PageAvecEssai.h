#pragma once

#include "displaykit/TravailReseau.h"
#include "workbench/options/PageOptions.h"

class JournalDialogue;
class QLabel;

// A page whose account can be tested with what is typed, saved or not.
class PageAvecEssai : public PageOptions
{
    Q_OBJECT
public:
    TZeltoButton *bt_TestConnexion;
    QLabel *lb_result;
    JournalDialogue *DisplayMemo = nullptr; // on the pages that have a log

signals:
    void essaiFini(bool reussi);

protected:
    explicit PageAvecEssai(Atelier &atelier, const QString &aide = {});

    // The fields, the log on their right, and under both the buttons of the test and its result.
    void disposer(QVBoxLayout *champs, QLabel *titreJournal, QWidget *boutons);

    // The button was clicked: starts the test through essayer(), or refuses it through conclure().
    virtual void tester() = 0;
    // `essai` runs on a worker; `suite` concludes on the main thread unless the test was cut off.
    template<class Resultat>
    void essayer(std::function<Resultat()> essai, std::function<void(const Resultat &)> suite)
    {
        patienter();
        m_essai.lancer<Resultat>(essai, suite, [this](const QString &erreur) { conclure(false, erreur); });
    }
    void conclure(bool reussi, const QString &texte, QWidget *aCorriger = nullptr);
    void montrerResultat(bool reussi, const QString &texte); // for a test that has more to do before essaiFini
    // Cuts off a test that runs, and shows this in place of a result.
    void interrompre(const QString &texte = {});
    // Allows the buttons that make sense now.
    virtual void permettre(bool essaiEnCours);

private:
    void patienter();

    TravailReseau m_essai;
};
