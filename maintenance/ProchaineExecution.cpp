/*
 * Reads the names of a project and its analysis with the date of the next run, and puts them into
 * a sentence.
 */
#include "maintenance/ProchaineExecution.h"

#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
#include "resources/texts/screens/TextesArchives.h"

std::optional<ProchaineExecution> ProchaineExecution::lire(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery noms = base.Open(SQL_backoffice::noms_projet_et_analyse, projetEtProfil(ids));
    // No row, no value: the caller must test the optional before it uses texte.
    if (!noms.suivante())
        return {};
    return ProchaineExecution{noms.texte("projet"), noms.texte("analyse"), noms.date("prochain")};
}

QString ProchaineExecution::texte() const
{
    return remplir(date.isValid() ? TextesArchives::reprendLe() : TextesArchives::neReprendPas(),
                   {{"PROJET", projet}, {"ANALYSE", analyse}, {"DATE", date.toString("dd/MM/yyyy HH:mm")}});
}
