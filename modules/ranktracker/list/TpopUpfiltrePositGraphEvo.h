#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "results/positions/TEvoPosGestionGraph.h"

class QLineEdit;
class TZeltoButton;

// Which curves a chart shows: those that there are on the left, those that are shown on the right.
class TpopUpfiltrePositGraphEvo : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TpopUpfiltrePositGraphEvo(QWidget *proprietaire);

    // Changes the choice at once; `nom` is the plural of what the curves stand for.
    void Afficher(QWidget *hote, TEvoPosGestionGraph &courbes, GenreCourbe genre, const QString &nom);

    Grille *disponibles() const { return adv_listeLive; }
    Grille *affichees() const { return adv_selectionner; }

protected:
    void mousePressEvent(QMouseEvent *evenement) override;

private:
    struct Cote
    {
        QWidget *panneau;
        QLabel *titre;
        Grille *grille;
        TZeltoButton *tout;
    };
    Cote creerCote(int icone, const QString &tout);
    void RemplirListes();
    void basculer(const Grille *grille, int premiere, int derniere); // these rows change sides
    void disposer();

    TEvoPosGestionGraph *m_courbes = nullptr;
    GenreCourbe m_genre = GenreCourbe::MotsCles;
    QString m_nom;

    QWidget *Panel_contenu;
    Cote m_gauche, m_droite;
    Grille *adv_listeLive, *adv_selectionner;
    QLabel *m_titreFiltre;
    QLineEdit *ed_ajouterRegle;
};
