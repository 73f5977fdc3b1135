#pragma once

#include "displaykit/TpopUpModelGenerique.h"

struct Atelier;
struct LignePageOptions;
class BandeOnglets;
class PageOptions;

// "Options Korvel": a strip of tabs and one page at a time, from the table in pagesOptions.cpp. However it is closed,
// it asks before it drops what isn't saved. A test is cut off.
class Tpopup_OptionsKorvel : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit Tpopup_OptionsKorvel(Atelier &atelier);

    // Returns when it is closed. A page without a line in the table opens the first one.
    void Afficher(QWidget *hote, int page);
    // Asks first whether to save changes; the page stays when that fails.
    void ChangerPage(int page);
    void AfficherPage(int page); // without asking

    int pageCourante() const;
    PageOptions *page() const { return m_page; }
    bool aEnregistrer() const override;

signals:
    void AppliquerAideContextuelle(); // the setting has changed

protected:
    bool focusNextPrevChild(bool suivant) override;

private:
    bool peutQuitter();

    Atelier &m_atelier;
    BandeOnglets *Menu;
    const LignePageOptions *m_ligne = nullptr;
    PageOptions *m_page = nullptr;
};
