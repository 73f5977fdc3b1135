#pragma once

#include "displaykit/PopupOperation.h"
#include "runtime/link/codesLien.h"

#include <optional>

struct Atelier;
class TLabelHTML;

// What the backup form and the restore form share: an archive of one project or of the whole database, a request to the
// task server, and its answer.
class PopupArchive : public PopupOperation
{
    Q_OBJECT
public:
    // The file dialog; empty when it is cancelled.
    std::function<QString()> choisirFichier;
    TLabelHTML *lb_erreur;

protected:
    PopupArchive(Atelier &atelier, bool modeProjet, const QString &titre, int icone, const QString &aide,
                 const QString &valider);

    QString extension() const { return modeProjet ? ".zsvp" : ".zsvc"; }
    QString filtre() const;
    void demander(MsgServeur::Code message, const QString &texte, const QString &enCours);
    // The task server's answer: empty after a success, else HTML.
    virtual void AfficherFin(const QString &erreur) = 0;
    void montrerFin(const QString &erreur, const QString &reussite, const QString &echec);
    // Back to before the request; the main button shows when there is something to ask.
    void preparerDemande(bool possible);

    Atelier &atelier;
    const bool modeProjet;
    QWidget *pn_projet; // what the user chooses
};
