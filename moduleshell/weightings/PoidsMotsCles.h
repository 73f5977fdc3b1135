#pragma once

#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"
#include "runtime/database/SourceRequetes.h"

#include <QHash>
#include <QSet>

// What the editor of keyword weights opens on, and its expert text.
struct PoidsMotsCles
{
    static constexpr int Maximum = 100'000'000;
    using ParId = QHash<int, qint64>;
    struct Groupe
    {
        QString nom;
        QSet<int> motsCles;
    };
    // The weights of an expert text, or why it is refused; both texts are HTML.
    struct Liste
    {
        ParId poids{};
        QString titreErreur{}, erreur{};
    };

    IdsRapport ids;
    QList<Tindmc> motsCles;         // of the report, as far as the project still has them
    ParId poids;                    // of all the project's
    QHash<QString, int> idParTexte; // likewise
    QList<Groupe> groupes;
    bool automatique = false; // each report weights them by their search volume
    bool avecVolumes = false; // the analysis asks for volumes

    static PoidsMotsCles lire(SourceRequetes &base, const IdsRapport &ids, const TdatasetOR &dataset);
    static void ecrire(SourceRequetes &base, const IdsRapport &ids, bool automatique, const ParId &poids);

    // One line "keyword;weight" for each keyword of the report.
    QString ecrireListe(const std::function<qint64(int id)> &poidsDe) const;
    Liste lireListe(const QString &texte) const;
};
