#pragma once

#include "displaykit/tables/Cellule.h"

#include <QDateTime>
#include <QWidget>

class Grille;
class TGestionnaireTableau;
class TZeltoComboBox;

// A list of tasks by date, and the choice of a period: all, today, 7 days, 30 days. Base of the planned and the
// finished tasks.
class TableauTaches : public QWidget
{
    Q_OBJECT
public:
    enum Sens { A_VENIR, PASSEES };
    TableauTaches(Sens sens, const QStringList &titres, QWidget *parent);

protected:
    virtual void remplir() = 0;
    virtual Cellule cellule(int colonne, int ligne) const = 0;
    bool dansPeriode(const QDateTime &date) const;
    void poser(const QList<QStringList> &lignes);
    QString texte(int colonne, int ligne) const;

    TGestionnaireTableau *m_tableau;

private:
    const Sens m_sens;
    const QStringList m_titres;
    TZeltoComboBox *m_periode;
    Grille *m_grille;
};
