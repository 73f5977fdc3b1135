#pragma once

#include "displaykit/zones/TGestionnairePositionnementZone.h"

// A result screen with every kind of view in its content zone, and filters at its right.
class EcranExemple : public QWidget
{
public:
    EcranExemple();
    ~EcranExemple() override;

    static QStringList vues();
    void montrerVue(int vue);

    TGestionnairePositionnementZone *zone;

private:
    Grille *creerTableau(int lignes, int colonnes = 10);
    QWidget *creerGraphique(int exemple);
    void ajouterVues(TUnPanelContenu *page);
    void ajouterFiltres();
};
