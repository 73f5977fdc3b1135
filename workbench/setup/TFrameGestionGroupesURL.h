#pragma once

#include "displaykit/groups/GroupesStockes.h"
#include "projects/TGestionGroupesURL.h"

#include <QTimer>

class BoutonImage;
class Grille;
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
    void Charger(const TGestionGroupesURL &gestion) { m_stockes.charger(gestion); }
    bool modifie() const { return m_stockes.modifie(); }
    bool aEnregistrer() const { return Panel_Groupe->aEnregistrer(); }
    bool confirmerAbandon() { return Panel_Groupe->confirmerAbandon(); }

private:
    QWidget *creerRecherche();
    QWidget *creerRegles();
    Grille *creerGrille(QWidget *parent, const QList<int> &genres, TGestionnaireTableau *&tableau);
    void selectionner(int id);
    void montrerRegles();
    void ajouterRegle(const QString &regle);
    void supprimerRegle(int id);
    Q_INVOKABLE void montrerApercu();
    void remplirApercu(const QStringList &urls);

    QStringList m_apercu;
    QList<TRegleRegroupementURL> m_masques, m_adresses; // by row
    QTimer m_pause;

    QLineEdit *ed_ajouterRegle;
    Grille *adv_listeLive, *adv_regleMasque, *adv_regleURL;
    TGestionnaireTableau *m_tableauLive, *m_tableauMasque, *m_tableauURL;
    QLabel *lb_masques, *lb_adresses;
    QWidget *Panel_Libre;
    PanneauGroupes *Panel_Groupe;
    GroupesStockes<TGestionGroupesURL> m_stockes;
    TGestionGroupesURL m_gestion; // as edited
    bool m_ajoutee = false;       // the field's rule has been added; nobody has typed since
};
