#pragma once

#include "modules/pageaudit/comptesPages.h"
#include "moduleshell/views/PartieVue.h"
#include "results/page/tableauContenu.h"

#include <QPointer>

class LibelleCoupe;
class QLineEdit;
class TPopUpDetailMC2;
class TZeltoButton;

// The words of the pages by kind of tag, and under them the ranking of the words and expressions of the chosen kind.
class VueTexte : public PartieDe<Comparaison>
{
public:
    explicit VueTexte(EcranVues &ecran);

    void remplirFiltres(bool garder) override;

protected:
    Calcul calcul() override;

private:
    // The words of a page, with all that their table needs. A long page has a hundred thousand.
    struct Resultat
    {
        std::shared_ptr<const TTableauContenu> mots;
        QList<ColonneTableau> colonnes;
        TextesTableau::Ptr textes;
    };
    // Of one page.
    struct Classement
    {
        Classement(EcranVues &ecran, int page);

        TableauResultats tableau;
        TZeltoButton *copier;
        QWidget *entete;
        LibelleCoupe *url;
        std::shared_ptr<const TTableauContenu> mots;
    };

    QWidget *creerHaut();
    QWidget *creerDetail();
    void choisirBalise(ZonePage zone);
    void remplirMots(const QList<Resultat> &resultats);
    void filtrer();
    void ouvrirDetail(const QString &mot);

    const std::shared_ptr<TGestionnaireCacheOccMcFr> m_corpus = std::make_shared<TGestionnaireCacheOccMcFr>();
    ZonePage m_zone = ZonePage::Toutes;
    TableauResultats m_balises;
    std::array<Classement, 2> m_classements;
    QLineEdit *ed_filtreMC;
    QTimer Timer_filtreMC;
    QPointer<TPopUpDetailMC2> m_detail;
};
