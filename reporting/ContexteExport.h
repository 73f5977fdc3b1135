#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

#include <functional>

class QWidget;

// What the screens of the export have to tell the workbench. As it stands it grants all and tells nobody.
struct LienModeles
{
    enum Objet { Modele, Style }; // a model is named by project and id, a style sheet by its id and 0
    using Suite = std::function<void(bool accorde)>;

    std::function<void(Objet, int, int, const Suite &)> DemanderAccord = [](Objet, int, int, const Suite &suite) {
        suite(true);
    };
    std::function<void(Objet, int, int)> SignalerModification = [](Objet, int, int) {};
    std::function<void(Objet)> SignalerModelesExport = [](Objet) {};

    // Asks for leave to edit, which the workbench always grants: two programs can edit the same. With it `suite`
    // follows, which has to give it back; else the screen shows `refus`.
    void avecAccord(QWidget *ecran, Objet objet, int id1, int id2, const QString &refus,
                    const std::function<void()> &suite) const;
};

// What all screens of one export share. The kind has a row in UExport/exporteurs.cpp.
struct ContexteExport
{
    std::shared_ptr<SourceRequetes> base;
    Genre genre = Genre::POS;
    IdsRapport ids = {};
    LienModeles lien = {};
};
