#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "projects/TGestionVJX.h"
#include "projects/constantes.h"

class QCheckBox;
class QLabel;
class QSpinBox;

// Depth and credits of an analysis that the wizard is about to create. What was saved holds as long as the popup lives.
class TformCreaProjetParamAnalyse : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TformCreaProjetParamAnalyse(const TGestionVJX &vjx, QWidget *proprietaire = nullptr);

    // `sauve` hears whether credits are wanted. Returns when the popup has closed.
    void Afficher(QWidget *hote, Genre genre, bool avecVJX, std::function<void(bool avecVJX)> sauve = {});

    int ProfondeurPERF = 30;
    int ProfondeurCONC = 30;
    bool RecupererPR = false;
    int VJXParExecution = 0;

private:
    void AfficherPanneaux();
    void sauver();

    const TGestionVJX &m_vjx;
    Genre m_genre = Genre::POS;
    std::function<void(bool)> m_sauve;
    QWidget *pn_VJX, *pn_profondeur, *pn_pr;
    QLabel *lb_cout, *pn_profondeurVJX;
    QCheckBox *cb_VJX, *cb_pr;
    QSpinBox *ed_profondeur;
};
