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

private:
    QWidget *creerAttente();
    QWidget *creerInfo();
    void afficherInfoImage(const TInfoImageRec *image);

    TGestionAnaPages &m_pages;
    QWidget *pn_imgRecup, *INFO_ContenuImg;
    LibelleCoupe *m_nom, *m_poids, *m_alt;
    TLabelHTML *m_url;
};
