#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "projects/TGestionVJX.h"
#include "projects/credits.h"

class QLabel;
class QVBoxLayout;
class TLabelHTML;

// The credits of the period in detail: what each project and each other workstation still has planned.
class TpopupVJXResumer : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    TpopupVJXResumer(TGestionVJX &vjx, std::shared_ptr<SourceRequetes> base, QWidget *proprietaire = nullptr);
    void Afficher(QWidget *hote);

private:
    enum Total { FORFAIT, UTILISES, SOLDE, PLANIFIES, THEORIQUE, NOMBRE };
    void construire();
    QWidget *creerTotaux(QWidget *panneau);
    void Actualiser();
    void remplirLignes();

    const TGestionVJX &m_vjx;
    const std::shared_ptr<SourceRequetes> m_base;
    ProjetsProgrammes m_projets;
    TLabelHTML *lb_finPeriode = nullptr;
    QVBoxLayout *m_lignes = nullptr;
    QLabel *m_totaux[NOMBRE] = {};
};

// The link "En savoir plus" that opens it.
QWidget *creerLienVJX(TGestionVJX &vjx, std::shared_ptr<SourceRequetes> base, QWidget *parent);
// Calls the function now and whenever the credits change, as long as the screen lives.
void ecouterVJX(TGestionVJX &vjx, QObject *ecran, std::function<void()> fonction);
