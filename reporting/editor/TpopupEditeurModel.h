#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "reporting/ContexteExport.h"
#include "reporting/editor/ModeleEdite.h"

class QStackedWidget;
class TFrameEditeurRapport;
class TFrameGestionCSS;

// The popup in which one model is edited, and from there its style sheets. It serves once.
class TpopupEditeurModel : public TpopUpModelGenerique
{
    Q_OBJECT
    const ContexteExport m_contexte; // its frames refer to it

public:
    TpopupEditeurModel(ContexteExport contexte, const ModeleEdite &modele, QWidget *proprietaire);

    // Returns at once.
    void Afficher(QWidget *hote) { AfficherPleineZone(hote); }
    void Fermer() override;
    // Once leave is granted.
    void editerStyle(int idCss, bool dupliquer);
    bool aEnregistrer() const override;

    TFrameEditeurRapport *const FrameEditeurRapport1;
    TFrameGestionCSS *const FrameGestionCSS1;

protected:
    QWidget *premierFocus() const override;

private:
    void montrer(QWidget *panneau, const QString &titre);

    QStackedWidget *const m_panneaux;
    bool m_decide = false; // saved, or given up by its button
};
