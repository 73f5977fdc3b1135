#pragma once

#include "UExport/models/TValeurModelExportation.h"
#include "displaykit/TpopUpModelGenerique.h"

class QLabel;
class QLineEdit;
class TZeltoButton;

// The popup of a picture block: its file and its alignment. It has no cancel.
class TpopupExportationChoixImage : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    enum Alignement { GAUCHE = 0, DROITE = 1, CENTRE = 2 }; // as stored

    TpopupExportationChoixImage(const TValeurUnBloc &bloc, QWidget *proprietaire);

    // Reads the file now, and never again. One that is no picture brings a message, and the former one stays.
    void charger(const QString &chemin);
    void aligner(Alignement alignement);
    TValeurUnBloc GetResultat() const;

    QLineEdit *const ed_chemin;
    TZeltoButton *const bt_enregistrer;

protected:
    QWidget *premierFocus() const override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void parcourir();
    void montrerImage(const QImage &image);

    QByteArray m_image;
    QString m_nom;
    Alignement m_alignement = GAUCHE;
    bool m_lecture = false;
    QLabel *const m_apercu;
    QList<BoutonImage *> m_alignements;
};
