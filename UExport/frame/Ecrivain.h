#pragma once

#include "UExport/frame/Description.h"
#include "UExport/models/TValeurModelExportation.h"

// How a kind of analysis, or a program, wants its reports written.
struct OptionsExport
{
    bool cheminsComplets = false; // in the PDF, titles and texts inherit from "body" and "#container"
    bool sansHttp = false;        // titles and quotations lose "http://"
    QString separateurDecimal = ".";
};

// Takes the blocks of a report in their order. `indice` is a block's place among all blocks of its model.
class Ecrivain
{
public:
    virtual ~Ecrivain() = default;

    virtual void titre(int niveau, const QString &texte) = 0;
    virtual void paragraphe(const QString &xhtml) = 0;
    virtual void citation(const QString &xhtml) = 0;
    virtual void logo(int indice, const TValeurUnBloc &bloc) = 0;
    virtual void donnees(int indice, const Description &description) = 0;
};

constexpr QSize TAILLE_GRAPHIQUE(800, 400);

// Throws an Erreur once the thread is asked to stop.
void arreterSiInterrompu();
