#pragma once

#include "reporting/ContexteExport.h"
#include "reporting/editor/ModeleEdite.h"

#include <QWidget>

class BoutonImage;
class ListeFeuilles;
class QLayout;
class QLineEdit;
class RapportsApercu;
class TEdRBloc;
class TEdRDoc;
class TZeltoButton;
class TZeltoComboBox;

// The editor of one model: its name, the toolbar that inserts blocks, the document and the choice of its style sheet.
class TFrameEditeurRapport : public QWidget
{
    Q_OBJECT
public:
    TFrameEditeurRapport(const ContexteExport &contexte, const ModeleEdite &modele);

    // Reads the style sheets anew; the choice stays.
    void ChargerStyles();
    // Whether something isn't stored yet.
    bool modifie() const;
    // The popup of data or of a picture; returns when it has closed.
    void ouvrirPopup(TEdRBloc *bloc);

    QLineEdit *const ed_nom;
    TZeltoComboBox *const cb_choixType2, *const cb_ajoutExport2, *const cb_ajoutExport_graph2;
    BoutonImage *const bt_choixLogo2;
    TEdRDoc *const document;
    ListeFeuilles *const cb_choix_css2;
    TZeltoButton *const bt_nom, *const bt_modifCSS, *const bt_dupliquer_css, *const bt_annuler, *const bt_enregistrer;

signals:
    void styleDemande(int idCss, bool dupliquer);
    void ferme(); // saved or not

private:
    void disposer();
    QLayout *creerOutils();
    QLayout *creerStyles();
    void remplirOutils();
    void montrerStyles(int choisi);
    void suivreStyle();
    void insererDonnee(TZeltoComboBox *liste, TEdRTypeBloc type);
    // `suite` also follows a name that was refused, but not a failure.
    void renommer(const std::function<void()> &suite);
    // What somebody else has stored meanwhile is replaced only on demand.
    void enregistrer(bool remplacer);

    const ContexteExport &m_contexte;
    ModeleEdite m_modele; // as loaded, but for its name
    int m_idCss;          // the style sheet that was chosen at first
    const std::shared_ptr<RapportsApercu> m_rapports;
};
