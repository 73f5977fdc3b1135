#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// A report that is still to be delivered: a row of commun.livraison, which Rapport_Finaliser adds. Whatever is
// written here also keeps the analysis's mail state (dernierrapport.etatmail) true.
struct Livraison
{
    IdsRapport ids;
    QString nomProjet;
    QDateTime creation, prochain, premierEchec;
    int essais = 0;
    QString messageid;
    QStringList servis;
    bool caduque =
        false; // its project is gone, or it came with a restored database, which doesn't know what went since
    bool depassee = false; // a newer report of the analysis has a row

    bool abandonnee() const { return !prochain.isValid(); }

    // And the id of the message. False when the delivery is gone, with its report.
    bool EnregistrerServis(SourceRequetes &base) const;
    // Plans the next attempt, or gives up. `definitif`: the server said no, so it is asked once a day.
    void EnregistrerEchec(SourceRequetes &base, const QString &cause, bool definitif, const QDateTime &maintenant);
    // With one that was made go those of the analysis that were given up.
    void Retirer(SourceRequetes &base, bool faite) const;
};

QList<Livraison> lireLivraisons(SourceRequetes &base); // oldest first
