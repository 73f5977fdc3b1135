#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "reporting/ContexteExport.h"

class LibelleLien;
class QLabel;
class QStackedLayout;
class TFrameChoixModelExport;
class TFrameListeModelesExport;
class TpopupEditeurModel;
struct TUnModelExportation;

// The export dialog of every module: the choice of a model, or the list from which models are edited. It steps aside
// while their editor is open.
class TpopupExportation : public TpopUpModelGenerique
{
    Q_OBJECT
    ContexteExport m_contexte; // its frames refer to it

public:
    TpopupExportation(ContexteExport contexte, QWidget *proprietaire);
    ~TpopupExportation() override;

    // Returns when it closes or steps aside.
    void Afficher(QWidget *hote, const IdsRapport &ids);
    // Another program has saved models, or style sheets only.
    void modelesModifies(bool styles);
    // The editor was closed with all other popups: the dialog doesn't come back.
    void resterFerme() { m_retour.stop(); }

    TFrameChoixModelExport *const FrameChoixModelExport1;
    TFrameListeModelesExport *const FrameListeModelesExport1;
    LibelleLien *const bt_modifierModel; // leads to the other panel

protected:
    QWidget *premierFocus() const override;

private:
    bool listeMontree() const;
    void montrerPanneau(bool liste);
    void editer(const TUnModelExportation &modele);

    QLabel *const lb_titre;
    QStackedLayout *const m_panneaux;
    QPointer<QWidget> m_hote;
    QPointer<TpopupEditeurModel> m_editeur;
    QTimer m_retour;
};
