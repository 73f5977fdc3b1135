#pragma once

#include "controls/UZeltoCommun.h"

#include <QObject>
#include <QStringList>

class PartieVue;
class QWidget;
class TFrameTABPosit;
class TLabelHTML;
class TPanelHaut;
class TZeltoBTMultiple;
class TZeltoTitreGraphique;

// A view of the rank tracker, a tab of the header: its title, its subtitle and its parts, of which one is shown.
class VuePositions : public QObject
{
    Q_OBJECT
public:
    explicit VuePositions(TFrameTABPosit &ecran);

    virtual QString onglet() const = 0;
    // Can be read while its report is still being collected.
    virtual bool pendantCollecte() const { return false; }
    // Another report, or the same one in another state, is loaded.
    virtual void rapportCharge() {}

    const QList<PartieVue *> &parties() const { return m_parties; }
    PartieVue *partie() const { return m_parties[m_partie]; }
    void montrer();
    void cacher();
    void choisirPartie(int partie);

protected:
    void construireHaut(const QString &titre, TZeltoTypeTitreGraphique icone);
    TPanelHaut *panelHaut() const { return m_haut; }
    void ajouterPartie(PartieVue *partie);
    // The switch between the parts; the view says where it stands.
    TZeltoBTMultiple *creerBascule(const QStringList &choix);
    TZeltoTitreGraphique *titre() const { return m_titre; }
    virtual void partieChoisie(int) {}

    TFrameTABPosit &ecran() const { return m_ecran; }

private:
    void majSousTitre();

    TFrameTABPosit &m_ecran;
    TPanelHaut *m_haut = nullptr;
    TZeltoTitreGraphique *m_titre = nullptr;
    TLabelHTML *m_sousTitre = nullptr;
    TZeltoBTMultiple *m_bascule = nullptr;
    QList<PartieVue *> m_parties;
    int m_partie = 0;
};
