#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "displaykit/tables/TableauResultats.h"
#include "results/backlinks/UBacklink.h"

class QLabel;

// One group of links: its figures, and each of its links.
struct ContenuPopupLiens
{
    // Reads the links of `groupe`. Title and columns are those of the link analysis.
    ContenuPopupLiens(SourceRequetes &base, const RapportLiens &rapport, const DemandeLiens &demande,
                      const GroupeLiens &groupe, const MesuresLiens &totaux, bool avecPR);

    QString titre; // HTML
    QString titreListe;
    QList<MesureLiens::Id> mesures;
    DemandeLiens demande;
    GroupeLiens groupe;
    MesuresLiens totaux; // of the linked site
    bool avecPR;
    TTab_Notoriete_Lien liens;
};

class PopupLiens : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit PopupLiens(QWidget *proprietaire);

    // Returns at once.
    void Afficher(QWidget *hote, const ContenuPopupLiens &contenu);

private:
    void remplirResume(const ContenuPopupLiens &contenu);
    void remplirListe(const ContenuPopupLiens &contenu);
    void nommerInformations();
    void informer(int ligne);

    TableauResultats m_resume{nullptr, TableauColonnesEgales, false}, m_liste{nullptr, TableauSimple, true};
    QLabel *lb_titreDetail;
    QWidget *pn_AnalyseNotoInfo;
    QList<std::pair<QLabel *, QLabel *>> m_informations; // caption and value, for each column of the list
};
