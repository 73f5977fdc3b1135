#pragma once

#include "displaykit/DernierTravail.h"
#include "displaykit/travailler.h"

#include <QWidget>

struct Atelier;
class QVBoxLayout;
class TZeltoButton;

// Base of the pages of the options dialog: help banner, row of buttons, and the jobs that load and save.
//
// A page lives while it is shown: the dialog makes it, calls Charger(), and deletes it when the user leaves it. Its
// constructor puts its controls into `corps`, and has them call modifier().
class PageOptions : public QWidget
{
    Q_OBJECT
public:
    // Fills the controls with what is stored, through charger(). "Annuler" calls it too.
    virtual void Charger() = 0;
    // Saves, and after a failure offers to try again. `suite` is told whether all is saved.
    void Valider(std::function<void(bool enregistre)> suite = {});

    // The dialog asks before it leaves a page that is.
    bool modifie() const { return m_modifie; }
    // Whether something was typed that isn't stored. Pages without modifier() tell it themselves.
    virtual bool saisieEnCours() const { return m_modifie; }
    bool enregistrementEnCours() const { return m_ecriture.enCours(); }

    QString phrase; // that of its line in the table of pages
    TZeltoButton *bt_annuler, *bt_valider, *bt_fermer;

signals:
    void chargee();
    void fermer();
    void aideChangee(); // the setting for the contextual help was saved

protected:
    // `aide`: the text of the help banner, as HTML.
    explicit PageOptions(Atelier &atelier, const QString &aide = {});

    // `lire` runs on a worker, `montrer` on the main thread. Until then, and after a failure, nothing can be changed.
    template<class Valeur>
    void charger(std::function<Valeur()> lire, std::function<void(const Valeur &)> montrer)
    {
        m_contenu->setEnabled(false);
        AfficherBoutons(false);
        travailler<Valeur>(this, std::move(lire), [=, this](const Valeur *valeur) {
            if (!valeur)
                return;
            m_contenu->setEnabled(true);
            montrer(*valeur);
            AfficherBoutons(false);
            emit chargee();
        });
    }

    struct Enregistrement
    {
        std::function<void()>
            ecrire; // on a worker; throws when it fails. Without it the page has refused, and said why
        std::function<void()> ensuite; // on the main thread, after success
    };
    // What saves the values that the controls hold now.
    virtual Enregistrement Enregistrer() { return {}; }

    // "Fermer" gives way to "Annuler" and "Appliquer les changements". A page that never calls it may show
    // bt_valider by rules of its own.
    void modifier();

    Atelier &atelier;
    QVBoxLayout *corps;

private:
    void ecrire(const Enregistrement &enregistrement, const std::function<void(bool)> &suite);
    void AfficherBoutons(bool modifie);

    QWidget *m_contenu;
    DernierTravail m_ecriture;
    bool m_modifie = false;
};
