#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

#include <QImage>

// exp_modeldetail.typebloc. A stored number that has no name here is kept, and draws nothing.
enum TEdRTypeBloc : int {
    tb_p = 0, // rich text
    tb_h1 = 1,
    tb_h2 = 2,
    tb_h3 = 3,
    tb_h4 = 4,
    tb_commentaire = 5, // rich text, as a quotation
    tb_exportData = 6,
    tb_exportTab = 7,
    tb_exportGraph = 8,
    tb_img = 9,
};

// One block of a report model.
struct TValeurUnBloc
{
    TEdRTypeBloc typeBloc = tb_p;
    // RTF, a title, or lines of name=value. Data: "t" the catalogue's id, "a" to "f" its filters. Picture: "a" the
    // alignment, "n" the file's name, "c" its path and "i" a number, both for the editor.
    QString valeur = {};
    QByteArray image = {}; // the picture's file, as it was chosen
    int ordre = 0;         // as it was stored

    bool estTexteRiche() const { return typeBloc == tb_p || typeBloc == tb_commentaire; }
    bool estTitre() const { return typeBloc >= tb_h1 && typeBloc <= tb_h4; }
    bool estDonnee() const { return typeBloc >= tb_exportData && typeBloc <= tb_exportGraph; }

    // Of the first line of that name, without regard to case; empty when there is none.
    QString Option(QStringView nom) const;
    // -1 where it is missing or no integer.
    int TypeDonnee() const;
    Qt::Alignment alignement() const;
    // Null where there is none, or none that can be read. The content tells the format.
    QImage lireImage() const;
    // ".png", ".jpg"...; empty without a picture.
    QString extensionImage() const;

    bool operator==(const TValeurUnBloc &) const = default;
};

// The model that a caller names is not there, or no longer.
class ErreurModeleSupprime : public Erreur
{
public:
    ErreurModeleSupprime();
};

// The blocks of one model. Their place in the list is their order.
class TValeurModelExportation
{
public:
    // The titles of a common model come in the user's language. Throws ErreurModeleSupprime.
    void Charger(SourceRequetes &base, int idProjet, int idModele);
    // Replaces all stored blocks, or none; nothing for a common model. Throws ErreurModeleSupprime.
    void Enregistrer(SourceRequetes &base) const;

    // Without a position, or with one beyond the list, at its end.
    TValeurUnBloc &AjouterBloc(TEdRTypeBloc type, const QString &valeur, int position = -1);

    int idProjet = PROJET_SERVEUR;
    int idModele = -1;
    QList<TValeurUnBloc> blocs;
};

// Locks the row of a project's model until the transaction ends. Throws ErreurModeleSupprime.
void retenirModele(SourceRequetes &base, int idProjet, int idModele);
