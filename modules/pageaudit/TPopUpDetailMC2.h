#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "modules/pageaudit/Comparaison.h"
#include "results/page/tableauContenu.h"

class LibelleCoupe;
class QLabel;
class TGraphiqueEcran;

// One word or expression: its four figures in each page, and in which tags a single word stands.
class TPopUpDetailMC2 : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TPopUpDetailMC2(QWidget *proprietaire);

    // `valeurs`: the keyword's, for each page. Returns at once.
    void afficher(QWidget *hote, const Comparaison &pages, const QList<ValeursMotCle> &valeurs);

private:
    struct Mesure
    {
        QLabel *valeur;
        TGraphiqueEcran *graphique;
    };

    void remplirMesures(const QList<ValeursMotCle> &valeurs);
    void remplirRepartition(const Comparaison &pages, const QString &mot);

    std::array<LibelleCoupe *, 2> m_urls;
    std::array<Mesure, 4> m_mesures;
    TGraphiqueEcran *graph_detailMCRep;
    QLabel *m_sansRepartition;
};
