#pragma once

#include "displaykit/apparenceAnalyse.h"
#include "displaykit/tables/TableauResultats.h"
#include "resources/texts/screens/TextesTaches.h"

#include <QWidget>

class TZeltoComboBox;

// A list of tasks by date, and the choice of a period: all, today, 7 days, 30 days. Base of the planned and the
// finished tasks.
class TableauTaches : public QWidget
{
    Q_OBJECT
public:
    enum Sens { A_VENIR, PASSEES };
    TableauTaches(Sens sens, QWidget *parent);

protected:
    // Shows the tasks of the chosen period.
    virtual void remplir() = 0;

    template<class Tache>
    QList<Tache> deLaPeriode(QList<Tache> taches) const
    {
        taches.removeIf([this](const Tache &tache) { return !dansPeriode(tache.date); });
        return taches;
    }
    // The columns that both lists begin with.
    template<class Tache>
    static QList<ColonneTableau> colonnes(const QList<Tache> &taches)
    {
        return {{.titre = TextesTaches::colonneDate(),
                 .cellule = [=](int i) { return taches[i].date.toString("dd/MM/yyyy HH:mm"); },
                 .largeur = 150},
                {.titre = TextesTaches::colonneAnalyse(),
                 .cellule =
                     [=](int i) {
                         const Tache &tache = taches[i];
                         return CustomCellDrawURL(apparenceAnalyse(tache.genre).icone, 0, tache.nomProfil,
                                                  tache.nomProjet);
                     },
                 .largeur = ColonneTableau::Reste}};
    }
    void poser(const QList<ColonneTableau> &colonnes, qsizetype lignes);

private:
    bool dansPeriode(const QDateTime &date) const;

    const Sens m_sens;
    TZeltoComboBox *m_periode;
    TableauResultats m_tableau{nullptr, TableauSimple, false};
};
