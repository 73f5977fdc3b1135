#pragma once

#include "UExport/PUBLIC/u_pdf/PagePDF.h"

// What the items "Name=value;" of TparseurCSS mean to a band, a cell or a run. Lengths are tenths of a millimetre.
struct StylePDF
{
    // This style with the items on top of it, the later over the earlier: that is how a run inherits from its cell.
    StylePDF avec(QStringView attributs) const;

    PolicePDF police;
    QColor couleur = Qt::black;
    Qt::Alignment alignement = Qt::AlignLeft; // where a line begins; with AlignAbsolute it is the left
    bool deDroiteAGauche = false;
    int retrait = 0, premierRetrait = 0;
    bool puce = false;

    QMargins marges;   // around a band; top and bottom are its spaces
    QMargins bordures; // within a band around its cells, within a cell around its text
    QColor fond;       // none where it is invalid
    bool encadre = false;
    QColor couleurCadre = Qt::black;
    int epaisseurCadre = 1;
};

// Of names parted by commas; empty when there is none. Arial, Times and Courier count through their free twins.
QString premierePoliceInstallee(const QString &noms);
