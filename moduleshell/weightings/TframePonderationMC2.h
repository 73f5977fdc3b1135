#pragma once

#include "moduleshell/weightings/EditeurPonderation.h"
#include "moduleshell/weightings/PoidsMotsCles.h"

class LibelleLien;
class ListePoids;
class QLineEdit;
class QPlainTextEdit;
class QRadioButton;
class QStackedWidget;
class TZeltoComboBox;

// The weights of a project's keywords: by their search volume at each report, or by hand, in a list or as a text.
class TframePonderationMC2 : public EditeurPonderation
{
    Q_OBJECT
public:
    explicit TframePonderationMC2(PoidsMotsCles donnees);
    bool modifie() const override;

private:
    QWidget *creerModes();
    QWidget *creerFiltres();
    QWidget *creerValeur();
    QWidget *creerExpert();

    void suivreMode();
    void remplir();
    qint64 poidsParVolume(int id) const;
    void appliquer();
    void montrerExpert(bool expert);
    void enregistrerExpert();
    void valider();

    const PoidsMotsCles m_donnees;
    QHash<int, int> m_volumes; // by id
    bool m_tente = false;      // a save was tried: what is stored is no longer known

    QRadioButton *rb_automatique, *rb_valBase;
    LibelleLien *lb_modeExpert;
    QLineEdit *ed_filtre, *ed_filtreMin, *ed_filtreMax, *ed_valeur2;
    TZeltoComboBox *cb_filtreGroupe;
    ListePoids *AdvMCPonderations;
    QPlainTextEdit *re_expert;
    QStackedWidget *m_pages, *m_barres; // the list, then the expert's
    QWidget *fond_noir;
};
