#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/lists/PopupSite.h"
#include "results/site/TASRPResume.h"

#include <array>

class QGridLayout;
class QLabel;
class QScrollArea;
class PagesCourbes;

// All that the crawl knows of one page, in sections. Five of them unfold into a table, one at a time.
class TpopupResumePage2 : public PopupSite
{
public:
    explicit TpopupResumePage2(EcranDe<RapportSite> &ecran);

    void Afficher(int idPage);
    // Names the page's groups as the screen's report knows them now.
    void MajGroupes();

private:
    struct Section
    {
        QWidget *separateur = nullptr, *titre = nullptr;
        TLabelHTML *valeur = nullptr;
        void montrer(bool visible) const;
    };
    struct Detail
    {
        Section section;
        TableauResultats *tableau = nullptr;
        PagesCourbes *pages = nullptr;
        QWidget *panneau = nullptr;
        std::function<void()> remplir; // with the present page
    };
    enum Liste { LiensCasses, LiensEntrants, Ancres, LiensSortants, MotsCles, NombreListes };

    void Construire();
    Section ajouterSection(int epaisseur, const QString &titre, const QString &aide = {}, QWidget *valeur = nullptr);
    void ajouterDetail(Liste liste, const Section &section, int taille);

    void Remplir();
    void RemplirLiens();
    void RemplirAncres();
    void RemplirMotsCles();
    // The columns count the rows of the whole list, not of the page in view.
    void remplirDetail(Liste liste, const QString &texte, const QList<ColonneTableau> &colonnes, qsizetype total);
    void BasculerDetail(std::optional<Liste> liste);

    TASRPResume m_resume;
    QScrollArea *ScrollBox;
    QGridLayout *m_grille = nullptr;
    TZeltoHint *ZeltoHint;
    TLabelHTML *lb_etat = nullptr;
    QLabel *img_lr = nullptr;
    Section m_titre, m_chemin, m_groupes, m_facteurs, m_balises;
    std::array<Detail, NombreListes> m_details;
};
