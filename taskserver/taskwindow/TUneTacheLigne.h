#pragma once

#include "taskserver/queue/TPileActionRetour.h"
#include "taskserver/queue/UgestionListeTache.h"

#include <QWidget>

class QLabel;
class TLabelHTML;
class TZeltoButton;

// One running task: how far it is, what it waits for, and what the user can do about it.
class TUneTacheLigne : public QWidget
{
    Q_OBJECT
public:
    explicit TUneTacheLigne(EmpilerAction empiler, QWidget *parent = nullptr);

    void montrer(const TactionEnCours &action);
    // What changes with the clock alone.
    void rafraichirTexte();
    void montrerDetails(bool oui);
    const TactionEnCours &action() const { return m_action; }

signals:
    void voirIncidents(IdsRapport ids);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    void clickIncident();
    void clickSupprimer();
    void clickRelancer();
    void clickFinaliser();
    void ClickPause();
    void lien(const QString &cible);
    QString etat() const;

    const EmpilerAction m_empiler;
    TactionEnCours m_action;
    QLabel *m_icone, *m_nom, *m_details;
    QWidget *m_barre;
    TLabelHTML *m_etat;
    TZeltoButton *bt_pause, *bt_supprimer, *bt_relancer, *bt_finaliser, *bt_incident, *bt_info;
};
