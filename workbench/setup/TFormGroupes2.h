#pragma once

#include "displaykit/TpopUpModelGenerique.h"
#include "runtime/database/SourceRequetes.h"
#include "runtime/link/GenreGroupes.h"

class BandeOnglets;
class TframeGestionGroupesMC;
class TFrameGestionGroupesURL;

// The editor of a project's keyword groups and page groups.
class TFormGroupes2 : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    enum Onglet { MotsCles, Pages };
    explicit TFormGroupes2(std::shared_ptr<SourceRequetes> base, QWidget *proprietaire = nullptr);

    // Returns when the popup has closed.
    void Afficher(QWidget *hote, int idProjet, Onglet onglet = MotsCles);
    bool aEnregistrer() const override;

signals:
    // After closing, when groups changed. The modules then read them again.
    void groupesModifies(GenreGroupes genre);

private:
    void montrer(int onglet);
    bool enregistre() const; // just now

    const std::shared_ptr<SourceRequetes> m_base;
    BandeOnglets *img_onglet;
    TframeGestionGroupesMC *frameGestionGroupesMC1;
    TFrameGestionGroupesURL *FrameGestionGroupesURL1;
};
