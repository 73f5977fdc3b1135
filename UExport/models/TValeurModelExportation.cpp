/*
 * Loads and stores the blocks of a report model and interprets what a block holds. Charger and
 * Enregistrer mirror each other: apostrophes are doubled when written and halved when read, and
 * the place in `blocs` becomes the stored order. Both call retenirModele for a project's model, so
 * a missing one throws before any block is read or replaced. Data and picture blocks keep their
 * settings as name=value lines, which TypeDonnee and alignement read through Option.
 */
#include "UExport/models/TValeurModelExportation.h"

#include "querystores/SQL_exportation.h"
#include "resources/texts/screens/TextesRapport.h"
#include "runtime/text/TexteOutils.h"

#include <QBuffer>
#include <QImageReader>

QString TValeurUnBloc::Option(QStringView nom) const
{
    static const QRegularExpression finDeLigne("[\r\n]");
    // The first "=" must stand right after the name, so "a" doesn't match "ab=1". Later ones
    // belong to the value: "n=x=y" gives "x=y" for "n".
    for (const QString &ligne : valeur.split(finDeLigne))
        if (ligne.indexOf(u'=') == nom.size() && ligne.startsWith(nom, Qt::CaseInsensitive))
            return ligne.mid(nom.size() + 1);
    return {};
}

int TValeurUnBloc::TypeDonnee() const
{
    const QString texte = Option(u"t");
    bool lu = false;
    const int type = texte.toInt(&lu);
    // toInt clears `lu` on overflow too, so "99999999999" gives -1.
    return lu && EstEntier(texte) ? type : -1;
}

Qt::Alignment TValeurUnBloc::alignement() const
{
    const int code = Option(u"a").toInt();
    // Missing or unreadable text counts as 0 and so means left; a number other than 0 and 1
    // centres.
    return code == 0 ? Qt::AlignLeft : code == 1 ? Qt::AlignRight : Qt::AlignHCenter;
}

QImage TValeurUnBloc::lireImage() const
{
    QBuffer source;
    source.setData(image);
    QImageReader lecteur(&source);
    lecteur.setAutoTransform(true); // a photo stands as browsers show it
    // More than a page has dots: a large photo whole would take more memory than a picture may.
    constexpr QSize LARGE(4000, 4000);
    // A picture of 8000 x 6000 is read as 4000 x 3000. A strip of 20000 x 2 would come to 4000 x
    // 0, which expandedTo raises to 4000 x 1. An unknown size is negative, so it stays within the
    // bound and nothing is scaled.
    if (const QSize taille = lecteur.size(); taille.boundedTo(LARGE) != taille)
        lecteur.setScaledSize(taille.scaled(LARGE, Qt::KeepAspectRatio).expandedTo({1, 1}));
    return image.isEmpty() ? QImage() : lecteur.read();
}

QString TValeurUnBloc::extensionImage() const
{
    QBuffer source;
    source.setData(image);
    source.open(QIODevice::ReadOnly);
    const QString format = image.isEmpty() ? QString() : QString::fromLatin1(QImageReader::imageFormat(&source));
    return format.isEmpty() ? QString() : format == "jpeg" ? QString(".jpg") : "." + format;
}

ErreurModeleSupprime::ErreurModeleSupprime() : Erreur(TextesRapport::modeleSupprime()) {}

void retenirModele(SourceRequetes &base, int idProjet, int idModele)
{
    // The model is asked for only when its project exists.
    if (!base.Open(SQL_exportation::projet_existe, Valeurs().entier("IDP", idProjet)).suivante() ||
        !base.Open(SQL_exportation::retenir_modele, Valeurs().entier("IDP", idProjet).entier("IDU", idModele))
             .suivante())
        throw ErreurModeleSupprime();
}

