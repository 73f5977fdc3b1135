#pragma once

#include "modules/pageaudit/VueListe.h"

class LibelleCoupe;
class TLabelHTML;

// The pictures of a page. While they are downloaded it waits, with a button that stops the downloads.
class VueImages : public VueListe
{
public:
    VueImages(EcranVues &ecran, TGestionAnaPages &pages);

protected:
    void remplirSansTravail() override;
    QString texteCopie(int colonne, int ligne) const override;

private:
    QWidget *creerAttente();
    QWidget *creerInfo();
    Cellule cellule(int colonne, int ligne) const;
    void cliquer(int colonne, int ligne);
    void afficherInfoImage(const TInfoImageRec *image);

    TGestionAnaPages &m_pages;
    std::vector<TInfoImageRec> m_images; // those of the list
    QWidget *pn_imgRecup, *INFO_ContenuImg;
    LibelleCoupe *m_nom, *m_poids, *m_alt;
    TLabelHTML *m_url;
};
