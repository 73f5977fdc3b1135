#include "UExport/TInterf.h"

#include "querystores/SQL_backoffice.h"
#include "querystores/SQL_exportation.h"
#include "querystores/ouvrirBase.h"
#include "querystores/schemas.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "resources/texts/screens/TextesRapport.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/noterException.h"

#include <QFileInfo>
#include <QLocale>
#include <QScopeGuard>

#include <cstdio>

namespace TInterf {

static void noterLecture(const QString &texte)
{
    writeLog("TInterf.Initialisation -> " + texte);
}

static void noterExport(const QString &texte)
{
    writeLog("TInterf.GenererRapportAuto -> " + texte);
}

[[noreturn]] static void refuser(const QString &valeur)
{
    throw Erreur(remplir(TextesRapport::champInvalide(), {{"VALEUR", valeur}}));
}

static int enEntier(const QString &texte)
{
    bool lu = false;
    const int valeur = texte.toInt(&lu);
    if (!lu)
        refuser(texte);
    return valeur;
}

Argument lireArgument(QString reste)
{
    // Where no "#" is left the field is empty, and the rest stays whole.
    const auto prendre = [&reste] {
        const qsizetype fin = reste.indexOf(u'#');
        return std::exchange(reste, reste.mid(fin + 1)).left(std::max<qsizetype>(fin, 0));
    };
    const auto champ = [&prendre](const QString &nom) {
        const QString valeur = prendre();
        noterLecture(nom + u'=' + valeur);
        return valeur;
    };

    Argument argument;
    const QString code = champ("Code");
    if (code == "AUTOPDF") {
        noterLecture("CodeType est AUTOPDF");
    } else if (code == "AUTOFTP") {
        noterLecture("CodeType est PARAM_ANALYSE_AUTOFTP");
        const int type = enEntier(champ("typeFTP"));
        if (type < 0 || type >= FormatRapport::EXTENSIONS.size())
            refuser(QString::number(type));
        argument.format = type;
    } else {
        noterLecture("Except 1");
        refuser(code);
    }
    argument.projet = enEntier(champ("Idprojet"));
    const QString profil = champ("Idprofil");
    argument.profil = enEntier(profil.section('/', 0, 0));
    if (profil.contains('/'))
        argument.rapport = enEntier(profil.section('/', 1));
    argument.idCss = enEntier(champ("Idcss"));
    argument.module = champ("Typ");
    if (!reste.startsWith(u'/')) { // a path may hold a "#" of its own
        argument.hote = champ("pg_host").trimmed();
        argument.port = champ("pg_port").trimmed();
        argument.utilisateur = champ("pg_user").trimmed();
        argument.motDePasse = prendre().trimmed();
        noterLecture("pg_psw=");
    }
    argument.chemin = reste;
    if (QFileInfo(reste).completeBaseName().count(u'.') == QFileInfo(reste).completeBaseName().size())
        refuser(reste); // no name for the file and its folder of pictures
    return argument;
}

static bool analyseExiste(SourceRequetes &base, const Argument &argument, const Valeurs &analyse)
{
    if (!base.Open(SQL_exportation::projet_existe, Valeurs().entier("IDP", argument.projet)).suivante())
        return false;
    TZeltoQuery profil = base.Open(SQL_backoffice::type_du_profil, analyse);
    return profil.suivante() && profil.texte("typ").trimmed() == argument.module;
}

void GenererRapportAuto(SourceRequetes &base, const Argument &argument, const Exporteur &exporteur)
{
    noterExport("IN");
    const QScopeGuard fin([] { noterExport("OUT"); });
    const QFileInfo fichier(argument.chemin);
    noterExport("RepertoireFichierExport=" + fichier.absolutePath());
    noterExport("nomFichierExport=" + fichier.completeBaseName());
    noterExport("Extension=." + fichier.suffix());

    if (ProjetEnRetard(base, argument.projet))
        throw Erreur(TextesErreurs::projetEnRetard());
    const Valeurs analyse = Valeurs().entier("IDPROJET", argument.projet).entier("IDPROFIL", argument.profil);
    if (!analyseExiste(base, argument, analyse))
        throw Erreur(remplir(TextesRapport::sansAnalyse(),
                             {{"PROJET", argument.projet}, {"PROFIL", argument.profil}, {"TYPE", argument.module}}));

    TZeltoQuery modele = base.Open(SQL_backoffice::modele_livre, analyse);
    const bool livre = modele.suivante();
    const DemandeExport demande{.idProjetModele = livre ? int(modele.entier("idpexportation")) : 0,
                                .idModele = livre ? int(modele.entier("iduexportation")) : 0,
                                .idCss = argument.idCss,
                                .dossier = fichier.absolutePath(),
                                .nom = fichier.completeBaseName(),
                                .pdf = argument.format != Argument::HTML};
    noterExport(QString("idModeleU=%1").arg(demande.idModele));
    noterExport(QString("IdModeleProjet=%1").arg(demande.idProjetModele));
    const bool csv = argument.format == Argument::CSV || (argument.format == Argument::Livre && demande.idModele == -1);
    if (!csv && demande.idModele <= 0)
        throw Erreur(TextesRapport::sansModele());

    TZeltoQuery rapport =
        base.Open(SQL_backoffice::dernier_rapport_fini, Valeurs(analyse).entier("IDRAPPORT", argument.rapport));
    if (!rapport.suivante())
        throw Erreur(TextesRapport::sansRapport());
    const IdsRapport ids{argument.projet, argument.profil, int(rapport.entier("id"))};
    noterExport(QString("idrap=%1").arg(ids.rapport));

    noterExport(argument.module + ":IN");
    const QScopeGuard finDuModule([&] { noterExport(argument.module + ":OUT"); });
    const std::unique_ptr<TExportGenerique> exportation = exporteur.creer();
    exportation->options.separateurDecimal = QLocale::system().decimalPoint();
    exportation->Charger(base, ids);
    if (csv)
        exportation->ExporterCSV(base, fichier.absoluteFilePath());
    else
        exportation->ExporterModele(base, demande);
}

static std::unique_ptr<TGestionZeltoConnction> ouvrir(const Argument &argument)
{
    ParamsConnexion params = demarrerBase()->params();
    for (const auto &[reglage, donne] : {std::pair{&params.hote, argument.hote},
                                         {&params.utilisateur, argument.utilisateur},
                                         {&params.motDePasse, argument.motDePasse}})
        if (!donne.isEmpty())
            *reglage = donne;
    if (!argument.port.isEmpty())
        params.port = enEntier(argument.port);
    auto base = std::make_unique<TGestionZeltoConnction>(params);
    preparerSchemaCommun(*base);
    return base;
}

static QString dechiffrer(const QString &argumentChiffre)
{
    try {
        if (!argumentChiffre.isEmpty())
            return DechiffrerTexte(argumentChiffre, phrase(Phrase::Argument));
    } catch (const Erreur &erreur) {
        noterLecture(erreur.texte());
    }
    throw Erreur(TextesRapport::argumentIllisible());
}

int Initialisation(const QString &argumentChiffre)
{
    noterLecture("IN");
    noterLecture("Param=");
    QString cause;
    try {
        const Argument argument = lireArgument(dechiffrer(argumentChiffre));
        const Genre genre = genreProfil(argument.module);
        if (codeProfil(genre) != argument.module || !exporteur(genre))
            refuser(argument.module);
        GenererRapportAuto(*ouvrir(argument), argument, *exporteur(genre));
        return SORTIE_ECRIT;
    } catch (const std::exception &erreur) {
        cause = QString::fromUtf8(erreur.what());
        noterLecture("Except Global");
        noterEchec("TInterf.Initialisation", erreur);
    }
    std::fprintf(stderr, "%s\n", qUtf8Printable(cause.simplified()));
    return SORTIE_ECHEC;
}

} // namespace TInterf
