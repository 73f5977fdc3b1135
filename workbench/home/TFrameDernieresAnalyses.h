#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "projects/TGestionDernierRapport.h"

#include <QWidget>

struct Atelier;
class BoutonImage;
class QPushButton;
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
    void supprimer(int idLigne);
    void basculer();
    void montrerEtat();

    Atelier &m_atelier;
    QWidget *m_page;
    TableauResultats m_tableau{nullptr, TableauSansEntete, false};
    QPushButton *lb_Reduire;
    BoutonImage *img_Reduire;
    TGestionDernierRapport m_rapports; // as they were read
    QList<TUnDernierRapport> m_lignes; // the incidents, then the runs
    bool m_deplie = true;
};
