#pragma once

#include "projects/TGestionGroupesURL.h"

#include <QTimer>
#include <QWidget>

class BoutonImage;
class Grille;
class PanneauGroupes;
class QLabel;
class QLineEdit;
class TGestionnaireTableau;

// The editor of page groups. Groups are created, renamed and deleted at once, their rules are stored with "Valider
// modification". While a rule is typed, the project's pages that it would add to the group are shown.
class TFrameGestionGroupesURL : public QWidget
{
    Q_OBJECT
public:
    explicit TFrameGestionGroupesURL(std::shared_ptr<SourceRequetes> base, QWidget *parent = nullptr);

    // With the project's pages.
    void Charger(const TGestionGroupesURL &gestion);
    bool modifie() const { return m_modifie; }

private:
    QWidget *creerRecherche();
    QWidget *creerRegles();
    Grille *creerGrille(QWidget *parent, const QList<int> &genres, TGestionnaireTableau *&tableau);
    using Changement = std::function<int(SourceRequetes &, TGestionGroupesURL &)>;
    void changer(const Changement &changement);
    void renommer(int id, const QString &nom);
    void montrerGroupes(int garder);
    void selectionner(int id);
    void montrerRegles();
    void ajouterRegle(const QString &regle);
    void supprimerRegle(int id);
    Q_INVOKABLE void montrerApercu();
    void remplirApercu(const QStringList &urls);

    const std::shared_ptr<SourceRequetes> m_base;
    TGestionGroupesURL m_stockes, m_gestion; // as stored and as edited
    bool m_modifie = false;
    QStringList m_apercu;
    QTimer m_pause;

    QLineEdit *ed_ajouterRegle;
    Grille *adv_listeLive, *adv_regleMasque, *adv_regleURL;
    TGestionnaireTableau *m_tableauLive, *m_tableauMasque, *m_tableauURL;
    QLabel *lb_masques, *lb_adresses;
    QWidget *Panel_Libre;
    PanneauGroupes *Panel_Groupe;
};
