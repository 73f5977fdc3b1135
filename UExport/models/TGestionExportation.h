#pragma once

#include "UExport/models/TValeurModelExportation.h"

#include <functional>

// A choice that the user makes for one data block.
struct TExportUnFiltre
{
    enum Controle { Liste = 0, Radio = 1, Case = 2 };
    struct Option
    {
        template<class Valeur = int>
        Option(const QString &libelle = {}, Valeur valeur = {}) : libelle(libelle), valeur(int(valeur))
        {
        }
        QString libelle;
        int valeur; // what it stands for, to the exporter
    };

    char lettre = 'a'; // names the block's option that holds the choice
    Controle controle = Radio;
    QString libelle;
    // A block stores the place of the chosen one, so new ones go to the end. A check box has one, and stores 0 or 1.
    QList<Option> options;
    int defaut = 0;
    // It applies while the filter at this place of the same list has that value.
    int indiceDependance = -1, valeurDependance = -1;

    bool estDependant() const { return indiceDependance >= 0 && valeurDependance >= 0; }
};

// A kind of data that a model can show.
struct TUneExportation
{
    enum Forme { Tableau = 0, Graphique = 1 };

    int id; // of Donnee
    Forme forme;
    std::function<QString()> Nom;
    QList<TExportUnFiltre> filtres = {};
    bool proposee = true; // by the editor; stored blocks are written all the same

    // The block's own value, else the default of a filter that applies; else -1.
    int ValeurFiltre(const TValeurUnBloc &bloc, char lettre) const;
    // What the chosen option stands for; `sinon` where there is none at that place.
    int ValeurOption(const TValeurUnBloc &bloc, char lettre, int sinon) const;
};

struct TExportationModule
{
    int id = 0; // indiceModele() of its kind of analysis
    QList<TUneExportation> exportations;
};

// The catalogue of all that can be exported, in the user's language.
class TGestionExportation
{
public:
    TGestionExportation();

    // Null when there is none.
    const TUneExportation *Exportation(int id) const;
    const TExportationModule *Module(int id) const;

    QList<TExportationModule> modules;
};
