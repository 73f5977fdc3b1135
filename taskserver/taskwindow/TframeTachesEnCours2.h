/*
 * Declares a widget fed from outside through three calls: the running actions, the engines set
 * aside, and single pieces of log text. It reports back through voirIncidents, which carries the
 * ids of a report.
 */
#pragma once

#include "taskserver/taskwindow/BandeauEcarts.h"
#include "taskserver/taskwindow/TUneTacheLigne.h"

#include <QTimer>

class QLabel;
class QPlainTextEdit;
class QPushButton;
class QVBoxLayout;

// The running tasks, and what the workers log.
class TframeTachesEnCours2 : public QWidget
{
    Q_OBJECT
public:
    explicit TframeTachesEnCours2(EmpilerAction empiler, QWidget *parent = nullptr);

    void montrer(const QList<TactionEnCours> &actions);
    // Search engines that are left alone for a while.
    void montrerMoteursEcartes(const QList<BandeauEcarts::Ecart> &ecarts) { m_ecartes->montrer(ecarts); }
    void AjouterLigneJournal(const QString &texte);

signals:
    void voirIncidents(IdsRapport ids);

private:
    void basculerDetails();

    const EmpilerAction m_empiler;
    QList<TUneTacheLigne *> m_lignes;
    QVBoxLayout *m_liste;
    BandeauEcarts *m_ecartes;
    QLabel *m_vide;
    QPushButton *m_details;
    QPlainTextEdit *Memo1;
    // Both timers are members by value, so they stop and go with the frame.
    QTimer m_horloge, m_remontee;
    bool m_toutDeplie = false;
};
