#pragma once

#include "UExport/frame/Ecrivain.h"
#include "UExport/frame/EcrivainCSV.h"
#include "UExport/models/Donnee.h"
#include "UExport/models/TGestionExportation.h"

// A data block that an exporter is asked to describe.
struct BlocDemande
{
    const TUneExportation &donnee;
    const TValeurUnBloc &bloc;
    bool pdf; // for what differs in content: columns, their paging, the order of rows

    int id() const { return donnee.id; }
    // -1 where the filter doesn't apply.
    int filtre(char lettre) const { return donnee.ValeurFiltre(bloc, lettre); }
    bool coche(char lettre) const { return filtre(lettre) == 1; }
    // What the chosen option stands for.
    template<class Valeur>
    Valeur option(char lettre, Valeur sinon) const
    {
        return Valeur(donnee.ValeurOption(bloc, lettre, int(sinon)));
    }
    // What the ticked boxes stand for.
    template<class Valeur>
    QList<Valeur> coches() const
    {
        QList<Valeur> choisis;
        for (const TExportUnFiltre &filtre : donnee.filtres)
            if (coche(filtre.lettre))
                choisis << Valeur(filtre.options.first().valeur);
        return choisis;
    }
};

struct DemandeExport
{
    int idProjetModele = PROJET_SERVEUR;
    int idModele = -1;
    int idCss = 1;
    QString dossier = {}; // made where it is missing
    QString nom = {};     // without extension
    bool pdf = false;
};

// The reports of one kind of analysis. Callers get one from exporteurs.h, load a report and export it as often as they
// like, on any thread but on one at a time. It asks no question and opens no file. Every failure is an Erreur and
// leaves a former file as it was; so does QThread::requestInterruption().
class TExportGenerique
{
public:
    virtual ~TExportGenerique() = default;

    // Reads what the blocks share, in place of the report before.
    void Charger(SourceRequetes &base, const IdsRapport &ids);

    // Writes nom.pdf, or nom.html with its pictures in the folder nom. Returns the file's path.
    QString ExporterModele(SourceRequetes &base, const DemandeExport &demande);
    void ExporterCSV(SourceRequetes &base, const QString &chemin);
    // For previews: one block as nom.html, as a report would show it but without script. Returns the file's path.
    QString ExporterBloc(SourceRequetes &base, const TValeurUnBloc &bloc, const QString &css, const QString &dossier,
                         const QString &nom);

    // The loop over a model's blocks, into any writer.
    void ecrireBlocs(SourceRequetes &base, const QList<TValeurUnBloc> &blocs, bool pdf, Ecrivain &ecrivain);

    OptionsExport options;

protected:
    virtual void lire(SourceRequetes &base, const IdsRapport &ids) = 0;
    // Encloses all that one export reads. Here it fails when the report has been deleted meanwhile; a kind whose data
    // may change otherwise overrides it.
    virtual void lireEnsemble(SourceRequetes &base, const std::function<void(SourceRequetes &)> &lecture);
    // Nothing for data of another kind of analysis. It leaves the loaded report as it found it.
    virtual Description decrire(SourceRequetes &base, const BlocDemande &demande) = 0;
    virtual void ecrireCSV(SourceRequetes &base, EcrivainCSV &csv) = 0;

    // What the markers SITE and DATE in titles stand for.
    struct Sujet
    {
        QString site;
        QDateTime date;
    };
    virtual Sujet sujet(SourceRequetes &base, const IdsRapport &ids) const;

    // For a number within a sentence; in a cell it is a Fragment.
    QString reel(double valeur) const { return texteReel(valeur, options.separateurDecimal); }

private:
    void parcourir(SourceRequetes &base, const QList<TValeurUnBloc> &blocs, bool pdf, Ecrivain &ecrivain);

    IdsRapport m_ids;
};
