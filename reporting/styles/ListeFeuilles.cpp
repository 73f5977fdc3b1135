#include "reporting/styles/ListeFeuilles.h"

#include "resources/texts/VariableTextModelExport.h"

static constexpr int ICONE_VERROU = 2; // in PngCombo

ListeFeuilles::ListeFeuilles()
{
    SetPngImageCollection(PngCombo);
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
}

void ListeFeuilles::remplir(const QList<TUnCSS> &feuilles, int id)
{
    const QString remarque = " (" + TexteGestionCSS::nonModifiable() + ')';
    m_feuilles = feuilles;
    Vider();
    for (TUnCSS &feuille : m_feuilles) {
        if (feuille.modifiable)
            AjouterItem(feuille.nom, feuille.id);
        else
            AjouterItem(feuille.nom.remove(remarque) + remarque, feuille.id)->IconeGauche = ICONE_VERROU;
    }
    SetValeur(id);
    if (GetValeur() != id || GetIndex() < 0)
        SetIndex(0);
}
