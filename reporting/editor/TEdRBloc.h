#pragma once

#include "UExport/models/TGestionExportation.h"

#include <QWidget>

class BoutonImage;
class QLabel;
class QLineEdit;
class QVBoxLayout;
class TZeltoSimpleWysiwyg;

// One block in the editor of a model. Texts and titles are edited in place; data and pictures ask for their popup.
class TEdRBloc : public QWidget
{
    Q_OBJECT
public:
    // `donnee`: what a data block names in the catalogue, if anything.
    TEdRBloc(const TValeurUnBloc &valeur, const TUneExportation *donnee);

    const TValeurUnBloc &valeur() const { return m_valeur; }
    // With what is being typed.
    TValeurUnBloc saisie() const;
    void setValeur(const TValeurUnBloc &valeur);
    const TUneExportation *donnee() const { return m_donnee; }
    bool enEdition() const { return m_edition; }

    // The click. The first one on data or a picture only selects it.
    void Editer();
    // Both end the editing and the selection; the first keeps what was typed.
    void Valider();
    void FinEdition();

    BoutonImage *const img_deplacer, *const img_supprimer;

signals:
    void editionCommencee();
    void popupDemande();

protected:
    void paintEvent(QPaintEvent *) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void enterEvent(QEnterEvent *) override { montrerOutils(true); }
    void leaveEvent(QEvent *) override { montrerOutils(m_choisi); }

private:
    bool avecPopup() const;
    void afficher();
    void ouvrirEdition();
    void choisir(bool choisi);
    void montrerOutils(bool montrer);

    TValeurUnBloc m_valeur;
    const TUneExportation *const m_donnee;
    bool m_choisi = false;
    QVBoxLayout *const m_colonne;
    QLabel *const m_vue, *const m_lienOptions;
    QWidget *m_edition = nullptr; // only while it is edited; it holds one of the next two
    QLineEdit *m_titre = nullptr;
    TZeltoSimpleWysiwyg *m_texte = nullptr;
};