// What the markers in the titles of the common models stand for.
static QList<Remplacement> titresCommuns()
{
    using namespace TextesRapport;
    // The export fills in site and date: a copy of the model is for every report too.
    const auto complet = [](const QString &titre) { return remplir(TextesRapport::titre(), {{"TITRE", titre}}); };
    return {{"titrePositions", complet(titrePositions())},
            {"titreConcurrence", complet(titreConcurrence())},
            {"titrePopularite", complet(titrePopularite())},
            {"titreSite", complet(titreSite())},
            {"titreIndexation", complet(titreIndexation())},
            {"visibilite", visibilite()},
            {"positions", positions()},
            {"performance", performance()},
            {"detail", detail()},
            {"classement", classement()},
            {"votreSite", votreSite()},
            {"vueEnsemble", vueEnsemble()},
            {"comparaison", comparaison()},
            {"detailLiens", detailLiens()},
            {"structure", structure()},
            {"facteursBloquants", facteursBloquants()},
            {"liensInternes", liensInternes()},
            {"contenu", contenu()},
            {"situation", situation()},
            {"historique", historique()}};
}

void TValeurModelExportation::Charger(SourceRequetes &base, int projet, int modele)
{
    const bool commun = projet == PROJET_SERVEUR;
    if (!commun)
        retenirModele(base, projet, modele);
    TZeltoQuery ligne = base.Open(commun ? SQL_exportation::blocs_communs : SQL_exportation::blocs_du_modele,
                                  Valeurs().entier("IDPRJ", projet).entier("IDU", modele));
    if (commun && ligne.nombre() == 0) // every common model has blocks
        throw ErreurModeleSupprime();

    // Stored texts have their apostrophes twice. In some older ones they stand alone, and are read as well.
    idProjet = projet;
    idModele = modele;
    // Reached only once the model is known to exist, so ErreurModeleSupprime leaves the former
    // content in place. For a project's model, no rows is a valid result: it starts without
    // blocks.
    blocs.clear();
    while (ligne.suivante()) {
        TValeurUnBloc bloc{TEdRTypeBloc(ligne.entier("typebloc")),
                           QString::fromUtf8(ligne.octets("valeur")).replace("''", "'"), ligne.octets("image"),
                           int(ligne.entier("ordre"))};
        if (commun && bloc.estTitre())
            bloc.valeur = remplir(bloc.valeur, titresCommuns());
        blocs.append(bloc);
    }
}

void TValeurModelExportation::Enregistrer(SourceRequetes &base) const
{
    if (idProjet < 0 && idProjet != PROJET_EXEMPLE)
        return;
    Transaction t(base);
    retenirModele(t, idProjet, idModele);
    const Valeurs modele = Valeurs().entier("IDPRJ", idProjet).entier("IDU", idModele);
    // retenirModele already holds the lock, so two writers can't mix their blocks. If an insert
    // throws, valider() isn't reached and the old blocks stay.
    t.ExecSQL(SQL_exportation::vider_modele, modele);
    // The index is stored, not bloc.ordre: after an insertion in the middle, the later blocks
    // still carry their old numbers.
    for (int ordre = 0; ordre < blocs.size(); ++ordre) {
        const TValeurUnBloc &bloc = blocs[ordre];
        t.ExecSQL(SQL_exportation::ajouter_bloc, Valeurs(modele)
                                                     .entier("ORDRE", ordre)
                                                     .entier("TYPE", bloc.typeBloc)
                                                     .octets("VALEUR", QString(bloc.valeur).replace("'", "''").toUtf8())
                                                     .octets("IMAGE", bloc.image)
                                                     .texte("EXTENTION", bloc.extensionImage()));
    }
    t.valider();
}

TValeurUnBloc &TValeurModelExportation::AjouterBloc(TEdRTypeBloc type, const QString &valeur, int position)
{
    // With three blocks, -1 and 4 both become 3, the end of the list.
    if (position < 0 || position > blocs.size())
        position = int(blocs.size());
    // The reference holds only until `blocs` changes again.
    return *blocs.insert(position, {type, valeur, {}, position});
}
