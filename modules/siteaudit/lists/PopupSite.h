#pragma once

#include "displaykit/DernierTravail.h"
#include "displaykit/TpopUpModelGenerique.h"
#include "moduleshell/views/EcranVues.h"
#include "results/site/RapportSite.h"

// A popup of the site audit whose content is read by jobs. It shows once it has some.
class PopupSite : public TpopUpModelGenerique
{
protected:
    // On a worker; what it gives fills the popup, on the main thread.
    using Lecture = std::function<std::function<void()>(SourceRequetes &, const RapportSite &)>;

    explicit PopupSite(EcranDe<RapportSite> &ecran);
    // Overtakes the read before it. After a failure the user is told, and what was shown stays.
    void lire(Lecture lecture);
    virtual void lectureEchouee() {}

    EcranDe<RapportSite> &m_ecran;

private:
    void cesserAttente();

    DernierTravail m_lecture;
    QPointer<TFrameAttendre> m_attente;
};

// What a title quotes of a text from the web: a whole address could take half the popup.
QString citerDansUnTitre(const QString &texte);
