#pragma once

#include "modules/pageaudit/TableauResume.h"
#include "moduleshell/views/PartieVue.h"

class TLabelHTML;
class TUneVueTableauImpliqueTab;
class TZeltoBTMultiple;

// Base of the views that count and list something of one page at a time: a click on a count chooses what is listed.
class VueListe : public PartieDe<Comparaison>
{
public:
    // Other pages: back to URL 1. The chosen count stays.
    void remplirFiltres(bool garder) override;

protected:
    struct Textes
    {
        QString titre;
        QStringList comptes;
        QString titreListe;
        QStringList colonnes;
        QString listeVide;
    };
    VueListe(EcranVues &ecran, const char *nom, const Textes &textes);

    const TGestionRecuperationUnePage &page() const;
    int compteChoisi() const { return m_compte; }

    // For remplirSansTravail(). `ligne` gives the texts of a row of the list, from 0.
    void remplir(const QList<int> &comptes, int lignes, const std::function<QStringList(int)> &ligne);
    // What the copy of the list reads.
    virtual QString texteCopie(int colonne, int ligne) const { return m_liste->texte(colonne, ligne); }
    void titrerListe(const QString &html);
    // Hides the tables, but not the title and the choice of the page.
    void montrerTableaux(bool visibles);

    Grille *const m_liste;
    TGestionnaireTableau *const m_tableau;
    TUneVueTableauImpliqueTab *m_vue;

private:
    TableauResume *m_resume;
    TZeltoBTMultiple *m_choixURL;
    TLabelHTML *m_titreListe;
    QWidget *m_bande, *m_detail;
    const QStringList m_colonnes;
    int m_compte = 0;
};
