#pragma once

#include "UExport/models/TGestionCSS.h"
#include "controls/TZeltoComboBox.h"

// The choice of a style sheet. A locked one shows the lock and says so.
class ListeFeuilles : public TZeltoComboBox
{
public:
    ListeFeuilles();

    // Chooses the sheet of that id, else the first.
    void remplir(const QList<TUnCSS> &feuilles, int id);
    // Its name is without the remark. Where there is none, a locked one without id.
    TUnCSS feuille() const { return m_feuilles.value(GetIndex(), {-1, {}, false}); }

private:
    QList<TUnCSS> m_feuilles;
};
