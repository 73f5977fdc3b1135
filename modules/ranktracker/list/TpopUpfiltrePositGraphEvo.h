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

    Grille *disponibles() const { return m_gauche.grille; }
    Grille *affichees() const { return m_droite.grille; }

protected:
    QWidget *premierFocus() const override;
    void mousePressEvent(QMouseEvent *evenement) override;

private:
    struct Cote
    {
        QWidget *panneau;
        QLabel *titre;
        Grille *grille;
        TZeltoButton *tout;
        QList<TEvoPosEtudie> courbes; // as they are listed
    };
    void creerCote(Cote &cote, int icone, const QString &tout);
    void RemplirListes();
    void remplirCote(Cote &cote, const QList<TEvoPosEtudie> &courbes);
    void basculer(const Cote &cote, const QList<TEvoPosEtudie> &courbes); // these change sides
    void disposer();

    TEvoPosGestionGraph *m_courbes = nullptr;
    GenreCourbe m_genre = GenreCourbe::MotsCles;
    QString m_nom;

    QWidget *Panel_contenu;
    Cote m_gauche, m_droite;
    QLabel *m_titreFiltre;
    QLineEdit *ed_ajouterRegle;
};
