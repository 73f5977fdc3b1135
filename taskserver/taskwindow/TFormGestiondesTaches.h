#pragma once

#include "displaykit/TFrameAttendre.h"
#include "runtime/database/TGestionZeltoConnction.h"
#include "taskserver/queue/TPileActionRetour.h"
#include "taskserver/queue/UgestionListeTache.h"
#include "taskserver/taskwindow/BandeauEcarts.h"

class QLabel;
class QMenu;
class TZeltoBTMultiple;
class TZeltoButton;
class TframeTachesEnCours2;
class TframeTachesPlanifiees;
class TframeTachesRealisees;

// The task server's window: running, planned and finished tasks.
class TFormGestiondesTaches : public QWidget
{
    Q_OBJECT
public:
    struct Services
    {
        EmpilerAction empiler;
        std::function<void()> recharger; // asks for the lists; they come back through montrerListes()
        std::shared_ptr<TGestionZeltoConnction> base;
        QMenu *menu = nullptr; // of the tray icon; on a desktop without a tray it is found here
    };
    explicit TFormGestiondesTaches(Services services);

    void Afficher(); // brings it to the front, with fresh lists
    void AfficherOnglet(int page);
    void montrerListes(const ListesTaches &listes);
    void montrerMoteursEcartes(const QList<BandeauEcarts::Ecart> &ecarts);
    // Both say over the lists that these are old: until the next ones come, or until the text is empty.
    void montrerListesIllisibles(const QString &erreur);
    void montrerBaseAbsente(const QString &texte);
    void AjouterLigneJournal(const QString &texte);
    void AfficherMessage(const QString &html);
    void AfficherAttente(const QString &titre);
    void MasquerAttente();

private:
    void placer();
    void RafraichirOngletVisible();
    void MajTitresOnglets(const ListesTaches &listes);
    void montrerPanne();
    void voirIncidents(const IdsRapport &ids);

    const Services m_services;
    TZeltoBTMultiple *bt_Choix;
    TZeltoButton *bt_menu;
    TframeTachesEnCours2 *frameTachesEnCours21;
    TframeTachesPlanifiees *frameTachesPlanifiees1;
    TframeTachesRealisees *frameTachesRealisees1;
    QLabel *m_panne;
    QString m_listesIllisibles, m_baseAbsente;
    TFrameAttendre m_attente;
    bool m_recharge = false; // it waits for the lists alone
};
