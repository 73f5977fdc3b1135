#pragma once

#include "UExport/models/TGestionExportation.h"

#include <QWidget>

// One filter of a data block: its title over a list, a group of round marks or a check box.
class TPanelUnFiltre : public QWidget
{
    Q_OBJECT
public:
    // With the block's own value, else the filter's default.
    TPanelUnFiltre(const TExportUnFiltre &filtre, const TValeurUnBloc &bloc);

    int getValeur() const { return m_valeur; }

signals:
    void change(); // by the user

private:
    QWidget *creerListe(const QStringList &options);
    QWidget *creerGroupe(const QStringList &options);
    QWidget *creerCase(const QString &libelle);
    void choisir(int valeur);

    int m_valeur;
};
