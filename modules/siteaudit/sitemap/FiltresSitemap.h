#pragma once

#include "results/site/TGSMSiteMap.h"

#include <QTimer>

class QCheckBox;
class QTextEdit;
class TUnPanelFiltre;
class TZeltoComboBox;
struct TZeltoComboBoxItem;

// The controls that say which pages stay out of the sitemap, and the button that writes it.
class FiltresSitemap : public QObject
{
    Q_OBJECT
public:
    FiltresSitemap(TUnPanelFiltre &panel, QObject *parent);

    // The counts and the groups of these candidates. Of the choice only groups that are gone are dropped.
    void proposer(const TGSMSiteMap &candidats, const RapportSite &rapport);
    void setChoix(const ChoixSitemap &choix);
    ChoixSitemap choix() const;
    // Leaves the page with that full address out.
    void enlever(const QString &adresse);

signals:
    void change(); // by the user; a second after the last key, for what is typed
    void generer();

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void signaler();
    void cocherGroupes(const QList<int> &groupes);
    void groupeBascule(const TZeltoComboBoxItem &groupe);

    QCheckBox *cb_smNoindex, *cb_smCanonique, *cb_smGroupe, *cb_smFiltreURL;
    TZeltoComboBox *cb_smListeGroupes2;
    QTextEdit *re_smFiltreURL;
    QTimer Timer_changementSmFiltreURL;
};
