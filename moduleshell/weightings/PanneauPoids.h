#pragma once

#include <QStackedWidget>

class ListePoids;
class QLineEdit;
class TZeltoTrackBar;

// Under the list of engines or of ranks: a number box and a slider, which give the ticked rows a weight from 1 to 100.
// While no row is ticked it says what to do.
class PanneauPoids : public QStackedWidget
{
    Q_OBJECT

public:
    // Ticks change no weight: the box shows that of the first ticked row.
    explicit PanneauPoids(ListePoids &liste);

private:
    QWidget *creerModification();
    void AfficherValeur(qint64 poids);
    void AppliquerValeur();

    ListePoids &m_liste;
    QLineEdit *ed_valeur2;
    TZeltoTrackBar *tb_valeur;
};
