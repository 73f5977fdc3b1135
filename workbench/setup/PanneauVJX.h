#pragma once

#include "projects/TGestionVJX.h"
#include "projects/constantes.h"

#include <QWidget>

class QCheckBox;
class QLabel;
class TLabelHTML;

// The credits that one run of the analysis needs, beside those that are left. The wizard makes a rank tracking and a
// competitor watch at once: each has a line and a box then.
class PanneauVJX : public QWidget
{
    Q_OBJECT
public:
    static constexpr int LARGEUR = 134;
    explicit PanneauVJX(TGestionVJX &vjx, QWidget *parent = nullptr);

    void InitialiserVJX(bool modeCreation);
    void SetActif(bool actif);
    // The analyses that the wizard is about to make.
    void AfficherInfoVJX(bool rangTracker, bool concurrence);
    void Calculer(int moteurs, int motsCles);

    int NbVJXNecessaires() const { return m_necessaires; }
    // Of the wizard: whether that analysis uses credits.
    bool vjxPERF() const;
    bool vjxCONC() const;
    void SetVJX(Genre genre, bool avecVJX);

private:
    struct Module
    {
        QWidget *ligne;
        QCheckBox *coche;
        QLabel *nombre, *credit, *logo;
        int image, imageInactive;
    };
    Module creerModule(int image, int imageInactive);
    void montrerModule(const Module &module, bool choisi);
    bool utilise(const Module &module) const;
    void AfficherSoldeVJX();
    void calculer();
    void aider(const QString &cible, const QPoint &place);

    const TGestionVJX &m_vjx;
    bool m_creation = false, m_actif = false;
    int m_moteurs = 0, m_motsCles = 0, m_necessaires = 0;
    Module m_perf, m_conc;
    QWidget *pn_vjx_infoTotal;
    QLabel *lb_vjx_infoTotalNB, *lb_solde, *lb_soldeFin, *img_verdict;
    TLabelHTML *lb_verdict;
};
