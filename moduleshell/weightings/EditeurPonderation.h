#pragma once

#include "runtime/database/SourceRequetes.h"

#include <QWidget>

#include <functional>

class LibelleLien;
class TZeltoButton;

// An editor of weights. It works on a copy and touches no database: the popup reads what it opens on, and runs what it
// gives to store.
class EditeurPonderation : public QWidget
{
    Q_OBJECT
public:
    // On a worker, inside a transaction. It may run again after a failure.
    using Ecriture = std::function<void(SourceRequetes &base)>;

    virtual bool modifie() const = 0; // from what it opened on

signals:
    void enregistrer(const EditeurPonderation::Ecriture &ecriture);
    void onClose(); // there is nothing to store
    void titreChange(const QString &titre);

protected:
    static constexpr QColor FondHaut{0xDB, 0xDE, 0xE4};

    EditeurPonderation();

    static QWidget *panneau(const QColor &fond);
    static TZeltoButton *bouton(const QString &libelle, std::function<void()> action);
    static LibelleLien *lien(const QString &texte, std::function<void()> action);
    // The bar at the foot, with "Annuler" at its left. `avis` stands before the other button, to be read first.
    static QWidget *barre(const QString &libelle, std::function<void()> valider, std::function<void()> annuler,
                          const QString &avis = {});
    // The one that stores the weights or leaves them.
    QWidget *barreValider(std::function<void()> valider, const QString &avis = {});
};
