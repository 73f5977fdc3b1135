#pragma once

#include "UExport/exporteurs.h"
#include "projects/FormatRapport.h"

// The program KRV_Export: one argument in, one file out.
namespace TInterf {

constexpr int SORTIE_ECRIT = 15, SORTIE_ECHEC = 14;

//   AUTOPDF#project#analysis#sheet#POS#path           the delivered model as PDF, or without one the CSV
//   AUTOFTP#type#project#analysis#sheet#POS#path      type: a FormatRapport
// An analysis written as 2/345 names its report; else the newest one is meant. Before the path may stand
// host#port#user#password# of the database.
struct Argument
{
    using enum FormatRapport::Code;
    static constexpr int Livre = -1;
    int format = Livre;
    int projet = -1, profil = -1, rapport = -1, idCss = -1;
    QString module, hote, port, utilisateur, motDePasse, chemin;
};

// Of the deciphered text. Throws an Erreur.
Argument lireArgument(QString texte);

// Writes a finished report of the analysis, or throws an Erreur.
void GenererRapportAuto(SourceRequetes &base, const Argument &argument, const Exporteur &exporteur);

// The whole run, from the enciphered argument to the exit code. A failure is also one line on stderr.
int Initialisation(const QString &argumentChiffre);

} // namespace TInterf
