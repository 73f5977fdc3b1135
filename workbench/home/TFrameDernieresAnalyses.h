#pragma once

#include "projects/TGestionDernierRapport.h"

#include <QWidget>

struct Atelier;
class BoutonImage;
class Grille;
class QPushButton;
class TGestionnaireTableau;
class TZeltoButton;

// The home page's second list: analyses that met an incident, then the latest run of each analysis.
class TFrameDernieresAnalyses : public QWidget
{
    Q_OBJECT
public:
    TFrameDernieresAnalyses(Atelier &atelier, QWidget *page, QWidget *parent);

    void SetRapports(const TGestionDernierRapport &rapports);
    // What the list needs, folded or not.
    int hauteur() const;

    TZeltoButton *bt_GestionTach;

signals:
    void ouvrir(int idProjet, int idProfil);
    void gestionnaireTaches();
    void changeHauteur();
    void modifie(bool reussi);

protected:
    void resizeEvent(QResizeEvent *) override;
    void paintEvent(QPaintEvent *) override;

private:
    void remplir();
    void cliquer(int colonne, int ligne);
    void supprimer(int idLigne);
    void basculer();
    void montrerEtat();

    Atelier &m_atelier;
    QWidget *m_page;
    Grille *adv_ListeAna;
    TGestionnaireTableau *m_tableau;
    QPushButton *lb_Reduire;
    BoutonImage *img_Reduire;
    TGestionDernierRapport m_rapports; // as they were read
    QList<TUnDernierRapport> m_lignes; // by row: the incidents, then the runs
    bool m_deplie = true;
};
