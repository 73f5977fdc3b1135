#pragma once

#include "runtime/database/SourceRequetes.h"
#include "runtime/link/GenreGroupes.h"

#include <functional>

class QWidget;

// What the module window gives its screen. This base does nothing: with it a screen can be tried without a window.
class ServicesModule
{
public:
    // Whose weights: the numbers that the programs send each other.
    enum Ponderation { MOTEURS = 1, POSITIONS = 2, MOTS_CLES = 3 };
    // What a program asks leave to edit. The workbench grants every request: two programs can edit the same.
    enum Verrou {
        PONDERATION_MOTS_CLES = 7,
        PONDERATION_MOTEURS = 8,
        PONDERATION_POSITIONS = 9,
        MODELE = 13,
        STYLE = 14
    };

    explicit ServicesModule(std::shared_ptr<SourceRequetes> base = {}) : base(std::move(base)) {}
    virtual ~ServicesModule() = default;

    // For any thread. It is there before the first load.
    std::shared_ptr<SourceRequetes> base;

    // Opens the page audit with an address.
    virtual void DemanderAnalysePage(const QString &) {}
    // Opens the editor of the project's groups. What was changed comes back as EcranModule::parametreModifie.
    virtual void OuvrirGroupes(GenreGroupes) {}
    // Opens the options on the page of that account.
    virtual void OuvrirCompteSearchConsole() {}
    // Saved weights: all modules hear of them, this one too (EcranModule::parametreModifie).
    virtual void SignalerPonderation(Ponderation) {}

    // Leave to edit. `suite` gets the answer later, false only when the workbench is gone; it must see for itself that
    // its screen still lives. Who got leave gives it back.
    virtual void DemanderAccord(Verrou, int /*id1*/, int /*id2*/, const std::function<void(bool accorde)> &suite)
    {
        suite(true);
    }
    virtual void SignalerModification(Verrou, int /*id1*/, int /*id2*/) {}
    // Report models or their style sheets were saved.
    virtual void SignalerModelesExport(bool /*styles*/) {}

    // The report before the newest one: whether there is one, and to show it.
    virtual bool PlusieursRapports() const { return false; }
    virtual void SelectionnerRapportPrecedent() {}
    // The shown report may have been deleted: the header's list is read again, and if so the newest takes its place.
    virtual void VerifierRapport() {}
    // As a click on tab `n` of the header, from 1.
    virtual void SelectionnerOnglet(int) {}
    // For a screen whose data doesn't come with a load. The tab `choisi`, from 1, is marked; the screen shows it
    // itself.
    virtual void SetTitre(const QString &) {}
    virtual void SetOnglets(const QStringList &, int /*choisi*/) {}

    // What popups are laid over: header and screen.
    virtual QWidget *HotePopups() { return nullptr; }
};
