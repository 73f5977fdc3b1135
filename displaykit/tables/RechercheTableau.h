#pragma once

#include "displaykit/tables/EtatTableau.h"

#include <QLineEdit>
#include <QTimer>

// The search box in the header of a column. It shows only the rows whose cell holds every word, half a second after
// the last key.
class RechercheTableau : public QObject
{
    Q_OBJECT
public:
    enum Placement { ApresTitre, Droite, Centre };

    explicit RechercheTableau(EtatTableau &etat) : m_etat(etat) {}
    ~RechercheTableau() override;

    void activer(int colonne, Placement placement);
    void masquer();
    // Puts the box into the header cell, right of a title of that width.
    void placer(int largeurTitre);
    // The filter is off while the table is filled.
    void suspendre();
    void reprendre();
    void effacer();
    QString texte() const { return m_champ ? m_champ->text() : QString(); }

signals:
    void filtree();

protected:
    bool eventFilter(QObject *, QEvent *evenement) override;

private:
    void creerChamp();
    void lancer();

    EtatTableau &m_etat;
    QPointer<QLineEdit> m_champ; // the grid's
    QAction *m_effacer = nullptr;
    QTimer m_attente;
    Placement m_placement = ApresTitre;
    bool m_dansLignes = false; // the arrows have led from the box to a row
};
