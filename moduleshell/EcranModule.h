#pragma once

#include "moduleshell/ServicesModule.h"
#include "projects/constantes.h"

#include <QWidget>

// What a module program shows under its header. The module window creates it once and calls what stands here, always
// on the main thread; each program overrides what it has a use for.
class EcranModule : public QWidget
{
    Q_OBJECT
public:
    explicit EcranModule(ServicesModule &services, QWidget *parent = nullptr) : QWidget(parent), services(services) {}

    // Names of the header's tabs. `complet` is false while the report is being collected.
    virtual QStringList onglets(bool /*complet*/) const { return {}; }

    // Reads a report and returns at once: the work is a job. `charge` must follow, once for each call that no later
    // one has overtaken; until then the window lays its wait frame over header and screen.
    virtual void charger(const IdsRapport &, bool /*complet*/) { emit charge({}); }

    // Tab `n` was chosen, from 1; also called with 1 after a load. False refuses it.
    virtual bool afficherVue(int /*n*/) { return true; }

    // Of the run of the shown analysis, 100 at its end. The shown report need not be the one that is collected.
    // Both also follow the load of an unfinished report.
    virtual void progression(int /*pourcent*/) {}
    // Its step, a value of `Etape`.
    virtual void etape(const QString &) {}

    // Weights (a ServicesModule::Ponderation, id 0) or groups (a GenreGroupes) were changed, here or in another
    // program.
    virtual void parametreModifie(int /*genre*/, int /*id*/) {}
    // Reports of the analysis have been deleted, though not the shown one.
    virtual void autresRapportsSupprimes() {}
    // A run has ended, though not that of the shown report.
    virtual void autreRapportFini() {}
    // Google Analytics has told visits.
    virtual void traficRecu() {}
    // The user wants no help banners, or has them back.
    virtual void masquerAide(bool /*masquer*/) {}
    // A text that another program has for this one, such as an address to audit.
    virtual void recevoir(const QString &) {}
    // True as long as no other report may be opened from the header.
    virtual bool occupe() const { return false; }

    // What its popups and message boxes are shown over.
    QWidget *hote()
    {
        QWidget *fenetre = services.HotePopups();
        return fenetre ? fenetre : this;
    }

signals:
    // The end of a load: an empty text, or what went wrong, which the window shows.
    void charge(const QString &erreur);

protected:
    ServicesModule &services;
};
