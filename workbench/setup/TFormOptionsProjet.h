#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "projects/TGestionOptionProjet.h"

class TZeltoButton;
class TZeltoComboBox;

// The options of a project: which of its sites is its own.
class TFormOptionsProjet : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TFormOptionsProjet(std::shared_ptr<SourceRequetes> base, QWidget *proprietaire = nullptr);

    // Returns when the popup has closed. The task server then has to know that the project changed (kind 4).
    void Afficher(QWidget *hote, int idProjet);

private:
    void remplir();
    void permettre();
    void choisir();

    const std::shared_ptr<SourceRequetes> m_base;
    TGestionOptionProjet m_options;
    TZeltoComboBox *cb_urlPrincipale2;
    TZeltoButton *bt_urlPrincipale;
};
