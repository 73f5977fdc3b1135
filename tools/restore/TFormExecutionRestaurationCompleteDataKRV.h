#pragma once

#include "displaykit/PopupOperation.h"
#include "maintenance/TDataKRV_SauvegardeRestauration.h"
#include "platform/InstanceUnique.h"

class QPlainTextEdit;

// The restore program's window. It waits until workbench and task server have ended, and holds their places while it
// replaces the database, so that neither starts meanwhile.
class TFormExecutionRestaurationCompleteDataKRV : public PopupOperation
{
    Q_OBJECT
public:
    TFormExecutionRestaurationCompleteDataKRV(const QString &archive, bool retourCopie);

private:
    void attendreFermeture();
    void controlerProcessus();
    bool prendrePlaces();
    void Demarrer();
    void lancerMoteur(const ParamsConnexion &params);
    void montrerJauge(int pourcent);
    void montrerAvis(const QString &avis);
    void AfficherFin(const MoteurEntretien::Resultat &resultat);

    const QString m_archive;
    const bool m_retourCopie;
    QWidget *pn_msg_fermerKRV;
    QLabel *img_gauge, *lb_msg;
    QPlainTextEdit *re_avis;
    QTimer TimerControlProces, TimerAffichage;
    int m_controles = 0;
    std::vector<std::unique_ptr<InstanceUnique>> m_places;
    std::unique_ptr<TDataKRV_SauvegardeRestauration> m_moteur;
};
