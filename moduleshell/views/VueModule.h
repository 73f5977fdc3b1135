#pragma once

#include "controls/UZeltoCommun.h"

#include <QObject>
#include <QStringList>

class EcranVues;
class PartieVue;
class TLabelHTML;
class TPanelHaut;
class TZeltoBTMultiple;
class TZeltoTitreGraphique;

// A view of a module, a tab of the header: what stands at its top, and its parts, of which one is shown.
class VueModule : public QObject
{
    Q_OBJECT
public:
    VueModule(EcranVues &ecran, const QString &onglet);

    QString onglet() const { return m_onglet; }
    // Whether it has a tab. `complet` is false while the report is being collected.
    virtual bool offerte(bool complet) const { return complet; }
    // Another report, or the same one in another state, is loaded.
    virtual void rapportCharge() {}

    const QList<PartieVue *> &parties() const { return m_parties; }
    PartieVue *partie() const { return m_parties[m_partie]; }
    void choisirPartie(int partie);

    // --- For the screen
    void montrer();
    void cacher();

protected:
    // Its top, over the subtitle of the part: a title, or a large switch between the parts, or a panel that the view
    // fills itself. A view that calls none of them has the whole height for its content.
    void construireHaut(const QString &titre, TZeltoTypeTitreGraphique icone);
    TZeltoBTMultiple *construireHaut(const QStringList &choix);
    TPanelHaut *panelHaut();
    TZeltoTitreGraphique *titre() const { return m_titre; }
    TLabelHTML *labelSousTitre() const { return m_sousTitre; }
    // A small switch between the parts; the view says where it stands.
    TZeltoBTMultiple *creerBascule(const QStringList &choix);

    // The view owns it.
    template<class Partie>
    Partie *ajouterPartie(Partie *partie)
    {
        adopterPartie(partie);
        return partie;
    }
    virtual void partieChoisie(int) {}

    EcranVues &ecran() const { return m_ecran; }

private:
    void adopterPartie(PartieVue *partie);
    void majSousTitre();

    EcranVues &m_ecran;
    const QString m_onglet;
    TPanelHaut *m_haut = nullptr;
    TZeltoTitreGraphique *m_titre = nullptr;
    TLabelHTML *m_sousTitre = nullptr;
    TZeltoBTMultiple *m_bascule = nullptr;
    QList<PartieVue *> m_parties;
    int m_partie = 0;
    bool m_montree = false;
};
