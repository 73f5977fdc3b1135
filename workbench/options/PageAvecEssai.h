#pragma once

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
    // `essai` runs on a worker; `suite` follows on the main thread unless the test was cut off.
    template<class Resultat>
    void essayer(std::function<Resultat()> essai, std::function<void(const Resultat &)> suite)
    {
        const auto resultat = std::make_shared<Resultat>();
        lancerEssai([=] { *resultat = essai(); }, [=] { suite(*resultat); });
    }
    void conclure(bool reussi, const QString &texte, QWidget *aCorriger = nullptr);
    // Cuts off a test that runs, and shows this in place of a result.
    void interrompre(const QString &texte = {});

private:
    void lancerEssai(std::function<void()> essai, std::function<void()> suite);

    std::unique_ptr<QObject> m_essai; // the job ends with it
};
