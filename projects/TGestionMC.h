#pragma once

#include "querystores/TdatasetOR.h"
#include "runtime/database/SourceRequetes.h"

#include <QSet>

#include <memory>

struct TMotCle
{
    int id = -1;
    QString mc;
    qint64 scoreStocke = 0, score = 0; // weight as stored and as edited
};

// A group of keywords, or all of a project (id 0). A keyword exists once; the groups share it.
class TListeMC
{
public:
    int id = -1;
    QString nom;
    QList<std::shared_ptr<TMotCle>> motsCles;

    std::shared_ptr<TMotCle> TrouverMC(int idmc) const;
    bool ContientMC(int idmc) const { return TrouverMC(idmc) != nullptr; }
};

class TGestionMC
{
public:
    TGestionMC() = default;
    // `tous` is the name of the list of all keywords.
    TGestionMC(SourceRequetes &base, int idProjet, const QString &tous);
    // Keeps only the groups that hold a keyword of the report.
    void FiltrerGroupes(const TdatasetOR &dataset);

    const TListeMC &tous() const { return m_tous; }
    const QList<TListeMC> &groupes() const { return m_groupes; }
    const TListeMC *TrouverGroupe(int id) const;
    std::shared_ptr<TMotCle> TrouverMC(int idmc) const { return m_tous.TrouverMC(idmc); }
    // Empty for a group that is gone.
    QSet<int> IdsDuGroupe(int idGroupe) const;

    // Returns the id of the new group.
    int AjouterGroupe(SourceRequetes &base, const QString &nom);
    void RenommerGroupe(SourceRequetes &base, int id, const QString &nom);
    void SupprimerGroupe(SourceRequetes &base, int id);
    // Writes the keywords of a group; ids that the project doesn't have are left out.
    void EnregistrerGroupe(SourceRequetes &base, int id, const QList<int> &idsMC);

    // Stores the weights that were edited.
    void SauverScores(SourceRequetes &base);

private:
    int m_idProjet = -1;
    TListeMC m_tous;
    QList<TListeMC> m_groupes;
};
